/*
 * Searches for a place while scanEnvironmennt is true: a cast through the middle of the picture or
 * a tracked image gives a pose, and Place() ends the search, shows the object and hides the marks.
 * ResetAR() undoes this and searches again. The rules read from the preferences at creation decide
 * which of the two ways is open and how much surface has to be seen first. Where touch is allowed,
 * the indicator and the progress follow the cast with each update; otherwise the progress follows
 * the scanned area.
 */
#include "viewer/ar/PlaceARFrameworkObject.h"

#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "viewer/ar/AnchorPictures.h"
#include "viewer/ar/GroundRing.h"

namespace Mokura::Viewer {

namespace {

constexpr Vec3 heightOfContent(0, 0.7f, 0);  // over the floor of what it is placed in

}  // namespace

PlacingRules PlacingRules::From(int slamSetting, float minimumArea) {
  if (slamSetting == 1) return {.byTouch = true, .byImage = false};
  // A negative area becomes 0, which counts as reached from the start. The other settings have no
  // such limit.
  if (slamSetting == 2) return {.byTouch = false, .byImage = true, .areaBefore = std::max(0.0f, minimumArea)};
  return {};
}

void PlaceARFrameworkObject::OnComponentCreated() {
  auto& preferences = GetApp().Service<Preferences>();
  rules_ = PlacingRules::From(preferences.GetInt("slamsetting"), preferences.GetFloat("minimumareascanned"));
  // Hidden by its scale, not switched off; Place() sets the scale to 1.
  objectToPlace->SetLocalScale(Vec3(0));
  Listen(*this, &PlaceARFrameworkObject::OnContentParent);
}

void PlaceARFrameworkObject::OnFirstFrame() {
  if (GetApp().Service<Preferences>().GetInt("disableshadowreceiver") == 1) {
    for (SceneObject* child : objectToPlace->Children()) {
      if (child->Name() == "ShadowReceiver") child->SetActive(false);
    }
  }
  Raise(MenuEvents::ShowOrHideEvent("OtherCanvas", false));
  Listen(*this, &PlaceARFrameworkObject::OnStartScan);
  // Without a limit nothing is added up: surfaceSize_ stays 0, and 0 >= 0 already counts as
  // enough.
  if (rules_.areaBefore > 0) Listen(*this, &PlaceARFrameworkObject::OnSurfaceSizeChanged);
  if (scanUI_) scanUI_->positioningButton->Clicked.Subscribe(*this, [this] { PlaceObject(); });
  placementIndicator->SetActive(rules_.byTouch);
  if (rules_.byImage) anchors->SetTargets(AnchorPictures());
  // Finding and moving go the same way, so an image that is refused because it isn't tracked yet
  // gets another chance when it moves.
  anchors->Found.Subscribe(*this, [this](const TrackedImage& image) { PlaceObjectOnMarker(image); });
  anchors->Moved.Subscribe(*this, [this](const TrackedImage& image) { PlaceObjectOnMarker(image); });
  // Where touch is allowed, the tracker stays off here, even if images are allowed too; then
  // ResetAR() turns it on.
  WatchForAnchors(!rules_.byTouch && rules_.areaBefore == 0);
  ShowScannedArea();
}

void PlaceARFrameworkObject::OnUpdate() {
  if (!scanEnvironmennt || !rules_.byTouch) return;
  UpdatePlacementPose();
  UpdatePlacementIndicator();
}

void PlaceARFrameworkObject::UpdatePlacementPose() {
  auto hit = cam->Cast(cam->GetComponent<Camera>()->PixelArea().Center());
  placementPoseIsValid = hit.has_value();
  if (!hit) return;
  // Only the position comes from the surface. The rotation follows the camera's level heading, so
  // the object stands upright however the surface is tilted.
  placementPose = {hit->pose.position, LookRotation(Heading())};
}

// Straight down there is none: the last one counts.
Vec3 PlaceARFrameworkObject::Heading() {
  constexpr float least = 0.1f;
  Vec3 forward = cam->Owner().ForwardDirection();
  forward.y = 0;
  // Looking 85 degrees down leaves a level part of about 0.087, too short for a steady direction,
  // so the heading stays as it was. This also keeps a zero vector from being normalized.
  if (glm::length(forward) > least) heading_ = glm::normalize(forward);
  return heading_;
}

void PlaceARFrameworkObject::UpdatePlacementIndicator() {
  focusedIndicator->SetActive(placementPoseIsValid);
  scannningIndicator->SetActive(!placementPoseIsValid);
  ARPose shown = placementPoseIsValid ? placementPose : PlaceBefore(cam->Owner());
  placementIndicator->SetPosition(shown.position);
  placementIndicator->SetRotation(shown.rotation);
  surfaces->focus = placementIndicator->Position();
  ShowProgress(placementPoseIsValid ? 1 : 0.5f);
}

void PlaceARFrameworkObject::ShowProgress(float progress) {
  // The -1 from the start and from ResetAR() differs from the values shown, so the next one gets
  // through.
  if (progress == progress_) return;
  progress_ = progress;
  if (scanUI_) scanUI_->SetProgress(progress, 0.5f);
}

void PlaceARFrameworkObject::PlaceObject() {
  // The button and the operation can call this at any time, also after placing or without a
  // surface; then nothing happens.
  if (!rules_.byTouch || !scanEnvironmennt || !placementPoseIsValid) return;
  Raise(AREvents::ARGestureEvent());
  Place(placementPose);
}

void PlaceARFrameworkObject::PlaceObjectOnMarker(const TrackedImage& image) {
  if (!scanEnvironmennt || !image.isTracked) return;
  Raise(MenuEvents::ShowOrHideEvent("OtherCanvas", true));
  Raise(AREvents::ARGestureEvent{.panGesture = false, .scaleGesture = false, .rotateGesture = false});
  Place(cam->ToWorld(image.Standing()));
}

void PlaceARFrameworkObject::Place(const ARPose& pose) {
  WatchForAnchors(false);
  // From here on, further reports of a moved image are ignored, so the placed object stays where
  // it is until ResetAR().
  scanEnvironmennt = false;
  objectToPlace->SetLocalScale(Vec3(1));
  objectToPlace->SetPosition(pose.position);
  objectToPlace->SetRotation(pose.rotation);
  surfaces->Owner().SetActive(false);
  placementIndicator->SetActive(false);
  Raise(AREvents::ARPlaceObjectEvent(parentAR.Get(), heightOfContent));
}

void PlaceARFrameworkObject::ResetAR() {
  Raise(MenuEvents::ShowOrHideEvent("OtherCanvas", false));
  parentAR->SetLocalPosition(Vec3(0));
  parentAR->SetLocalEulerAngles({0, 180, 0});
  if (SceneObject* content = parentAR->Child(0)) content->SetLocalPosition(Vec3(0));
  objectToPlace->SetLocalScale(Vec3(0));
  surfaces->Owner().SetActive(true);
  scanEnvironmennt = true;
  placementIndicator->SetActive(rules_.byTouch);
  // Has to come before ShowScannedArea(), or an unchanged value would be skipped there.
  progress_ = -1;
  // The area seen so far outlives a reset: if it was enough once, images count again at once.
  WatchForAnchors(rules_.byImage && surfaceSize_ >= rules_.areaBefore);
  ShowScannedArea();
}

void PlaceARFrameworkObject::WatchForAnchors(bool doesWatch) { anchors->SetEnabled(doesWatch); }

void PlaceARFrameworkObject::OnContentParent(const AREvents::SetARContentParent& event) {
  event.objectAR->SetParent(parentAR.Get(), false);
  event.objectAR->ResetLocalPlacement();
}

void PlaceARFrameworkObject::OnSurfaceSizeChanged(const AREvents::SurfaceSizeChanged& event) {
  // Asked before adding, so only the event that crosses the limit turns the tracker on. With a
  // limit of 2, going from 1.5 to 2.1 does so; later events just add, and can't wake the tracker
  // after placing.
  bool wasEnough = surfaceSize_ >= rules_.areaBefore;
  surfaceSize_ += event.size;
  if (wasEnough) return;
  ShowScannedArea();
  if (surfaceSize_ >= rules_.areaBefore) WatchForAnchors(true);
}

// Where the user chooses the place, the surface in the middle of the picture counts instead.
void PlaceARFrameworkObject::ShowScannedArea() {
  if (rules_.byTouch) return;
  // Below the limit the progress stays under 0.9: 1 of 2 square metres gives 0.45. A limit of 0
  // takes the first branch, so there is no division by zero.
  ShowProgress(surfaceSize_ >= rules_.areaBefore ? 1 : surfaceSize_ / rules_.areaBefore * 0.9f);
}

}  // namespace Mokura::Viewer
