/*
 * Turns a point's offset from the middle of the screen into the panel's anchor, with the last
 * anchor as memory, so the result depends on the calls before.
 */
#include "scene_objects/annotations/PanelPlacement.h"

#include <cmath>

namespace Mokura {

void PanelPlacement::Update(Vec2 point, Vec2 panelSize, Vec2 screenSize) {
  bool isBeside = ChooseSide(point.x, panelSize.x);
  if (isBeside && point.y != 0 && std::abs(point.y) <= panelSize.y) {
    anchor.y = 0.5f;
  } else if (std::abs(point.y) > panelSize.y / 2) {
    anchor.y = point.y > 0 ? 1 : 0;
  }
  // On a narrow screen there may be no room beside the point.
  float room = screenSize.x / 2 + (anchor.x == 0 ? -point.x : point.x);
  if (anchor.y == 0.5f && room < panelSize.x) anchor = {0.5f, point.y > 0 ? 1 : 0};
}

bool PanelPlacement::ChooseSide(float offset, float width) {
  // A panel 200 wide that is centred above its point goes beside it only when the offset exceeds
  // 200; one beside it changes sides past 100.
  if (anchor.y != 0.5f && offset != 0 && std::abs(offset) <= width) {
    anchor.x = 0.5f;
    return false;
  }
  if (std::abs(offset) <= width / 2) return anchor.x != 0.5f;
  anchor.x = offset > 0 ? 1 : 0;
  return true;
}

}  // namespace Mokura
