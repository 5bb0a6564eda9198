/*
 * Builds the popup for the surroundings and ties its controls to the LandscapeManager. Values flow
 * both ways: OnOpen reads the manager's present state into the controls, and each change by the
 * user goes straight back to it. The manager keeps the state, so closing the popup has nothing to
 * save.
 */
#include "viewer/modes/VisualPopupMenu.h"

#include "ui/menus/MenuIds.h"
#include "ui/panels/FloatingControls.h"

namespace Mokura::Viewer {

void VisualPopupMenu::OnFirstFrame() {
  std::vector<std::string> names;
  // The dropdown's number goes to LandscapeChooser as it is, so the names must keep the order of
  // the manager's list.
  for (auto& place : landscapes_->landscapes) names.push_back(place.LandscapeObject->Name());
  landscape->AddOptions(names);
  // The place in this list is the kind given to SetShadow: 0 is None, 1 Hard, 2 Soft.
  shadows->AddOptions({"None", "Hard", "Soft"});
  dayTime->ValueChanged.Subscribe(*this, [this](float time) { landscapes_->dayTime = time; });
  landscape->ValueChanged.Subscribe(*this, [this](int place) { landscapes_->LandscapeChooser(place); });
  shadows->ValueChanged.Subscribe(*this, [this](int kind) { landscapes_->SetShadow(kind); });
  grid->ValueChanged.Subscribe(*this, [this](bool isShown) { landscapes_->ShowGrid(isShown); });
  closeButton->Clicked.Subscribe(*this, [this] { MenuBack(); });
}

void VisualPopupMenu::OnOpen(bool isImmediate) {
  // Quiet setters, as filling in the controls must not send the same values back to the manager.
  dayTime->SetValueQuietly(landscapes_->dayTime);
  landscape->SetValueQuietly(landscapes_->currentLandscapeValue);
  shadows->SetValueQuietly(landscapes_->GetShadow());
  // Without a grid object the switch shows off.
  grid->SetIsOnQuietly(landscapes_->grid && landscapes_->grid->IsActiveSelf());
  panel->Show(isImmediate);
}

VisualPopupMenu& AddVisualPopupMenu(SceneObject& parent) {
  SceneObject& object = AddElement(parent, "VisualPopupMenu").Fill().Owner();
  auto& menu = object.AddComponent<VisualPopupMenu>();
  menu.MenuId = MenuIds::VisualPopupMenu;
  menu.IsBlockOther = false;
  FloatingSheet sheet = AddFloatingSheet(object, "Surroundings", "Surroundings");
  menu.panel = sheet.panel;
  menu.closeButton = sheet.closeButton;
  auto addRow = [&](const char* name) -> SceneObject& {
    HorizontalLayout& row = AddRow(*sheet.content, name);
    AddLabel(row, name).Frame().Prefer({120, -1});
    return row.Owner();
  };
  // Returns the control itself, so that it can be assigned in the same expression that lets it
  // take the rest of the row.
  auto grow = [](auto& control) -> auto& {
    control.Frame().Grow();
    return control;
  };
  menu.dayTime = grow(AddSlider(addRow("Time of day")));
  menu.landscape = grow(AddDropdown(addRow("Landscape")));
  menu.shadows = grow(AddDropdown(addRow("Shadows")));
  menu.grid = AddSwitch(*sheet.content, "Grid");
  return menu;
}

}  // namespace Mokura::Viewer
