#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/scene/Component.h"
#include "interaction_editor/markup/TriggerModel.h"

namespace Mokura::InteractionEditor {

// What "Copy" has taken and "Paste" adds to a trigger, as often as one likes. Ends with the editor.
class InteractionDuplicator final : public Component {
 public:
  std::vector<InteractionAction> CopiedInteractions;
};

}  // namespace Mokura::InteractionEditor
