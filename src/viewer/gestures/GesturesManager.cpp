#include "viewer/gestures/GesturesManager.h"

#include <algorithm>
#include <cmath>

#include "core/events/CameraEvents.h"
#include "core/events/EventManager.h"
#include "engine/device/Screen.h"
#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/render/MainCamera.h"
#include "engine/render/Picking.h"
#include "engine/scene/App.h"
#include "engine/tween/Tween.h"
#include "scene_objects/PlacedObjectAt.h"
#include "viewer/environment/ViewerBody.h"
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

// On a phone that lies on its side.
bool HasTextsBeside(App& app) {
  if (SceneInfoPopup::HasRoomForBoth() || app.Service<Screen>().IsPortrait()) return false;
  auto* texts = app.FindComponent<SceneInfoPopup>();
  return texts && texts->ShownPart();
}

}  // namespace

void GesturesManager::OnFirstFrame() {
  SetMovingGestures(16);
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
  if (change > 0) change = std::min(change, RoomAhead(before));
  if (change > 0 || scaleGesture->ScaleMultiplier() < 1) glide_.Zoom(change);
}

// From there the camera can come as near as this to what the user looks at. Where that is only the ground or
// the sky, it goes on while anything of the project is in the picture.
float GesturesManager::RoomAhead(Vec3 from) const {
  constexpr float nearest = 0.8f;
  const SceneObject& camera = cam->Owner();
  auto hit = PickRenderer({from, camera.ForwardDirection()}, LandLayer);
  bool isGround = hit && hit->renderer->Owner().GetLayer() == Layer::Ground;
  bool isThing = hit && !isGround && PlacedObjectOf(hit->renderer->Owner(), LandLayer);
  float room = isThing || isGround ? hit->distance - nearest : INFINITY;
  return isThing ? room : std::min(room, WayInSight(from));
}

// Until the last thing leaves the picture at one of its sides.
float GesturesManager::WayInSight(Vec3 from) const {
  const Vec3 moved = cam->Owner().Position() - from;
  std::optional<float> way;
  for (auto& placed : PlacedObjects::All()) {
    auto* box = placed ? placed->GetSceneObject().GetComponent<BoxCollider>() : nullptr;
    if (!box || box->Owner().Tag() == "hidden") continue;
    Vec3 seen = cam->WorldToViewport(box->Owner().ToWorld(box->center) + moved);
    Vec2 aside = glm::abs(Vec2(seen) - 0.5f) * 2.0f;  // 1: at the edge
    float itsWay = seen.z > 0 ? seen.z * (1 - std::max(aside.x, aside.y)) : 0;
    way = std::max(way.value_or(0), itsWay);
  }
  return way.value_or(INFINITY);
}

void GesturesManager::PanGesture_Updated(GestureRecognizer& gesture) {
  if (!gesture.IsRunning() || !HasTouches(2, {"Super_L", "Control_L"})) return;
  TakeOver();
  glide_.Shift(-gesture.Delta() * metresPerPixel);
}

void GesturesManager::RotateGesture_Updated(GestureRecognizer& gesture) {
  // One point for the whole drag: with another one in the middle of it the picture would lurch.
  if (gesture.State() == GestureState::Began) posHit = FindPivot();
  if (!gesture.IsRunning() || !HasTouches(1, {"Super_L", "Alt_L"})) return;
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

// Beside texts things are seen from their front, too: only the picture moves aside.
void GesturesManager::MakeRoom() {
  const bool isAside = !isAtStoredPlace_ && HasTextsBeside(GetApp());
  free_ = isAside ? Rect{0.02f, 0.28f, 0.48f, 0.6f} : Rect{0.04f, 0.24f, 0.92f, 0.68f};
  cam->projection = std::nullopt;
  if (!isAside) return;
  cam->projection = glm::translate(Matrix4(1), Vec3(free_.Center().x * 2 - 1, 0, 0)) * cam->Projection();
}

void GesturesManager::FitPicture() {
  constexpr float usual = 60;  // degrees
  MakeRoom();
  if (!isAtStoredPlace_) {
    bool hasUserMoved = cam->Owner().Position() != wholePlace_;
    if (!hasUserMoved) ShowWhole(whole_, ofAllScenes_);
    return;
  }
  // From a place that a scene has stored, a narrow picture would show less to the sides: its angle is wider.
  const Vec2 screen = GetApp().Service<Screen>().Size();
  float height = std::tan(ToRadians(usual / 2)) * std::max(1.0f, screen.y / screen.x);
  cam->fieldOfView = 2 * ToDegrees(std::atan(height));
}

void GesturesManager::ShowWhole(const Bounds& things, const Bounds& ofAllScenes) {
  constexpr float nearest = 3.5f, step = 1.05f;
  if (isAtStoredPlace_ || things.IsEmpty()) return;
  MakeRoom();
  whole_ = things;
  ofAllScenes_ = ofAllScenes;
  const Vec3 usualPlace = UsualPlace(GetApp());
  const float usual = glm::distance(usualPlace, things.Center());
  float distance = ofAllScenes.IsEmpty() ? usual : nearest;
  while (distance < usual && !ShowNear(distance)) distance *= step;
  if (distance >= usual) {
    cam->Owner().SetPosition(usualPlace);
    for (distance = usual; !cam->ShowsWhole(things, free_) && distance < zoomSize.y; distance *= step) {
      LookAt(things.Center(), distance);
    }
  }
  wholePlace_ = cam->Owner().Position();
}

// With some room around what is there first, and perhaps aside of it, towards what further scenes have.
bool GesturesManager::ShowNear(float distance) {
  constexpr float share = 0.7f;
  const Vec2 size = free_.Size() * share, corner = free_.Center() - size / 2.0f;
  for (float aside : {0.0f, 0.25f, 0.5f, 0.75f, 1.0f}) {
    LookAt(glm::mix(whole_.Center(), ofAllScenes_.Center(), aside), distance);
    if (cam->ShowsWhole(whole_, {corner.x, corner.y, size.x, size.y}) && cam->ShowsWhole(ofAllScenes_, free_))
      return true;
  }
  return false;
}

// In the usual direction.
void GesturesManager::LookAt(Vec3 place, float distance) {
  SceneObject& camera = cam->Owner();
  Vec3 seenThere = cam->ViewportToWorld({free_.Center(), distance});
  camera.SetPosition(camera.Position() + place - seenThere);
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
