/*
 * Shows the project's marker in a dialog and passes on the wish to download it. Both the picture
 * and the download are asked for by events, so the menu makes no marker itself.
 */
#include "editor/share/QRMarkerMenuController.h"

#include "backend/analytics/Analytics.h"
#include "core/events/BuildModeEvents.h"
#include "core/events/EventManager.h"
#include "core/events/UIEvents.h"
#include "web/IQRMarkerGenerator.h"

namespace Mokura::Editor {

void QRMarkerMenuController::OnOpen(bool) {
  OnShow();
  // Must come before the request, or it could wipe out a marker that has just been filled in.
  QRSprite->sprite = nullptr;  // what it shows may have another name by now
  // Hands over the image itself, so that whoever answers can put the marker into it.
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
  // Logs the press of the button, not a finished download.
  Analytics::LogEvent("simple_editor", {{"action", "download_qr_marker"}});
}

void AddQRMarkerMenu(SceneObject& parent) {
  auto& menu = AddMenu<QRMarkerMenuController>(parent, MenuIds::QRMarkerMenu);
  Dialog dialog = AddDialog(menu.Owner(), "QRMarker", "QR marker");
  menu.panels = {dialog.veil, dialog.panel};
  VerticalLayout& content = *dialog.content;
  AddLabel(content, Web::aboutQRMarkers).color = CurrentTheme().quietText;
  RoundedRect& marker = AddPicture(content, nullptr, CurrentTheme().radius);
  marker.preserveAspect = true;
  marker.Frame().Prefer({-1, 280});
  menu.QRSprite = marker;
  menu.Bind(AddButton(content, "Download", ButtonLook::Primary, Icon::Download),
            [&menu] { menu.DownloadMarkerBtn_OnClick(); });
  // Leads on to the build menu, unlike the other dialogs' last button, which only closes.
  menu.Bind(AddButton(content, "Done", ButtonLook::Plain), Opens(MenuIds::SimpleBuildMenu))
      .Owner()
      .SetName("CloseQRMarker");
}

}  // namespace Mokura::Editor
