/*
 * Finds an action's parameters by name in a list that keeps the order in which they were added.
 */
#include "interaction_editor/markup/TriggerModel.h"

#include <algorithm>

namespace Mokura::InteractionEditor {

void InteractionAction::AddParameter(const std::string& name, const std::string& value) {
  auto found = std::ranges::find(Parameter, name, &ParameterModel::Key);
  // Inserting may move the whole vector, so the iterator must be taken from the result.
  if (found == Parameter.end()) found = Parameter.insert(found, {name, ""});
  found->Value = value;
}

std::string InteractionAction::GetParameter(const std::string& name) const {
  auto found = std::ranges::find(Parameter, name, &ParameterModel::Key);
  return found == Parameter.end() ? "" : found->Value;
}

}  // namespace Mokura::InteractionEditor
