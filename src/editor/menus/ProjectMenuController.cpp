/*
 * Shows the open project's name and dates in a sheet and offers the commands for the project as a
 * whole. The labels are filled when the ProjectManager reports new room data, and the last change
 * is read again at each opening. There are two ways out, and both pass through AfterSaving: Exit
 * asks in the menu's own dialog and ends in the home scene, a closing window asks in a popup and
 * ends in RequestQuit. startTime_ is set with the room data and gives the duration that is logged
 * on leaving.
 */
#include "editor/menus/ProjectMenuController.h"

#include "backend/Backend.h"
#include "backend/IGameDataModule.h"
#include "backend/analytics/Analytics.h"
#include "core/events/EventManager.h"
#include "core/state/AppScenes.h"
#include "core/utilities/MokuraUtility.h"
#include "core/utilities/RecordTime.h"
#include "editor/CreationManager.h"
#include "engine/base/LocalTime.h"
#include "engine/device/Device.h"
#include "engine/device/WindowClosing.h"
#include "engine/text/RichText.h"
#include "project/ProjectManager.h"
#include "project/local/LocalProjectLoader.h"
#include "ui/menus/MenuManager.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura::Editor {

namespace {

// Used by the menu's own dialog and by the popup of a closing window, so that both ask in the same
// words.
constexpr const char* saveTitle = "Save your changes?";
constexpr const char* saveText = "What you changed since the last save is lost otherwise.";

// Each call logs one event with a single key, so a duration and an action arrive as two events.
void LogEditor(const char* key, Json value) {
  Analytics::LogEvent("simple_editor", {{key, std::move(value)}});
}

}  // namespace

void ProjectMenuController::Constructor(ProjectManager& projectManager, CreationManager& creationManager) {
  projectManager_ = projectManager;
  creationManager_ = creationManager;
}

void ProjectMenuController::OnComponentCreated() {
  // Subscribed at creation already, so that room data which arrive before the first frame still
  // fill the labels.
  projectManager_->OnRoomDataUpdated.Subscribe(*this, [this] { OnRoomDataLoaded(); });
}

void ProjectMenuController::OnFirstFrame() {
  EditorMenu::OnFirstFrame();
  Listen(*this, &ProjectMenuController::OnProjectCantBeLoaded);
  Listen(*this, &ProjectMenuController::OnNameUpdated);
  // The callback uses this menu, so what AskFirst returns is given to Own and not dropped.
  Own(GetApp().Service<WindowClosing>().AskFirst([this] { AskBeforeAppEnds(); }));
  Analytics::LogScreen("Simple Build Mode");
}

// --- What it shows

void ProjectMenuController::OnRoomDataLoaded() {
  const RoomDB room = projectManager_->RoomData();
  // The title is text from a user, so tags are taken out before a label shows it.
  projectName->text = WithoutTags(room.Title());
  // The result may be empty when the record can't be read. It is tested before it is used, and the
  // label then says so.
  auto created = ReadRecordTime(room.CreatedTime);
  createdTime->text = "Created on " + (created ? LocalTimeText(*created, "%d/%m/%Y") : "Invalid date");
  ShowUpdatedTime();
  // Every update of the room data sets this again, so Duration counts from the latest one.
  startTime_ = GetApp().Time().RealNow();
}

void ProjectMenuController::ShowUpdatedTime() {
  const std::string& changed = projectManager_->RoomData().UpdatedTime;
  // The parent is the row that AddProjectMenu made, so the words "Last change:" vanish together
  // with the time.
  updatedTime->Owner().Parent()->SetActive(!changed.empty());  // samples come without
  auto time = ReadRecordTime(changed);
  updatedTime->text =
      time ? MokuraUtility::CalculateTime(std::chrono::system_clock::from_time_t(*time)) : "Invalid date";
}

void ProjectMenuController::OnNameUpdated(const ProjectEvents::ProjectNameUpdated& event) {
  // An event with an empty name leaves the label as it is.
  if (!event.projectName.empty()) projectName->text = WithoutTags(event.projectName);
}

void ProjectMenuController::OnOpen(bool) {
  // A question that was left open must not come back together with the menu.
  HideSavePopup();
  ShowUpdatedTime();
  OnShow();
}

