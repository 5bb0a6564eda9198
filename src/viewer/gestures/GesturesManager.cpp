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

constexpr float degreesPerPoint = 0.2f, metresPerPoint = 0.02f;
constexpr float nearest = 0.8f;  // to what the camera looks at
// From the front, which texts face, but a little towards the side from which makers see it in the editor: so
// things stand beside each other as they were arranged.
constexpr Vec3 usualTarget{0, 1, 0}, usualPlace{2.2f, 7.5f, 8.1f};

// The nearest place from which a camera that is turned like this one has them all in that part of its
// picture. Each side of the part is a plane through the camera, and all corners have to be within the four.
Vec3 NearestPlaceFor(const std::vector<Bounds>& things, const Camera& camera, Rect part) {
  const float farthest = camera.farPlane / 2;
  const Matrix4 toView = camera.WorldToView();
  auto slopeTo = [&](Vec2 seen) { return Vec2(TransformPoint(toView, camera.ViewportToWorld({seen, 1}))); };
  const Vec2 low = slopeTo(part.Min()), high = slopeTo(part.Max());
  Vec2 atLow(INFINITY), atHigh(-INFINITY);
  float front = INFINITY;
  for (const Bounds& thing : things) {
    for (int corner = 0; corner < 8; ++corner) {
      Vec3 isMax(corner & 1, corner >> 1 & 1, corner >> 2);
      Vec3 point = TransformPoint(toView, glm::mix(thing.min, thing.max, isMax));
      atLow = glm::min(atLow, Vec2(point) - low * point.z);
      atHigh = glm::max(atHigh, Vec2(point) - high * point.z);
      front = std::min(front, point.z);
    }
  }
  const Vec2 depth = (atLow - atHigh) / (high - low);
  const float z = std::clamp(std::min(depth.x, depth.y), front - farthest, front - nearest);
  return TransformPoint(glm::inverse(toView), {(atLow + atHigh + (low + high) * z) / 2.0f, z});
}

}  // namespace

