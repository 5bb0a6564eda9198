/*
 * Ties one scene object to one target of the image tracker by their common name. The first frame
 * subscribes to the tracker and has the picture read in the background, after which the target is
 * registered. From then on each sighting runs through See, which moves the object and calls
 * OnFound if it wasn't tracked, and a loss leads to OnLost. These two switch the content, hide or
 * restore what else hangs below, raise the events and write the reports.
 */
#include "markers/targets/TrackerImageTargetController.h"

#include "backend/analytics/Analytics.h"
#include "core/events/AREvents.h"
#include "core/events/EventManager.h"
#include "core/events/MarkerScanEvents.h"
#include "core/events/ScanAREvents.h"
#include "core/state/Resources.h"
#include "engine/ar/SimulatedRoom.h"
#include "engine/base/Logger.h"
#include "engine/images/ReadPicture.h"
#include "engine/render/Renderer.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "engine/tasks/Background.h"
#include "engine/ui/Canvas.h"
#include "markers/content/AssetLoaderQueue.h"
#include "markers/content/MarkerLoader.h"
#include "markers/qr/QRMarkerDesign.h"

namespace Mokura::Markers {

// --- The target in the tracker

void TrackerImageTargetController::OnFirstFrame() {
  // A move can be the first sighting that counts: after a pause with its object switched off,
  // Tracked is false although the tracker may still follow the print. So both events go to See,
  // which decides by Tracked.
  ImageTracker->Found.Subscribe(*this, [this](const TrackedImage& image) { See(image); });
  ImageTracker->Moved.Subscribe(*this, [this](const TrackedImage& image) { See(image); });
  ImageTracker->Lost.Subscribe(*this, [this](const TrackedImage& image) {
    // The tracker reports every target to every controller, hence the name. Tracked keeps a loss
    // from being handled twice, for example after TemporaryDisableMarker has already called
    // OnLost.
    if (Tracked && image.name == Owner().Name()) OnLost();
  });
  if (!isGiven_) LoadImageTarget();
}

void TrackerImageTargetController::LoadImageTarget() {
  // A QR target has no picture to wait for, so it counts as read at once and is added with a null
  // picture.
  isRead_ = qrmarker;
  if (qrmarker) return AddTarget(nullptr);
  // Copied into a local, so that the background task works on its own string and doesn't touch the
  // component.
  std::string path = Type == 1 ? Resources::Path(TargetPath) : TargetPath;
  RunInBackground(
      *this, [path] { return ReadPicture(path); },
      [this](Result<Picture> picture) {
        // Set before the result is looked at. If a failed read left it false, IsBeingLearned would
        // stay true and BeginToLook would never switch the tracker on.
        isRead_ = true;
        if (picture) return AddTarget(std::make_shared<const Picture>(picture.Take()));
        Logger::Error(Owner().Name() + " decode image file data failed: " + picture.Error());
      });
}

// Prints are as wide as those in the simulated room. What stands on them fits them in any case: a print of
// another size only seems to be nearer, or farther away.
void TrackerImageTargetController::AddTarget(std::shared_ptr<const Picture> picture) {
  // The tracker measures the code, which is only a share of the print's width, so the width of a
  // square print is reduced by that share. See divides by it again.
  float width = picture ? RoomPrint::WidthOnTable(picture->width, picture->height)
                        : RoomPrint::WidthOnTable(1, 1) * QRMarkerDesign::CodeShare;
  ImageTracker->AddTarget({Owner().Name(), std::move(picture), width, qrmarker});
}

void TrackerImageTargetController::SetTargetFromCloud(ImageTarget target) {
  isGiven_ = isRead_ = true;
  // Whatever name the target came with is replaced, because See and the handler of losses compare
  // with the object's name.
  target.name = Owner().Name();
  ImageTracker->AddTarget(std::move(target));
}

// One that was switched off for a while is found anew.
void TrackerImageTargetController::See(const TrackedImage& image) {
  if (image.name != Owner().Name() || !IsActiveAndEnabled()) return;
  // For a QR marker the tracker gives the size of the code. With a share of 0.5, a code 0.1 m wide
  // would mean a print of 0.2 m.
  printWidth_ = qrmarker ? image.size.x / QRMarkerDesign::CodeShare : image.size.x;
  // The pose is set before OnFound, so that the content appears on the print and not where the
  // object was last.
  OnTracking(image.pose);
  if (!Tracked) OnFound();
}

void TrackerImageTargetController::OnTracking(const ARPose& pose) {
  SceneObject& target = Owner();
  target.SetLocalPosition(pose.position);
  target.SetLocalRotation(pose.rotation);
  // A print 0.2 m wide with a TargetSize of 1 gives a scale of 0.2, so a child one unit wide spans
  // the print. Mirroring negates only x, and TargetWidth is negative then as well.
  float width = printWidth_ * TargetSize;
  target.SetLocalScale({xFlip ? -width : width, width, width});
}

// --- Found and lost

void TrackerImageTargetController::OnFound() {
  // Set before any event: ReloadMarker below attaches a new loader and calls ShowOrHideLoader,
  // which would hide it if the target didn't count as tracked yet.
  Tracked = true;
  const std::string& name = Owner().Name();
  Reveal();
  if (markerLoader) {
    markerLoader->isMarkerFound = true;
    markerLoader->Owner().SetActive(true);
    markerLoader->SetContentActive(true);
    // Finding the print again is also the next try after a failed load: the event puts a new
    // loader in place of this one.
    if (markerLoader->progressPanel && markerLoader->_isLoadDataFailed) {
      Raise(ScanAREvent::ReloadMarker{&Owner(), markerLoader->_markerData, true});
    }
    if (auto* queue = markerLoader->assetLoaderQueue.Get()) queue->MarkerActive.Add(name);
  }
  Raise(ScanAREvent::HideOverlayObjectMarker{name});
  if (qrmarker) Raise(MarkerScanEvents::MarkerQREvent{true, &Owner()});
  viewDuration = float(GetApp().Time().Now());
  ReportFound();
  Raise(MarkerScanEvents::MarkerFoundEvent{Marker().marker_id, Marker().project_id, &Owner()});
  Logger::Info("marker found: " + name);
}

void TrackerImageTargetController::OnLost() {
  Tracked = false;
  const std::string& name = Owner().Name();
  if (markerLoader) markerLoader->isMarkerFound = false;
  Raise(ScanAREvent::ShowOverlayObjectMarker{name});  // which takes an object off the marker
  Conceal();
  if (markerLoader) {
    markerLoader->SetContentActive(false);
    if (auto* queue = markerLoader->assetLoaderQueue.Get()) queue->MarkerActive.Remove(name);
  }
  if (qrmarker) Raise(MarkerScanEvents::MarkerQREvent{false, &Owner()});
  // A print that was lost before its content had finished loading gives no duration and isn't
  // counted.
  if (markerLoader && markerLoader->finishedLoadingObject) ReportLost();
  Raise(MarkerScanEvents::MarkerLostEvent{Marker().marker_id, Marker().project_id, &Owner()});
  Logger::Info("marker lost: " + name);
}

const MarkerData& TrackerImageTargetController::Marker() const {
  // An empty record stands in while there is no loader or no data, so callers can read the ids
  // without a check and get empty ones.
  static const MarkerData none;
  return markerLoader && markerLoader->_markerData ? *markerLoader->_markerData : none;
}

// What its project shows comes and goes as a whole, with the loader's content, and keeps what it hides
// itself.
void TrackerImageTargetController::Conceal() {
  const SceneObject* content = markerLoader ? markerLoader->AssetDataParent.Get() : nullptr;
  auto hide = [&](Component& part) {
    // Parts that are off already aren't noted, so Reveal won't switch on what was off before. For
    // the same reason a second call adds nothing to the list. Parts below the content's parent are
    // left to SetContentActive.
    if (!part.IsEnabled() || (content && part.Owner().IsChildOf(*content))) return;
    part.SetEnabled(false);
    hidden_.push_back(part);
  };
  for (Renderer* renderer : Owner().GetComponentsInChildren<Renderer>(true)) hide(*renderer);
  for (Canvas* canvas : Owner().GetComponentsInChildren<Canvas>(true)) hide(*canvas);
}

void TrackerImageTargetController::Reveal() {
  // The list is emptied as it is taken, so each part comes back once. Parts destroyed in the
  // meantime, such as those of a replaced loader, have an empty reference and are skipped.
  for (auto& part : std::exchange(hidden_, {})) {
    if (part) part->SetEnabled(true);
  }
}

void TrackerImageTargetController::ShowOrHideLoader() {
  // Out of view, Conceal adds the new loader's parts to those that wait for Reveal. In view,
  // markerLoader has to be set already, as it is used without a check.
  if (!Tracked) return Conceal();
  markerLoader->isMarkerFound = true;
  markerLoader->SetContentActive(true);
}

// --- Reports

std::string TrackerImageTargetController::MarkerKind() const {
  return qrmarker && markerLoader ? "QR" : "custom";
}

void TrackerImageTargetController::ReportFound() const {
  const MarkerData& marker = Marker();
  Analytics::LogEvent(qrmarker ? "scan_marker_qr" : "scan_marker", Owner().Name(), 1);
  Analytics::LogEvent("marker_found", {{"marker_id", marker.marker_id},
                                       {"project_id", marker.project_id},
                                       {"marker_type", MarkerKind()},
                                       {"open_scanner_id", Analytics::ViewerSessionID},
                                       {"marker_path", marker.path}});
}

void TrackerImageTargetController::ReportLost() {
  // viewDuration holds the time of the last find, so this is how long the print was in view: found
  // at 10 s and lost at 12.5 s gives 2500.
  float milliseconds = float(GetApp().Time().Now() - viewDuration) * 1000;
  Analytics::LogEvent("marker_content_loaded", {{"marker_id", Marker().marker_id},
                                                {"project_id", Marker().project_id},
                                                {"marker_type", MarkerKind()},
                                                {"duration", milliseconds}});
  // Each controller counts once, and QR markers don't count. The number continues over runs of the
  // app: with 4 stored, this content becomes 5 and 5 is stored.
  if (qrmarker || customMarkerSession != 0) return;
  constexpr const char* count = "scan_custom_marker_count";
  auto& preferences = GetApp().Service<Preferences>();
  customMarkerSession = preferences.GetInt(count) + 1;
  preferences.SetInt(count, customMarkerSession);
}

}  // namespace Mokura::Markers
