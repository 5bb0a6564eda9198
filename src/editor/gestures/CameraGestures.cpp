// How the editor's gestures move its camera.
#include <algorithm>
#include <cmath>

#include "core/events/CameraEvents.h"
#include "core/events/EventManager.h"
#include "editor/CreationManager.h"
#include "editor/gestures/GesturesManager.h"
#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/scene/App.h"

namespace Mokura::Editor {

// Rays from touches start at the camera in use, while the gestures here move cam. The two can
// differ; cam stands in when there is no current camera.
Camera& GesturesManager::View() const {
  Camera* current = creationManager_->GetCurrentCamera();
  return current ? *current : *cam;
}

float GesturesManager::HeightOfCamera() const { return std::abs(cam->Owner().Position().y); }

bool GesturesManager::IsMovingCamera() const {
  return rotateGesture->IsRunning() || panGesture->IsRunning() || scaleGesture->IsRunning();
}

// The camera is the user's: nothing else moves it meanwhile.
void GesturesManager::TakeCamera() {
  StopAllRoutines();
  Tween::KillAllOf(cam->Owner());
}

void GesturesManager::AnnounceRest() {
  if (!glide_.IsMoving()) Raise(CameraEvents::CameraMovedEvent{false});
}

// The camera turns to a new selection first.
void GesturesManager::StartRotateCamera() {
  // While the turn to a selection still runs, posHit_ keeps the place that the turn was given.
  if (!RotateCameraEnabled || focus_->IsRunning()) return;
  posHit_ = FindPivot();
  SceneObject* anchor = creationManager_->AnchorObject();
  if (!anchor || isFocusToAnchorObject_ || !CameraOverrider.AllowFocusToAnchor) return;
  SceneObject& camera = cam->Owner();
  TakeCamera();
  // What is left of an earlier glide would pull the camera away from the turn that starts here.
  glide_.Stop();
  posHit_ = anchor->Position();
  focus_ = Tween::Rotation(camera, LookRotation(posHit_ - camera.Position()), 0.3f)
               .SetEase(Ease::OutQuad)
               .OnUpdate([] { Raise(CameraEvents::CameraMovedEvent{true}); })
               .OnComplete([this] {
                 // Set when the turn is done, so the next drag rotates at once. A pan or a new
                 // anchor clears it.
                 isFocusToAnchorObject_ = true;
                 AnnounceRest();
               });
}

// What the camera looks at.
Vec3 GesturesManager::FindPivot() const {
  constexpr float radius = 1;
  if (CameraOverrider.IsOverriding) return CameraOverrider.PosHit;
  SceneObject& camera = cam->Owner();
  Ray ray{camera.Position(), camera.ForwardDirection()};
  auto& world = GetApp().Service<PhysicsWorld>();
  // With an object within 1 of the camera, the camera's own place is the pivot. Otherwise it is
  // the origin of the first object ahead, then the point hit on the land, then the camera's place
  // again.
  if (!world.OverlapSphere(ray.origin, radius, {.layers = ObjectLayer}).empty()) return ray.origin;
  auto object = world.CastSphere(ray, radius, PhysicsWorld::Unlimited, {.layers = ObjectLayer});
  if (object) return object->collider->Owner().Position();
  auto land = world.Cast(ray, PhysicsWorld::Unlimited, {.layers = LandLayer});
  return land ? land->point : ray.origin;
}

void GesturesManager::RotateCamera(Vec2 delta) {
  constexpr float degreesPerPoint = 0.2f;
  if (!RotateCameraEnabled || focus_->IsRunning()) return;
  TakeCamera();
  Vec2 turn = delta * degreesPerPoint;
  if (CameraOverrider.IsOverriding) {
    // A sideways drag turns about the Y axis, so x is weighed by RotateAroundY and y by
    // RotateAroundX.
    turn *= Vec2(CameraOverrider.RotateAroundY, CameraOverrider.RotateAroundX);
  }
  glide_.Turn(cam->Owner(), turn);
}

void GesturesManager::PanCamera(Vec2 delta) {
  constexpr float metresPerPoint = 0.02f;  // from a height of 25 metres
  if (!PanCameraEnabled) return;
  TakeCamera();
  isFocusToAnchorObject_ = false;
  if (CameraOverrider.IsOverriding) delta *= Vec2(CameraOverrider.PanX, CameraOverrider.PanY);
  // At a height of 25 metres 100 points shift by 2 metres, at 50 by 4. Below 5 metres the factor
  // stays at 0.2, so a pan near the ground still moves.
  glide_.Shift(-delta * metresPerPoint * std::max(0.2f, HeightOfCamera() / 25));
}

void GesturesManager::ScaleCamera(float metres) {
  // ScaleGesture_Updated() passes a negative value when the fingers spread, so Zoom() gets a
  // positive one.
  if (ZoomCameraEnabled) glide_.Zoom(-metres);
}

void GesturesManager::OnUpdate() {
  constexpr float endless = 1e9f;
  Bounds limits{Vec3(-endless), Vec3(endless)};
  if (UseCameraBoundary) limits = {cameraBoundaryMin, cameraBoundaryMax};
  glide_.Update(cam->Owner(), posHit_, limits);
}

}  // namespace Mokura::Editor
