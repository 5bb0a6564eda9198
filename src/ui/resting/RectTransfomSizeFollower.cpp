/*
 * Stretches an element between two anchors in every frame, after the regular updates.
 */
#include "ui/resting/RectTransfomSizeFollower.h"

#include "engine/ui/Canvas.h"

namespace Mokura {

void RectTransfomSizeFollower::OnLateUpdate() {
  auto place = [this](const UIRect& anchor) {
    Canvas* canvas = anchor.FindCanvas();
    Vec3 point = anchor.Owner().Position();
    // The anchors may belong to another canvas, so both points go through screen coordinates into
    // this element's own before they are subtracted.
    return Frame().FromScreen(canvas ? canvas->ToScreen(point) : Vec2(point));
  };
  Owner().SetPosition(leftAnchor->Owner().Position());
  Frame().SetSize({place(*rightAnchor).x - place(*leftAnchor).x, height});
}

}  // namespace Mokura
