#pragma once
#include "core/Engine.h"
#include "core/events/AREvents.h"
#include "engine/ar/ARCamera.h"
#include "engine/ar/ImageTracker.h"
#include "viewer/ar/ARKitUIController.h"
#include "viewer/ar/SurfaceLook.h"

namespace Mokura::Viewer {

// By what a project gets its place, as pages ask for it in the preferences.
struct PlacingRules {
  bool byTouch = true;
  bool byImage = true;   // on a picture that the app knows
  float areaBefore = 0;  // square metres to be seen before pictures count

  static PlacingRules From(int slamSetting, float minimumArea);
};

// Lets the user put the project into the room: on the surface in the middle of the picture, or on an anchor
// picture that the camera sees.
class PlaceARFrameworkObject final : public Component {
 public:
  Wired<SceneObject> objectToPlace{"objectToPlace"};  // stands at the chosen place, with all that goes there
  Wired<SceneObject> parentAR{"parentAR"};            // below it: the project's parent
  Wired<SceneObject> placementIndicator{"placementIndicator"};
  Wired<SceneObject> scannningIndicator{"scannningIndicator"}, focusedIndicator{"focusedIndicator"};
  Wired<ARCamera> cam{"cam"};
  Wired<SurfaceLook> surfaces{"surfaces"};
  Wired<ImageTracker> anchors{"anchors"};

  ARPose placementPose;
  bool placementPoseIsValid = false;  // a surface lies in the middle of the picture
  bool scanEnvironmennt = true;       // the project has no place yet

  void Construct(Ref<ARKitUIController> scanUI) { scanUI_ = scanUI; }
  void PlaceObject();
  void ResetAR();

  void OnComponentCreated() override;
  void OnFirstFrame() override;
  void OnUpdate() override;
  static void DescribeOperations(OperationTable& table) {
    table.Add("PlaceObject", &PlaceARFrameworkObject::PlaceObject);
    table.Add("ResetAR", &PlaceARFrameworkObject::ResetAR);
  }

 private:
  void UpdatePlacementPose();
  void UpdatePlacementIndicator();
  void ShowProgress(float progress);
  void ShowScannedArea();
  void PlaceObjectOnMarker(const TrackedImage& image);
  void Place(const ARPose& pose);
  void WatchForAnchors(bool doesWatch);
  Vec3 Heading();

  void OnContentParent(const AREvents::SetARContentParent& event);
  void OnStartScan(const AREvents::ARStartScanEvent&) { ResetAR(); }
  void OnSurfaceSizeChanged(const AREvents::SurfaceSizeChanged& event);

  Ref<ARKitUIController> scanUI_;
  PlacingRules rules_;
  float surfaceSize_ = 0;
  float progress_ = -1;
  Vec3 heading_{0, 0, 1};  // of the camera, when it last had one
};

}  // namespace Mokura::Viewer
