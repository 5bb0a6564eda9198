/*
 * Shows the strip of scenes or hides it, depending on the markers in view. Found and lost events
 * keep a list of markers with their projects, and the events around the choice of a layout keep a
 * flag; Update works out the visibility from both. The strip starts hidden and stays so until an
 * event leads to Update.
 */
#include "markers/scene/SlideShowARTargetDetector.h"

#include "core/events/EventManager.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "viewer/scenes/SceneScrollRect.h"

namespace Mokura::Markers {

void SlideShowARTargetDetector::OnFirstFrame() {
  Listen(*this, &SlideShowARTargetDetector::OnARMarkerFoundEvent);
  Listen(*this, &SlideShowARTargetDetector::OnARMarkerLostEvent);
  Listen(*this, &SlideShowARTargetDetector::OnCode);
  Listen(*this, &SlideShowARTargetDetector::OnMarkerLoaded);
  Listen(*this, &SlideShowARTargetDetector::OnARMarkerFirstLoadedEvent);
  Listen(*this, &SlideShowARTargetDetector::OnResetAREvent);
  Listen(*this, &SlideShowARTargetDetector::OnFinishSetupLayoutMarkerEvent);
  SetNavigatorVisible(false);
}

void SlideShowARTargetDetector::SetNavigatorVisible(bool value) {
  // The object stays active. Alpha alone would leave an invisible strip that still takes touches,
  // so all three values change together.
  auto& group = *GetComponent<CanvasGroup>();
  group.alpha = value ? 1 : 0;
  group.interactable = group.blocksTouches = value;
}

void SlideShowARTargetDetector::OnARMarkerFoundEvent(const MarkerScanEvents::MarkerFoundEvent& event) {
  // An older entry goes first, so that a marker reported twice counts once and the size of the
  // list stays the number of markers in view.
  std::erase_if(detectedMarkers_, [&](const Marker& marker) { return marker.id == event.MarkerId; });
  detectedMarkers_.push_back({event.MarkerId, event.ProjectId});
  Update();
}

void SlideShowARTargetDetector::OnARMarkerLostEvent(const MarkerScanEvents::MarkerLostEvent& event) {
  std::erase_if(detectedMarkers_, [&](const Marker& marker) { return marker.id == event.MarkerId; });
  Update();
}

void SlideShowARTargetDetector::OnCode(const MarkerScanEvents::ReloadProjectQREvent& event) {
  for (Marker& marker : detectedMarkers_) {
    // A target's object is named after its marker's id. The strip isn't refreshed here but with
    // OnMarkerLoaded, once the new project is there.
    if (marker.id == event.Object->Name()) marker.projectId = event.projectID;
  }
}

void SlideShowARTargetDetector::SetSetupLayout(bool isChoosing) {
  onSetupLayoutMarker_ = isChoosing;
  Update();
}

void SlideShowARTargetDetector::Update() {
  bool isOne = detectedMarkers_.size() == 1;
  if (isOne) {
    // With A and B in view the strip is hidden; when A is lost, B alone is left and its project is
    // set here. This happens during the choice of a layout too, though the strip stays hidden
    // then.
    GetComponent<Viewer::SceneScrollRect>()->UpdateSceneContainerVisibility(detectedMarkers_[0].projectId);
  }
  SetNavigatorVisible(isOne && !onSetupLayoutMarker_);
}

}  // namespace Mokura::Markers
