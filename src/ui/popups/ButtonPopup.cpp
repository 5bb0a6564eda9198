/*
 * Runs the buttons of a popup: each is copied from an original, filled from a PopupButton and tied
 * to its action, after which the popup may hide. The list of buttons also decides which one serves
 * as the way out, whether the veil catches touches and where the key focus goes. Open counts the
 * shows, so that a click can tell whether its action has opened the popup again.
 */
#include "ui/popups/ButtonPopup.h"

#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Label.h"
#include "engine/ui/UISystem.h"

namespace Mokura {

void ButtonPopup::Open() {
  ++showCount_;
  Popup::Open();
}

void ButtonPopup::RemoveButtons() {
  // The list is emptied before the objects are destroyed, so nothing that looks at it meanwhile
  // finds a button on its way out.
  for (auto& button : std::exchange(buttons_, {})) {
    if (button) Destroy(button->Owner());
  }
  harmlessButton_ = {};
  buttonContainer->Owner().SetActive(false);
  KeepTouches(false);
}

void ButtonPopup::KeepTouches(bool doesKeep) {
  if (veil) veil->catchesTouches = doesKeep;
  auto& events = GetApp().Service<EventSystem>();
  Control* focused = events.Focused();
  // A focused control behind the popup would still get the keys. Focus inside the popup is left as
  // it is.
  if (doesKeep && focused && !focused->Owner().IsChildOf(Owner())) events.SetFocus(nullptr);
}

void ButtonPopup::AddButton(const PopupButton& popupButton, const Button& original, bool isInItsColors) {
  popupButton.Init();
  buttonContainer->Owner().SetActive(true);
  Button& button = Instantiate(original, &buttonContainer->Owner());
  button.Owner().SetActive(true);
  auto* label = button.Owner().GetComponentInChildren<Label>(true);
  if (label) {
    label->text = popupButton.Label;
  } else {
    Logger::Error("Button doesn't have text component");
  }
  if (isInItsColors) {
    button.target->color = popupButton.ButtonColor;
    if (label) label->color = popupButton.LabelColor;
  }
  // Holds its own copy of popupButton, so the caller's may go once AddButton returns.
  button.Clicked.Subscribe(button, [this, popupButton] {
    popupButton.Click();
    RunAndHide(popupButton.ButtonAction, popupButton.IsHidePopup);
  });
  buttons_.emplace_back(button);
  // Of several buttons without an action, the last one added counts.
  if (!popupButton.ButtonAction) harmlessButton_ = button;
  KeepTouches(true);
  // The Return key presses a message's only button.
  GetApp().Service<EventSystem>().SetFocus(buttons_.size() == 1 ? &button : nullptr);
}

// A copy: the action may put another one in its place.
void ButtonPopup::RunAndHide(PopupButton::Action action, bool doesHide) {
  // If the count is 3 and the action opens the popup again, it is 4 afterwards and the new content
  // stays. IsShown covers an action that has already hidden the popup.
  int shown = showCount_;
  if (action) action();
  if (doesHide && showCount_ == shown && IsShown()) Hide();
}

void ButtonPopup::SetSize(float widthContainer, float heightContainer) {
  // The -1 leaves the height to the content, and the minimum below only sets a floor for it.
  ContainerPopup->Prefer({widthContainer, -1});
  ContainerPopup->GetComponent<LayoutElement>()->minHeight = heightContainer;
}

void ButtonPopup::RefreshRectTransforms() { GetApp().Service<UISystem>().Update(); }

void ButtonPopup::ShowImage(Image& image, SpritePtr sprite) {
  // Without a sprite the whole object goes inactive instead of showing an empty white area.
  image.Owner().SetActive(sprite != nullptr);
  image.color = Color::White;
  image.preserveAspect = true;
  image.sprite = std::move(sprite);
}

}  // namespace Mokura
