#pragma once
#include <functional>
#include <optional>

#include "core/Engine.h"
#include "core/events/AREvents.h"
#include "core/events/ProjectSceneEvents.h"
#include "core/project/SceneInfoData.h"
#include "core/project/ScriptedViewer.h"
#include "engine/events/Reactive.h"
#include "engine/render/Camera.h"

namespace Mokura::Viewer {

// What shows the world in AR on this device: a component, absent where there is none.
class IARSystem {
 public:
  struct View {
    Ref<Camera> camera;
    float billboardSize;  // see ChangeViewCameraEvent
  };
  virtual ~IARSystem() = default;
  // Looks for a place for the world and raises ARPlaceObjectEvent when it has one.
  virtual View Begin() = 0;
  virtual void End() = 0;
};

// Shows the viewer's world in 3D or in AR, and tells the others which one it is.
class ARManager final : public Component, public IViewModes {
 public:
  enum class State { AR, ThreeD };

  Wired<SceneObject> mokuraWorldGO{"mokuraWorldGO"};  // the world root
  Ref<Camera> mainCamera;                             // of the 3D view; the main one unless set

  State CurrentState = State::ThreeD;  // or the one that a switch under way leads to
  Reactive<bool> is3DModeActive{true}, isARModeActive{false};
  Reactive<bool> IsARResettable{false};  // the world has a place in AR, and may be given another one

  void Constructor(Ref<IARSystem> arSystem) { arSystem_ = arSystem; }

  // Nothing happens while the viewer is in that mode or on its way to another.
  void SwitchARMode() override;
  void Switch3DMode() override;
  void ARFrameworkSupported(const std::function<void(bool)>& isSupported) const {
    isSupported(bool(arSystem_));
  }
  void ResizeBillboardSize(float multiplier);  // adds to the size

  void OnFirstFrame() override;
  static void DescribeOperations(OperationTable& table) {
    table.Add("SwitchARMode", &ARManager::SwitchARMode);
    table.Add("Switch3DMode", &ARManager::Switch3DMode);
    table.Add("ResizeBillboardSize", &ARManager::ResizeBillboardSize);
  }

 private:
  Routine SwitchARModeFcn();
  void Switch3DModeFcn();
  void PausePhysics();
  void ShowCurrentSceneAgain();
  void OnARObjectPlaced(const AREvents::ARPlaceObjectEvent& event);
  void OnCurrentSceneChanged(const CurrentSceneSetEvent& event);

  bool isWorldInAR_ = false;  // follows CurrentState at the end of a switch
  float billboardSize_ = 28;
  Ref<IARSystem> arSystem_;
  std::optional<CurrentSceneSetEvent> currentScene_;  // as it was last set
};

}  // namespace Mokura::Viewer
