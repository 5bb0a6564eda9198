/*
 * Makes parts of a popup by copying inactive originals and filling in their texts. Titles and
 * details go through AddPart, while a button well copies its own template and remembers the copies
 * so that it can clear them.
 */
#include "ui/popups/FlexiButtonPopup.h"

#include "engine/scene/App.h"

namespace Mokura {

ButtonView& ButtonWell::CreateButton(const std::string& buttonLabel, std::function<void()> onClick) {
  // The copy goes beside its template, under the same parent, and is inactive like it until
  // switched on.
  Button& button = Instantiate(*buttonTemplate, buttonTemplate->Owner().Parent());
  button.Owner().SetActive(true);
  if (onClick) button.Clicked.Subscribe(button, std::move(onClick));
  instantiatedButtons_.emplace_back(button);
  // The template must contain a ButtonView, as the result is used unchecked.
  ButtonView& view = *button.Owner().GetComponentInChildren<ButtonView>(true);
  view.SetText(buttonLabel);
  return view;
}

void ButtonWell::ClearButtons() {
  for (auto& button : std::exchange(instantiatedButtons_, {})) {
    // A button may already be gone by other means, and its reference is then empty.
    if (button) Destroy(button->Owner());
  }
}

Label& FlexiButtonPopup::CreateTitle(const std::string& text) {
  Label& title = AddPart(titleTextTemplate);
  title.text = text;
  return title;
}

Label& FlexiButtonPopup::CreateDetail(const std::string& text) {
  Label& detail = AddPart(detailTextTemplate);
  detail.text = text;
  return detail;
}

}  // namespace Mokura
