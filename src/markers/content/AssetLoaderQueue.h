#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/Engine.h"
#include "core/events/MarkerScanEvents.h"
#include "core/events/ScanAREvents.h"
#include "engine/events/Reactive.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"

namespace Mokura::Markers {

class MarkerLoader;

// Fetches the markers' projects one after the other, and shows the scanner's controls as they fit: with a
// marker in view or without.
class AssetLoaderQueue final : public Component {
 public:
  std::vector<Ref<MarkerLoader>> listMarkerToLoad;  // the head is being fetched
  ReactiveList<std::string> MarkerActive;           // ids of the markers in view, in the order found
  Reactive<int> totalMarker{0};                     // projects whose loading has begun
  Reactive<int> progressMarkerDownload{0};          // those that stand on their markers
  Reactive<bool> scanQRActive{false};
  bool VerticalLayoutMarker = false;  // projects stand up on their prints

  // The controls; each may be missing.
  Ref<Label> statusDownload;  // its parent is the line that comes and goes
  Ref<SceneObject> menuScan, OnMarkerActivePanel, captureButton;
  Ref<CanvasGroup> canvasGroupCustomMarkerPanel;
  Ref<SceneObject> closeButtonOverlayObject, overlayObjectParent;

  void HideOverlayButton();  // the user closes the overlay

  // Projects are built one at a time, since the managers of their objects know only one. Whoever builds keeps
  // this until it is done, however that ends.
  using Turn = std::shared_ptr<void>;
  bool IsBuilding() const { return !building_.expired(); }
  Turn BeginBuilding();

  void OnFirstFrame() override;
  static void DescribeOperations(OperationTable& table) {
    table.Add("HideOverlayButton", &AssetLoaderQueue::HideOverlayButton);
  }

 private:
  Routine Serve();
  void OnLoadProject(const MarkerScanEvents::LoadProjectInQueue& event);
  void OnLayout(const MarkerScanEvents::SetupLayoutMarkerEvent& event);
  void OnShowOverlay(const ScanAREvent::ShowOverlayButton& event);
  void OnCloseOverlay(const ScanAREvent::CloseOverlayButton& event);
  void ShowControls(bool isMarkerInView);
  void ShowStatus();
  void ShowCustomMarkerPanel(bool isShown);

  RoutineHandle serving_;
  std::weak_ptr<void> building_;
};

}  // namespace Mokura::Markers
