/*
 * Sets which ways the screen may turn: a scene's component sets the rule, and an overrider
 * replaces it while its panel is enabled. Both end in the screen service, where the last call
 * counts.
 */
#include "core/resting/SceneScreenOrientation.h"

#include "engine/scene/App.h"

namespace Mokura {

namespace {

bool IsPortrait(ScreenOrientation orientation) {
  return orientation == ScreenOrientation::Portrait || orientation == ScreenOrientation::PortraitUpsideDown;
}

}  // namespace

std::vector<ScreenOrientation> SceneScreenOrientation::Allowed() const {
  if (!screenOrientation) return {};
  // One direction stands for its pair, so a scene set to LandscapeLeft also allows LandscapeRight.
  if (IsPortrait(*screenOrientation))
    return {ScreenOrientation::Portrait, ScreenOrientation::PortraitUpsideDown};
  return {ScreenOrientation::LandscapeLeft, ScreenOrientation::LandscapeRight};
}

void SceneScreenOrientation::ChangeOrientation() { GetApp().Service<Screen>().AllowOrientations(Allowed()); }

void ScreenOrientationOverrider::OnComponentEnabled() {
  if (delay > 0) {
    After(delay, [this] { Apply(); });
  } else {
    Apply();
  }
}

void ScreenOrientationOverrider::OnFirstFrame() {
  controller_ = GetApp().FindComponent<SceneScreenOrientation>();
  // With a delay, the timer started on enabling does this instead.
  if (delay <= 0) Apply();  // again: the scene's own may have come later
}

void ScreenOrientationOverrider::OnComponentDisabled() {
  // The controller is looked up at the first frame, so a panel disabled before that changes
  // nothing here.
  if (controller_) controller_->ChangeOrientation();
}

void ScreenOrientationOverrider::Apply() {
  auto& screen = GetApp().Service<Screen>();
  // Without a target the scene's own rule applies, or all directions if no controller is known.
  // LandscapeLeft is forced only from portrait: a screen already at LandscapeRight keeps its
  // direction and its allowed list. Other targets are set regardless.
  if (!targetOrientation) {
    screen.AllowOrientations(controller_ ? controller_->Allowed() : std::vector<ScreenOrientation>());
  } else if (*targetOrientation != ScreenOrientation::LandscapeLeft || IsPortrait(screen.Orientation())) {
    screen.AllowOrientations({*targetOrientation});
  }
}

}  // namespace Mokura
