/*
 * Adds to ARSwitch what the viewer has to do on each change: two reactive flags, the open mode,
 * events to close or show menus, and the current scene. ARSwitch decides when a switch happens and
 * calls the overrides here, which call back into the base at a fixed point. The last scene event
 * is kept and raised again once the world is placed or has returned to 3D.
 */
#include "viewer/modes/ARManager.h"

#include "backend/analytics/Analytics.h"
#include "core/events/BuildModeEvents.h"
#include "core/events/CameraEvents.h"
#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "core/state/GameStatic.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "ui/menus/MenuIds.h"
#include "viewer/ar/ARGestures.h"

namespace Mokura::Viewer {

void ARManager::OnFirstFrame() {
  Analytics::LogScreen("Creation Viewer 3D Mode");
  // The base looks up mainCamera if none is set, and the subscription below needs it.
  ARSwitch::OnFirstFrame();
  is3DModeActive.Subscribe(*this, [this](bool isActive) {
    if (mainCamera) mainCamera->Owner().SetActive(isActive);
  });
  Listen(*this, &ARManager::OnCurrentSceneChanged);
}

// --- Switching

void ARManager::Switch3DMode() {
  // With onlyAR at 1 this request for 3D is dropped.
  if (GetApp().Service<Preferences>().GetInt("onlyAR") != 1) SwitchTo(State::ThreeD);
}

void ARManager::StayIn3D(bool hasFailed) {
  GameStatic::CurrentOpenMode = GameStatic::OpenProjectMode::ThreeD;
  ARSwitch::StayIn3D(hasFailed);
  // EnterAR hasn't run, so both flags still hold their 3D values; notifying by hand makes the
  // controls read them again.
  is3DModeActive.Notify();  // for controls that show AR already
  isARModeActive.Notify();
}

void ARManager::EnterAR(const IARSystem::View& view) {
  Analytics::LogScreen("Creation Viewer AR Mode");
  // One flag is cleared before the other is set, here and in LeaveAR, so listeners don't find both
  // true. It also turns the 3D camera off before the base announces the AR one.
  is3DModeActive = false;
  isARModeActive = true;
  ARSwitch::EnterAR(view);
  Raise(MenuEvents::MenuCloseEvent(MenuIds::DrawerMenu));
  Raise(BuildModeEvents::PhysicsInactiveEvent());
  Raise(CameraEvents::CameraMovedEvent(true));
}

void ARManager::LeaveAR() {
  Raise(AREvents::ARFinishScanEvent());
  Analytics::LogScreen("Creation Viewer 3D Mode");
  isARModeActive = false;
  // Turns the 3D camera on again before the base names it as the view's camera.
  is3DModeActive = true;
  IsARResettable = false;
  GameStatic::CurrentOpenMode = GameStatic::OpenProjectMode::ThreeD;
  ARSwitch::LeaveAR();
  Raise(MenuEvents::ShowOrHideEvent("OtherCanvas", true));  // the project may never have had a place
  ShowCurrentSceneAgain();
  Raise(BuildModeEvents::PhysicsInactiveEvent());  // last: what plays goes on in a scene that is shown
}

void ARManager::ResizeBillboardSize(float multiplier) {
  // Adds up over calls: from 28, a multiplier of 2 gives 30, and a second one 32.
  billboardSize_ += multiplier;
  Logger::Info("billboard size = " + std::to_string(billboardSize_));
  Raise(CameraEvents::ChangeViewCameraEvent(mainCamera.Get(), billboardSize_));
}

// --- In AR

void ARManager::changeSize(bool isRealSize) {
  Raise(BuildModeEvents::PhysicsInactiveEvent());
  if (!arControl) return;
  constexpr float large = 3.33f;
  // Under arkit the parent is scaled, which leaves the world's own scale from SizeInAR alone. The
  // scale is set and not multiplied, so repeating a call changes nothing.
  SceneObject& target = modeAR == ModeAR::arkit ? *mokuraWorldGO->Parent() : *mokuraWorldGO;
  target.SetLocalScale(Vec3(isRealSize ? large : 1));
}

float ARManager::SizeInAR() const {
  constexpr float slamFactor = 0.2125f;  // its metre is smaller by this
  auto& preferences = GetApp().Service<Preferences>();
  if (modeAR == ModeAR::userdefinetarget) return 1;  // on pictures it begins as it is
  float scale = preferences.GetFloat("arstartsize", 1);
  // The factor needs a stored size: a stored 2 gives 0.425 in arSlam and 2 in arkit, while with
  // nothing stored both give 1.
  return modeAR == ModeAR::arSlam && preferences.Has("arstartsize") ? scale * slamFactor : scale;
}

void ARManager::OnPlaced() {
  IsARResettable = true;
  Raise(MenuEvents::ShowOrHideEvent("OtherCanvas", true));
  ShowCurrentSceneAgain();
}

void ARManager::ShowCurrentSceneAgain() {
  if (!currentScene_) return;
  // Raising the event reaches OnCurrentSceneChanged, which writes to currentScene_; the copy keeps
  // listeners from reading what is being overwritten.
  CurrentSceneSetEvent event = *currentScene_;
  Raise(event);
}

}  // namespace Mokura::Viewer
