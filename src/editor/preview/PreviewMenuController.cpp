/*
 * Runs the preview from the choice of a mode to the return to editing. OnOpen shows the choice and
 * has states_ remember the objects; Play, reached by the switch or a shortcut, shrinks the switch,
 * hides the editing objects and announces playing. Leave serves both closing and pausing and takes
 * all of this back, ending with the scene as recorded. isMenuOpened_ keeps events that arrive
 * outside the preview from touching its panels.
 */
#include "editor/preview/PreviewMenuController.h"

#include "backend/analytics/Analytics.h"
#include "core/events/BuildModeEvents.h"
#include "core/events/EventManager.h"
#include "core/project/PlacedObject.h"
#include "editor/CreationManager.h"
#include "editor/preview/ObjectInteractionController.h"
#include "editor/preview/PreviewSounds.h"
#include "ui/menus/MenuManager.h"
#include "ui/panels/FloatingControls.h"

namespace Mokura::Editor {

using BuildModeEvents::PlayModeEvent;
using BuildModeEvents::PreviewVideoEvent;

void PreviewMenuController::Constructor(CreationManager& creationManager,
                                        AnnotationManager& annotationManager, EditorObjects& editorObjects,
                                        Viewer::ScenePhysics& physics, Ref<IEditorAR> arManager) {
  creationManager_ = creationManager;
  annotationManager_ = annotationManager;
  editorObjects_ = editorObjects;
  physics_ = physics;
  arManager_ = arManager;
}

void PreviewMenuController::OnFirstFrame() {
  EditorMenu::OnFirstFrame();
  auto leave = [this] {
    Manager().OpenRootMenu();
    Raise(PreviewVideoEvent(false));
  };
  Bind(*backButton, leave);
  Bind(*closeButton, leave);
  // Goes back to before placement: this button and the recording panel stay away until OnPlaced
  // brings them back.
  Bind(*resetARButton, [this] {
    resetARButton->Owner().SetActive(false);
    if (recordPanel) recordPanel->Hide(false);
    if (arManager_) arManager_->RepositionAR();
  });
  annotationManager_->ChangeMode(AnnotationMode::None);  // the panel for their texts has begun with them
  resetARButton->Owner().SetActive(false);
  modeSwitch->SetAROffered(bool(arManager_));
  modeSwitch->OnChosen.Subscribe(*this, [this](bool isAR) {
    // A choice made by hand is animated; the shortcuts below skip the animation.
    Play(isAR, false);
    Analytics::LogEvent("simple_editor", {{"action", isAR ? "preview_ar" : "preview_3d"}});
  });
  Listen(*this, &PreviewMenuController::OnPlaced);
  Listen(*this, &PreviewMenuController::OnViewMode);
  Listen(*this, &PreviewMenuController::OnSceneSet);
  Listen(*this, &PreviewMenuController::OnPhysicsInactive);
  auto openWith = [this](bool isAR) {
    // The menu has to open before Play, because OnOpen makes the switch large and shows
    // closePanel, which Play then shrinks and hides.
    OpenMenu(MenuIds::PreviewMenu);
    Play(isAR, true);
  };
  Own(Listen<MenuEvents::OpenShortcutPreview3DEvent>([openWith](auto&) { openWith(false); }));
  Own(Listen<MenuEvents::OpenShortcutPreviewAREvent>([openWith](auto&) { openWith(true); }));
}

void PreviewMenuController::OnOpen(bool) {
  for (UIPanel* panel : {parentPanel.Get(), modePanel.Get(), closePanel.Get()}) panel->Show(false);
  if (recordPanel) recordPanel->Hide(false);
  isMenuOpened_ = true;
  // Taken before a mode is chosen, so it holds the objects as they were before playing.
  states_.Remember(*creationManager_->creationHolder);
  modeSwitch->Open();
  SetState(CreationState::Preview);
  resetARButton->Owner().SetActive(false);
}

void PreviewMenuController::OnBackPressed() {
  Raise(PreviewVideoEvent(false));
  Manager().OpenRootMenu();
}

// Also runs when the mode is changed during play, so each step must work a second time.
void PreviewMenuController::Play(bool isAR, bool isImmediate) {
  if (arManager_) arManager_->SwitchMode(isAR);
  modeSwitch->Mark(isAR ? ModeSwitch::AR : ModeSwitch::ThreeD, isImmediate);
  modeSwitch->Close(isImmediate);
  closePanel->Hide(isImmediate);
  // The earlier hiding ends before a new one begins, so that the new one starts from the objects
  // as the user had them.
  hidden_->End();
  hidden_ = editorObjects_->Hide();
  resetARButton->Owner().SetActive(false);
  // In 3D recording is possible at once; in AR the panel waits until OnPlaced reports that the
  // scene stands somewhere.
  if (recordPanel) isAR ? recordPanel->Hide(false) : recordPanel->Show(false);
  PlayAnimation(true);
  Raise(PreviewVideoEvent(true));
}

void PreviewMenuController::OnPlaced(const AREvents::ARPlaceObjectEvent&) {
  if (!isMenuOpened_) return;
  if (recordPanel) recordPanel->Show(false);
  resetARButton->Owner().SetActive(true);
}

// By then its objects are there and have begun.
void PreviewMenuController::OnSceneSet(const CurrentSceneSetEvent&) {
  After(0.1f, [this] {
    // Asked only when the delay is over, since the menu may have been left in that tenth of a
    // second. Objects remembered earlier keep their first state.
    if (isMenuOpened_) states_.Remember(*creationManager_->creationHolder);
  });
}

// AR may not begin, or begin anew in another way.
void PreviewMenuController::OnViewMode(const CameraEvents::ChangeViewModeEvent& event) {
  if (!isMenuOpened_) return;
  physics_->StopIfRunning();
  // A ViewMode of 0 counts as AR here, any other as 3D.
  bool isAR = event.ViewMode == 0;
  modeSwitch->Mark(isAR ? ModeSwitch::AR : ModeSwitch::ThreeD, false);
  if (recordPanel) isAR ? recordPanel->Hide(false) : recordPanel->Show(false);
}

// The order matters: playing ends first, then the remembered states return, and the records have
// the last word.
void PreviewMenuController::Leave() {
  for (UIPanel* panel : {parentPanel.Get(), modePanel.Get(), closePanel.Get()}) panel->Hide(false);
  if (recordPanel) recordPanel->Hide(false);
  // Cleared before the machines stop, so that OnPhysicsInactive does not start playing again.
  isMenuOpened_ = isPlaying_ = false;
  physics_->StopIfRunning();
  hidden_->End();
  SetState(CreationState::Select);
  if (arManager_) arManager_->SwitchMode(false);
  resetARButton->Owner().SetActive(false);
  PlayAnimation(false);
  // Follows PlayAnimation(false), so it also overrides what listeners change at once when playing
  // ends.
  states_.Restore();
  ShowSceneFromRecords();
}

// Playing has moved and changed the objects, but not what is written of them.
void PreviewMenuController::ShowSceneFromRecords() {
  auto project = creationManager_->DataManager().GetProjectScene();
  SceneInfoDataPtr scene = project ? project->CurrentScene() : nullptr;
  if (!scene) return;
  // Goes through a copy, so the loop stays valid if an update changes the list of placed objects.
  // An entry may be gone by its turn, hence the check.
  for (auto& object : std::vector(PlacedObjects::All())) {
    if (object) object->UpdateObjectProperties(scene, scene, true);
  }
}

void PreviewMenuController::PlayAnimation(bool playing) {
  // Set before the event is raised, so it is already right for whatever the listeners trigger.
  isPlaying_ = playing;
  Raise(PlayModeEvent(playing));
}

// The machines have stopped, and all else with them, which plays on.
void PreviewMenuController::OnPhysicsInactive(const BuildModeEvents::PhysicsInactiveEvent&) {
  // Waits until the stopping has been dealt with, then looks at isPlaying_ again: if Leave has run
  // by then, nothing is resumed.
  After(0, [this] {
    if (isPlaying_) PlayAnimation(true);
  });
}

// Builds the menu and fills its references. recordPanel is not among them, which is why its uses
// are all guarded.
void AddPreviewMenu(SceneObject& parent) {
  constexpr float buttonSize = 48;
  auto& menu = AddMenu<PreviewMenuController>(parent, MenuIds::PreviewMenu);
  menu.Owner().AddComponent<PreviewSounds>();
  auto addPanel = [&](const char* name) -> UIPanel& {
    return AddElement(menu, name).Fill().Owner().AddComponent<UIPanel>();
  };
  menu.closePanel = addPanel("ClosePanel");
  AddVeil(*menu.closePanel).color.a = 0.6f;  // the scene behind it is a bright one
  Label& title = AddLabel(*menu.closePanel, "Preview", TextLook::Title);
  title.color = Color::White;
  title.size = 26;
  title.alignment = TextAlignment::Center;
  // The open switch is 128 high and reaches 64 up from the centre; the title, 40 high around 92,
  // starts at 72 and so clears it.
  title.Frame().Pin(Anchor::Center, {300, 40}, {0, 92});
  menu.closeButton = AddPillButton(menu.closePanel->Owner(), Icon::Close, "Cancel");
  menu.closeButton->Frame().SetAnchoredPosition({0, -104});

  menu.parentPanel = addPanel("Controls");
  menu.backButton = AddRoundButton(menu.parentPanel->Owner(), Icon::Back, buttonSize);
  menu.backButton->Owner().SetName("Back");
  menu.backButton->Frame().Pin(Anchor::TopLeft, Vec2(buttonSize), {edge, -edge});
  menu.resetARButton = AddRoundButton(menu.parentPanel->Owner(), Icon::Refresh, buttonSize);
  menu.resetARButton->Frame().Pin(Anchor::TopRight, Vec2(buttonSize), {-edge, -edge});

  auto& interaction = menu.parentPanel->Owner().AddComponent<ObjectInteractionController>();
  // Assigned right after the component is added, because its OnFirstFrame subscribes to the
  // button.
  interaction.interactButton = AddPillButton(menu.parentPanel->Owner(), Icon::Lightning, "Interact");
  interaction.interactButton->Frame().Pin(Anchor::Bottom, {0, 40}, {0, stripHeight});

  // The switch has a panel of its own, since it stays during play while closePanel goes as soon as
  // a mode is chosen.
  menu.modePanel = addPanel("ModePanel");
  menu.modeSwitch = AddModeSwitch(*menu.modePanel);
}

}  // namespace Mokura::Editor
