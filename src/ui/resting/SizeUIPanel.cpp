/*
 * Brings the panel to a size at once or with a tween; either way a resize still running is ended
 * first.
 */
#include "ui/resting/SizeUIPanel.h"

namespace Mokura {

void SizeUIPanel::ResizeTo(const SizeData& target, bool isImmediate) {
  resize_->Kill();
  if (isImmediate) return Frame().SetSizeDelta(target.sizeDelta);
  resize_ = Tween::To(
      *this, [this] { return Frame().SizeDelta(); }, [this](Vec2 size) { Frame().SetSizeDelta(size); },
      target.sizeDelta, target.time);
}

}  // namespace Mokura
