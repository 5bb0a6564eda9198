/*
 * Builds a sheet of five switches and ties each one to a live setting: steps and grid on the
 * creation manager, the boundary on the gestures manager, the axes gizmo and the sky dome.
 * AddSettingMenu makes the toggles, OnFirstFrame subscribes to them, and OnShow copies the current
 * values back before the user sees them. Only ShowAxes writes to Preferences; the other values
 * stay with the objects that own them.
 */
#include "editor/menus/EditorSettingMenuController.h"

#include "editor/CreationManager.h"
#include "editor/gestures/GesturesManager.h"
#include "editor/gizmo/StaticAxisGizmo.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "viewer/environment/Skydome.h"

namespace Mokura::Editor {

void EditorSettingMenuController::Constructor(CreationManager& creationManager,
                                              GesturesManager& gesturesManager) {
  creationManager_ = creationManager;
  gesturesManager_ = gesturesManager;
}

void EditorSettingMenuController::OnFirstFrame() {
  EditorMenu::OnFirstFrame();
  // A dome assigned beforehand is kept. If none is found, skyDome stays empty and the sky switch
  // changes nothing.
  if (!skyDome) {
    if (auto* dome = GetApp().FindComponent<Viewer::Skydome>(true)) skyDome = dome->Owner();
  }
  // Toggles that were not assigned are passed over, so the calls below need no test of their own.
  auto bind = [this](const Ref<Toggle>& toggle, std::function<void(bool)> apply) {
    if (toggle) toggle->ValueChanged.Subscribe(*this, std::move(apply));
  };
  bind(snapToggle, [this](bool isOn) { creationManager_->Snap = isOn; });
  bind(gridToggle, [this](bool isOn) { creationManager_->Grid = isOn; });
  bind(showAxisToggle, [this](bool isOn) { ShowAxes(isOn); });
  // The switch says the opposite of the flag: on means no boundary. OnShow has to negate it in the
  // same way.
  bind(unlimitedCameraMovementToggle, [this](bool isOn) { gesturesManager_->UseCameraBoundary = !isOn; });
  bind(skyToggle, [this](bool isOn) {
    if (skyDome) skyDome->SetActive(isOn);
  });
  // Comes after the subscriptions and is not quiet, so that a remembered 1 reaches the gizmo
  // through ShowAxes. Any other stored number counts as off.
  if (showAxisToggle)
    showAxisToggle->SetIsOn(GetApp().Service<Preferences>().GetInt(StaticAxisGizmo::preference) == 1);
}

void EditorSettingMenuController::ShowAxes(bool isShown) {
  auto* axes = GetApp().FindComponent<StaticAxisGizmo>(true);
  // Without a gizmo nothing is stored either, and the remembered choice stays as it was.
  if (!axes) return;
  isShown ? axes->Show() : axes->Hide();
  // The bool is stored as 1 or 0, which is what OnFirstFrame compares with.
  GetApp().Service<Preferences>().SetInt(StaticAxisGizmo::preference, isShown);
}

// The switches say what is the case, whoever has changed it.
void EditorSettingMenuController::OnShow() {
  EditorMenu::OnShow();
  // Quietly, so that showing a value does not send it back through the handlers. The first two
  // toggles are used untested and must exist; the others may be missing.
  snapToggle->SetIsOnQuietly(creationManager_->Snap);
  gridToggle->SetIsOnQuietly(creationManager_->Grid);
  if (unlimitedCameraMovementToggle)
    unlimitedCameraMovementToggle->SetIsOnQuietly(!gesturesManager_->UseCameraBoundary);
  if (skyToggle && skyDome) skyToggle->SetIsOnQuietly(skyDome->IsActiveSelf());
}

void AddSettingMenu(SceneObject& parent) {
  auto& menu = AddMenu<EditorSettingMenuController>(parent, MenuIds::EditorSettingMenu);
  Sheet sheet = AddSheet(menu.Owner(), "SettingSheet", "Settings", Edge::Left);
  menu.panels = {sheet.panel};
  menu.Bind(*sheet.closeButton, Closes(MenuIds::EditorSettingMenu));
  VerticalLayout& content = *sheet.content;
  content.spacing = 4;
  menu.snapToggle = AddSwitch(content, "Move in steps");
  menu.gridToggle = AddSwitch(content, "Grid");
  menu.showAxisToggle = AddSwitch(content, "Axes with numbers");
  menu.unlimitedCameraMovementToggle = AddSwitch(content, "Free camera");
  menu.skyToggle = AddSwitch(content, "Sky");
}

}  // namespace Mokura::Editor
