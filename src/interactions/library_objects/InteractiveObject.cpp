/*
 * Steps through described actions and announces the object to the rest of the program by events.
 * Enabling and disabling raise a pair of events that carry this object, while play mode and
 * interaction events come back in and move or reset the step index. Having actions is what makes
 * the object ask for the information panel, first at its start and again after a scene has been
 * set.
 */
#include "interactions/library_objects/InteractiveObject.h"

#include "core/events/EventManager.h"
#include "core/events/UIEvents.h"
#include "interactions/library_objects/ActionSteps.h"

namespace Mokura::Interactions {

const InteractiveObject::InteractiveAction* InteractiveObject::TriggerNextAction() {
  return RunNextAction(actions, currentEventIndex);
}

const InteractiveObject::InteractiveAction* InteractiveObject::TriggerPreviousAction() {
  return RunPreviousAction(actions, currentEventIndex);
}

void InteractiveObject::OnFirstFrame() {
  Listen(*this, &InteractiveObject::OnInteract);
  Listen(*this, &InteractiveObject::OnPlayMode);
  Listen(*this, &InteractiveObject::OnSceneSet);
  // The panel is requested here only once; after a later disabling and enabling it takes a scene
  // event to request it again.
  OpenPanel();
}

void InteractiveObject::OnComponentEnabled() {
  currentEventIndex = 0;  // first: who hears of it may run the first action at once
  Raise(BuildModeEvents::InteractiveObjectInstantiatedEvent(this));
}

void InteractiveObject::OnComponentDisabled() {
  Raise(BuildModeEvents::InteractiveObjectDestroyedEvent(this));
}

void InteractiveObject::OpenPanel() const {
  // An object without actions has nothing to explain and never asks for the panel.
  if (!actions.empty()) Raise(UIEvents::ShowHideMenuPanel(true, "ObjectInformationMenu"));
}

void InteractiveObject::OnPlayMode(const BuildModeEvents::PlayModeEvent& event) {
  // Only the start of play resets the steps; when play ends, the index stays where it was.
  if (event.IsPlaying) currentEventIndex = 0;
}

// By then it is known whether the scene has the object.
void InteractiveObject::OnSceneSet(const CurrentSceneSetEvent&) {
  After(1, [this] {
    // The object may have been disabled during the delay, and then it must not open the panel.
    if (IsActiveAndEnabled()) OpenPanel();
  });
}

void InteractiveObject::DescribeOperations(OperationTable& table) {
  table.Add("TriggerNextAction", &InteractiveObject::TriggerNextAction);
  table.Add("TriggerPreviousAction", &InteractiveObject::TriggerPreviousAction);
}

}  // namespace Mokura::Interactions
