#include "viewer/modes/ARManager.h"

#include "backend/Backend.h"
#include "backend/analytics/Analytics.h"
#include "core/events/BuildModeEvents.h"
#include "core/events/CameraEvents.h"
#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "core/state/GameStatic.h"
#include "engine/device/Device.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "ui/menus/MenuIds.h"
#include "ui/popups/WidgetProxy.h"
#include "viewer/ar/ARControl.h"

namespace Mokura::Viewer {

namespace {

constexpr float normalBillboardSize = 28;

void LogSwitch(const char* screenClass) {
  auto& module = Backend::Instance().GameDataModule;
  RoomDBPtr room = module ? module->CurrentRoom() : nullptr;
  Analytics::LogScreen(room ? room->ID : "", screenClass);
}

}  // namespace

void ARManager::Constructor(Ref<IARSystem> arSystem, Ref<LandscapeManager> landscapeManager) {
  arSystem_ = arSystem;
  landscapeManager_ = landscapeManager;
}

void ARManager::OnFirstFrame() {
  Analytics::LogScreen("Creation Viewer 3D Mode");
  if (!mainCamera) mainCamera = Camera::Main(GetApp());
  is3DModeActive.Subscribe(*this, [this](bool isActive) {
    if (mainCamera) mainCamera->Owner().SetActive(isActive);
  });
  Listen(*this, &ARManager::OnARObjectPlaced);
  Listen(*this, &ARManager::OnCurrentSceneChanged);
  StartRoutine(DetectARKitSupport({}));
}

// --- What the device can do

void ARManager::ARFrameworkSupported(std::function<void(bool)> isSupported) {
  StartRoutine(DetectARKitSupport([isSupported](ModeAR mode) { isSupported(mode == ModeAR::arkit); }));
}

Routine ARManager::DetectARKitSupport(std::function<void(ModeAR)> onCheckComplete) {
  bool canTrack = arSystem_ && GetApp().Service<Device>().hasGyroscope;
  if (canTrack) co_await PrepareAR();
  modeAR = ModeOf(canTrack, GetApp().Service<ARSession>().State());
  isDeviceKnown_ = true;
  Raise(MenuEvents::ShowOrHideEvent("ViewVRARToggle", false));
  if (onCheckComplete) onCheckComplete(modeAR);
}

// --- Switching

void ARManager::Switch3DMode() {
  if (GetApp().Service<Preferences>().GetInt("onlyAR") != 1) SwitchTo(State::ThreeD);
}

void ARManager::SwitchTo(State state) {
  CurrentState = state;
  if (!isSwitching_) StartRoutine(FollowWish());
}

Routine ARManager::FollowWish() {
  isSwitching_ = true;
  while (isWorldInAR_ != (CurrentState == State::AR)) {
    if (isWorldInAR_) {
      Switch3DModeFcn();
    } else if (!co_await SwitchARModeFcn()) {
      StayIn3D(true);
    }
  }
  isSwitching_ = false;
}

Routine ARManager::SwitchARModeFcn() {
  co_await EndOfFrame();  // who goes back and forth within a frame sees nothing of it
  if (CurrentState != State::AR) co_return;
  co_await Until([this] { return isDeviceKnown_; });
  using Stage = IARSystem::Stage;
  if (arSystem_) {
    arSystem_->Begin(modeAR);
    co_await Until([this] { return CurrentState != State::AR || arSystem_->GetStage() != Stage::Beginning; });
  }
  bool hasFailed = !arSystem_ || arSystem_->GetStage() == Stage::Failed;
  if (CurrentState != State::AR || hasFailed) {
    StayIn3D(CurrentState == State::AR);
  } else {
    EnterAR(arSystem_->GetView());
  }
}

void ARManager::StayIn3D(bool hasFailed) {
  CurrentState = State::ThreeD;
  if (arSystem_) arSystem_->End();
  mokuraWorldGO->SetLocalScale(Vec3(1));
  GameStatic::CurrentOpenMode = GameStatic::OpenProjectMode::ThreeD;
  is3DModeActive.Notify();  // for controls that show AR already
  isARModeActive.Notify();
  Raise(CameraEvents::ChangeViewModeEvent(int(State::ThreeD)));
  if (hasFailed) WidgetProxy::Root().ShowNotice("This device can't show AR. The project stays in 3D.");
}

void ARManager::EnterAR(const IARSystem::View& view) {
  Raise(BuildModeEvents::PauseRecordingEvent());
  LogSwitch("view_ar");
  Analytics::LogScreen("Creation Viewer AR Mode");
  mokuraWorldGO->SetLocalScale(Vec3(0));  // until it has a place
  isWorldInAR_ = true;
  arControl = view.control;
  if (view.light) SetLighting(*view.light);
  is3DModeActive = false;
  isARModeActive = true;
  Raise(CameraEvents::ChangeViewCameraEvent(view.camera.Get(), view.billboardSize));
  Raise(CameraEvents::ChangeViewModeEvent(int(State::AR)));
  Raise(MenuEvents::MenuCloseEvent(MenuIds::DrawerMenu));
  Raise(AREvents::SetARContentParent(mokuraWorldGO.Get()));
  PausePhysics();
  Raise(CameraEvents::CameraMovedEvent(true));
  Raise(BuildModeEvents::ResumeRecordingEvent());
  if (GetApp().Service<Device>().platform == Platform::Android) MindSurroundings();
}

void ARManager::MindSurroundings() {
  constexpr const char* message =
      "While using this app, please be aware of your surroundings.\n"
      "It is recommended that younger children have supervision while using Augmented Reality.";
  After(1, [this] {
    if (!isWorldInAR_) return;
    auto restore = [] { WidgetProxy::Root().ResizeDefaultSizeWidgetRoot(); };
    WidgetProxy::Root().ShowPopup(message, 0.5f, {PopupButton("OK", restore)});
  });
}

// The room's light comes from where the sun of the 3D view stands.
void ARManager::SetLighting(Light& light) {
  if (!landscapeManager_ || landscapeManager_->sun.empty() || !landscapeManager_->sun[0]) return;
  const Light& sun = *landscapeManager_->sun[0];
  light.shadows = sun.shadows;
  light.color = sun.color;
  light.intensity = sun.intensity;
  light.Owner().SetRotation(sun.Owner().Rotation());
  landscapeManager_->sun.emplace_back(light);
}

void ARManager::Switch3DModeFcn() {
  LogSwitch("view_3d");
  Raise(BuildModeEvents::PauseRecordingEvent());
  Raise(AREvents::ARFinishScanEvent());
  Analytics::LogScreen("Creation Viewer 3D Mode");
  isARModeActive = false;
  is3DModeActive = true;

  mokuraWorldGO->SetParent(nullptr);
  mokuraWorldGO->ResetLocalPlacement();
  PausePhysics();
  isWorldInAR_ = false;
  IsARResettable = false;
  arSystem_->End();
  if (landscapeManager_) std::erase_if(landscapeManager_->sun, [](auto& light) { return !light; });

  GameStatic::CurrentOpenMode = GameStatic::OpenProjectMode::ThreeD;
  Raise(CameraEvents::ChangeViewModeEvent(int(State::ThreeD)));
  Raise(CameraEvents::ChangeViewCameraEvent(mainCamera.Get(), normalBillboardSize));
  Raise(MenuEvents::ShowOrHideEvent("OtherCanvas", true));  // the project may never have had a place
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

// --- In AR

void ARManager::changeSize(bool isRealSize) {
  PausePhysics();
  if (!arControl) return;
  constexpr float large = 3.33f;
  SceneObject& target = modeAR == ModeAR::arkit ? *mokuraWorldGO->Parent() : *mokuraWorldGO;
  target.SetLocalScale(Vec3(isRealSize ? large : 1));
}

void ARManager::OnARObjectPlaced(const AREvents::ARPlaceObjectEvent& event) {
  if (modeAR != ModeAR::arkit && modeAR != ModeAR::arSlam) return;
  if (event.arParent) {
    constexpr float slamFactor = 0.2125f;  // its metre is smaller by this
    auto& preferences = GetApp().Service<Preferences>();
    float scale = preferences.GetFloat("arstartsize", 1);
    if (modeAR == ModeAR::arSlam && preferences.Has("arstartsize")) scale *= slamFactor;
    mokuraWorldGO->SetParent(event.arParent, false);
    mokuraWorldGO->ResetLocalPlacement();
    mokuraWorldGO->SetLocalScale(Vec3(scale));
    mokuraWorldGO->SetLocalPosition(event.differentPosition);
  }
  IsARResettable = true;
  if (arControl) {
    arControl->objectAREdit = mokuraWorldGO;
    arControl->indicator->SetLocalPosition({0, 0.02f, 0});
  }
  Raise(MenuEvents::ShowOrHideEvent("OtherCanvas", true));
  ShowCurrentSceneAgain();
}

void ARManager::ShowCurrentSceneAgain() {
  if (!currentScene_) return;
  CurrentSceneSetEvent event = *currentScene_;
  Raise(event);
}

}  // namespace Mokura::Viewer
