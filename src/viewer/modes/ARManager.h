#pragma once
#include <optional>

#include "core/events/ProjectSceneEvents.h"
#include "core/project/SceneInfoData.h"
#include "core/project/ScriptedViewer.h"
#include "engine/events/Reactive.h"
#include "viewer/modes/ARSwitch.h"

namespace Mokura::Viewer {

// Shows the viewer's world in 3D or in AR, and tells the others which one it is.
class ARManager final : public ARSwitch, public IViewModes {
 public:
  Reactive<bool> is3DModeActive{true}, isARModeActive{false};
  Reactive<bool> IsARResettable{false};  // the world has a place in AR, and may be given another one

  void SwitchARMode() override { SwitchTo(State::AR); }
  void Switch3DMode() override;
  void ResizeBillboardSize(float multiplier);  // adds to the size
  void changeSize(bool isRealSize);            // of what stands in AR: as it is, or 3.33 times as large

  void OnFirstFrame() override;
  static void DescribeOperations(OperationTable& table) {
    table.Add("SwitchARMode", &ARManager::SwitchARMode);
    table.Add("Switch3DMode", &ARManager::Switch3DMode);
    table.Add("ResizeBillboardSize", &ARManager::ResizeBillboardSize);
    table.Add("changeSize", &ARManager::changeSize);
  }

 private:
  void EnterAR(const IARSystem::View& view) override;
  void LeaveAR() override;
  void StayIn3D(bool hasFailed) override;
  void OnPlaced() override;
  float SizeInAR() const override;
  const char* NameOf(State state) const override { return state == State::AR ? "view_ar" : "view_3d"; }

  void ShowCurrentSceneAgain();
  void OnCurrentSceneChanged(const CurrentSceneSetEvent& event) { currentScene_ = event; }

  float billboardSize_ = 28;
  std::optional<CurrentSceneSetEvent> currentScene_;  // as it was last set
};

}  // namespace Mokura::Viewer
