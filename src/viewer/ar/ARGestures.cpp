/*
 * Moves, turns and scales a project in AR by touch. Recognizers call the handlers, which check
 * what ARGestureEvent allows; OnLateUpdate decides at the first touch whether a drag with one
 * finger began on the project, and ends it as soon as there isn't exactly one touch. pulledTo_
 * holds the last ground point of that drag and blocks the lift with two fingers meanwhile. The
 * drag shifts objectEdit and the indicator, while the other gestures change objectAREdit.
 */
#include "viewer/ar/ARGestures.h"

#include <algorithm>

#include "core/events/CameraEvents.h"
#include "core/events/EventManager.h"
#include "core/events/ScanAREvents.h"
#include "engine/ar/ARSession.h"
#include "engine/ar/SimulatedRoom.h"
#include "engine/audio/Audio.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/render/Renderer.h"
#include "engine/scene/App.h"
#include "scene_objects/PlacedObjectAt.h"
#include "viewer/ar/ARSystem.h"

namespace Mokura::Viewer {

void ARGestures::OnFirstFrame() {
  if (!GetApp().FindComponent<AudioListener>()) cam->Owner().AddComponent<AudioListener>();
  AddGestures();
  Listen(*this, &ARGestures::OnGestureChange);
}

void ARGestures::RepositionAR() {
  // Without it scaling and turning do nothing and no touch counts as on the project, until it is
  // set again.
  objectAREdit = nullptr;
  Raise(ScanAREvent::ResetTargetOnFlyEvent());
}

void ARGestures::AddGestures() {
  auto& host = GetApp().Service<GestureHost>();
  auto listen = [this](auto gesture, void (ARGestures::*handler)(GestureRecognizer&)) {
    gesture->Updated.Subscribe(*this,
                               [this, handler](GestureRecognizer& updated) { (this->*handler)(updated); });
    return gesture;
  };
  scaleGesture_ = listen(host.Add<ScaleGesture>(*this), &ARGestures::Gesture_Updated);
  rotateGesture_ = listen(host.Add<RotateGesture>(*this), &ARGestures::RotateGesture_Updated);
  listen(host.Add<PanGesture>(*this), &ARGestures::PanMoveGesture_Updated);
  auto lift = listen(host.Add<PanGesture>(*this), &ARGestures::PanGesture_Updated);
  // Exactly two fingers, which keeps the lift apart from the drag with one.
  lift->minimumTouches = lift->maximumTouches = 2;
  (*scaleGesture_)->RunWith(**rotateGesture_);
}

// A simulated camera leaves alone what begins on the project.
void ARGestures::OnComponentEnabled() {
  if (auto* room = GetApp().Service<ARSession>().Room()) {
    // The room stores this callback, so it holds a Ref and checks it before use.
    room->isTouchTaken = [self = Ref(*this)](const Touch& touch) {
      return self && self->allowPan && self->IsOnProject(touch.position);
    };
  }
  Raise(AREvents::ARStartScanEvent());
}

void ARGestures::OnComponentDisabled() {
  // Closes a running drag, so that ShowPulled(false) still follows and no old point is left for
  // the next drag.
  EndPulling();
  if (auto* room = GetApp().Service<ARSession>().Room()) room->isTouchTaken = nullptr;
  Raise(AREvents::ARFinishScanEvent());
}

void ARGestures::OnGestureChange(const AREvents::ARGestureEvent& event) {
  allowPan = event.panGesture;
  allowScale = event.scaleGesture;
  allowRotate = event.rotateGesture;
}

bool ARGestures::IsOnProject(Vec2 point) const {
  if (!objectAREdit) return false;
  // The layer of the ground is left out, so that the ray finds the project and not what it stands
  // on.
  uint32_t layers = Layer::All & ~Layer::Mask(BaseMoveLayer());
  SceneObject* touched = PlacedObjectAt(cam->ScreenRay(point), {TouchRule::Collider, layers});
  return touched && touched->Tag() != "theWorld";
}

void ARGestures::OnLateUpdate() {
  const auto& touches = GetApp().Service<Input>().Touches();
  if (touches.size() == 1 && touches[0].phase == TouchPhase::Began && !touches[0].isOnControl) {
    move_ = IsOnProject(touches[0].position);
  }
  if (touches.size() != 1) EndPulling();  // also when there is a second finger
  // Runs down the 0.4 seconds that scaling sets, which keep the indicator visible when there are
  // no touches.
  wheelRest_ -= GetApp().Time().Delta();
  if (touches.empty() && wheelRest_ < 0) indicator->SetActive(false);
}

void ARGestures::EndPulling() {
  move_ = false;
  // Called in each frame without exactly one touch, so ShowPulled(false) goes out only if a drag
  // was under way.
  if (!pulledTo_) return;
  pulledTo_.reset();
  ShowPulled(false);
}

void ARGestures::Gesture_Updated(GestureRecognizer& gesture) {
  if (!gesture.IsRunning() || !allowScale || !objectAREdit) return;
  if (canScale) {
    // A speed of 0.5 and a multiplier of 1.2 give a factor of 1.1. The new size is reckoned from x
    // alone and used for all three axes.
    float factor = 1 + scallingSpeed * ((*scaleGesture_)->ScaleMultiplier() - 1);
    objectAREdit->SetLocalScale(Vec3(std::clamp(objectAREdit->LocalScale().x * factor, minsize, maxsize)));
  }
  wheelRest_ = 0.4f;
  ShowIndicator();
  Raise(CameraEvents::CameraMovedEvent(true));
}

void ARGestures::RotateGesture_Updated(GestureRecognizer& gesture) {
  if (!gesture.IsRunning() || !allowRotate || !objectAREdit) return;
  ShowIndicator();
  objectAREdit->Rotate({0, -(*rotateGesture_)->RotationDelta(), 0});
}

std::optional<Vec3> ARGestures::FindGround(Vec2 point) const {
  constexpr float farthest = 160;  // towards the horizon the project would fly away
  auto hit = GetApp().Service<PhysicsWorld>().Cast(cam->ScreenRay(point), farthest,
                                                   {.layers = Layer::Mask(BaseMoveLayer())});
  if (!hit) return {};
  // In the space of the parent, because the drag changes local positions.
  return objectEdit->Parent()->ToLocal(hit->point);
}

// The project follows the finger's place on the ground.
void ARGestures::PanMoveGesture_Updated(GestureRecognizer& gesture) {
  if (!CanMove() || !move_) return;
  // A drag that ends as mistaken gets one more step, back to the ground under its starting point.
  bool isTakenBack = pulledTo_ && gesture.State() == GestureState::Ended && gesture.WasMistaken();
  if (!gesture.IsRunning() && !isTakenBack) return;
  auto place = FindGround(isTakenBack ? gesture.StartFocus() : gesture.Focus());
  if (!place) return;
  ShowIndicator();
  if (!pulledTo_) {
    // Measured from where the finger went down, so the way before the first update counts too. If
    // there is no ground at that point, the first step is 0.
    pulledTo_ = FindGround(gesture.StartFocus()).value_or(*place);
    ShowPulled(true);
  }
  // From (1, 0, 2) to (1.5, 0.3, 2) the step is (0.5, 0, 0): uneven ground doesn't change the
  // height.
  Vec3 step(place->x - pulledTo_->x, 0, place->z - pulledTo_->z);
  for (SceneObject* object : {objectEdit.Get(), indicator.Get()}) {
    object->SetLocalPosition(object->LocalPosition() + step);
  }
  pulledTo_ = place;
}

void ARGestures::PanGesture_Updated(GestureRecognizer& gesture) {
  if (!gesture.IsRunning() || !CanMove() || pulledTo_) return;
  ShowIndicator();
  Vec3 place = objectAREdit->LocalPosition();
  objectAREdit->SetLocalPosition({place.x, place.y + gesture.Delta().y * unitsPerPoint, place.z});
}

// Around all that can be seen of the project.
void ARGestures::ShowIndicator() {
  constexpr float least = 2, margin = 1.08f;
  Vec3 middle = indicator->Position();
  float radius = least;
  for (auto* renderer : objectAREdit->GetComponentsInChildren<Renderer>()) {
    Bounds bounds = renderer->WorldBounds();
    if (bounds.IsEmpty() || renderer->Owner().GetLayer() == Layer::TempLayer) continue;
    // The farther side counts on each axis. With the middle at 0, bounds from -3 to 1 in x reach
    // 3; if nothing reaches farther, the scale is 3 * 1.08 = 3.24.
    Vec3 reach = glm::max(glm::abs(bounds.min - middle), glm::abs(bounds.max - middle));
    radius = std::max({radius, reach.x, reach.z});
  }
  indicator->SetLocalScale(Vec3(radius * margin));
  indicator->SetActive(true);
}

}  // namespace Mokura::Viewer
