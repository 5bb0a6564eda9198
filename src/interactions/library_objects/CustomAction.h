#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/data/Record.h"
#include "engine/scene/Operations.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Interactions {

// Runs lists of calls at the moments of its object's life, on request and after a while; and moves objects
// about for those who can only call operations by name.
class CustomAction final : public Component {
 public:
  struct InteractiveAction {
    CallbackList action;
  };
  using Actions = std::vector<InteractiveAction>;

  // Without the second one, nothing at all happens when the object is enabled.
  bool onEnableAction = false, onEnableActionOnStart = false;
  Actions onStartActions, onDestroyActions, delayedActions, onEnableActions;
  bool onDisableAction = false;
  Actions onDisableActions;
  bool customActionFunction = false;
  Actions customActionFunctionActions;

  // Other objects of the app scene, looked for once, by their names.
  bool searchSceneObject = false;
  std::vector<std::string> sceneObjectName;
  std::vector<Ref<SceneObject>> sceneObjectFound;  // in the same places
  bool seachSceneObjectProcess = false;            // it has looked

  // Parents that the object is given; none is the root.
  bool setParentOnEnable = false;
  Ref<SceneObject> parentOnEnable;
  bool setParentOnDisable = false;
  Ref<SceneObject> parentOnDisable;

  RECORD_FIELDS(onEnableAction, onEnableActionOnStart, onDisableAction, customActionFunction,
                searchSceneObject, sceneObjectName, setParentOnEnable, setParentOnDisable)

  void TriggerAction();
  void ActionOnDelay(float delayTime);  // seconds
  void disableObjectSearch(int pos) { SetFoundActive(pos, false); }
  void enableObjectSearch(int pos) { SetFoundActive(pos, true); }
  void setParentToRoot(SceneObject* gm);
  void SetTransformLocalScale(float scale) { Owner().SetLocalScale(Vec3(scale)); }
  void SetLocalScaleToOne(SceneObject* obj);
  void SetLocalScaleToZero(SceneObject* obj);
  void SetLocalPositionToZero(SceneObject* obj);
  void SetLocalEulerAnglesToZero(SceneObject* obj);

  void OnFirstFrame() override { Run(onStartActions); }
  void OnComponentEnabled() override;
  void OnComponentDisabled() override;
  void OnComponentDestroyed() override { Run(onDestroyActions); }
  static void DescribeOperations(OperationTable& table);

 private:
  static void Run(const Actions& actions);
  void FindObjects();
  void SetFoundActive(int pos, bool isActive);
};

}  // namespace Mokura::Interactions
