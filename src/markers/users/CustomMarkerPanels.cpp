/*
 * Decides which of five marker panels is on show and logs the steps of the user. Changes of panel
 * go through Show, which also keeps the scan note, the open button and isOpen_ in step. opened_
 * remembers the panel to come back to and is set apart from showing it, so the choice outlasts a
 * closed menu. OnFirstFrame must run first, since it gives opened_ its first value.
 */
#include "markers/users/CustomMarkerPanels.h"

#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"

namespace Mokura::Markers {

namespace {

constexpr const char* neverShowInfo = "NeverShowMarkerInfo";

// The receivers' flag says whether they are shown.
void ShowCameraControls(bool isShown) { Raise(MenuEvents::ShowOrHideEvent{"RecordPanel", isShown}); }

}  // namespace

void LogScannerEvent(const char* name, EventData values) {
  // `values` is this function's own copy, so the id of the viewer session does not end up in the
  // caller's data.
  values["open_scanner_id"] = Analytics::ViewerSessionID;
  Analytics::LogEvent(name, values);
}

void CustomMarkerPanels::OnFirstFrame() {
  opened_ = *searchPanel;
  openButton->Owner().SetActive(false);
  scanNote->SetActive(false);
  bool isNever = GetApp().Service<Preferences>().GetInt(neverShowInfo) != 0;
  // Set quietly and before subscribing, so that loading the stored choice does not count as a
  // change by the user.
  neverShowMarkerInfo->SetIsOnQuietly(isNever);
  markerInfoBtn->Owner().SetActive(!isNever);
  neverShowMarkerInfo->ValueChanged.Subscribe(*this, [this](bool isOn) { SetNeverShowInfo(isOn); });
}

void CustomMarkerPanels::SetNeverShowInfo(bool isNever) {
  GetApp().Service<Preferences>().SetInt(neverShowInfo, isNever);
  markerInfoBtn->Owner().SetActive(!isNever);
}

void CustomMarkerPanels::Show(UIPanel* shown) {
  // Null matches none of the panels, so all of them are hidden and the open button appears.
  for (UIPanel* panel :
       {&*searchPanel, &*resultPanel, &*listMarkerPanel, &*infoMarkerPanel, &*previewMarker}) {
    panel == shown ? panel->Show(false) : panel->Hide(false);
  }
  isOpen_ = shown != nullptr;
  scanNote->SetActive(shown == &*searchPanel || shown == &*listMarkerPanel);
  openButton->Owner().SetActive(!isOpen_);
}

void CustomMarkerPanels::Open() {
  opened_ = *searchPanel;
  ShowLastOpenedPanel();
}

void CustomMarkerPanels::ShowSearchBar() {
  opened_ = *searchPanel;
  // While the menu is closed, only the panel to come back to changes.
  if (!isOpen_) return;
  Show(&*searchPanel);
  LogScannerEvent("marker_owner_search_close");
}

void CustomMarkerPanels::ShowSearchUserPanel() {
  opened_ = *resultPanel;
  Show(&*resultPanel);
  LogScannerEvent("marker_owner_search_open");
}

void CustomMarkerPanels::ShowListMarkerPanel() {
  opened_ = *listMarkerPanel;
  // A preview or explanation is not pushed aside, and a closed menu stays closed; the list then
  // appears with the next ShowLastOpenedPanel.
  if (isOpen_ && !previewMarker->IsShow() && !infoMarkerPanel->IsShow()) Show(&*listMarkerPanel);
}

void CustomMarkerPanels::ShowMarkerInfo() {
  Show(&*infoMarkerPanel);
  LogScannerEvent("whats_marker_open");
}

void CustomMarkerPanels::HideMarkerInfo() {
  opened_ = *searchPanel;
  Show(&*searchPanel);
  LogScannerEvent("whats_marker_close");
  if (neverShowMarkerInfo->IsOn()) LogScannerEvent("whats_marker_never_show");
}

void CustomMarkerPanels::CloseCustomMarkerMenu() {
  // opened_ is left as it is, so the open button leads back to the same panel.
  Show(nullptr);
  ShowCameraControls(true);
}

void CustomMarkerPanels::ShowLastOpenedPanel() {
  Show(&*opened_);
  ShowCameraControls(false);
}

void CustomMarkerPanels::DescribeOperations(OperationTable& table) {
  // The buttons in CustomMarkerMenus.cpp refer to these names as text, so a name has to be changed
  // in both places.
  table.Add("ShowSearchBar", &CustomMarkerPanels::ShowSearchBar);
  table.Add("ShowSearchUserPanel", &CustomMarkerPanels::ShowSearchUserPanel);
  table.Add("ShowMarkerInfo", &CustomMarkerPanels::ShowMarkerInfo);
  table.Add("HideMarkerInfo", &CustomMarkerPanels::HideMarkerInfo);
  table.Add("HidePreviewMarker", &CustomMarkerPanels::HidePreviewMarker);
  table.Add("CloseCustomMarkerMenu", &CustomMarkerPanels::CloseCustomMarkerMenu);
  table.Add("ShowLastOpenedPanel", &CustomMarkerPanels::ShowLastOpenedPanel);
}

}  // namespace Mokura::Markers
