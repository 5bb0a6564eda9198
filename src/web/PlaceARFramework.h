#pragma once
#include "core/Engine.h"
#include "core/events/EventManager.h"
#include "engine/ar/ARCamera.h"
#include "engine/web/WebView.h"
#include "viewer/ar/SurfaceLook.h"
#include "web/WebAREvents.h"

namespace Mokura::Web {

// The device's half of AR in a web page. The page is see-through and draws what stands in the room; below it
// this shows the camera's picture, finds a place on a surface and then tells the page each frame where the
// camera is. While it lives the app runs at 30 frames a second.
//
// The page's frame is right-handed: z is mirrored. Metres; angles in radians, to be applied about z, x, y.
class PlaceARFramework final : public Component {
 public:
  Wired<SceneObject> placementIndicator{"placementIndicator"};
  Wired<SceneObject> scannningIndicator{"scannningIndicator"}, focusedIndicator{"focusedIndicator"};
  Wired<SceneObject> objectAR{"objectAR"};  // stands for what the page has placed
  Wired<ARCamera> cam{"cam"};
  Wired<Viewer::SurfaceLook> surfaces{"surfaces"};
  Ref<WebView> webView;  // none: the first one that there is

  ARPose placementPose;           // where the content would go now
  bool isScanEnvironment = true;  // it has no place yet
  bool isValidplacementPose = false;

  void PlaceObject();
  void ResetAR();
  void SetOriginPosition();
  void ResetOriginPosition();
  static std::string CameraTransformCall(Vec3 position, Vec3 eulerAngles);

  void OnFirstFrame() override;
  void OnUpdate() override;
  void OnComponentDestroyed() override;

 private:
  void OnPlaceAR(const AREvent::PlaceAR&) { PlaceObject(); }
  void OnResetAR(const AREvent::ResetAR&) { ResetAR(); }
  void UpdatePlacementPose();
  void UpdatePlacementIndicator();
  void TellSurfaceFound(bool isFound);
  void CallSetAnchor(Vec3 inPage);

  bool triggerPlaceButton = false;  // the page was last told that there is a surface
};

void RegisterPlaceARFramework(App& app);  // its template, "PlaceARFramework"

// The AR of one shell's page: never more than one bridge, and the page's last wish holds.
class PageCamera {
 public:
  void Start(WebView& view);
  void Stop();  // the bridge goes a second later

 private:
  Ref<PlaceARFramework> bridge_;
  RoutineHandle removal_;
};

// On an image that would hide the camera's picture: it is gone while the home page has the camera.
class GroundOutsideAR final : public Component {
 public:
  void OnComponentCreated() override { Listen(*this, &GroundOutsideAR::OnActiveOnAR); }

 private:
  void OnActiveOnAR(const AREvent::ActiveOnAR& event);
};

}  // namespace Mokura::Web
