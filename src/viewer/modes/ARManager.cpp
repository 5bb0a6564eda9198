#include "viewer/modes/ARManager.h"

#include "backend/Backend.h"
#include "backend/analytics/Analytics.h"
#include "core/events/BuildModeEvents.h"
#include "core/events/CameraEvents.h"
#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "core/state/GameStatic.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "ui/menus/MenuIds.h"

namespace Mokura::Viewer {

namespace {

constexpr float normalBillboardSize = 28;

void LogSwitch(const char* screenClass) {
  auto& module = Backend::Instance().GameDataModule;
  RoomDBPtr room = module ? module->CurrentRoom() : nullptr;
  Analytics::LogScreen(room ? room->ID : "", screenClass);
}

}  // namespace

void ARManager::OnFirstFrame() {
  Analytics::LogScreen("Creation Viewer 3D Mode");
  if (!mainCamera) mainCamera = Camera::Main(GetApp());
  is3DModeActive.Subscribe(*this, [this](bool isActive) {
    if (mainCamera) mainCamera->Owner().SetActive(isActive);
  });
  Listen(*this, &ARManager::OnARObjectPlaced);
  Listen(*this, &ARManager::OnCurrentSceneChanged);
}

void ARManager::SwitchARMode() {
  if (isWorldInAR_ || CurrentState == State::AR) return;
  if (!arSystem_) return GameStatic::Logger::Warning("this device can't show AR");
  CurrentState = State::AR;
  StartRoutine(SwitchARModeFcn());
}

void ARManager::Switch3DMode() {
  if (!isWorldInAR_ || CurrentState == State::ThreeD) return;
  if (GetApp().Service<Preferences>().GetInt("onlyAR") == 1) return;
  Switch3DModeFcn();
}

Routine ARManager::SwitchARModeFcn() {
  mokuraWorldGO->SetLocalScale(Vec3(0));  // until it has a place
  co_await EndOfFrame();
  Raise(BuildModeEvents::PauseRecordingEvent());
  LogSwitch("view_ar");
  Analytics::LogScreen("Creation Viewer AR Mode");
  IARSystem::View view = arSystem_->Begin();
  Raise(CameraEvents::ChangeViewCameraEvent(view.camera.Get(), view.billboardSize));
  co_await EndOfFrame();

  Raise(CameraEvents::ChangeViewModeEvent(int(State::AR)));
  Raise(MenuEvents::MenuCloseEvent(MenuIds::DrawerMenu));
  is3DModeActive = false;
  isARModeActive = true;
  Raise(AREvents::SetARContentParent(mokuraWorldGO.Get()));
  PausePhysics();
  isWorldInAR_ = true;
  Raise(CameraEvents::CameraMovedEvent(true));
  Raise(BuildModeEvents::ResumeRecordingEvent());
}

void ARManager::Switch3DModeFcn() {
  LogSwitch("view_3d");
  Raise(BuildModeEvents::PauseRecordingEvent());
  Raise(AREvents::ARFinishScanEvent());
  CurrentState = State::ThreeD;
  Analytics::LogScreen("Creation Viewer 3D Mode");
  isARModeActive = false;
  is3DModeActive = true;

  mokuraWorldGO->SetParent(nullptr);
  mokuraWorldGO->ResetLocalPlacement();
  PausePhysics();
  isWorldInAR_ = false;
  IsARResettable = false;
  if (arSystem_) arSystem_->End();

  GameStatic::CurrentOpenMode = GameStatic::OpenProjectMode::ThreeD;
  Raise(CameraEvents::ChangeViewModeEvent(int(State::ThreeD)));
  Raise(CameraEvents::ChangeViewCameraEvent(mainCamera.Get(), normalBillboardSize));
  ShowCurrentSceneAgain();
  Raise(BuildModeEvents::ResumeRecordingEvent());
}

void ARManager::PausePhysics() {
  After(1, [] { Raise(BuildModeEvents::PhysicsInactiveEvent()); });
}

void ARManager::ResizeBillboardSize(float multiplier) {
  billboardSize_ += multiplier;
  GameStatic::Logger::Info("billboard size = " + std::to_string(billboardSize_));
  Raise(CameraEvents::ChangeViewCameraEvent(mainCamera.Get(), billboardSize_));
}

void ARManager::OnARObjectPlaced(const AREvents::ARPlaceObjectEvent& event) {
  if (event.arParent) {
    float scale = GetApp().Service<Preferences>().GetFloat("arstartsize", 1);
    mokuraWorldGO->SetParent(event.arParent, false);
    mokuraWorldGO->ResetLocalPlacement();
    mokuraWorldGO->SetLocalScale(Vec3(scale));
    mokuraWorldGO->SetLocalPosition(event.differentPosition);
  }
  IsARResettable = true;
  Raise(MenuEvents::ShowOrHideEvent("OtherCanvas", true));
  ShowCurrentSceneAgain();
}

void ARManager::OnCurrentSceneChanged(const CurrentSceneSetEvent& event) { currentScene_ = event; }

void ARManager::ShowCurrentSceneAgain() {
  if (!currentScene_) return;
  CurrentSceneSetEvent event = *currentScene_;
  Raise(event);
}

}  // namespace Mokura::Viewer
