/*
 * Lets the user change between 3D and AR and logs the time spent in each. The ARManager holds the
 * real state: Follow copies its two reactive flags to the toggles, while a pressed toggle goes
 * through Choose, which asks the manager to switch. Once a project has loaded, its open mode picks
 * the first view and the clock starts. viewMode_, startTime_ and duration_ are shared by these
 * paths and read by ViewModeAnalytics.
 */
#include "viewer/modes/ViewModeToggle.h"

#include "backend/analytics/Analytics.h"
#include "backend/projects/CurrentProject.h"
#include "core/events/CameraEvents.h"
#include "core/events/EventManager.h"
#include "core/state/GameStatic.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura::Viewer {

using OpenMode = GameStatic::OpenProjectMode;

void ViewModeToggle::OnFirstFrame() {
  const bool isWanted = GetApp().Service<Preferences>().GetInt("hideswitchmode") != 1;
  toggleParent->SetActive(isWanted);
  projectID_ = CurrentProject().ID;

  Follow(arManager_->is3DModeActive, "3D Mode", View3DToggle, ActiveMark3D);
  Follow(arManager_->isARModeActive, "AR Mode", ViewARToggle, ActiveMarkAR);
  View3DToggle->ValueChanged.Subscribe(*this, [this](bool isOn) {
    // The toggle being turned off reports a change, too; only the one turned on chooses a mode.
    if (!isOn) return;
    Raise(BuildModeEvents::PreviewVideoEvent(true));
    Choose(ARManager::State::ThreeD);
  });
  ViewARToggle->ValueChanged.Subscribe(*this, [this](bool isOn) {
    if (isOn) Choose(ARManager::State::AR);
  });
  if (exitButton) exitButton->Clicked.Subscribe(*this, [this] { ViewModeAnalytics(true); });
  // The answer comes through a callback, and it can't show toggles that the preference hides.
  arManager_->ARFrameworkSupported(
      [this, isWanted](bool isSupported) { toggleParent->SetActive(isSupported && isWanted); });
  Listen(*this, &ViewModeToggle::OnFinishLoadProject);
}

// The toggle of the active mode can't be pressed.
void ViewModeToggle::Follow(Reactive<bool>& isActive, const char* viewMode, Ref<Toggle> toggle,
                            Ref<SceneObject> mark) {
  isActive.Subscribe(*this, [this, viewMode, toggle, mark](bool isOn) {
    if (mark) mark->SetActive(isOn);
    // Set quietly, or the manager's own change would come back through ValueChanged and call
    // Choose again.
    toggle->SetIsOnQuietly(isOn);
    toggle->interactable = !isOn;
    if (isOn) viewMode_ = viewMode;
  });
}

void ViewModeToggle::Choose(ARManager::State state) {
  // Switching changes viewMode_ through Follow, so the old name is kept for the report on the mode
  // being left.
  std::string left = viewMode_;
  bool isAR = state == ARManager::State::AR;
  if (isAR) {
    arManager_->SwitchARMode();
  } else {
    arManager_->Switch3DMode();
  }
  if (arManager_->CurrentState != state) {  // it refuses: the toggles go back
    arManager_->is3DModeActive.Notify();
    arManager_->isARModeActive.Notify();
    return;
  }
  // After 12 s in 3D, a change to AR logs "Creation Viewer 3D Mode" with 12000; only then does the
  // new name take its place.
  viewMode_ = left;
  ViewModeAnalytics(true);
  duration_ = 0;
  viewMode_ = isAR ? "AR Mode" : "3D Mode";
}

void ViewModeToggle::OnFinishLoadProject(const BuildModeEvents::FinishLoadProjectEvent&) {
  if (GameStatic::CurrentOpenMode == OpenMode::AR) {
    arManager_->ARFrameworkSupported([this](bool isSupported) { Open(isSupported); });
  } else {
    arManager_->Switch3DMode();
  }
  startTime_ = GetApp().Time().RealNow();
  duration_ = 0;
}

void ViewModeToggle::Open(bool isARSupported) {
  bool standsOnPicture = arManager_->modeAR == ModeAR::userdefinetarget;  // that needs only a camera
  // Without AR support, a project that stands on a picture still opens in AR; others fall back to
  // 3D with a notice.
  if (isARSupported || standsOnPicture) return arManager_->SwitchARMode();
  WidgetProxy::Root().ShowNotice("This device can't show AR. The project opens in 3D.");
  GameStatic::CurrentOpenMode = OpenMode::ThreeD;
  Raise(CameraEvents::ChangeViewModeEvent(int(ARManager::State::ThreeD)));
}

void ViewModeToggle::ViewModeAnalytics(bool calculateDuration) {
  if (calculateDuration) {
    double now = GetApp().Time().RealNow();
    // Seconds become milliseconds: 2.5 s gives 2500. Moving startTime_ on makes the next report
    // count from here, so no time is counted twice.
    duration_ = float((now - startTime_) * 1000);
    startTime_ = now;
  }
  Analytics::LogEvent("creation_viewer", {{"project_id", projectID_},
                                          {"open_creation_viewer_id", Analytics::ViewerSessionID},
                                          {"view_mode", "Creation Viewer " + viewMode_},
                                          {"duration", duration_}});
}

}  // namespace Mokura::Viewer
