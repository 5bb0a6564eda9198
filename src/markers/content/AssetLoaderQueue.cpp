/*
 * Gives the markers' projects their turns and switches the scanner's controls as markers come and
 * go. A loader raises LoadProjectInQueue, OnLoadProject appends it to listMarkerToLoad, and the
 * Serve routine lets the head fetch its project and waits for its end. Building has a lock of its
 * own, the Turn from BeginBuilding. The loaders change totalMarker and progressMarkerDownload,
 * which redraws the status line.
 */
#include "markers/content/AssetLoaderQueue.h"

#include <algorithm>

#include "core/events/EventManager.h"
#include "engine/audio/Audio.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "markers/content/MarkerLoader.h"
#include "scene_menus/MenuManager.h"

namespace Mokura::Markers {

namespace {

constexpr int patience = 100;  // seconds for one project

void SetActive(const Ref<SceneObject>& object, bool isActive) {
  if (object) object->SetActive(isActive);
}

}  // namespace

void AssetLoaderQueue::OnFirstFrame() {
  if (!GetApp().FindComponent<AudioListener>()) Owner().AddComponent<AudioListener>();
  if (auto* menus = GetApp().FindComponent<SceneMenus::MenuManager>()) menus->HideMenu();
  Listen(*this, &AssetLoaderQueue::OnLoadProject);
  Listen(*this, &AssetLoaderQueue::OnLayout);
  Listen(*this, &AssetLoaderQueue::OnShowOverlay);
  Listen(*this, &AssetLoaderQueue::OnCloseOverlay);
  MarkerActive.CountChanged.Subscribe(*this, [this](size_t count) { ShowControls(count > 0); });
  totalMarker.SubscribeToChanges(*this, [this](int) { ShowStatus(); });
  progressMarkerDownload.SubscribeToChanges(*this, [this](int) { ShowStatus(); });
  scanQRActive.Subscribe(
      *this, [](bool isActive) { Logger::Info(isActive ? "scan QR Actived" : "scan QR deactivated"); });
  ShowStatus();
  ShowControls(!MarkerActive.IsEmpty());
}

// --- The queue

void AssetLoaderQueue::OnLoadProject(const MarkerScanEvents::LoadProjectInQueue& event) {
  bool isKnown = std::any_of(listMarkerToLoad.begin(), listMarkerToLoad.end(),
                             [&](auto& loader) { return loader.Get() == event.markerLoader; });
  if (isKnown) return;
  listMarkerToLoad.emplace_back(*event.markerLoader);
  // One Serve runs at a time. It ends with an empty list, and the next loader to arrive starts it
  // again.
  if (!serving_.IsRunning()) serving_ = StartRoutine(Serve());
}

// A loader that has gone, such as one in whose place there is another now, reads as null.
Routine AssetLoaderQueue::Serve() {
  while (!listMarkerToLoad.empty()) {
    Ref<MarkerLoader> loader = listMarkerToLoad.front();
    if (loader) loader->FetchProject();
    // The loader is asked once a second, and the reference is checked anew each time because it
    // may go meanwhile. Running out of patience ends only its turn: nothing stops the loader,
    // which may still finish later.
    for (int seconds = 0; loader && !loader->HasEnded() && seconds < patience; ++seconds) co_await Seconds(1);
    if (loader && !loader->HasEnded()) {
      Logger::Warning("The project of " + loader->_markerData->marker_id +
                      " takes too long; the next one's turn");
    }
    // Removed only now, so that a second request during its turn is still recognised as known. If
    // the loader itself has gone, the null test takes it out, or the loop would meet the same head
    // again.
    std::erase_if(listMarkerToLoad, [&](auto& other) { return !other || other == loader; });
  }
}

AssetLoaderQueue::Turn AssetLoaderQueue::BeginBuilding() {
  auto turn = std::make_shared<int>();
  // Only a weak reference stays here, so IsBuilding turns false when the last copy of the turn is
  // dropped. Callers must wait for that first, since a second turn would replace the first.
  building_ = turn;
  return turn;
}

void AssetLoaderQueue::OnLayout(const MarkerScanEvents::SetupLayoutMarkerEvent& event) {
  VerticalLayoutMarker = event.vertically;
}

// --- The controls

void AssetLoaderQueue::ShowControls(bool isMarkerInView) {
  SetActive(captureButton, isMarkerInView);
  SetActive(OnMarkerActivePanel, isMarkerInView);
  SetActive(menuScan, !isMarkerInView);
  ShowCustomMarkerPanel(!isMarkerInView);
  if (!statusDownload) return;
  // Failed loaders take themselves off totalMarker. With 3 begun, 1 finished and 1 failed it is 1
  // against 2, so one is still loading.
  bool isLoading = progressMarkerDownload.Get() != totalMarker.Get();
  statusDownload->Owner().Parent()->SetActive(!isMarkerInView && isLoading);
}

void AssetLoaderQueue::ShowStatus() {
  if (!statusDownload) return;
  // With 0 of 3 finished the text says "Downloading 1 of 3 project".
  int current = std::max(progressMarkerDownload.Get(), 1);
  statusDownload->text =
      "Downloading " + std::to_string(current) + " of " + std::to_string(totalMarker.Get()) + " project";
  // The line is only hidden here. ShowControls brings it up, as it knows whether a marker is in
  // view.
  if (progressMarkerDownload == totalMarker) statusDownload->Owner().Parent()->SetActive(false);
}

void AssetLoaderQueue::ShowCustomMarkerPanel(bool isShown) {
  if (!canvasGroupCustomMarkerPanel) return;
  canvasGroupCustomMarkerPanel->alpha = isShown ? 1.0f : 0.0f;
  // Changed together with alpha, or the invisible panel would still catch touches.
  canvasGroupCustomMarkerPanel->blocksTouches = canvasGroupCustomMarkerPanel->interactable = isShown;
}

void AssetLoaderQueue::HideOverlayButton() {
  Raise(ScanAREvent::CloseOverlayButton{});
  ShowCustomMarkerPanel(true);
}

void AssetLoaderQueue::OnShowOverlay(const ScanAREvent::ShowOverlayButton&) {
  SetActive(closeButtonOverlayObject, true);
  SetActive(overlayObjectParent, true);
  // The last marker leaves the view just now, which brings the panel.
  After(0.05, [this] { ShowCustomMarkerPanel(false); });
}

void AssetLoaderQueue::OnCloseOverlay(const ScanAREvent::CloseOverlayButton&) {
  SetActive(closeButtonOverlayObject, false);
}

}  // namespace Mokura::Markers
