#pragma once
#include "core/Engine.h"
#include "core/events/MarkerScanEvents.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Toggle.h"

namespace Mokura::Markers {

// Asks with the first project whether projects lie with their prints or stand up on them, and again after
// each reset. The controls for photos wait for the answer.
class MarkerLayoutPanel final : public Component {
 public:
  Wired<SceneObject> SetupLayoutMarkerPanel{"SetupLayoutMarkerPanel"};
  Wired<Toggle> SetVerticalToggle{"SetVerticalToggle"}, SetHorizontalToggle{"SetHorizontalToggle"};
  Wired<Button> SetRotationAssetButton{"SetRotationAssetButton"};  // takes the choice
  Wired<Button> resetARButton{"resetARButton"};
  Wired<CanvasGroup> canvasRecord{"canvasRecord"};

  void SetAssetVertically(bool vertical);
  void SetAssetView();
  void ResetAR();

  void OnFirstFrame() override;

 private:
  void OnLayout(const MarkerScanEvents::SetupLayoutMarkerEvent& event);
  void OnLoaded(const MarkerScanEvents::MarkerLoadedEvent& event);
  void OnQRMarker(const MarkerScanEvents::MarkerQREvent& event);
  void ShowPanel(bool isShown);

  bool firstMarkerLoaded_ = false;
};

// The panel along the lower edge, on an element that the caller shows while a marker is in view. The caller
// also wires the other controls.
MarkerLayoutPanel& AddMarkerLayoutPanel(SceneObject& parent);

}  // namespace Mokura::Markers
