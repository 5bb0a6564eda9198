/*
 * Gives the choice widgets their behaviour: a checkbox flips its state and redraws from it, tabs
 * mark one of their number as active, and choosing a navigation toggle turns the others off. New
 * checkboxes and tabs are copies of a template, placed under the same parent and activated. The
 * list of tabs holds references that may have become empty, so they are tested before use.
 */
#include "interaction_editor/widgets/ChoiceWidgets.h"

#include "engine/scene/App.h"

namespace Mokura::InteractionEditor::Widgets {

void Checkbox::OnComponentCreated() {
  ToggleButton->Clicked.Subscribe(*this, [this] {
    Ref<Checkbox> self(this);  // a listener may destroy it
    // The assignment runs the subscriber below, so the boxes switch and OnValueChanged is raised
    // before OnClick.
    IsOn = !IsOn;
    if (self) OnClick.Raise(IsOn);
  });
  IsOn.Subscribe(*this, [this](bool isOn) {
    ActiveRect->Owner().SetActive(isOn);
    InactiveRect->Owner().SetActive(!isOn);
    OnValueChanged.Raise(isOn);
  });
}

Checkbox& MultiCheckbox::CreateCheckbox(const std::string& text) {
  Checkbox& made = Instantiate(*checkboxTemplate, checkboxTemplate->Owner().Parent());
  made.Owner().SetActive(true);
  made.SetLabel(text);
  checkboxes_->push_back(made);
  return made;
}

TabButton& TabbedPane::AddTab(const std::string& label) {
  TabButton& made = Instantiate(*tabTemplate, tabTemplate->Owner().Parent());
  made.Owner().SetActive(true);
  made.Text->text = label;
  made.Button->Clicked.Subscribe(*this, [this, tab = Ref(made)] {
    if (tab) SelectActiveButton(*tab);
  });
  tabs_->push_back(made);
  return made;
}

void TabbedPane::SelectActiveButton(const TabButton& tab) {
  for (auto& each : *tabs_) {
    if (each) each->SetActive(each.Get() == &tab);
  }
}

void TabbedPane::InvokeActiveButton(TabButton& tab) {
  SelectActiveButton(tab);
  tab.Button->Click();
}

void TabbedPane::Clear() {
  // The list is emptied first, so that nothing running during the destruction finds the old tabs
  // in it.
  for (auto& tab : std::exchange(*tabs_, {})) {
    if (tab) Destroy(tab->Owner());
  }
}

std::array<Toggle*, 3> SceneNavigationMode::Toggles() const {
  // The order has to match the values of Mode, as an index into this array is cast to one.
  return {thumbnailToggle.Get(), prevNextToggle.Get(), noneToggle.Get()};
}

void SceneNavigationMode::OnComponentCreated() {
  auto toggles = Toggles();
  for (size_t i = 0; i < toggles.size(); ++i) {
    toggles[i]->ValueChanged.Subscribe(*this, [this, i](bool isOn) {
      if (isOn) ChangeMode(Mode(i));
    });
  }
}

void SceneNavigationMode::ChangeMode(Mode mode) {
  auto toggles = Toggles();
  // A mode beyond the three toggles leaves them as they are, but is still stored and raised. The
  // toggles are set quietly, since their ValueChanged would lead back into ChangeMode.
  if (size_t(mode) < toggles.size()) {
    for (size_t i = 0; i < toggles.size(); ++i) toggles[i]->SetIsOnQuietly(i == size_t(mode));
  }
  currentNavigationMode_ = mode;
  OnModeChanged.Raise(mode);
}

}  // namespace Mokura::InteractionEditor::Widgets
