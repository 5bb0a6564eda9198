#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/AnimationClip.h"
#include "engine/animation/PoseMixer.h"
#include "engine/scene/Component.h"

namespace Engine {

// What an animator can do: its parameters, its states with a clip each, and the ways between them. Written as
// a table, shared by all animators that behave alike:
//
//   AnimatorTable{.parameters = {{"hit", AnimatorTable::Trigger}},
//                 .states = {{"Idle", idleClip}, {"Hit", hitClip}},
//                 .transitions = {{"Idle", "Hit", {{"hit"}}}, {"Hit", "Idle", {}, .atEnd = true}}};
struct AnimatorTable {
  enum Kind { Bool, Integer, Float, Trigger };
  struct Parameter {
    std::string name;
    Kind kind = Bool;
    float value = 0;  // at the start
  };
  struct State {
    std::string name;
    ClipPtr clip;  // may be empty: the objects keep their pose
    float speed = 1;
  };
  enum Test { IsSet, IsNotSet, IsEqual, IsGreater, IsLess };
  struct Condition {
    std::string parameter;
    Test test = IsSet;
    float value = 0;
  };
  struct Transition {
    std::string from;  // empty: from any other state
    std::string to;
    std::vector<Condition> conditions;  // all must hold
    float fadeSeconds = 0.1f;
    bool atEnd = false;  // not before the clip has been played once
  };

  std::vector<Parameter> parameters;
  std::vector<State> states;  // the first one is entered at the start
  std::vector<Transition> transitions;
};

// Moves its object and all below it as a state table says. Setting a parameter that the table doesn't have
// does nothing but leave a line in the log.
class Animator : public Component {
 public:
  std::shared_ptr<const AnimatorTable> table;

  bool HasParameter(std::string_view name) const;
  void SetTrigger(std::string_view name);  // stays set until a transition uses it
  void ResetTrigger(std::string_view name) { Set(name, 0); }
  void SetBool(std::string_view name, bool value) { Set(name, value); }
  void SetInteger(std::string_view name, int value) { Set(name, value); }
  void SetFloat(std::string_view name, float value) { Set(name, value); }
  bool GetBool(std::string_view name) const { return Get(name) != 0; }
  int GetInteger(std::string_view name) const { return static_cast<int>(Get(name)); }
  float GetFloat(std::string_view name) const { return Get(name); }

  void Play(std::string_view state);  // at once, from its start
  std::string CurrentState() const;   // "" before the first one
  // Back to the first pose, the first state and the parameters' first values.
  void Rebind();

  static void DescribeOperations(OperationTable& table);
  void OnComponentEnabled() override;
  void OnUpdate() override;

 private:
  struct Playing {
    int state = -1;
    double time = 0;
  };

  void Set(std::string_view name, float value);
  float Get(std::string_view name) const;
  int StateIndex(std::string_view name) const;
  bool Holds(const AnimatorTable::Condition& condition) const;
  const AnimatorTable::Transition* DueTransition() const;
  void TakeTransitions();
  void Enter(int state, float fadeSeconds);
  void Show(const Playing& playing, float weight);
  void PlayNamed(std::string state) { Play(state); }
  void SetNamedTrigger(std::string name) { SetTrigger(name); }

  std::map<std::string, float, std::less<>> values_;  // of parameters that were set
  Playing current_, former_;
  float fade_ = 1, fadeSpeed_ = 0;  // 0: the former state alone, 1: the current one alone
  PerLife<PoseMixer> mixer_;
};

}  // namespace Engine
