#pragma once
#include "engine/scene/SceneObject.h"
#include "engine/ui/Label.h"
#include "interaction_editor/widgets/InspectorWidgetLibrary.h"

// Names such as `Label` are also those of controls of the engine, which the widgets are made of.
namespace Mokura::InteractionEditor::Widgets {

class TextWidget : public BaseUI {
 public:
  Wired<Engine::Label> labelText{"labelText"};
  void SetText(const std::string& text) { labelText->text = text; }  // may be rich
};

class Label final : public TextWidget {};

// The header of an action: what it does, and to whom.
class ActionLabel final : public BaseUI {
 public:
  Wired<Engine::Label> actionLabel{"actionLabel"};
  Wired<Engine::Label> targetItemLabel{"targetItemLabel"};  // shown on folded rows

  void SetActionText(const std::string& text) { actionLabel->text = text; }
  void SetTargetItemText(const std::string& text) { targetItemLabel->text = text; }
  void SetTargetItemLabelVisible(bool isVisible) { targetItemLabel->Owner().SetActive(isVisible); }
};

}  // namespace Mokura::InteractionEditor::Widgets
