/*
 * Keeps a list of callback lists and a cursor into it. Each step runs one entry through the shared
 * stepping templates, which move the cursor and wrap it at both ends. NextAction fits the tap
 * interface and drops the result, while the Trigger variants return the entry that ran, or null
 * for an empty list.
 */
#pragma once
#include <vector>

#include "core/Engine.h"
#include "core/project/ObjectActions.h"
#include "engine/scene/Component.h"
#include "interactions/library_objects/ActionSteps.h"

namespace Mokura::Interactions {

// Each tap on the object runs the next of its actions.
class ActionTouch : public Component, public ITapActions {
 public:
  struct InteractiveAction {
    CallbackList action;
  };

  // After the last entry has run this equals the size of the list, and it goes back to 0 only
  // inside the next step.
  int currentEventIndex = 0;  // of the action that comes next
  std::vector<InteractiveAction> actions;

  int CurrentActionIndex() const { return currentEventIndex; }
  int ActionCount() const { return static_cast<int>(actions.size()); }

  void NextAction() override { TriggerNextAction(); }
  void PreviousAction() { TriggerPreviousAction(); }
  const InteractiveAction* TriggerNextAction() { return RunNextAction(actions, currentEventIndex); }
  // With three actions and the second one just run, the index is 2; it drops to 0, the first
  // action runs and the index ends at 1.
  const InteractiveAction* TriggerPreviousAction() { return RunPreviousAction(actions, currentEventIndex); }

  static void DescribeOperations(OperationTable& table) {
    table.Add("NextAction", &ActionTouch::NextAction);
    table.Add("PreviousAction", &ActionTouch::PreviousAction);
    table.Add("TriggerNextAction", &ActionTouch::TriggerNextAction);
    table.Add("TriggerPreviousAction", &ActionTouch::TriggerPreviousAction);
  }
};

}  // namespace Mokura::Interactions
