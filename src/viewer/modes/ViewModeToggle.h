#pragma once
#include <string>

#include "core/events/BuildModeEvents.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "viewer/modes/ARManager.h"

namespace Mokura::Viewer {

// The viewer's switch between 3D and AR, there where AR is to be had. It also chooses the mode that a project
// opens in, and reports how long each was used.
class ViewModeToggle final : public Component {
 public:
  Wired<SceneObject> toggleParent{"toggleParent"};  // of the two toggles
  Wired<Toggle> View3DToggle{"View3DToggle"}, ViewARToggle{"ViewARToggle"};
  Ref<Button> exitButton;                       // may be missing
  Ref<SceneObject> ActiveMark3D, ActiveMarkAR;  // may be missing

  void Construct(ARManager& arManager) { arManager_ = arManager; }
  void ViewModeAnalytics(bool calculateDuration);

  void OnFirstFrame() override;
  void OnAppQuit() override { ViewModeAnalytics(true); }

 private:
  void Follow(Reactive<bool>& isActive, const char* viewMode, Ref<Toggle> toggle, Ref<SceneObject> mark);
  void Choose(ARManager::State state);
  void OnFinishLoadProject(const BuildModeEvents::FinishLoadProjectEvent& event);
  void Open(bool isARSupported);

  Ref<ARManager> arManager_;
  std::string projectID_;
  std::string viewMode_ = "3D Mode";
  double startTime_ = 0;
  float duration_ = 0;  // milliseconds
};

}  // namespace Mokura::Viewer
