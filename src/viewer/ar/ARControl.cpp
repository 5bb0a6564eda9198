#include "viewer/ar/ARControl.h"

#include <algorithm>

#include "core/events/CameraEvents.h"
#include "core/events/EventManager.h"
#include "engine/ar/ARSession.h"
#include "engine/ar/SimulatedRoom.h"
#include "engine/audio/Audio.h"
#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/render/Renderer.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "viewer/ar/ARSystem.h"
#include "viewer/gestures/TouchedObject.h"

namespace Mokura::Viewer {

void ARControl::OnFirstFrame() {
  float startSize = GetApp().Service<Preferences>().GetFloat("arstartsize", 1);
  if (startSize * 5 > 100) maxsize = startSize * 10;
  if (!GetApp().FindComponent<AudioListener>()) cam->Owner().AddComponent<AudioListener>();
  AddGestures();
  Listen(*this, &ARControl::OnGestureChange);
}

void ARControl::AddGestures() {
  auto& host = GetApp().Service<GestureHost>();
  auto listen = [this](auto gesture, void (ARControl::*handler)(GestureRecognizer&)) {
    gesture->Updated.Subscribe(*this,
                               [this, handler](GestureRecognizer& updated) { (this->*handler)(updated); });
    return gesture;
  };
  scaleGesture_ = listen(host.Add<ScaleGesture>(*this), &ARControl::Gesture_Updated);
  rotateGesture_ = listen(host.Add<RotateGesture>(*this), &ARControl::RotateGesture_Updated);
  auto drag = listen(host.Add<PanGesture>(*this), &ARControl::PanMoveGesture_Updated);
  auto lift = listen(host.Add<PanGesture>(*this), &ARControl::PanGesture_Updated);
  lift->minimumTouches = lift->maximumTouches = 2;
  (*scaleGesture_)->RunWith(**rotateGesture_);
  auto tap = listen(host.Add<TapGesture>(*this), &ARControl::TapGesture_Updated);
  tap->reportsBegan = true;
  tap->RunWithAll();
  tap->Exclude(*drag);
}

// A simulated camera leaves alone what begins on the project.
void ARControl::OnComponentEnabled() {
  if (auto* room = GetApp().Service<ARSession>().Room()) {
    room->isTouchTaken = [self = Ref(*this)](const Touch& touch) {
      return self && self->allowPan && self->IsOnProject(touch.position);
    };
  }
  Raise(AREvents::ARStartScanEvent());
}

void ARControl::OnComponentDisabled() {
  if (auto* room = GetApp().Service<ARSession>().Room()) room->isTouchTaken = nullptr;
  Raise(AREvents::ARFinishScanEvent());
}

void ARControl::OnGestureChange(const AREvents::ARGestureEvent& event) {
  allowPan = event.panGesture;
  allowScale = event.scaleGesture;
  allowRotate = event.rotateGesture;
  allowTap = event.tapGesture;
}

void ARControl::RepositionAR() {
  objectAREdit = nullptr;
  arm_->IsARResettable = false;
}

bool ARControl::IsOnProject(Vec2 point) const {
  if (!objectAREdit) return false;
  uint32_t layers = Layer::All & ~Layer::Mask(BaseMoveLayer());
  auto hit = GetApp().Service<PhysicsWorld>().Cast(cam->ScreenRay(point), PhysicsWorld::Unlimited,
                                                   {.layers = layers});
  return hit && hit->collider->Owner().Tag() != "theWorld";
}

void ARControl::OnLateUpdate() {
  const auto& touches = GetApp().Service<Input>().Touches();
  if (touches.size() == 1 && touches[0].phase == TouchPhase::Began && !touches[0].isOnControl) {
    move_ = IsOnProject(touches[0].position);
  }
  if (touches.size() != 1) {  // a second finger ends the pulling
    move_ = false;
    pulledTo_.reset();
  }
  wheelRest_ -= GetApp().Time().Delta();
  if (touches.empty() && wheelRest_ < 0) indicator->SetActive(false);
}

void ARControl::TapGesture_Updated(GestureRecognizer& gesture) {
  if (gesture.State() != GestureState::Ended || !allowTap || !objectAREdit) return;
  TapObjects(cam->ScreenRay(gesture.StartFocus()), ObjectLayer, AnnotationLayer);
}

void ARControl::Gesture_Updated(GestureRecognizer& gesture) {
  if (gesture.State() != GestureState::Executing || !allowScale || !objectAREdit) return;
  if (arm_->modeAR != ModeAR::groundplane) {
    float factor = 1 + scallingSpeed * ((*scaleGesture_)->ScaleMultiplier() - 1);
    objectAREdit->SetLocalScale(Vec3(std::clamp(objectAREdit->LocalScale().x * factor, minsize, maxsize)));
  }
  wheelRest_ = 0.4f;
  ShowIndicator();
  Raise(CameraEvents::CameraMovedEvent(true));
}

void ARControl::RotateGesture_Updated(GestureRecognizer& gesture) {
  if (gesture.State() != GestureState::Executing || !allowRotate || !objectAREdit) return;
  ShowIndicator();
  objectAREdit->Rotate({0, -(*rotateGesture_)->RotationDelta(), 0});
}

std::optional<Vec3> ARControl::FindGround(Vec2 point) const {
  constexpr float farthest = 160;  // towards the horizon the project would fly away
  auto hit = GetApp().Service<PhysicsWorld>().Cast(cam->ScreenRay(point), farthest,
                                                   {.layers = Layer::Mask(BaseMoveLayer())});
  if (!hit) return {};
  return objectEdit->Parent()->ToLocal(hit->point);
}

// The project follows the finger's place on the ground.
void ARControl::PanMoveGesture_Updated(GestureRecognizer& gesture) {
  if (gesture.State() != GestureState::Executing || !allowPan || !objectAREdit || !move_) return;
  auto place = FindGround(gesture.Focus());
  if (!place) return;
  ShowIndicator();
  if (!pulledTo_) pulledTo_ = FindGround(gesture.StartFocus()).value_or(*place);
  Vec3 step(place->x - pulledTo_->x, 0, place->z - pulledTo_->z);
  for (SceneObject* object : {objectEdit.Get(), indicator.Get()}) {
    object->SetLocalPosition(object->LocalPosition() + step);
  }
  pulledTo_ = place;
}

void ARControl::PanGesture_Updated(GestureRecognizer& gesture) {
  if (gesture.State() != GestureState::Executing || !allowPan || !objectAREdit || pulledTo_) return;
  ShowIndicator();
  Vec3 place = objectAREdit->LocalPosition();
  objectAREdit->SetLocalPosition({place.x, place.y + gesture.Delta().y * unitsPerPixel, place.z});
}

// Around all that can be seen of the project.
void ARControl::ShowIndicator() {
  constexpr float least = 2, margin = 1.08f;
  Vec3 middle = indicator->Position();
  float radius = least;
  for (auto* renderer : objectAREdit->GetComponentsInChildren<Renderer>()) {
    Bounds bounds = renderer->WorldBounds();
    if (bounds.IsEmpty() || renderer->Owner().Tag() == "hidden") continue;
    Vec3 reach = glm::max(glm::abs(bounds.min - middle), glm::abs(bounds.max - middle));
    radius = std::max({radius, reach.x, reach.z});
  }
  indicator->SetLocalScale(Vec3(radius * margin));
  indicator->SetActive(true);
}

}  // namespace Mokura::Viewer
