/*
 * Moves the world between the 3D view and AR through one routine that works towards the latest
 * wish. SwitchTo records the wish in CurrentState, and FollowWish compares it with isWorldInAR_
 * until both agree. Going into AR takes frames: it waits for the device check, begins the AR
 * system and then calls EnterAR or StayIn3D. The world is invisible in AR until ARPlaceObjectEvent
 * gives it a parent and a size.
 */
#include "viewer/modes/ARSwitch.h"

#include "backend/analytics/Analytics.h"
#include "backend/projects/CurrentProject.h"
#include "core/events/CameraEvents.h"
#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "engine/device/Device.h"
#include "engine/scene/App.h"
#include "ui/popups/WidgetProxy.h"
#include "viewer/ar/ARGestures.h"

namespace Mokura::Viewer {

namespace {

constexpr float billboardSizeIn3D = 28;

}  // namespace

void ARSwitch::Constructor(Ref<IARSystem> arSystem, Ref<LandscapeManager> landscapeManager) {
  arSystem_ = arSystem;
  landscapeManager_ = landscapeManager;
}

void ARSwitch::OnFirstFrame() {
  if (!mainCamera) mainCamera = Camera::Main(GetApp());
  Listen(*this, &ARSwitch::OnARObjectPlaced);
  StartRoutine(DetectARKitSupport({}));
}

// --- What the device can do

void ARSwitch::ARFrameworkSupported(std::function<void(bool)> isSupported) {
  StartRoutine(DetectARKitSupport([isSupported](ModeAR mode) { isSupported(mode == ModeAR::arkit); }));
}

Routine ARSwitch::DetectARKitSupport(std::function<void(ModeAR)> onCheckComplete) {
  bool canTrack = arSystem_ && GetApp().Service<Device>().hasGyroscope;
  // The session's state is read below, after this preparation has finished.
  if (canTrack) co_await PrepareAR();
  modeAR = deviceMode_ = ModeOf(canTrack, GetApp().Service<ARSession>().State());
  // Releases a switch that waits in SwitchARModeFcn; modeAR must be set by then, as it is handed
  // to Begin.
  isDeviceKnown_ = true;
  Raise(MenuEvents::ShowOrHideEvent("ViewVRARToggle", false));
  if (onCheckComplete) onCheckComplete(modeAR);
}

// --- Switching

void ARSwitch::SwitchTo(State state) {
  CurrentState = state;
  // A running routine picks up the new state itself. If 3D is asked for while AR begins, the world
  // hasn't moved yet and the loop ends.
  if (!isSwitching_) StartRoutine(FollowWish());
}

void ARSwitch::SwitchARTo(ModeAR mode) {
  if (isSwitching_) return;
  modeAR = mode;
  // Must be read before LeaveAR clears isWorldInAR_.
  comesFromAR_ = isWorldInAR_;
  // Both the old and the new state are AR, so FollowWish would see nothing to do; leaving first
  // makes it enter again with the new mode.
  if (isWorldInAR_) LeaveAR();
  SwitchTo(State::AR);
}

Routine ARSwitch::FollowWish() {
  isSwitching_ = true;
  while (isWorldInAR_ != (CurrentState == State::AR)) {
    if (isWorldInAR_) {
      LeaveAR();
    } else if (!co_await SwitchARModeFcn()) {
      // StayIn3D sets the wish back to ThreeD, which ends the loop instead of trying again.
      StayIn3D(true);
    }
  }
  isSwitching_ = false;
}

Routine ARSwitch::SwitchARModeFcn() {
  co_await EndOfFrame();  // who goes back and forth within a frame sees nothing of it
  co_await NextFrame();   // an AR system that has ended is gone by now
  if (CurrentState != State::AR) co_return;
  co_await Until([this] { return isDeviceKnown_; });
  using Stage = IARSystem::Stage;
  if (arSystem_) {
    arSystem_->Begin(modeAR);
    // Also wakes when the wish is taken back, so a slow start doesn't hold up the return to 3D.
    co_await Until([this] { return CurrentState != State::AR || arSystem_->GetStage() != Stage::Beginning; });
  }
  bool hasFailed = !arSystem_ || arSystem_->GetStage() == Stage::Failed;
  if (CurrentState != State::AR || hasFailed) {
    // The argument is true if AR is still wanted: a failure brings the notice, a wish taken back
    // ends quietly.
    StayIn3D(CurrentState == State::AR);
  } else {
    EnterAR(arSystem_->Show());
  }
}

void ARSwitch::StayIn3D(bool hasFailed) {
  CurrentState = State::ThreeD;
  if (arSystem_) arSystem_->End();
  mokuraWorldGO->SetLocalScale(Vec3(1));
  Raise(CameraEvents::ChangeViewModeEvent(int(State::ThreeD)));
  if (hasFailed) WidgetProxy::Root().ShowNotice("This device can't show AR. The project stays in 3D.");
}

void ARSwitch::EnterAR(const IARSystem::View& view) {
  LogSwitch(State::AR);
  mokuraWorldGO->SetLocalScale(Vec3(0));  // until it has a place
  isWorldInAR_ = true;
  arControl = view.control;
  if (view.light) SetLighting(*view.light);
  // The system's billboard size follows the world's: 20 at a SizeInAR of 0.5 gives 5 less than 15,
  // that is 10.
  Raise(CameraEvents::ChangeViewCameraEvent(view.camera.Get(), view.billboardSize * SizeInAR()));
  Raise(CameraEvents::ChangeViewModeEvent(int(State::AR)));
  Raise(AREvents::SetARContentParent(mokuraWorldGO.Get()));
  // Read and cleared in one step, so changing from one kind of AR to another skips the warning
  // once.
  bool wasWarned = std::exchange(comesFromAR_, false);
  if (GetApp().Service<Device>().platform == Platform::Android && !wasWarned) MindSurroundings();
}

void ARSwitch::MindSurroundings() {
  After(1, [this] {
    // AR may have been left during the second of waiting.
    if (!isWorldInAR_) return;
    auto restore = [] { WidgetProxy::Root().ResizeDefaultSizeWidgetRoot(); };
    WidgetProxy::Root().ShowPopup(mindSurroundings, 0.5f, {PopupButton("OK", restore)});
  });
}

// The room's light comes from where the sun of the 3D view stands.
void ARSwitch::SetLighting(Light& light) {
  if (!landscapeManager_ || landscapeManager_->sun.empty() || !landscapeManager_->sun[0]) return;
  const Light& sun = *landscapeManager_->sun[0];
  light.shadows = sun.shadows;
  light.color = sun.color;
  light.intensity = sun.intensity;
  if (modeAR != ModeAR::userdefinetarget) light.Owner().SetRotation(sun.Owner().Rotation());
  // Appended at the end, because the first entry must remain the 3D sun that is copied here.
  landscapeManager_->sun.emplace_back(light);
}

void ARSwitch::LeaveAR() {
  LogSwitch(State::ThreeD);
  // The world is taken out of its AR parent before the system ends, so that it isn't below
  // anything the system may remove.
  mokuraWorldGO->SetParent(nullptr);
  mokuraWorldGO->ResetLocalPlacement();
  isWorldInAR_ = false;
  // Needs no check: isWorldInAR_ is set in EnterAR, which is reached with an AR system alone.
  arSystem_->End();
  // Comes after End, so that lights which went away with the system are dropped from the list too.
  if (landscapeManager_) std::erase_if(landscapeManager_->sun, [](auto& light) { return !light; });
  Raise(CameraEvents::ChangeViewModeEvent(int(State::ThreeD)));
  Raise(CameraEvents::ChangeViewCameraEvent(mainCamera.Get(), billboardSizeIn3D));
}

void ARSwitch::LogSwitch(State state) { Analytics::LogScreen(CurrentProject().ID, NameOf(state)); }

void ARSwitch::OnARObjectPlaced(const AREvents::ARPlaceObjectEvent& event) {
  if (modeAR == ModeAR::groundplane) return;
  if (event.arParent) {
    mokuraWorldGO->SetParent(event.arParent, false);
    // The reset comes before scale and position, so it can't undo them. The scale replaces the
    // zero from EnterAR and makes the world visible.
    mokuraWorldGO->ResetLocalPlacement();
    mokuraWorldGO->SetLocalScale(Vec3(SizeInAR()));
    mokuraWorldGO->SetLocalPosition(event.differentPosition);
  }
  if (arControl) {
    arControl->objectAREdit = mokuraWorldGO;
    arControl->indicator->SetLocalPosition({0, 0.02f, 0});
  }
  OnPlaced();
}

}  // namespace Mokura::Viewer