void ProjectMenuController::OnClose(bool) {
  OnHide();
  HideSavePopup();
}

// --- What it does

void ProjectMenuController::Save() {
  projectManager_->SaveGame();
  // SaveGame gets no callback here, so the menu closes without waiting for the result.
  Manager().Close(*this, false);
}

void ProjectMenuController::ResetCamera() {
  creationManager_->ResetCamera();
  Manager().Close(*this, false);
}

void ProjectMenuController::StartScreenGuide() {
  Analytics::LogEvent("tutorial1", {{"step", "openFromSideMenu"}});
  // Only announces the guide. What starts it listens for this event, and the menu does not close
  // itself here.
  Raise(BuildModeEvents::ScreenGuideEvent{});
}

void ProjectMenuController::ShowSavePopup() {
  // The question is not among the menu's panels, so it is shown and hidden by hand. That is why
  // OnOpen and OnClose both put it away.
  saveQuestion.veil->Show(false);
  saveQuestion.panel->Show(false);
}

void ProjectMenuController::AskBeforeAppEnds() {
  if (!projectManager_->IsOpen()) return GetApp().RequestQuit();  // nothing can be lost yet
  auto quit = [this] { GetApp().RequestQuit(); };
  // The answers run at a click, when the menu may be gone, so each tests its Ref first. "Save and
  // exit" runs save, then leave once SaveGame calls back, then quit from AfterSaving. "Exit
  // without saving" enters this chain at leave, so it passes through AfterSaving too.
  auto leave = [self = Ref(*this), quit] {
    if (self) self->projectManager_->AfterSaving(quit);
  };
  auto save = [self = Ref(*this), leave] {
    if (!self) return;
    self->Manager().OpenRootMenu();  // what plays, and AR, are on no picture of the project
    self->projectManager_->SaveGame(leave);
  };
  const Theme& theme = CurrentTheme();
  using Button = PopupButtonMokUI;
  // The menu's own question may be open already, and the two would then be seen at once.
  HideSavePopup();
  WidgetProxy::Root().HidePopupMok();  // the same question, after a second click
  // Cancel is given no action: the project stays open and no quitting is requested.
  WidgetProxy::Root().ShowPopupMok(saveTitle, saveText, {},
                                   {Button("Save and exit", theme.accent, theme.onAccent, save),
                                    Button("Exit without saving", theme.field, theme.text, leave),
                                    Button("Cancel", theme.panel, theme.accent)});
}

void ProjectMenuController::HideSavePopup() {
  saveQuestion.veil->Hide(false);
  saveQuestion.panel->Hide(false);
}

void ProjectMenuController::OnBackPressed() {
  // The first step back only takes the question away; the next one is handled as in other menus.
  if (saveQuestion.panel->IsShow()) return HideSavePopup();
  EditorMenu::OnBackPressed();
}

void ProjectMenuController::SaveProject() {
  HideSavePopup();
  // Leaves from the callback and not right after the call, since loading the home scene at once
  // would not wait for the save.
  projectManager_->SaveGame([self = Ref(*this)] {
    if (self) self->CloseBuildMode();
  });
}

// The subtraction is done in double and only its result is narrowed. A large clock value turned
// into a float first would lose its fractions.
float ProjectMenuController::Duration() const { return float(GetApp().Time().RealNow() - startTime_); }

void ProjectMenuController::CloseBuildMode() {
  // The duration is read inside the callback, so the time spent waiting for AfterSaving counts as
  // well.
  projectManager_->AfterSaving([this] {
    LogEditor("duration", Duration());
    GetApp().LoadScene(AppScenes::Home);
  });
}

// Quitting does not pass through CloseBuildMode, so the duration has to be logged here too.
void ProjectMenuController::OnAppQuit() {
  LogEditor("duration", Duration());
  LogEditor("action", "application_quit");
}

void ProjectMenuController::OnProjectCantBeLoaded(const ViewerEvents::ProjectCantBeLoaded&) {
  using Button = PopupButtonMokUI;
  // The only button of the popup, and it leads out of the editor: a project that can't be loaded
  // is not left open for editing.
  Button leave(
      "OK, got it", PopupButton::DefaultColor, Color::White,
      [self = Ref(*this)] {
        if (self) self->CloseBuildMode();
      },
      true, Button::PopupButtonType::Color);
  WidgetProxy::Root().ShowPopupMok(
      "Sorry, we can't open your project",
      "Some features in it only exist in Mokura Studio. Open Mokura Studio to access.", {}, {leave});
}

