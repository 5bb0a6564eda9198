/*
 * Keeps check boxes and tabs in step with their state. A click changes the state first, the view
 * follows from it, and listeners outside hear of it through the signals or the tab's own button.
 */
#include "interaction_editor/resting/ChoiceWidgets.h"

#include "engine/scene/App.h"

namespace Mokura::InteractionEditor::Widgets {

void Checkbox::OnComponentCreated() {
  ToggleButton->Clicked.Subscribe(*this, [this] {
    Ref<Checkbox> self(this);  // a listener may destroy it
    // The assignment runs the subscription below, so OnValueChanged is raised before OnClick.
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
  // Entries are only ever appended, so the index for GetCheckbox is the order of creation, from 0.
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
    // A tab destroyed elsewhere leaves an empty reference in the list.
    if (each) each->SetActive(each.Get() == &tab);
  }
}

void TabbedPane::InvokeActiveButton(TabButton& tab) {
  // The click marks the tab once more through the listener from AddTab, which changes nothing.
  SelectActiveButton(tab);
  tab.Button->Click();
}

void TabbedPane::Clear() {
  // The list is emptied before the first tab is destroyed, so nothing that runs meanwhile finds
  // old entries in it.
  for (auto& tab : std::exchange(*tabs_, {})) {
    if (tab) Destroy(tab->Owner());
  }
}

}  // namespace Mokura::InteractionEditor::Widgets
