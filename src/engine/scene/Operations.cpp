/*
 * Calls operations by name with an argument whose kind is known only at run time. A callback list
 * stores such calls and, when invoked, passes them to those targets that still live, which look
 * the name up in their class's table.
 */
#include "engine/scene/Operations.h"

#include <array>

#include "engine/base/Guarded.h"
#include "engine/scene/Component.h"

namespace Engine {

bool OperationTable::Call(Component& component, std::string_view name,
                          const OperationArgument& argument) const {
  // What each kind of argument may be handed to, the best first.
  static const std::array<std::vector<Kind>, 8> accepted = {{
      {Kind::None},
      {Kind::Text},
      {Kind::Float, Kind::Whole},
      {Kind::Bool},
      {Kind::Object},
      {Kind::Texts},
      {Kind::Numbers},
      {Kind::Whole, Kind::Float},
  }};
  auto [first, last] = forms_.equal_range(name);
  // The row is chosen by the argument's index, so the rows must keep the order of its
  // alternatives. Kinds form the outer loop, so a better kind wins whatever the order of the
  // forms: row 2 tries Float forms before Whole ones.
  for (Kind kind : accepted[argument.index()]) {
    for (auto form = first; form != last; ++form) {
      if (form->second.kind == kind && form->second.call(component, argument)) return true;
    }
  }
  return false;
}

void CallbackList::Add(Component& target, std::string operation, OperationArgument argument) {
  calls_.push_back({target, std::move(operation), std::move(argument)});
}

void CallbackList::Invoke(const OperationArgument& value) const {
  // Goes through a copy, so calls added meanwhile wait for the next Invoke.
  for (const Call& call : std::vector(calls_)) {
    Component* target = call.target.Get();
    if (!target) continue;
    // A stored argument wins over the event's value. Without one the value is tried first, then a
    // call with no argument.
    bool takesValue = call.argument.index() == 0 && value.index() != 0;
    Guarded(target->TypeName(), call.operation, [&] {
      if (takesValue && target->CallOperation(call.operation, value)) return;
      if (target->CallOperation(call.operation, call.argument)) return;
      Logger::Error(std::string(target->TypeName()) + " has no operation \"" + call.operation +
                    "\" that fits");
    });
  }
}

}  // namespace Engine
