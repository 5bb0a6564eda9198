/*
 * Runs two menus: a sheet with the project's title, state and picture, from which commands lead
 * on, and a dialog that asks for 3D or AR. The sheet takes its texts from the room data whenever
 * it is shown or the data changes. The choice between picture and video travels from the sheet to
 * the dialog as an event.
 */
#include "editor/share/ShareMenuController.h"

#include "backend/analytics/Analytics.h"
#include "backend/records/ItemDataModule.h"
#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "core/events/UIEvents.h"
#include "editor/share/SimpleWebShareMenuController.h"
#include "engine/text/RichText.h"
#include "project/ProjectManager.h"

namespace Mokura::Editor {

namespace {

// Both menus log under the same event name and differ only in the action.
void LogAction(const char* action) { Analytics::LogEvent("simple_editor", {{"action", action}}); }

}  // namespace

// --- The project

void ShareMenuController::Constructor(ProjectManager& projectManager) { projectManager_ = projectManager; }

void ShareMenuController::OnFirstFrame() {
  EditorMenu::OnFirstFrame();
  projectManager_->OnRoomDataUpdated.Subscribe(*this, [this] { OnRoomDataUpdated(); });
}

void ShareMenuController::OnShow() {
  EditorMenu::OnShow();
  Raise(UIEvents::HideNotchEvent());
  // The data may have changed without an update reaching the labels, so they are filled at each
  // showing too.
  OnRoomDataUpdated();
}

void ShareMenuController::OnRoomDataUpdated() {
  const RoomDB room = projectManager_->RoomData();
  title->text = WithoutTags(room.Title());
  publishState->text = room.Published ? "Published" : "Not published yet";
  // The texts above are set each time; only the picture is held back, when it is loaded, on its
  // way or has no address.
  if (imageLoaded_ || room.thumbnail.empty()) return;
  // Set before the download begins, so that an update in the meantime doesn't start a second one.
  imageLoaded_ = true;
  auto show = [self = Ref(*this)](TexturePtr picture) {
    if (!self) return;
    // A failed download clears the flag again, and the next update or showing makes another try.
    self->imageLoaded_ = picture != nullptr;
    if (picture) self->ShowPicture(std::move(picture));
  };
  StartRoutine(ItemDataModule::DownloadTextureFromURL(room.thumbnail, show));
}

void ShareMenuController::ShowPicture(TexturePtr picture) {
  publishedImage->sprite = MakeSprite(std::move(picture));
  // The picture's object is built inactive, so the sheet has no empty place while there is nothing
  // to show.
  publishedImage->Owner().SetActive(true);
}

void ShareMenuController::ShowQRMarker() { OpenQRMarker(*projectManager_); }

void ShareMenuController::Capture(bool record) {
  Closes(MenuIds::ShareMenu)();
  // Sent before the dialog opens, so that the choice is known there by the time a button is
  // pressed.
  Raise(UIEvents::RecordCaptureSwitchEvent{record});
  OpenMenu(MenuIds::ShortcutCaptureMenu);
  LogAction(record ? "shortcut_record_video" : "shortcut_capture_image");
}

void AddShareMenu(SceneObject& parent) {
  auto& menu = AddMenu<ShareMenuController>(parent, MenuIds::ShareMenu);
  Sheet sheet = AddSheet(menu.Owner(), "ShareSheet", "");
  menu.panels = {sheet.panel};
  menu.title = *sheet.title;
  menu.Bind(*sheet.closeButton, Closes(MenuIds::ShareMenu));
  VerticalLayout& content = *sheet.content;
  menu.publishState = AddLabel(content, "", TextLook::Small);
  RoundedRect& picture = AddPicture(content, nullptr, CurrentTheme().radius);
  picture.preserveAspect = true;
  picture.Frame().Prefer({-1, 150});
  picture.Owner().SetActive(false);
  menu.publishedImage = picture;
  // The actions hold the menu by reference, which is why it has to live as long as its buttons.
  const Command commands[] = {
      {Icon::Upload, "Publish", Opens(MenuIds::PublishMenu), MenuIds::PublishMenu},
      {Icon::QrCode, "QR marker", [&menu] { menu.ShowQRMarker(); }, MenuIds::QRMarkerMenu},
      {Icon::Camera, "Take a picture", [&menu] { menu.Capture(false); }, MenuIds::ShortcutCaptureMenu}};
  for (const Command& command : commands) {
    menu.Bind(AddSheetButton(content, command.icon, command.label), command);
  }
}

// --- Pictures

void ShortcutCaptureMenuController::OnFirstFrame() {
  EditorMenu::OnFirstFrame();
  // Keeps the last choice. Before the first event it is false, which stands for a picture.
  Own(Listen<UIEvents::RecordCaptureSwitchEvent>([this](auto& event) { isRecordSelected_ = event.record; }));
}

void ShortcutCaptureMenuController::Open(bool isAR) {
  Closes(MenuIds::ShortcutCaptureMenu)();
  if (isAR) {
    Raise(MenuEvents::OpenShortcutPreviewAREvent());
  } else {
    Raise(MenuEvents::OpenShortcutPreview3DEvent());
  }
  // The choice of video changes only what is logged; the preview is opened by the same events.
  // Open(true) logs "shortcut_record_ar" for a video and "shortcut_capture_ar" for a picture.
  if (isRecordSelected_) return LogAction(isAR ? "shortcut_record_ar" : "shortcut_record_3d");
  LogAction(isAR ? "shortcut_capture_ar" : "shortcut_capture_3d");
}

void AddShortcutCaptureMenu(SceneObject& parent) {
  auto& menu = AddMenu<ShortcutCaptureMenuController>(parent, MenuIds::ShortcutCaptureMenu);
  Dialog dialog = AddDialog(menu.Owner(), "CaptureQuestion", "Where do you take the picture?");
  menu.panels = {dialog.veil, dialog.panel};
  VerticalLayout& content = *dialog.content;
  menu.Bind(AddButton(content, "In 3D", ButtonLook::Primary, Icon::Cube), [&menu] { menu.Open(false); });
  menu.Bind(AddButton(content, "In AR", ButtonLook::Primary, Icon::Camera), [&menu] { menu.Open(true); });
  menu.Bind(AddButton(content, "Cancel", ButtonLook::Plain), Closes(MenuIds::ShortcutCaptureMenu));
}

}  // namespace Mokura::Editor
