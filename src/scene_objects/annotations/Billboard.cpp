#include "scene_objects/annotations/Billboard.h"

#include <utility>

#include "core/events/EventManager.h"
#include "core/state/AppScenes.h"
#include "engine/math/Random.h"
#include "engine/scene/App.h"

namespace Mokura {

void Billboard::OnFirstFrame() {
  framerateDevice = 15 + RandomIndex(10);  // not all in the same step
  if (GetApp().ActiveScene().Name() == AppScenes::Scanner) is3DMode = false;
  Listen(*this, &Billboard::OnCameraChanged);
  Listen(*this, &Billboard::OnModeChanged);
  Listen(*this, &Billboard::OnPlaced);
  Snap();
}

// The camera may have gone elsewhere meanwhile.
void Billboard::OnComponentEnabled() {
  if (defaultSize != 0) Snap();
}

void Billboard::OnPhysicsStep() {
  if (!is3DMode && framerate++ % framerateDevice == 0) Snap();
}

// Once for each picture: a slow one has several physics steps, for which thousands would turn in vain.
void Billboard::OnUpdate() {
  if (!is3DMode || IsAtRest() || !FaceCamera() || !adjustScale) return;
  constexpr float share = 10;  // of the way, in a second
  Owner().SetLocalScale(
      Lerp(Owner().LocalScale(), Vec3(TargetScale()), Clamp01(share * GetApp().Time().Delta())));
}

void Billboard::Snap() {
  if (defaultSize == 0) defaultSize = ParentScale();
  if (FaceCamera() && adjustScale) Owner().SetLocalScale(Vec3(TargetScale()));
}

// There may be thousands, and mostly nothing has moved since the last step.
bool Billboard::IsAtRest() {
  if (!activeCamera) return false;
  std::tuple now(activeCamera.Get(), activeCamera->Owner().PlacementVersion(), Owner().PlacementVersion());
  return std::exchange(*seenPlacements_, now) == now;
}

// Its picture lies parallel to the camera's.
bool Billboard::FaceCamera() {
  if (!activeCamera) activeCamera = Camera::Main(GetApp());
  if (!activeCamera) return false;
  Owner().SetRotation(activeCamera->Owner().Rotation());
  return true;
}

float Billboard::ParentScale() const {
  const SceneObject* parent = Owner().Parent();
  return parent ? parent->WorldScale().x : 1;
}

float Billboard::TargetScale() const {
  float growth = defaultSize == 0 ? 0 : ParentScale() / defaultSize;
  if (growth == 0 || sizeModifier == 0) return Owner().LocalScale().x;
  return glm::distance(activeCamera->Owner().Position(), Owner().Position()) / sizeModifier / growth;
}

void Billboard::OnCameraChanged(const CameraEvents::ChangeViewCameraEvent& event) {
  if (event.Camera) activeCamera = event.Camera;
  sizeModifier = event.SizeModifier;
  Snap();
}

void Billboard::OnModeChanged(const CameraEvents::ChangeViewModeEvent& event) {
  is3DMode = event.ViewMode == 1;
  defaultSize = ParentScale();
  changeMode = true;
  Snap();
}

void Billboard::OnPlaced(const AREvents::ARPlaceObjectEvent&) {
  if (std::exchange(changeMode, false)) defaultSize = ParentScale();
  framerate = 0;  // it has turned with the project
}

}  // namespace Mokura
