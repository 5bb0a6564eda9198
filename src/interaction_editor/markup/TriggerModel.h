#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/tween/Ease.h"

// What users give to their objects without writing Lua: triggers, and the actions that they run. Scripts hold
// them as marked blocks (MarkedBlock.h shows one); these records are how the editor works on them.
namespace Mokura::InteractionEditor {

// Scripts have functions only for OnTap (by the object's name), OnStart and OnTapUID.
enum class TriggerType : int32_t { None, OnTap, OnStart, OnExit, OnNear, OnTapUID };

enum class ActionType : int32_t {
  None,
  SwitchScene,
  Move,
  Rotate,
  Scale,
  PlayAnimation,
  MoveByUID,
  PlayAnimationByUID,
  ScaleByUID,
  RotateByUID,
};

struct InteractionAction {
  enum class Change : int32_t { Absolute, Relative };
  struct ParameterModel {
    std::string Key, Value;
    bool operator==(const ParameterModel&) const = default;
  };

  ActionType Action = ActionType::None;
  std::string TargetObject;  // its uid for the kinds "ByUID", else its name
  std::vector<ParameterModel> Parameter;
  float Duration = 0, Delay = 0;  // in seconds
  Ease Easing = Ease::Unset;
  Change ChangeBy = Change::Absolute;

  void AddParameter(const std::string& name, const std::string& value);  // replaces the value of that name
  std::string GetParameter(const std::string& name) const;               // "" when there is none
  bool operator==(const InteractionAction&) const = default;
};

struct InteractionTrigger {
  std::string TriggeringObjectId;  // its uid for OnTapUID, its name for OnTap
  std::string TriggeringSceneId;   // the scene's file id; empty: in every scene
  TriggerType Trigger = TriggerType::None;
  std::vector<InteractionAction> Actions;
  // As the script has it, when somebody has written in it by hand, or below it for its scene only; then only
  // its actions change. Lines of the user's between triggers are such a text, too, without anything else.
  std::string Written;

  bool operator==(const InteractionTrigger&) const = default;
};

struct ScriptModel {
  std::string FileId;  // of the script, with its extension
  std::vector<InteractionTrigger> Triggers;
};

}  // namespace Mokura::InteractionEditor
