/*
 * Lets a web page show its content in AR, with the tracking done here and the drawing by the page.
 * While isScanEnvironment holds, each update looks for a surface at the middle of the screen and
 * moves the mark there. After PlaceObject, each update sends the camera's position and rotation to
 * the page instead, until ResetAR goes back to the search. PageCamera makes the bridge from its
 * template, gives it the web view and removes it after a delay.
 */
#include "web/PlaceARFramework.h"

#include "core/events/EventManager.h"
#include "engine/base/Logger.h"
#include "engine/device/Screen.h"
#include "engine/scene/App.h"
#include "engine/ui/Image.h"
#include "engine/ui/Widgets.h"
#include "viewer/ar/ARSystem.h"
#include "viewer/ar/CameraNote.h"
#include "viewer/ar/GroundRing.h"

namespace Mokura::Web {

namespace {

constexpr int decimals = 5;

std::string Number(float value) { return NumberText(value, decimals); }

void BuildPlaceARFramework(SceneObject& root) {
  App& app = root.GetApp();
  auto& bridge = root.AddComponent<PlaceARFramework>();
  Camera& camera = Viewer::AddARCamera(root);
  camera.depth = 1;  // over what the app scene shows otherwise
  bridge.cam = *camera.GetComponent<ARCamera>();
  bridge.surfaces = app.CreateObject("Surfaces", &root).AddComponent<Viewer::SurfaceLook>();
  bridge.objectAR = app.CreateObject("Content", &root);

  Viewer::PlacementMark mark = Viewer::AddPlacementMark(root, 1);
  bridge.placementIndicator = mark.object;
  bridge.scannningIndicator = mark.searching;
  bridge.focusedIndicator = mark.found;
  Viewer::AddCameraNote(AddCanvas(app.CreateObject("Notes", &root)).Owner());
}

}  // namespace

void RegisterPlaceARFramework(App& app) { app.RegisterTemplate("PlaceARFramework", BuildPlaceARFramework); }

void PlaceARFramework::OnFirstFrame() {
  auto& screen = GetApp().Service<Screen>();
  // These settings belong to the whole screen, not to this component. OnComponentDestroyed sets
  // them to fixed values again, not to those found here.
  screen.verticalSync = false;
  screen.frameRateLimit = 30;
  Listen(*this, &PlaceARFramework::OnPlaceAR);
  Listen(*this, &PlaceARFramework::OnResetAR);
  // Searched for only when PageCamera::Start hasn't given one.
  if (!webView) webView = GetApp().FindComponent<WebView>();
}

void PlaceARFramework::OnComponentDestroyed() {
  GetApp().Service<ARSession>().Reset();
  auto& screen = GetApp().Service<Screen>();
  screen.verticalSync = true;
  screen.frameRateLimit = -1;
}

void PlaceARFramework::OnUpdate() {
  if (isScanEnvironment) {
    UpdatePlacementPose();
    UpdatePlacementIndicator();
  } else if (webView) {
    webView->Evaluate(CameraTransformCall(cam->Owner().Position(), cam->Owner().EulerAngles()));
  }
}

void PlaceARFramework::UpdatePlacementPose() {
  auto hit = cam->Cast(cam->GetComponent<Camera>()->PixelArea().Center());
  isValidplacementPose = hit.has_value();
  // Without a hit the last pose is kept, and isValidplacementPose tells that it is out of date.
  if (!hit) return;
  Vec3 forward = cam->Owner().ForwardDirection();
  // Without its height the direction is only a heading, so the content stands upright however the
  // camera is tilted: (0.6, -0.8, 0) becomes (1, 0, 0). Looking straight down leaves no length to
  // normalize, hence the fixed rotation for that case.
  forward.y = 0;
  bool hasHeading = glm::length(forward) > 0.00001f;
  placementPose = {hit->pose.position, hasHeading ? LookRotation(glm::normalize(forward)) : Identity};
}

void PlaceARFramework::UpdatePlacementIndicator() {
  focusedIndicator->SetActive(isValidplacementPose);
  scannningIndicator->SetActive(!isValidplacementPose);
  // As long as no surface is found, the mark stays before the camera instead of at the last place.
  ARPose shown = isValidplacementPose ? placementPose : Viewer::PlaceBefore(cam->Owner());
  placementIndicator->SetPosition(shown.position);
  placementIndicator->SetRotation(shown.rotation);
  surfaces->focus = placementIndicator->Position();
  TellSurfaceFound(isValidplacementPose);
}

void PlaceARFramework::TellSurfaceFound(bool isFound) {
  // Called on every update of the search, but the page hears only of changes: after false, the
  // values true, true, false make two calls. The new state is stored even when there is no web
  // view to tell.
  if (std::exchange(triggerPlaceButton, isFound) == isFound || !webView) return;
  webView->Evaluate(isFound ? "window.setSurfaceFound(true)" : "window.setSurfaceFound(false)");
}

void PlaceARFramework::PlaceObject() {
  isScanEnvironment = false;
  objectAR->SetLocalScale(Vec3(1));
  objectAR->SetPosition(placementPose.position);
  objectAR->SetRotation(placementPose.rotation);
  surfaces->Owner().SetActive(false);
  placementIndicator->SetActive(false);
  // Must come after the content has been moved, because the anchor is read from its position.
  SetOriginPosition();
}

void PlaceARFramework::ResetAR() {
  objectAR->SetLocalPosition(Vec3(0));
  objectAR->SetLocalEulerAngles({0, 180, 0});
  // A scale of zero hides the content during the search; PlaceObject sets it back to 1.
  objectAR->SetLocalScale(Vec3(0));
  surfaces->Owner().SetActive(true);
  placementIndicator->SetActive(true);
  isScanEnvironment = true;
  TellSurfaceFound(false);
}

void PlaceARFramework::SetOriginPosition() {
  Vec3 place = objectAR->Position();
  // The page's z axis points the other way, so a place at (1, 0, 2) is sent as (1, 0, -2).
  CallSetAnchor({place.x, place.y, -place.z});
}

void PlaceARFramework::ResetOriginPosition() { CallSetAnchor(Vec3(0)); }

void PlaceARFramework::CallSetAnchor(Vec3 inPage) {
  if (!webView) return;
  Vec2 screen = GetApp().Service<Screen>().Size();
  // Along with the place go the camera's field of view as "a" and the ratio of width to height as
  // "b", which is 0.5625 for a screen of 1080 by 1920.
  webView->Evaluate("window.setAnchor(position = { x:" + Number(inPage.x) + ", y: " + Number(inPage.y) +
                    ", z: " + Number(inPage.z) + ",a:" + Number(cam->GetComponent<Camera>()->fieldOfView) +
                    ",b:" + Number(screen.x / screen.y) + " });");
}

// Mirroring z also reverses the turns about x and y, while the one about z keeps its sign. Angles
// go out in radians: position (1, 2, 3) with angles (90, 180, 0) gives 1, 2, -3, then about
// -1.5708, -3.14159 and 0.
std::string PlaceARFramework::CameraTransformCall(Vec3 position, Vec3 eulerAngles) {
  Vec3 turn = eulerAngles * (Pi / 180);
  std::string values;
  for (float value : {position.x, position.y, -position.z, -turn.x, -turn.y, turn.z}) {
    values += (values.empty() ? "" : ",") + Number(value);
  }
  return "window.setCameraTransform([" + values + "])";
}

// --- The camera of a page

void PageCamera::Start(WebView& view) {
  view.ShareInput(true);  // they move the simulated room's camera
  // Read before the removal is stopped, since afterwards it could no longer be told. A page that
  // starts within the second after Stop keeps the same bridge, set back to the search.
  bool isLeaving = removal_.IsRunning();
  removal_.Stop();
  if (bridge_) {
    if (isLeaving) bridge_->ResetAR();  // for the page this is a new beginning
    return;
  }
  App& app = view.GetApp();
  SceneObject* original = app.LoadTemplate("PlaceARFramework");
  if (!original) return Logger::Error("AR of web pages isn't there");
  bridge_ = app.Instantiate(*original).GetComponent<PlaceARFramework>();
  bridge_->webView = view;
}

void PageCamera::Stop() {
  // A second Stop doesn't begin the delay again.
  if (!bridge_ || removal_.IsRunning()) return;
  if (bridge_->webView) bridge_->webView->ShareInput(false);
  removal_ = bridge_->After(1, [bridge = bridge_] { bridge->GetApp().Destroy(bridge->Owner()); });
}

void GroundOutsideAR::OnActiveOnAR(const AREvent::ActiveOnAR& event) {
  // Only the image is switched off while AR is active; its object isn't touched.
  GetComponent<Image>()->SetEnabled(!event.active);
}

}  // namespace Mokura::Web
