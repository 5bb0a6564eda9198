/*
 * Puts pictures and texts into buttons, and makes the buttons of a bar as copies of its template.
 */
#include "interaction_editor/resting/ButtonWidgets.h"

#include "engine/scene/App.h"

namespace Mokura::InteractionEditor::Widgets {

namespace {

void ShowSprite(Image& image, SpritePtr sprite) {
  image.icon = Icon::None;
  image.sprite = std::move(sprite);
}

}  // namespace

void IconedButton::SetIcon(SpritePtr sprite) { ShowSprite(*icon, std::move(sprite)); }

void ActionsBarButton::SetLabel(const std::string& text) {
  label->text = text;
  label->Owner().SetActive(!text.empty());
}

ActionsBarButton& ActionsBar::CreateButton(std::function<void()> onClick, SpritePtr sprite,
                                           const std::string& label) {
  ActionsBarButton& made = Instantiate(*buttonTemplate, buttonTemplate->Owner().Parent());
  // A copy takes over the state of the template, which may be switched off.
  made.Owner().SetActive(true);
  if (sprite) ShowSprite(*made.buttonImage, std::move(sprite));
  // An empty function is left out, since calling one throws. The subscription is tied to the new
  // button, not to the bar.
  if (onClick) made.button->Clicked.Subscribe(made, std::move(onClick));
  made.SetLabel(label);
  return made;
}

}  // namespace Mokura::InteractionEditor::Widgets
