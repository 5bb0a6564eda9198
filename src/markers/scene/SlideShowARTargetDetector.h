#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "core/events/MarkerScanEvents.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Markers {

// On the strip of a project's scenes: shows it while exactly one marker is in view, for that marker's
// project.
class SlideShowARTargetDetector final : public Component {
 public:
  void SetNavigatorVisible(bool value);

  void OnFirstFrame() override;

 private:
  struct Marker {
    std::string id, projectId;
  };

  void OnARMarkerFoundEvent(const MarkerScanEvents::MarkerFoundEvent& event);
  void OnARMarkerLostEvent(const MarkerScanEvents::MarkerLostEvent& event);
  void OnCode(const MarkerScanEvents::ReloadProjectQREvent& event);
  void OnMarkerLoaded(const MarkerScanEvents::MarkerLoadedEvent&) { Update(); }  // the strip has shown it
  void OnARMarkerFirstLoadedEvent(const MarkerScanEvents::FirstMarkerLoaded&) { SetSetupLayout(true); }
  void OnResetAREvent(const MarkerScanEvents::ResetAREvent&) { SetSetupLayout(true); }
  void OnFinishSetupLayoutMarkerEvent(const MarkerScanEvents::FinishSetupLayoutMarkerEvent&) {
    SetSetupLayout(false);
  }
  void SetSetupLayout(bool isChoosing);
  void Update();

  std::vector<Marker> detectedMarkers_;  // in the order found
  bool onSetupLayoutMarker_ = false;     // the user chooses how projects stand
};

}  // namespace Mokura::Markers
