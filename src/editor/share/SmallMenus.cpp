/*
 * Builds the editor's small menus in code and drives the two that have behaviour of their own: a
 * dialog with the QR marker and a sheet with a web page. The Add functions create a menu with its
 * dialog or sheet, bind the buttons and hand the controller the parts it later needs. From then on
 * the controllers react to being opened, shown, hidden or closed. The marker is requested by an
 * event that carries the image to fill.
 */
#include "editor/share/SmallMenus.h"

#include "backend/analytics/Analytics.h"
#include "core/events/BuildModeEvents.h"
#include "core/events/EventManager.h"
#include "core/events/UIEvents.h"
#include "core/state/Settings.h"
#include "editor/share/PageSheet.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura::Editor {

// --- The QR marker

void QRMarkerMenuController::OnOpen(bool) {
  OnShow();
  // Clear before raising the request: done afterwards, it would wipe a picture that a handler has
  // already set.
  QRSprite->sprite = nullptr;  // what it shows may have another name by now
  Raise(BuildModeEvents::GetQRMarker{QRSprite.Get()});
}

void QRMarkerMenuController::OnShow() {
  Raise(UIEvents::ShowNotchEvent{*ParseHtmlColor("#F8F8F8FF")});
  EditorMenu::OnShow();
}

void QRMarkerMenuController::OnClose(bool) {
  OnHide();
  SetState(CreationState::Select);
}

void QRMarkerMenuController::DownloadMarkerBtn_OnClick() {
  Raise(BuildModeEvents::DownloadQRMarker());
  Analytics::LogEvent("simple_editor", {{"action", "download_qr_marker"}});
}

void AddQRMarkerMenu(SceneObject& parent) {
  auto& menu = AddMenu<QRMarkerMenuController>(parent, MenuIds::QRMarkerMenu);
  Dialog dialog = AddDialog(menu.Owner(), "QRMarker", "QR marker");
  menu.panels = {dialog.veil, dialog.panel};
  VerticalLayout& content = *dialog.content;
  AddLabel(content, "Print it: whoever scans it sees your project on it.").color = CurrentTheme().quietText;
  RoundedRect& marker = AddPicture(content, nullptr, CurrentTheme().radius);
  marker.preserveAspect = true;
  marker.Frame().Prefer({-1, 280});
  menu.QRSprite = marker;
  menu.Bind(AddButton(content, "Download", ButtonLook::Primary, Icon::Download),
            [&menu] { menu.DownloadMarkerBtn_OnClick(); });
  menu.Bind(AddButton(content, "Done", ButtonLook::Plain), Opens(MenuIds::SimpleBuildMenu))
      .Owner()
      .SetName("CloseQRMarker");
}

// --- Learning

void LearningResourceMenuController::OnShow() {
  EditorMenu::OnShow();
  // While a web view exists, showing the menu again neither reloads the page nor subscribes a
  // second time.
  if (page->webView) return;
  page->url = Settings::Text("productSite") + "/learning-resources";
  page->LoadUrlToWebview();
  isLoading_ = true;
  WidgetProxy::Root().ShowSpinner(0, 0, "", false);
  // The subscriptions need the web view, which was null until LoadUrlToWebview ran, so they can't
  // move ahead of it.
  page->webView->PageFinished.Subscribe(*this, [this](auto&&...) { HideSpinner(); });
  page->webView->PageFailed.Subscribe(*this, [this](auto&&...) { HideSpinner(); });
}

void LearningResourceMenuController::OnHide() {
  EditorMenu::OnHide();
  HideSpinner();
  page->CloseWebview();
}

// Finishing, failing and hiding all end here, in any order. Exchanging the flag lets only the
// first of them hide the spinner, so a late event can't take away one that something else has
// shown since.
void LearningResourceMenuController::HideSpinner() {
  if (std::exchange(isLoading_, false)) WidgetProxy::Root().HideSpinner();
}

void AddLearningResourceMenu(SceneObject& parent) {
  auto& menu = AddMenu<LearningResourceMenuController>(parent, MenuIds::LearningResourceMenu);
  PageSheet sheet = AddPageSheet(menu, "Learning", "Learn more");
  menu.Bind(sheet.closeButton, Closes(MenuIds::LearningResourceMenu));
  menu.page = menu.Owner().AddComponent<Web::WebviewPopup>(
      [&](Web::WebviewPopup& page) { page.rectReference = *sheet.page.GetComponent<UIRect>(); });
}

// --- Without contents

void AddPlaceholderMenus(SceneObject& parent) {
  for (auto [menuId, title] : {std::pair{MenuIds::InteractiveObjectMenu, "Interactive object"},
                               std::pair{MenuIds::SimpleShapeDrawerMenu, "Shapes"}}) {
    auto& menu = AddMenu(parent, menuId);
    Sheet sheet = AddSheet(menu.Owner(), menuId, title);
    menu.panels = {sheet.panel};
    menu.Bind(*sheet.closeButton, Closes(menuId));
  }
}

}  // namespace Mokura::Editor
