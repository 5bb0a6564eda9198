/*
 * Keeps the publish page open as long as its menu is, and answers the page's wishes for a marker,
 * a thumbnail or a picture, which arrive as events. Each answer first closes this menu, and with
 * it the page, and then leads to another menu. The builder functions below give the page's
 * controller its place and its views for loading and failure.
 */
#include "editor/share/SimpleWebShareMenuController.h"

#include "core/events/EventManager.h"
#include "editor/share/PageSheet.h"
#include "project/ProjectManager.h"
#include "ui/panels/Spinner.h"

namespace Mokura::Editor {

void SimpleWebShareMenuController::Constructor(ProjectManager& projectManager) {
  projectManager_ = projectManager;
}

void SimpleWebShareMenuController::OnFirstFrame() {
  EditorMenu::OnFirstFrame();
  Listen(*this, &SimpleWebShareMenuController::OnGenerateQR);
  Listen(*this, &SimpleWebShareMenuController::OnThumbnail);
  Listen(*this, &SimpleWebShareMenuController::OnCapture);
}

void SimpleWebShareMenuController::OnOpen(bool) {
  OnShow();
  webShareController->OpenPage();
}

void SimpleWebShareMenuController::OnClose(bool) {
  OnHide();
  webShareController->ClosePage();
}

void SimpleWebShareMenuController::OnGenerateQR(const ShareEvents::GenerateQREvent&) {
  Closes(MenuIds::SimpleWebShareMenu)();
  // This menu is closed before the saving starts, and the marker's menu follows from there.
  OpenQRMarker(*projectManager_);
}

void SimpleWebShareMenuController::OnThumbnail(const ShareEvents::AddOrRemoveThumbnailEvent& event) {
  if (!event.IsAdd) return;  // the page forgets it
  Closes(MenuIds::SimpleWebShareMenu)();
  // The way back is the capture menu's Leave, which opens this menu again.
  OpenMenu(MenuIds::CaptureMenu);
}

// There is no recorder.
void SimpleWebShareMenuController::OnCapture(const ShareEvents::CaptureOrRecordEvent& event) {
  if (!event.IsCapture) return;
  Closes(MenuIds::SimpleWebShareMenu)();
  OpenMenu(MenuIds::ShortcutCaptureMenu);
}

void OpenQRMarker(ProjectManager& projectManager) {
  // The opening is handed to SaveGame as a callback and not done here, because the marker's menu
  // should not come up before the project is saved.
  projectManager.SaveGame(Opens(MenuIds::QRMarkerMenu), "Preparing QR");
}

namespace {

void AddPage(Parent place, Web::WebShareController& page) {
  page.rectReference = *place.object.GetComponent<UIRect>();
  SceneObject& loading = AddElement(place, "Loading").Pin(Anchor::Center, Vec2(44)).Owner();
  AddSpinner(loading);
  // Built hidden and handed over, so that the controller decides when it is seen.
  loading.SetActive(false);
  page.loadingView = loading;

  VerticalLayout& failure = AddColumn(place, "Failure");
  // The width is fixed at 260, while the height, given as 0, is left to the content.
  failure.Frame().Pin(Anchor::Center, {260, 0}).FitContent(false, true);
  failure.spacing = 12;
  Label& message = AddLabel(failure, "The page for publishing can't be opened now.");
  message.alignment = TextAlignment::Center;
  message.color = CurrentTheme().quietText;
  page.refreshButton = AddButton(failure, "Try again", ButtonLook::Primary, Icon::Refresh);
  // Offers a way on when the page fails: the share menu has the QR marker and pictures without
  // needing this page.
  AddButton(failure, "Share without it", ButtonLook::Quiet, Icon::Share).Clicked.Subscribe(page, [] {
    Closes(MenuIds::SimpleWebShareMenu)();
    OpenMenu(MenuIds::ShareMenu);
  });
  page.failureView = failure.Owner();
}

}  // namespace

SimpleWebShareMenuController& AddWebShareMenu(SceneObject& parent) {
  auto& menu = AddMenu<SimpleWebShareMenuController>(parent, MenuIds::SimpleWebShareMenu);
  PageSheet sheet = AddPageSheet(menu, "Share", "Share");
  menu.Bind(sheet.closeButton, Closes(MenuIds::SimpleWebShareMenu));
  menu.webShareController = menu.Owner().AddComponent<Web::WebShareController>(
      [&](Web::WebShareController& controller) { AddPage(sheet.page, controller); });
  // Returned because the capture menu needs this menu's web controller when it is built.
  return menu;
}

}  // namespace Mokura::Editor
