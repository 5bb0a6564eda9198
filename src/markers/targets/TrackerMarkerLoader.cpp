/*
 * Turns lists of markers into targets that the tracker can recognise. Begin asks for the built-in
 * bundle, ProcessList makes a target with a loader for each marker, first from cached pictures and
 * then from fetched ones, and BeginToLook switches the tracker on in between. The first FinishList
 * closes the loading panel and requests the bundles added earlier, which take the same path. After
 * that, events reload, remove or pause targets. The order of imageTargetControllers also decides
 * which prints lie in the simulated room.
 */
#include "markers/targets/TrackerMarkerLoader.h"

#include <algorithm>

#include "backend/Backend.h"
#include "backend/analytics/Analytics.h"
#include "core/events/EventManager.h"
#include "core/events/ProjectEvents.h"
#include "core/state/GameStatic.h"
#include "core/state/NativeBridge.h"
#include "engine/base/Logger.h"
#include "engine/base/ReplaceAll.h"
#include "engine/device/Device.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "markers/MarkerCaches.h"
#include "markers/content/AssetLoaderQueue.h"
#include "markers/content/MarkerLoader.h"
#include "markers/targets/RoomPrints.h"
#include "ui/popups/WidgetProxy.h"
#include "viewer/ar/ARSupport.h"

