/*
 * Eases the camera's projection toward an offset found from the panel's screen area, and back to
 * none when the panel is hidden.
 */
#include "interaction_editor/panel/ViewBesidePanel.h"

#include "engine/scene/App.h"

namespace Mokura::InteractionEditor {

Vec2 ViewBesidePanel::FindShift() const {
  if (!panel->IsShow()) return Vec2(0);
  Vec2 screen = panel->Frame().FindCanvas()->Root().Frame().ScreenArea().Size();
  Rect area = panel->Frame().ScreenArea();
  bool isFromBelow = area.width >= screen.x;
  // A panel that begins at x = 1200 on a screen 1600 wide gives 1200 / 1600 - 1 = -0.25, which
  // puts the middle at x = 600, half of the free part.
  return isFromBelow ? Vec2(0, area.Max().y / screen.y) : Vec2(area.Min().x / screen.x - 1, 0);
}

void ViewBesidePanel::OnLateUpdate() {
  Camera* camera = creationManager_->GetCurrentCamera();
  Vec2 wanted = FindShift();
  if (!camera || (shift_ == wanted && wanted == Vec2(0))) return;
  constexpr float speed = 12, end = 0.001f;
  // The exponential makes the pace independent of the frame rate: two short frames cover as much
  // as one of their joint length.
  shift_ = glm::mix(wanted, shift_, std::exp(-speed * GetApp().Time().RealDelta()));
  if (glm::distance(shift_, wanted) < end) shift_ = wanted;
  // Reset first, so that Projection() below starts from the camera's own matrix. Otherwise the
  // shifts would add up frame after frame.
  camera->projection = std::nullopt;
  if (shift_ != Vec2(0))
    camera->projection = glm::translate(Matrix4(1), Vec3(shift_, 0)) * camera->Projection();
}

}  // namespace Mokura::InteractionEditor
