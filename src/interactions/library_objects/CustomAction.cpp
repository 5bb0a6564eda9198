/*
 * Invokes configured callback lists when the object is enabled, disabled, triggered by name or
 * after a delay. Enabling goes through a fixed order of parent, object search and actions, so that
 * the actions find the object in place and the search results filled in. The objects found are
 * kept by position and switched through that position later. The remaining methods are small
 * transform changes that do nothing on null.
 */
#include "interactions/library_objects/CustomAction.h"

#include "engine/scene/App.h"
#include "interactions/library_objects/LiveReferences.h"

namespace Mokura::Interactions {

void CustomAction::Run(const Actions& actions) {
  // Loops over a copy, since an action may change the very list it was started from, which would
  // invalidate the iterators of a loop over the original.
  for (const InteractiveAction& entry : Actions(actions)) entry.action.Invoke();
}

void CustomAction::OnComponentEnabled() {
  if (!onEnableActionOnStart) return;
  if (setParentOnEnable) Owner().SetParent(parentOnEnable.Get());
  // The flag is set even when searchSceneObject is false, so switching the search on after the
  // first enabling that gets this far has no effect. Later enablings keep the results of the first
  // search.
  if (!std::exchange(seachSceneObjectProcess, true) && searchSceneObject) FindObjects();
  if (onEnableAction) Run(onEnableActions);
}

void CustomAction::OnComponentDisabled() {
  // The actions run before the parent changes, so they still see the object under its old parent.
  // This mirrors the order used on enabling.
  if (onDisableAction) Run(onDisableActions);
  if (setParentOnDisable) Owner().SetParent(parentOnDisable.Get());
}

void CustomAction::TriggerAction() {
  if (customActionFunction) Run(customActionFunctionActions);
}

void CustomAction::ActionOnDelay(float delayTime) {
  // The lambda captures nothing and takes its values as parameters, because a coroutine keeps
  // copies of its parameters across the wait, while captures would be gone with the lambda object.
  // The list is read after the wait, so changes made meanwhile count.
  auto wait = [](CustomAction* self, float seconds) -> Routine {
    co_await Seconds(seconds);
    Run(self->delayedActions);
  };
  StartRoutine(wait(this, delayTime));
}

void CustomAction::FindObjects() {
  // Keeps both lists the same length, so position 2 here belongs to name 2. An empty or unmatched
  // name leaves its place as it was instead of moving the others up.
  sceneObjectFound.resize(sceneObjectName.size());
  for (size_t i = 0; i < sceneObjectName.size(); ++i) {
    if (sceneObjectName[i].empty()) continue;
    if (SceneObject* found = GetApp().ActiveScene().FindObject(sceneObjectName[i]))
      sceneObjectFound[i] = found;
  }
}

void CustomAction::SetFoundActive(int pos, bool isActive) {
  // The position is that of the name in sceneObjectName; a place without an object is ignored.
  if (SceneObject* found = LivingAt(sceneObjectFound, pos)) found->SetActive(isActive);
}

void CustomAction::setParentToRoot(SceneObject* gm) {
  if (gm) gm->SetParent(nullptr);
}

void CustomAction::SetLocalScaleToOne(SceneObject* obj) {
  if (obj) obj->SetLocalScale(Vec3(1));
}

void CustomAction::SetLocalScaleToZero(SceneObject* obj) {
  if (obj) obj->SetLocalScale(Zero);
}

void CustomAction::SetLocalPositionToZero(SceneObject* obj) {
  if (obj) obj->SetLocalPosition(Zero);
}

void CustomAction::SetLocalEulerAnglesToZero(SceneObject* obj) {
  if (obj) obj->SetLocalEulerAngles(Zero);
}

void CustomAction::DescribeOperations(OperationTable& table) {
  using Self = CustomAction;
  table.Add("TriggerAction", &Self::TriggerAction);
  table.Add("ActionOnDelay", &Self::ActionOnDelay);
  table.Add("disableObjectSearch", &Self::disableObjectSearch);
  table.Add("enableObjectSearch", &Self::enableObjectSearch);
  table.Add("setParentToRoot", &Self::setParentToRoot);
  table.Add("SetTransformLocalScale", &Self::SetTransformLocalScale);
  table.Add("SetLocalScaleToOne", &Self::SetLocalScaleToOne);
  table.Add("SetLocalScaleToZero", &Self::SetLocalScaleToZero);
  table.Add("SetLocalPositionToZero", &Self::SetLocalPositionToZero);
  table.Add("SetLocalEulerAnglesToZero", &Self::SetLocalEulerAnglesToZero);
}

}  // namespace Mokura::Interactions
