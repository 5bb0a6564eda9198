/*
 * Gives engine buttons a label, a picture or a background that callers can set without reaching
 * into the parts. Clicks are taken from the wired button itself. The bar differs from the single
 * widgets in that it makes its buttons at run time from a template.
 */
#pragma once
#include <functional>

#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "interaction_editor/widgets/InspectorWidgetLibrary.h"

namespace Mokura::InteractionEditor::Widgets {

// The common part of the single buttons: something to click and a text on it. Subclasses add their
// own parts by further wired names.
class ButtonWidget : public BaseUI {
 public:
  Wired<Engine::Button> button{"button"};
  Wired<Engine::Label> label{"label"};
  void SetText(const std::string& text) { label->text = text; }
};

// Adds nothing to its base, but is a type of its own that can be wired and looked up as such.
class GenericButton final : public ButtonWidget {};

class CustomButton final : public ButtonWidget {
 public:
  Wired<RoundedRect> background{"background"};
  void SetLabelColor(Color color) { label->color = color; }
  void SetBackgroundColor(Color color) { background->color = color; }
};

class IconedButton final : public ButtonWidget {
 public:
  Wired<Image> icon{"icon"};
  void SetIcon(SpritePtr sprite);
};

// One of a row of buttons with pictures.
class ActionsBarButton final : public UIComponent {
 public:
  Wired<Engine::Button> button{"button"};
  Wired<Image> buttonImage{"buttonImage"};
  Wired<RoundedRect> background{"background"};
  Wired<Engine::Label> label{"label"};  // hidden without a text

  // An empty text switches the label's object off; a later text switches it on again.
  void SetLabel(const std::string& text);
  void SetSize(float width, float height) { Frame().Prefer({width, height}); }
  void SetBackgroundColor(Color color) { background->color = color; }
  void SetLabelColor(Color color) { label->color = color; }
  void SetButtonImageColor(Color color) { buttonImage->color = color; }
  void SetBorderWidth(float width) { background->borderWidth = width; }

  // Each button starts as a square of 55.35; a SetSize after creation replaces that.
  void OnComponentCreated() override { SetSize(size, size); }

  static constexpr float size = 55.35f;
};

// New buttons become siblings of the template. The bar keeps no list of them, so a caller that
// wants to change one later has to hold on to what CreateButton returns.
class ActionsBar final : public BaseUI {
 public:
  Wired<ActionsBarButton> buttonTemplate{"buttonTemplate"};
  Wired<Image> background{"background"};

  // Without a sprite it keeps the template's picture.
  ActionsBarButton& CreateButton(std::function<void()> onClick, SpritePtr sprite, const std::string& label);
  void SetBackgroundColor(Color color) { background->color = color; }
};

}  // namespace Mokura::InteractionEditor::Widgets
