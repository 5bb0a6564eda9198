#include "viewer/gestures/GesturesManager.h"

#include <algorithm>
#include <cmath>

#include "core/events/CameraEvents.h"
#include "core/events/EventManager.h"
#include "core/state/AppScenes.h"
#include "engine/device/Screen.h"
#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/render/MainCamera.h"
#include "engine/scene/App.h"
#include "engine/tween/Tween.h"
#include "viewer/environment/ViewerBody.h"
#include "viewer/gestures/TapObjects.h"
#include "viewer/scenes/SceneInfoPopup.h"

namespace Mokura::Viewer {

namespace {

constexpr float degreesPerPixel = 0.2f, metresPerPixel = 0.02f;
constexpr Vec3 usualTarget{0, 1, 0};

Vec3 UsualPlace(App& app) {
  constexpr Vec3 toCamera{0, 2.5f, 9};
  const Vec2 screen = app.Service<Screen>().Size();
  return usualTarget + toCamera * std::max(1.0f, screen.y / screen.x);  // a narrow picture shows less
}

// Of the picture: between the buttons, the scenes and their texts.
Rect FreePart(App& app) {
  bool hasTextsBeside = !SceneInfoPopup::HasRoomForBoth() && !app.Service<Screen>().IsPortrait();
  return hasTextsBeside ? Rect{0.02f, 0.28f, 0.48f, 0.6f} : Rect{0.04f, 0.24f, 0.92f, 0.68f};
}

}  // namespace

void GesturesManager::OnFirstFrame() {
  SetMovingGestures(16);
  SetTapGesture();
  isCreationViewer_ = GetApp().ActiveScene().Name().find(AppScenes::Viewer) != std::string::npos;
  Listen(*this, &GesturesManager::OnPlayModeTriggered);
  Listen(*this, &GesturesManager::OnCameraPlaced);
  GetApp().Service<Screen>().Changed.Subscribe(*this, [this] { FitPicture(); });
}

void GesturesManager::restart() { SetMovingGestures(13); }

void GesturesManager::SetMovingGestures(float zoomSpeed) {
  auto& host = GetApp().Service<GestureHost>();
  for (GestureRecognizer* former :
       std::initializer_list<GestureRecognizer*>{scaleGesture.get(), rotateGesture.get(), panGesture.get()}) {
    if (former) host.Remove(*former);
  }
  scaleGesture = host.Add<ScaleGesture>(*this);
  scaleGesture->zoomSpeed = zoomSpeed;
  rotateGesture = host.Add<PanGesture>(*this);
  panGesture = host.Add<PanGesture>(*this);
  panGesture->minimumTouches = panGesture->maximumTouches = 2;
  auto listen = [this](GestureRecognizer& gesture, void (GesturesManager::*handler)(GestureRecognizer&)) {
    gesture.RunWithAll();
    gesture.Updated.Subscribe(*this, [this, handler](GestureRecognizer& updated) {
      if (IsActiveAndEnabled()) (this->*handler)(updated);  // or another camera shows the project
    });
  };
  listen(*scaleGesture, &GesturesManager::Gesture_Updated);
  listen(*rotateGesture, &GesturesManager::RotateGesture_Updated);
  listen(*panGesture, &GesturesManager::PanGesture_Updated);
  if (tapGesture) SetTapGesture();  // it knows the former drag
}

void GesturesManager::SetTapGesture() {
  auto& host = GetApp().Service<GestureHost>();
  if (tapGesture) host.Remove(*tapGesture);
  tapGesture = host.Add<TapGesture>(*this);
  tapGesture->reportsBegan = true;
  tapGesture->longestPress = INFINITY;
  tapGesture->RunWithAll();
  tapGesture->WaitForFailureOf(*rotateGesture);
  tapGesture->Updated.Subscribe(*this, [this](GestureRecognizer& gesture) { TapGesture_Updated(gesture); });
}

void GesturesManager::Gesture_Updated(GestureRecognizer& gesture) {
  float change = scaleGesture->ScaleMultiplier() - 1;
  if (gesture.State() != GestureState::Executing && (change == 0 || !HasTouches(2, {"Super_L"}))) {
    if (!glide_.IsMoving()) Raise(CameraEvents::CameraMovedEvent(false));
    return;
  }
  Vec3 forward = cam->Owner().ForwardDirection();
  Vec3 before = cam->Owner().Position() + forward * glide_.ZoomToCome();
  float distance = glm::length(before + forward * change);
  if (distance >= zoomSize.y && distance >= glm::length(before)) return;
  glide_.Zoom(change);
}

void GesturesManager::PanGesture_Updated(GestureRecognizer& gesture) {
  if (gesture.State() != GestureState::Executing || !HasTouches(2, {"Super_L", "Control_L"})) return;
  TakeOver();
  glide_.Shift(-gesture.Delta() * metresPerPixel);
}

void GesturesManager::RotateGesture_Updated(GestureRecognizer& gesture) {
  // One point for the whole drag: with another one in the middle of it the picture would lurch.
  if (gesture.State() == GestureState::Began) posHit = FindPivot();
  if (gesture.State() != GestureState::Executing || !HasTouches(1, {"Super_L", "Alt_L"})) return;
  TakeOver();
  rotateDistance = gesture.Delta() * degreesPerPixel;
  glide_.Turn(cam->Owner(), rotateDistance);
}

// The camera is the user's: nothing else moves it meanwhile.
void GesturesManager::TakeOver() {
  StopAllRoutines();
  Tween::KillAllOf(cam->Owner());
}

bool GesturesManager::HasTouches(size_t count, std::initializer_list<const char*> keysInstead) const {
  auto& input = GetApp().Service<Input>();
  return input.Touches().size() == count ||
         std::any_of(keysInstead.begin(), keysInstead.end(), [&](auto key) { return input.IsKeyDown(key); });
}

void GesturesManager::OnCameraPlaced(const BuildModeEvents::SetCameraPositionAndTarget&) {
  glide_.Stop();
  isAtStoredPlace_ = true;
  FitPicture();
}

void GesturesManager::FitPicture() {
  constexpr float usual = 60;  // degrees
  if (!isAtStoredPlace_) {
    if (cam->Owner().Position() == wholePlace_) ShowWhole(whole_);  // the user hasn't moved it since
    return;
  }
  // From a place that a scene has stored, a narrow picture would show less to the sides: its angle is wider.
  const Vec2 screen = GetApp().Service<Screen>().Size();
  float height = std::tan(ToRadians(usual / 2)) * std::max(1.0f, screen.y / screen.x);
  cam->fieldOfView = 2 * ToDegrees(std::atan(height));
}

void GesturesManager::ShowWhole(const Bounds& things) {
  if (isAtStoredPlace_ || things.IsEmpty()) return;
  const Rect free = FreePart(GetApp());
  SceneObject& camera = cam->Owner();
  camera.SetPosition(UsualPlace(GetApp()));
  float distance = glm::distance(camera.Position(), things.Center());
  for (; !cam->ShowsWhole(things, free) && distance < zoomSize.y; distance *= 1.05f) {
    Vec3 seenThere = cam->ViewportToWorld({free.Center(), distance});
    camera.SetPosition(camera.Position() + things.Center() - seenThere);
  }
  whole_ = things;
  wholePlace_ = camera.Position();
}

Vec3 GesturesManager::FindPivot() const {
  constexpr float farAway = 25;
  SceneObject& camera = cam->Owner();
  Ray ray{camera.Position(), camera.ForwardDirection()};
  auto hit = GetApp().Service<PhysicsWorld>().Cast(ray, PhysicsWorld::Unlimited,
                                                   {.layers = LandLayer, .includeTriggers = false});
  if (!hit) return ray.At(farAway);
  SceneObject& object = hit->collider->Owner();
  return object.GetLayer() == Layer::Ground ? hit->point : object.Position();
}

void GesturesManager::OnUpdate() {
  glide_.Update(cam->Owner(), posHit,
                {{panBounds[0].min, panBounds[2].min, panBounds[1].min},
                 {panBounds[0].max, panBounds[2].max, panBounds[1].max}});
}

void GesturesManager::TapGesture_Updated(GestureRecognizer& gesture) {
  if (gesture.State() != GestureState::Ended || !Owner().IsActive()) return;
  if (!isCreationViewer_ && !isPlaying_) return;
  TapObjects(cam->ScreenRay(gesture.StartFocus()), ObjectLayer, annotationLayer);
}

Camera& BuildViewerCamera(AppScene& scene) {
  Camera& camera = AddMainCamera(scene);
  SceneObject& object = camera.Owner();
  object.SetPosition(UsualPlace(scene.GetApp()));
  object.LookAt(usualTarget);
  object.AddComponent<GesturesManager>().cam = camera;
  AddViewerBody(camera, 0.3f);
  return camera;
}

}  // namespace Mokura::Viewer
