/*
 * Runs a table of states with one clip each and blends from one state to the next. On an update,
 * the times of the current and the former state advance, transitions that are due are taken, and
 * both clips go to the mixer with weights that add up to 1. Values set from outside lie over the
 * table's defaults and decide the conditions. A state index below 0 means that nothing plays, and
 * the update then does nothing.
 */
#include "engine/animation/Animator.h"

#include <algorithm>

#include "engine/base/Logger.h"
#include "engine/scene/App.h"

namespace Engine {
namespace {

const AnimatorTable::Parameter* FindParameter(const AnimatorTable* table, std::string_view name) {
  if (!table) return nullptr;
  for (auto& parameter : table->parameters) {
    if (parameter.name == name) return &parameter;
  }
  return nullptr;
}

}  // namespace

bool Animator::HasParameter(std::string_view name) const { return FindParameter(table.get(), name); }

void Animator::SetTrigger(std::string_view name) { Set(name, 1); }

void Animator::Set(std::string_view name, float value) {
  if (!HasParameter(name)) {
    Logger::Warning(Owner().Name() + ": its animator has no parameter \"" + std::string(name) + "\"");
    return;
  }
  values_.insert_or_assign(std::string(name), value);
}

float Animator::Get(std::string_view name) const {
  // A value that was set wins over the table's default; an unknown name gives 0.
  if (auto set = values_.find(name); set != values_.end()) return set->second;
  auto* parameter = FindParameter(table.get(), name);
  return parameter ? parameter->value : 0;
}

int Animator::StateIndex(std::string_view name) const {
  if (!table) return -1;
  for (size_t i = 0; i < table->states.size(); ++i) {
    if (table->states[i].name == name) return static_cast<int>(i);
  }
  return -1;
}

std::string Animator::CurrentState() const {
  return current_.state < 0 ? std::string() : table->states[current_.state].name;
}

void Animator::Play(std::string_view state) {
  int index = StateIndex(state);
  if (index >= 0) return Enter(index, 0);
  Logger::Warning(Owner().Name() + ": its animator has no state \"" + std::string(state) + "\"");
}

void Animator::Rebind() {
  mixer_->Reset();
  values_.clear();
  // Both are emptied, so Enter finds no former state to fade from.
  current_ = former_ = {};
  fade_ = 1;
  if (table && !table->states.empty()) Enter(0, 0);
}

void Animator::OnComponentEnabled() {
  // If a state is already current, it goes on where it was instead of starting again.
  if (current_.state < 0 && table && !table->states.empty()) Enter(0, 0);
}

void Animator::OnUpdate() {
  if (current_.state < 0) return;
  float seconds = GetApp().Time().Delta();
  current_.time += seconds * table->states[current_.state].speed;
  if (former_.state >= 0) former_.time += seconds * table->states[former_.state].speed;
  fade_ = std::min(1.0f, fade_ + seconds * fadeSpeed_);
  // After the times have advanced, so that a clip that ends in this frame can lead on at once.
  TakeTransitions();
  if (fade_ < 1) Show(former_, 1 - fade_);
  Show(current_, fade_);
  mixer_->Apply();
}

void Animator::Show(const Playing& playing, float weight) {
  if (playing.state < 0) return;
  const ClipPtr& clip = table->states[playing.state].clip;
  if (clip) mixer_->Add(Owner(), clip, clip->TimeInside(playing.time, clip->wrapMode), weight);
}

void Animator::TakeTransitions() {
  // Several may be due in one frame; no more than there are states, or a ring of them would never end.
  for (size_t steps = 0; steps < table->states.size(); ++steps) {
    const AnimatorTable::Transition* due = DueTransition();
    if (!due) return;
    for (auto& condition : due->conditions) {
      auto* parameter = FindParameter(table.get(), condition.parameter);
      // A trigger is used up by the transition it allowed. Erasing the value makes Get return the
      // table's default again.
      if (parameter && parameter->kind == AnimatorTable::Trigger) values_.erase(condition.parameter);
    }
    Enter(StateIndex(due->to), due->fadeSeconds);
  }
}

const AnimatorTable::Transition* Animator::DueTransition() const {
  const AnimatorTable::State& state = table->states[current_.state];
  // A state without a clip counts as over at once.
  bool isOver = !state.clip || current_.time >= state.clip->length;
  for (auto& transition : table->transitions) {
    // An empty `from` fits whichever state is current, except the target itself, which would
    // otherwise be entered again and again.
    bool leadsAway = transition.from.empty() ? transition.to != state.name : transition.from == state.name;
    if (!leadsAway || (transition.atEnd && !isOver) || StateIndex(transition.to) < 0) continue;
    // The first match in the table's order wins, and a transition without conditions holds at
    // once.
    if (std::all_of(transition.conditions.begin(), transition.conditions.end(),
                    [this](auto& condition) { return Holds(condition); })) {
      return &transition;
    }
  }
  return nullptr;
}

bool Animator::Holds(const AnimatorTable::Condition& condition) const {
  float value = Get(condition.parameter);
  switch (condition.test) {
    case AnimatorTable::IsSet:
      return value != 0;
    case AnimatorTable::IsNotSet:
      return value == 0;
    case AnimatorTable::IsEqual:
      return value == condition.value;
    case AnimatorTable::IsGreater:
      return value > condition.value;
    case AnimatorTable::IsLess:
      return value < condition.value;
  }
  return false;
}

// A fade of 0.25 s gives a speed of 4 per second, so 0.1 s later the new state weighs 0.4 and the
// former 0.6. Entering during a fade makes the current state the former one and drops the one
// before it.
void Animator::Enter(int state, float fadeSeconds) {
  former_ = current_;
  current_ = {state, 0};
  bool fades = fadeSeconds > 0 && former_.state >= 0;
  fade_ = fades ? 0 : 1;
  fadeSpeed_ = fades ? 1 / fadeSeconds : 0;
}

void Animator::DescribeOperations(OperationTable& table) {
  table.Add("SetTrigger", &Animator::SetNamedTrigger);
  table.Add("Play", &Animator::PlayNamed);
}

}  // namespace Engine
