/*
 * Raises signals as the engine's dropdown opens, is hovered over, is cancelled and closes, and
 * drives a captioned dropdown by the texts of its options. Opening and closing pass through the
 * overridden blocker methods, which do the engine's part and raise the signals in a fixed order.
 */
#include "interaction_editor/widgets/DropdownWidgets.h"

#include <strings.h>

#include <algorithm>

#include "engine/ui/Canvas.h"

namespace Mokura::InteractionEditor::Widgets {

void CustomTextDropdown::OnCancel() {
  Ref<CustomTextDropdown> self(this);  // a listener may destroy it
  Engine::Dropdown::OnCancel();
  if (self) OnCancelled.Raise();
}

SceneObject* CustomTextDropdown::CreateBlocker(SceneObject& canvas) {
  SceneObject* blocker = Engine::Dropdown::CreateBlocker(canvas);
  OnBlockerCreated.Raise();
  // The list is found by its object's name, and toggle i is taken to belong to options[i].
  SceneObject* list = Owner().FindChild("Dropdown List");
  if (!list) return blocker;
  Ref<CanvasGroup> group = list->GetComponent<CanvasGroup>();
  auto items = list->GetComponentsInChildren<Toggle>();
  for (size_t i = 0; i < items.size() && i < options.size(); ++i) {
    // The text is copied, so the handler doesn't depend on the options staying as they are.
    // Without a CanvasGroup, hovering is reported at once.
    auto hover = [this, group, text = options[i].text](auto&) {
      if (!group || group->alpha >= 1) OnHovered.Raise(text);
    };
    items[i]->Owner().GetOrAddComponent<PointerSignals>().Entered.Subscribe(*this, hover);
  }
  return blocker;
}

void CustomTextDropdown::DestroyBlocker(SceneObject& blocker) {
  // Listeners run before the engine's part and may destroy the blocker.
  Ref<SceneObject> remaining(blocker);
  OnBlockedDestroyed.Raise();
  if (remaining) Engine::Dropdown::DestroyBlocker(*remaining);
}

void Dropdown::SetLabel(const std::string& text) {
  label->text = text;
  label->Owner().SetActive(!text.empty());
}

void Dropdown::SetNote(const std::string& text) {
  note->text = text;
  note->Owner().SetActive(!text.empty());
  dropdown->Owner().SetActive(text.empty());
}

void Dropdown::AddOption(DropdownOption option) {
  dropdown->options.push_back(std::move(option));
  dropdown->RefreshShownValue();
}

void Dropdown::SetValue(const std::string& text) {
  const auto& options = dropdown->options;
  // Exact spelling goes first: with the options "on" and "On", the text "On" gives index 1, where
  // the second search alone would give 0.
  auto found = std::ranges::find(options, text, &DropdownOption::text);
  if (found == options.end()) {
    found = std::ranges::find_if(
        options, [&](auto& option) { return strcasecmp(option.text.c_str(), text.c_str()) == 0; });
  }
  if (found != options.end()) dropdown->SetValue(static_cast<int>(found - options.begin()));
}

}  // namespace Mokura::InteractionEditor::Widgets
