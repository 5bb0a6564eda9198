/*
 * Builds an AnimatorTable from an animator's JSON record and gives it to the animator as the last
 * step, when it is complete. States get their clips from the ClipPlayer that GetComponent finds,
 * so the player and its clips must be there before the record is read. A clip that can't be found
 * costs a warning and leaves its state without one.
 */
#include "engine/bundles/AnimatorRecord.h"

#include "engine/animation/ClipPlayer.h"
#include "engine/base/Logger.h"
#include "engine/scene/SceneObject.h"

namespace Engine {
namespace {

// The JSON type of the start value picks the parameter's type: a text of whatever wording makes a
// trigger, false a bool, 2 an integer and 0.5 a float.
AnimatorTable::Parameter ReadParameter(const std::string& name, const Json& start) {
  if (start.IsText()) return {name, AnimatorTable::Trigger};
  if (start.IsBool()) return {name, AnimatorTable::Bool, start.AsBool() ? 1.0f : 0.0f};
  return {name, start.IsInteger() ? AnimatorTable::Integer : AnimatorTable::Float, start.AsFloat()};
}

// Two bounds make two conditions: {"above": 0.1, "below": 1} gives IsGreater 0.1 and IsLess 1,
// while a bare 2 gives IsEqual 2.
void ReadConditions(const std::string& parameter, const Json& test,
                    std::vector<AnimatorTable::Condition>& conditions) {
  if (test.IsBool()) {
    conditions.push_back({parameter, test.AsBool() ? AnimatorTable::IsSet : AnimatorTable::IsNotSet});
  } else if (test.IsNumber()) {
    conditions.push_back({parameter, AnimatorTable::IsEqual, test.AsFloat()});
  }
  if (test.Has("above")) conditions.push_back({parameter, AnimatorTable::IsGreater, test["above"].AsFloat()});
  if (test.Has("below")) conditions.push_back({parameter, AnimatorTable::IsLess, test["below"].AsFloat()});
}

ClipPtr FindClip(ClipPlayer* player, const Json& state) {
  std::string name = state["clip"].AsText();
  if (name.empty()) return nullptr;
  ClipPlayer::State* found = player ? player->Find(name) : nullptr;
  if (!found) {
    Logger::Warning("An animator's clip \"" + name + "\" is missing");
    return nullptr;
  }
  if (!state["loops"].AsBool()) return found->clip;
  // The player holds the same clip, so the wrap mode is set on a copy; otherwise the clip would
  // loop wherever else it is played.
  auto looped = std::make_shared<AnimationClip>(*found->clip);
  looped->wrapMode = WrapMode::Loop;
  return looped;
}

}  // namespace

void LoadAnimator(Animator& animator, const Json& json) {
  auto* player = animator.GetComponent<ClipPlayer>();
  if (player) player->playAutomatically = false;

  auto table = std::make_shared<AnimatorTable>();
  for (auto& [name, start] : json["parameters"].Members())
    table->parameters.push_back(ReadParameter(name, start));
  for (const Json& state : json["states"].Elements()) {
    table->states.push_back({state["name"].AsText(), FindClip(player, state), state["speed"].AsFloat(1)});
  }
  for (const Json& way : json["transitions"].Elements()) {
    AnimatorTable::Transition transition{way["from"].AsText(), way["to"].AsText()};
    for (auto& [parameter, test] : way["when"].Members())
      ReadConditions(parameter, test, transition.conditions);
    transition.fadeSeconds = way["fade"].AsFloat(transition.fadeSeconds);
    transition.atEnd = way["atEnd"].AsBool();
    table->transitions.push_back(std::move(transition));
  }
  animator.table = std::move(table);
}

}  // namespace Engine
