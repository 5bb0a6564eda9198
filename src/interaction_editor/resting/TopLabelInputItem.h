/*
 * An input item whose caption is a label of its own, which SetLabelValue fills.
 */
#pragma once
#include "interaction_editor/widgets/InputItem.h"

namespace Mokura::InteractionEditor {

class TopLabelInputItem final : public InputItem {
 public:
  Wired<Engine::Label> label{"label"};
  void SetLabelValue(const std::string& text) override { label->text = text; }
};

}  // namespace Mokura::InteractionEditor