namespace Mokura::Markers {

namespace {

constexpr const char* builtInBundle = "MokuraMarker";

// The bundles that were added to the built-in one; each later scan asks for them too.
struct AdditionalTrackerMarker {
  std::vector<std::string> listAdditionalMarker;
  RECORD_FIELDS(listAdditionalMarker)
};

// An address without the first server's path comes back unchanged. FetchPicture then passes the
// same address twice.
std::string OnDynamicStorage(const std::string& address) {
  return ReplaceAll(address, GameStatic::storageServerPathDigitalOcean, GameStatic::dynamicStorageServerPath);
}

}  // namespace

// --- The scan

void TrackerMarkerLoader::OnComponentCreated() {
  if (GameStatic::GetPreviousMenu() == "exclusive content") GameStatic::deeplinkId.clear();
}

void TrackerMarkerLoader::OnFirstFrame() {
  initializeProgressText->text = "Initializing scanner";
  ShowProgress(0);
  loadingPanel->SetActive(true);
  updatePanel->SetActive(false);
  // Stays off until BeginToLook, when the first pictures have been learned.
  tracker->SetEnabled(false);
  startTime_ = GetApp().Time().Now();
  MarkerCaches(GetApp()).Prepare();
  LookAtTable(GetApp());
  LayPrintsInRoom();  // else those of the scan before would be found first
  Analytics::LogScreen("AR Scan Marker Menu");
  StartRoutine(Begin());
}

Routine TrackerMarkerLoader::Begin() {
  // Noted here because this request doesn't go through RequestBundle, which notes the names of the
  // others.
  markerBundleLoaded_ = {builtInBundle};
  co_await Seconds(1);
  GetMarkerData(builtInBundle, [this](const std::string* json) { LoadMarkerData(json); });
  // Events are heard only from here on, so those raised in the scan's first second pass unnoticed.
  Listen(*this, &TrackerMarkerLoader::OnReloadProjectQR);
  Listen(*this, &TrackerMarkerLoader::OnAdditionalMarker);
  Listen(*this, &TrackerMarkerLoader::OnReloadMarker);
  Listen(*this, &TrackerMarkerLoader::OnDeactivateMarker);
  Listen(*this, &TrackerMarkerLoader::OnTemporaryDisable);
  if (GetApp().Service<Device>().platform != Platform::Android) co_return;
  co_await Seconds(1);
  WidgetProxy::Root().ShowPopup(Viewer::mindSurroundings, {PopupButton("OK")});
}

void TrackerMarkerLoader::StopAR() {
  // The link's data is static and outlives this scene, so without this the next scan would still
  // find it.
  GameStatic::deeplinkData.clear();
  GameStatic::deeplinkId.clear();
  GameStatic::deeplinkUser.clear();
  GameStatic::depplinkType = 0;
  NativeBridge::BackToNativeBridge();
}

void TrackerMarkerLoader::OnAppQuit() {
  float milliseconds = float(GetApp().Time().Now() - startTime_) * 1000;
  Analytics::LogEvent(
      "close_scanner",
      {{"duration", milliseconds}, {"src", "app_close"}, {"open_scanner_id", Analytics::ViewerSessionID}});
}

void TrackerMarkerLoader::ClearCacheMarker() { MarkerCaches(GetApp()).Clear(); }

// --- Lists of markers

void TrackerMarkerLoader::GetMarkerData(const std::string& bundleName, OnList onFinished) {
  // The answer may come when this component is gone. The callbacks passed in capture a bare
  // `this`, and only this check of the reference keeps them from being called then.
  auto take = [self = Ref(*this), onFinished](const std::string& json) {
    if (self) onFinished(&json);
  };
  // When the request fails, the list kept in the caches takes its place. Only if that can't be
  // read either does onFinished get null; a failure to find the path is carried along into `copy`.
  auto useCopy = [self = Ref(*this), bundleName, onFinished](const std::string& error) {
    if (!self) return;
    auto path = MarkerCaches(self->GetApp()).List(bundleName);
    auto copy = path ? Files::ReadText(*path) : path.AsFailure();
    if (copy) return onFinished(&*copy);
    Logger::Warning("data marker bundle null: " + error);
    onFinished(nullptr);
  };
  Backend::Instance().GetMarkerData(bundleName, take, useCopy);
}

// Null means neither an answer nor a copy. The tracker is still switched on and FinishList still
// runs, or the loading panel would stay up for good.
void TrackerMarkerLoader::LoadMarkerData(const std::string* json) {
  if (json) {
    StartRoutine(ProcessList(*json));
  } else {
    StartRoutine(BeginToLook());
    FinishList();
  }
}

// One marker a frame, so that a long list doesn't hold up the picture; those that the device has come first.
Routine TrackerMarkerLoader::ProcessList(std::string json) {
  // The first list has the loading panel for its progress, so the small note is only for later
  // ones.
  if (markerInitilized) updatePanel->SetActive(true);
  ListMarkerData list;
  // After an error the routine goes on with what `list` holds, so that BeginToLook and FinishList
  // are reached in any case.
  if (auto read = ReadJson(json, list); !read) Logger::Error("a list of markers: " + read.Error());
  MarkerCaches caches(GetApp());
  std::vector<MarkerDataPtr> missing;
  size_t count = list.marker_id.size();
  for (size_t i = 0; i < count; ++i) {
    updateProgressText->text = "Updating Scanner  (" + std::to_string(i) + "/" + std::to_string(count) + ")";
    // This pass fills the first half of the bar and the downloads the second: marker 5 of 10 gives
    // 0.25, and the second of 4 downloads 0.75. An empty list skips the loop, so nothing is
    // divided by zero.
    ShowProgress(float(i) / float(count) * 0.5f);
    MarkerDataPtr marker = MarkerAt(list, i);
    // Asked with the list's update time, the same value that CreateMarkerTarget stores as the
    // stamp.
    if (caches.HasPicture(marker->marker_id, marker->update_time)) {
      CreateMarkerTarget(marker);
      co_await EndOfFrame();
    } else {
      missing.push_back(marker);
    }
    co_await EndOfFrame();
  }
  // Started but not awaited: markers with a cached picture can be scanned while the missing ones
  // are still fetched, one after the other.
  StartRoutine(BeginToLook());
  for (size_t i = 0; i < missing.size(); ++i) {
    co_await FetchPicture(missing[i]);
    ShowProgress(float(i + 1) / float(missing.size()) * 0.5f + 0.5f);
  }
  ShowProgress(1);
  co_await EndOfFrame();
  FinishList();
}

// Not before the pictures that the device has are known: one that isn't may be taken for another.
Routine TrackerMarkerLoader::BeginToLook() {
  if (tracker->IsEnabled()) co_return;
  // A copy, so that targets added during the wait don't prolong it. A target removed meanwhile
  // leaves an empty reference, which counts as done.
  std::vector<Ref<TrackerImageTargetController>> first = imageTargetControllers;
  co_await Until(std::function<bool()>([&first] {
    return std::ranges::none_of(first, [](auto& target) { return target && target->IsBeingLearned(); });
  }));
  tracker->SetEnabled(true);
}

Routine TrackerMarkerLoader::FetchPicture(MarkerDataPtr marker) {
  Result<void> kept;
  co_await MarkerCaches::FetchPicture(marker, {OnDynamicStorage(marker->path), marker->path}, &kept);
  if (kept) {
    CreateMarkerTarget(marker);
  } else {
    // A failed download costs only this marker; ProcessList goes on with the next.
    Logger::Error("error load Texture " + kept.Error());
  }
}

void TrackerMarkerLoader::FinishList() {
  updatePanel->SetActive(false);
  // The exchange returns the former value, so this branch runs for the first list only. Otherwise
  // the end of each added bundle would request all of them again, without end.
  if (!std::exchange(markerInitilized, true)) {
    loadingPanel->SetActive(false);
    RequestKnownBundles();
  }
  Raise(ScanAREvent::ShowSearchMarkerEvent{true});
}

void TrackerMarkerLoader::ShowProgress(float fraction) { initialProgressBar->fillAmount = fraction; }

void TrackerMarkerLoader::RequestBundle(const std::string& name) {
  // Noted when it is requested and not when it arrives, so that RequestNewBundle turns away a
  // second request while the first is still on its way.
  markerBundleLoaded_.push_back(name);
  GetMarkerData(name, [this](const std::string* json) { LoadMarkerData(json); });
}

void TrackerMarkerLoader::RequestKnownBundles() {
  AdditionalTrackerMarker known;
  auto file = Files::ReadText(MarkerCaches(GetApp()).AdditionalBundles());
  // No file, or one that can't be parsed, simply means no added bundles.
  if (file) known = FromJson<AdditionalTrackerMarker>(*file).ValueOr({});
  for (const std::string& name : known.listAdditionalMarker) {
    // The saved list is a copy of markerBundleLoaded_ and so contains the built-in bundle, which
    // Begin has requested already.
    if (name != builtInBundle) RequestBundle(name);
  }
  // Set even if there were none, because RequestNewBundle waits for it.
  areKnownBundlesRequested_ = true;
}

void TrackerMarkerLoader::OnAdditionalMarker(const ScanAREvent::LoadAdditionalMarker& event) {
  StartRoutine(RequestNewBundle(event.bundleMarkerName));
}

Routine TrackerMarkerLoader::RequestNewBundle(std::string name) {
  // Before the saved bundles are in markerBundleLoaded_, the check below could miss one that is
  // about to be requested, and the file written at the end would lose the saved names.
  co_await Until(std::function<bool()>([this] { return areKnownBundlesRequested_; }));
  co_await Seconds(1);
  if (std::ranges::count(markerBundleLoaded_, name)) {
    Logger::Info("the markers of " + name + " are here already");
    co_return;
  }
  RequestBundle(name);
  // RequestBundle has added the new name by now, so the list written here includes it.
  auto written = Files::Write(MarkerCaches(GetApp()).AdditionalBundles(),
                              std::string_view(ToJson(AdditionalTrackerMarker{markerBundleLoaded_})));
  if (!written) Logger::Error(written.Error());
}

// --- Targets

SceneObject* TrackerMarkerLoader::FindTarget(const std::string& markerId) const {
  for (SceneObject* child : Owner().Children()) {
    if (child->Name() == markerId) return child;
  }
  return nullptr;
}

// What stands on it is lost first.
void TrackerMarkerLoader::RemoveTarget(SceneObject& target) {
  if (auto* controller = target.GetComponent<TrackerImageTargetController>();
      controller && controller->Tracked) {
    controller->OnLost();
  }
  // The tracker knows targets by name, so the old one has to go before CreateMarkerTarget adds
  // another under the same id.
  tracker->RemoveTarget(target.Name());
  Destroy(target);
  std::erase_if(imageTargetControllers, [](auto& controller) { return !controller; });
}

void TrackerMarkerLoader::CreateMarkerTarget(MarkerDataPtr marker) {
  MarkerCaches caches(GetApp());
  auto picture = caches.Picture(marker->marker_id);
  // Checked before the older target is removed, so that a marker whose new picture can't be had
  // keeps the target it has.
  if (!picture) return Logger::Error(picture.Error());
  if (SceneObject* older = FindTarget(marker->marker_id)) RemoveTarget(*older);
  caches.SetStamp(marker->marker_id, marker->update_time);

  SceneObject& target = CreateObject(marker->marker_id, &Owner());
  // The fields are filled in while the component is being added, as its first frame already
  // subscribes to the tracker and reads TargetPath.
  auto& controller =
      target.AddComponent<TrackerImageTargetController>([&](TrackerImageTargetController& controller) {
        controller.ImageTracker = tracker;
        controller.TargetPath = *picture;
        controller.Type = 0;
        controller.qrmarker = IsQRMarker(marker->marker_id);
      });
  AttachLoaderToMarker(target, marker, false);
  // An owner's newest marker comes first. It keeps its place in the room when the older ones follow.
  auto isNewer = [&marker](const auto& other) {
    return other && other->Marker().marker_bundle_id == marker->marker_bundle_id &&
           other->Marker().update_time > marker->update_time;
  };
  imageTargetControllers.insert(std::ranges::find_if(imageTargetControllers, isNewer), controller);
  // Each new marker restarts the wait, so a quick run of them lays the prints once, 0.2 seconds
  // after the last.
  layingPrints_.Stop();
  layingPrints_ = After(0.2, [this] { LayPrintsInRoom(); });
}

void TrackerMarkerLoader::AttachLoaderToMarker(SceneObject& target, MarkerDataPtr marker, bool reload) {
  target.SetTag("marker");
  // The former loader goes with all that hangs below the target. If the template is missing, the
  // target is left without a loader.
  for (SceneObject* child : target.Children()) Destroy(*child);
  SceneObject* original = GetApp().LoadTemplate("ARMode/MarkerLoader");
  if (!original) return;
  SceneObject& copy = Instantiate(*original, &target);
  auto& loader = *copy.GetComponent<MarkerLoader>();
  // The data and the queue are set before SetActive, so that a loader that starts at once has
  // them.
  loader._markerData = std::move(marker);
  loader.assetLoaderQueue = queue;
  copy.SetLocalPosition({0, 0, 0});
  // Relative to the target, whose scale is the print's width: on a print of 0.2 m this gives 0.2 *
  // 0.7 = 0.14.
  copy.SetLocalScale(Vec3(0.7f));
  copy.SetLocalEulerAngles({-90, -180, 180});
  // On a new target the loader stays inactive until OnFound activates it, so projects aren't
  // started for prints that nobody has scanned. A reload starts at once.
  copy.SetActive(reload);
  auto& controller = *target.GetComponent<TrackerImageTargetController>();
  controller.markerLoader = loader;
  // Needs the new markerLoader, whose content Conceal leaves out and whose flags are set if the
  // print is in view.
  controller.ShowOrHideLoader();
}

void TrackerMarkerLoader::ReloadMarkerObject(SceneObject& target, MarkerDataPtr marker) {
  AttachLoaderToMarker(target, std::move(marker), true);
}

TrackerImageTargetController* TrackerMarkerLoader::GetProjectImageTargetController(
    const std::string& projectId) {
  // Several markers may show the same project; the first in the list is returned.
  for (auto& controller : imageTargetControllers) {
    if (!controller || !controller->markerLoader) continue;
    const MarkerDataPtr& marker = controller->markerLoader->_markerData;
    if (marker && marker->project_id == projectId) return controller.Get();
  }
  return nullptr;
}

SceneObject* TrackerMarkerLoader::PlaceOf(const std::string& projectId) {
  auto* controller = GetProjectImageTargetController(projectId);
  // No check of markerLoader is needed, as the search returns only controllers that have one.
  return controller ? controller->markerLoader->AssetDataParent.Get() : nullptr;
}

void TrackerMarkerLoader::OnReloadMarker(const ScanAREvent::ReloadMarker& event) {
  if (event.gm) AttachLoaderToMarker(*event.gm, event.markerData, event.reload);
}

void TrackerMarkerLoader::OnReloadProjectQR(const MarkerScanEvents::ReloadProjectQREvent& event) {
  auto* controller = event.Object->GetComponent<TrackerImageTargetController>();
  if (!controller || !controller->markerLoader) return;
  MarkerDataPtr marker = controller->markerLoader->_markerData;
  // A code read again for the same project changes nothing, which spares a reload.
  if (marker->project_id == event.projectID) return;
  // The record is shared with the loader, so the new id is seen there too. It has to change before
  // the search below, which would otherwise find this very controller under the former id and
  // never clear the data. The data stays if another marker still shows that project.
  std::string former = std::exchange(marker->project_id, event.projectID);
  if (!GetProjectImageTargetController(former)) dataManager_->ClearData(former);
  Raise(MarkerScanEvents::MarkerQREvent{false, event.Object});
  ReloadMarkerObject(*event.Object, marker);
}

void TrackerMarkerLoader::OnDeactivateMarker(const ScanAREvent::DeactivateMarkerEvent& event) {
  if (event.markerId.empty()) return;
  // For a QR marker no target is removed. The file of the made code goes, and laying the prints
  // again brings back the codes of the known targets.
  if (IsQRMarker(event.markerId)) {
    TakeMadeCodeAway(GetApp());
    return LayPrintsInRoom();
  }
  if (SceneObject* target = FindTarget(event.markerId)) RemoveTarget(*target);
}

void TrackerMarkerLoader::OnTemporaryDisable(const ScanAREvent::TemporaryDisableMarkerEvent& event) {
  for (SceneObject* target : Owner().Children()) {
    // A QR id only has to be part of the name, so one event can pause several targets; other ids
    // must match exactly.
    bool isMeant = IsQRMarker(event.markerId) ? target->Name().find(event.markerId) != std::string::npos
                                              : target->Name() == event.markerId;
    if (isMeant) StartRoutine(TemporaryDisableMarker(*target, event.timeDisable));
  }
}

// Takes a reference that notices destruction, as the target may be removed during the wait. While
// it is switched off, See ignores its sightings, and afterwards the next one finds it anew.
Routine TrackerMarkerLoader::TemporaryDisableMarker(Ref<SceneObject> target, float seconds) {
  if (auto* controller = target->GetComponent<TrackerImageTargetController>()) controller->OnLost();
  target->SetActive(false);
  co_await Seconds(seconds);
  if (target) target->SetActive(true);
}

// Codes are kept apart from pictures because LayPrints may replace them as a whole. The list's
// order is passed on, and prints_ carries the places from one call to the next.
void TrackerMarkerLoader::LayPrintsInRoom() {
  std::vector<std::string> pictures, codes;
  for (auto& controller : imageTargetControllers) {
    if (controller) (controller->qrmarker ? codes : pictures).push_back(controller->TargetPath);
  }
  LayPrints(GetApp(), std::move(pictures), std::move(codes), prints_);
}

}  // namespace Mokura::Markers
