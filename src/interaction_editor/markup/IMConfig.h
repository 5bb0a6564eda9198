#pragma once
#include <memory>
#include <vector>

#include "interaction_editor/markup/ActionParsers.h"
#include "interaction_editor/markup/TriggerParsers.h"

namespace Mokura::InteractionEditor {

class BaseActionView;

// The triggers and actions that the interaction editor knows. Of several that fit, the first counts.
class IMConfig {
 public:
  static const std::vector<std::unique_ptr<TriggerParser>>& TriggerParsers();
  static const std::vector<std::unique_ptr<BaseActionParser>>& ActionParsers();

  // Null when there is none.
  static const BaseActionParser* FindActionParser(const std::string& methodName);
  static const BaseActionParser* FindActionParser(ActionType type);

  static bool TriggerHasInput(TriggerType type);  // whether it asks for an object

  static std::unique_ptr<BaseActionView> GetActionView(ActionType type);  // null for None
};

}  // namespace Mokura::InteractionEditor