void GesturesManager::OnFirstFrame() {
  SetMovingGestures(16);
  Listen(*this, &GesturesManager::OnCameraPlaced);
  texts_ = GetApp().FindComponent<SceneInfoPopup>(true);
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

// From there the camera can come as near as this to what the user looks at, or through it, as into a house,
// while there is more of the project to see behind it. Where that is only the ground or the sky, it goes on
// while anything of the project is in the picture.
float GesturesManager::RoomAhead(Vec3 from) const {
  auto hit = PickRenderer({from, cam->Owner().ForwardDirection()}, LandLayer);
  if (!hit) return WayInSight(from);
  const float room = hit->distance - nearest;
  const bool isGround = hit->renderer->Owner().GetLayer() == Layer::Ground;
  const SceneObject* thing = isGround ? nullptr : PlacedObjectOf(hit->renderer->Owner(), LandLayer);
  const float way = WayInSight(from, thing);
  if (!thing) return isGround ? std::min(room, way) : way;
  return way > hit->distance + nearest ? way : room;
}

// Until the last thing, beside that one, leaves the picture at one of its sides.
float GesturesManager::WayInSight(Vec3 from, const SceneObject* except) const {
  const Vec3 moved = cam->Owner().Position() - from;
  std::optional<float> way;
  for (auto& placed : PlacedObjects::All()) {
    auto* box = placed ? placed->GetSceneObject().GetComponent<BoxCollider>() : nullptr;
    if (!box || box->Owner().Tag() == "hidden" || &box->Owner() == except) continue;
    Vec3 seen = cam->WorldToViewport(box->Owner().ToWorld(box->center) + moved);
    Vec2 aside = glm::abs(Vec2(seen) - 0.5f) * 2.0f;  // 1: at the edge
    float itsWay = seen.z > 0 ? seen.z * (1 - std::max(aside.x, aside.y)) : 0;
    way = std::max(way.value_or(0), itsWay);
  }
  return way.value_or(except ? 0 : INFINITY);
}

void GesturesManager::PanGesture_Updated(GestureRecognizer& gesture) {
  if (!gesture.IsRunning() || !HasTouches(2, {"Super_L", "Control_L"})) return;
  TakeOver();
  glide_.Shift(-gesture.Delta() * metresPerPoint);
}

void GesturesManager::RotateGesture_Updated(GestureRecognizer& gesture) {
  // One point for the whole drag: with another one in the middle of it the picture would lurch.
  if (gesture.State() == GestureState::Began) posHit = FindPivot();
  if (!gesture.IsRunning() || !HasTouches(1, {"Super_L", "Alt_L"})) return;
  TakeOver();
  rotateDistance = gesture.Delta() * degreesPerPoint;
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

// Of the picture: between the buttons, the scenes and their texts. A wide picture has room at its sides,
// where near things would look huge.
Rect GesturesManager::FreePart() const {
  const Rect upright{0.04f, 0.26f, 0.92f, 0.62f}, wide{0.15f, 0.28f, 0.7f, 0.56f},
      low{0.15f, 0.43f, 0.7f, 0.43f};
  const Rect besideTexts{0.02f, 0.28f, 0.48f, 0.6f};
  const Rect uprightAlone{0.04f, 0.12f, 0.92f, 0.76f}, wideAlone{0.15f, 0.14f, 0.7f, 0.7f};
  const bool isUpright = GetApp().Service<Screen>().IsPortrait();
  const bool isAlone = texts_ && !texts_->sceneScrollRect->IsShown();
  if (isAlone) return isUpright ? uprightAlone : wideAlone;
  if (isUpright) return upright;
  bool isPhone = !SceneInfoPopup::HasRoomForBoth();
  if (!isPhone || !texts_ || !texts_->ShownPart()) return wide;
  return texts_->IsClosed() ? low : besideTexts;
}

// Beside texts things are seen from the same side: only the picture moves aside.
void GesturesManager::MakeRoom() {
  free_ = FreePart();
  cam->projection = std::nullopt;
  const bool isAside = free_.Max().x <= 0.5f;
  if (!isAside || isAtStoredPlace_) return;
  cam->projection = glm::translate(Matrix4(1), Vec3(free_.Center().x * 2 - 1, 0, 0)) * cam->Projection();
}

void GesturesManager::FitPicture() {
  constexpr float usual = 60;  // degrees
  MakeRoom();
  if (!isAtStoredPlace_) {
    bool hasUserMoved = cam->Owner().Position() != wholePlace_;
    if (!hasUserMoved) ShowWhole(whole_);
    return;
  }
  // From a place that a scene has stored, a narrow picture would show less to the sides: its angle is wider.
  const Vec2 screen = GetApp().Service<Screen>().Size();
  float height = std::tan(ToRadians(usual / 2)) * std::max(1.0f, screen.y / screen.x);
  cam->fieldOfView = 2 * ToDegrees(std::atan(height));
}

void GesturesManager::ShowWhole(std::vector<Bounds> things) {
  auto isLost = [this](const Bounds& thing) {
    return glm::length(glm::clamp(Zero, thing.min, thing.max)) > zoomSize.y;
  };
  std::erase_if(things, [](const Bounds& thing) { return thing.IsEmpty(); });
  if (!std::ranges::all_of(things, isLost)) std::erase_if(things, isLost);
  if (isAtStoredPlace_ || things.empty()) return;
  whole_ = std::move(things);
  MakeRoom();
  wholePlace_ = NearestPlaceFor(whole_, *cam, free_);
  cam->Owner().SetPosition(wholePlace_);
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
  if (FreePart() != free_) FitPicture();
  glide_.Update(cam->Owner(), posHit,
                {{panBounds[0].min, panBounds[2].min, panBounds[1].min},
                 {panBounds[0].max, panBounds[2].max, panBounds[1].max}});
}

Camera& BuildViewerCamera(AppScene& scene) {
  Camera& camera = AddMainCamera(scene);
  SceneObject& object = camera.Owner();
  object.SetPosition(usualPlace);
  object.LookAt(usualTarget);
  object.AddComponent<GesturesManager>().cam = camera;
  AddViewerBody(camera, 0.3f);
  return camera;
}

}  // namespace Mokura::Viewer
