#pragma once
#include <vector>

namespace Mokura::Interactions {

// Runs actions one after the other, and begins again after the last. `index` is the position of the next one.
// Both return the action that was run; null when there is none.

template <class Action>
const Action* RunNextAction(const std::vector<Action>& actions, int& index) {
  int count = static_cast<int>(actions.size());
  if (count == 0) return nullptr;
  if (index < 0 || index >= count) index = 0;
  const Action& next = actions[index];
  next.action.Invoke();
  ++index;
  return &next;
}

// The one before the action that was run last.
template <class Action>
const Action* RunPreviousAction(const std::vector<Action>& actions, int& index) {
  index -= 2;
  if (index < 0) index = static_cast<int>(actions.size()) - 1;
  return RunNextAction(actions, index);
}

}  // namespace Mokura::Interactions
