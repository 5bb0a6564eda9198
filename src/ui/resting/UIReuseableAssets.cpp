/*
 * Registers itself as the current instance and finds the indicator by name.
 */
#include "ui/resting/UIReuseableAssets.h"

#include "engine/scene/App.h"

namespace Mokura {

void UIReuseableAssets::OnFirstFrame() {
  current = *this;
  selectedIndicator = GetApp().FindObject("selectedIndicator");
}

}  // namespace Mokura
