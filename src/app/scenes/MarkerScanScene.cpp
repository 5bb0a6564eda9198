/*
 * Builds the marker scanner around one camera rig, whose tracker is shared by the loader for
 * marker content and the QR code scan. The loader is the centre: it gets the queue, is bound for
 * others in the scene, and is passed to the scanner's screen.
 */
#include "app/scenes/AppScenes.h"
#include "app/scenes/ProjectScreen.h"
#include "core/device/DeviceChange.h"
#include "markers/content/AssetLoaderQueue.h"
#include "markers/qr/TrackerQRCodeScan.h"
#include "markers/scene/RoomTouches.h"
#include "markers/scene/ScannerCamera.h"
#include "markers/scene/ScannerScreen.h"
#include "markers/targets/TrackerMarkerLoader.h"
#include "project/composition/Installers.h"
#include "ui/menus/BackKey.h"

namespace Mokura {

void BuildMarkerScanScene(AppScene& scene) {
  Markers::ScannerCamera eye = Markers::BuildScannerCamera(scene);
  AddWorld(scene, ARMarkerScanInstaller::InstallBindings);

  auto& queue = AddService<Markers::AssetLoaderQueue>(scene, "AssetLoaderQueue");
  // A child of the camera's origin, so that the targets move along with it.
  SceneObject& targets = scene.CreateObject("Targets", &eye.origin);
  auto& loader = targets.AddComponent<Markers::TrackerMarkerLoader>();
  scene.Bindings().Bind<Markers::TrackerMarkerLoader>().ToInstance(loader);
  loader.tracker = eye.tracker;
  loader.queue = queue;
  eye.origin.AddComponent<Markers::TrackerQRCodeScan>().tracker = eye.tracker;
  auto& touches = scene.CreateObject("RoomTouches").AddComponent<Markers::RoomTouches>();
  touches.camera = eye.camera;
  touches.targets = targets;

  SceneObject& keys = scene.CreateObject("Back");
  // Going back is left to the loader, which gets to stop AR; no scene is loaded from here.
  keys.AddComponent<BackKey>().OnBack.Add(loader, "StopAR");
  keys.AddComponent<DeviceChange>();
  Markers::AddScannerScreen(scene, loader, queue);
}

}  // namespace Mokura