namespace {

// Has the same three answers as the popup in AskBeforeAppEnds, but here the first two lead to the
// home scene and the app goes on running.
void AddSaveQuestion(ProjectMenuController& menu) {
  menu.saveQuestion = AddDialog(menu.Owner(), "SaveQuestion", saveTitle);
  VerticalLayout& content = *menu.saveQuestion.content;
  AddLabel(content, saveText).color = CurrentTheme().quietText;
  AddElement(content, "Space").Prefer({-1, 4});
  menu.Bind(AddButton(content, "Save and exit"), [&menu] { menu.SaveProject(); });
  menu.Bind(AddButton(content, "Exit without saving", ButtonLook::Quiet), [&menu] { menu.CloseBuildMode(); });
  menu.Bind(AddButton(content, "Cancel", ButtonLook::Plain), [&menu] { menu.HideSavePopup(); });
}

}  // namespace

void AddProjectMenu(SceneObject& parent) {
  auto& menu = AddMenu<ProjectMenuController>(parent, MenuIds::ProjectMenu);
  Image& veil = AddVeil(menu);
  // Halves the opacity that the veil came with, so 0.6 would become 0.3.
  veil.color.a *= 0.5f;
  // The veil itself is a button, so a click beside the sheet closes the menu.
  auto& outside = veil.Owner().AddComponent<Button>();
  outside.colors = {.hovered = Color::White, .pressed = Color::White};
  menu.Bind(outside, Closes(MenuIds::ProjectMenu));

  Sheet sheet = AddSheet(menu.Owner(), "ProjectSheet", "", Edge::Left);
  LetCoverPicture(sheet);
  // Both are panels of the menu, so that the veil comes and goes with the sheet.
  menu.panels = {veil.Owner().AddComponent<UIPanel>(), sheet.panel};
  menu.Bind(*sheet.closeButton, Closes(MenuIds::ProjectMenu));
  // The sheet was made with an empty title; OnRoomDataLoaded writes the project's name into it.
  menu.projectName = *sheet.title;
  VerticalLayout& content = *sheet.content;
  content.spacing = 1;  // so that all of it is seen in a small window
  menu.createdTime = AddLabel(content, "", TextLook::Small);
  HorizontalLayout& change = AddRow(content, "Last change");
  change.spacing = 4;
  AddLabel(change, "Last change:", TextLook::Small);
  menu.updatedTime = AddLabel(change, "", TextLook::Small);
  AddElement(content, "Space").Prefer({-1, 8});

  auto add = [&](const Command& command) -> Button& {
    // One command serves twice: its icon and label make the button, and the whole of it is what
    // the button is bound to.
    return menu.Bind(AddSheetButton(content, command.icon, command.label), command);
  };
  add({Icon::Save, "Save", [&menu] { menu.Save(); }});
  if (parent.GetApp().Service<Device>().platform == Platform::Desktop) {
    // The loader is looked up at the click and not while the menu is built. If there is none then,
    // the click does nothing.
    add({Icon::Download, "Save as file", [&app = parent.GetApp()] {
           if (auto* files = app.FindComponent<LocalProjectLoader>()) files->CreatePmok();
         }});
  }
  add({Icon::Edit, "Rename", Opens(MenuIds::RenameMenu)});
  add({Icon::Copy, "Duplicate", Opens(MenuIds::DuplicateMenu), MenuIds::DuplicateMenu});
  add({Icon::Camera, "Reset camera", [&menu] { menu.ResetCamera(); }});
  add({Icon::Settings, "Settings", Opens(MenuIds::EditorSettingMenu)});
  menu.onScreenGuideButton = add({Icon::Flag, "Tutorial", [&menu] { menu.StartScreenGuide(); }});
  add({Icon::Help, "Learn more", Opens(MenuIds::LearningResourceMenu), MenuIds::LearningResourceMenu});
  AddDivider(content);
  add({Icon::Exit, "Exit", [&menu] { menu.ShowSavePopup(); }});
  AddSaveQuestion(menu);
}

}  // namespace Mokura::Editor
