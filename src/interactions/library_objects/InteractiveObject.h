/*
 * Pairs each action with a text and exposes the steps through an interface that deals only in
 * texts and numbers. A step runs the callbacks first and then hands back the description of what
 * ran, so asking for the text always has the effect of the action. Operations by name, interaction
 * events and the interface all share one index, so each continues where the other stopped.
 */
#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "core/events/BuildModeEvents.h"
#include "core/events/ProjectSceneEvents.h"
#include "core/project/ObjectActions.h"
#include "engine/data/Record.h"
#include "engine/scene/Component.h"

namespace Mokura::Interactions {

// An object with actions that are explained one after the other, in the information panel.
class InteractiveObject final : public Component, public IInteractiveObject {
 public:
  struct InteractiveAction {
    std::string description;
    CallbackList action;
  };

  std::vector<InteractiveAction> actions;
  // Only reported through IsAutoStart; nothing in this class acts on it.
  bool AutoStart = false;  // the panel runs the first one by itself
  RECORD_FIELDS(AutoStart)
  int currentEventIndex = 0;  // of the action that comes next

  // The step to come, not the one on show: after the first of three actions this is 1, and after
  // the last it is 3 until the next step wraps it.
  int CurrentActionIndex() const override { return currentEventIndex; }
  int ActionCount() const override { return static_cast<int>(actions.size()); }
  bool IsAutoStart() const override { return AutoStart; }
  const InteractiveAction* TriggerNextAction();
  const InteractiveAction* TriggerPreviousAction();
  // Gives an empty text when there are no actions, which looks the same as an action without a
  // description.
  std::string NextStep() override { return TextOf(TriggerNextAction()); }
  std::string PreviousStep() override { return TextOf(TriggerPreviousAction()); }

  void OnFirstFrame() override;
  void OnComponentEnabled() override;
  void OnComponentDisabled() override;
  static void DescribeOperations(OperationTable& table);

 private:
  // Returns a copy, so the text stays valid even if the list of actions changes afterwards.
  static std::string TextOf(const InteractiveAction* action) { return action ? action->description : ""; }
  void OpenPanel() const;
  // The event's content is not looked at, so each such event advances the steps by one.
  void OnInteract(const BuildModeEvents::InteractObjectEvent&) { TriggerNextAction(); }
  void OnPlayMode(const BuildModeEvents::PlayModeEvent& event);
  void OnSceneSet(const CurrentSceneSetEvent&);
};

}  // namespace Mokura::Interactions
