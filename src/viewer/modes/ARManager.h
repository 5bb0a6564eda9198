#pragma once
#include <functional>
#include <optional>

#include "core/events/AREvents.h"
#include "core/events/ProjectSceneEvents.h"
#include "core/project/SceneInfoData.h"
#include "core/project/ScriptedViewer.h"
#include "engine/events/Reactive.h"
#include "viewer/environment/LandscapeManager.h"
#include "viewer/modes/IARSystem.h"

namespace Mokura::Viewer {

// Shows the viewer's world in 3D or in AR, and tells the others which one it is.
//
// A switch takes some frames. One that is asked for meanwhile follows it, unless the next wish takes it back.
class ARManager final : public Component, public IViewModes {
 public:
  enum class State { AR, ThreeD };

  Wired<SceneObject> mokuraWorldGO{"mokuraWorldGO"};  // the world root
  Ref<Camera> mainCamera;                             // of the 3D view; the main one unless set

  ModeAR modeAR = ModeAR::arkit;       // what the device can do, once it was asked
  State CurrentState = State::ThreeD;  // or the one that a switch under way leads to
  Reactive<bool> is3DModeActive{true}, isARModeActive{false};
  Reactive<bool> IsARResettable{false};  // the world has a place in AR, and may be given another one
  Ref<ARControl> arControl;              // while it is shown in AR

  void Constructor(Ref<IARSystem> arSystem, Ref<LandscapeManager> landscapeManager);

  void SwitchARMode() override { SwitchTo(State::AR); }
  void Switch3DMode() override;
  // Asks the device; the answer may take a while.
  void ARFrameworkSupported(std::function<void(bool)> isSupported);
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
  void SwitchTo(State state);
  Routine FollowWish();
  Routine SwitchARModeFcn();
  void EnterAR(const IARSystem::View& view);
  void StayIn3D(bool hasFailed);
  void Switch3DModeFcn();
  Routine DetectARKitSupport(std::function<void(ModeAR)> onCheckComplete);
  void SetLighting(Light& light);
  void MindSurroundings();
  void PausePhysics();
  void ShowCurrentSceneAgain();
  void OnARObjectPlaced(const AREvents::ARPlaceObjectEvent& event);
  void OnCurrentSceneChanged(const CurrentSceneSetEvent& event) { currentScene_ = event; }

  bool isWorldInAR_ = false;  // follows CurrentState at the end of a switch
  bool isSwitching_ = false;
  bool isDeviceKnown_ = false;
  float billboardSize_ = 28;
  Ref<IARSystem> arSystem_;
  Ref<LandscapeManager> landscapeManager_;
  std::optional<CurrentSceneSetEvent> currentScene_;  // as it was last set
};

}  // namespace Mokura::Viewer
