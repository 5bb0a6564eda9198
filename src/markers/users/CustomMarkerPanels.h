#pragma once
#include "backend/analytics/Analytics.h"
#include "core/Engine.h"
#include "engine/ui/Button.h"
#include "engine/ui/Toggle.h"
#include "ui/panels/UIPanel.h"

namespace Mokura::Markers {

// The panels of the scanner's menus for users' markers. One of them is shown at a time; while none is, a
// button brings the last one back.
class CustomMarkerPanels final : public UIComponent {
 public:
  Wired<UIPanel> searchPanel{"searchPanel"};          // recommended users, and the way to all others
  Wired<UIPanel> resultPanel{"resultPanel"};          // finds users by name
  Wired<UIPanel> listMarkerPanel{"listMarkerPanel"};  // a user's markers
  Wired<UIPanel> infoMarkerPanel{"infoMarkerPanel"};  // says what a marker is
  Wired<UIPanel> previewMarker{"previewMarker"};      // one marker, large
  Wired<SceneObject> scanNote{"scanNote"};            // what to point at, with the first and the third
  Wired<Button> openButton{"openButton"};
  Wired<Button> markerInfoBtn{"markerInfoBtn"};
  Wired<Toggle> neverShowMarkerInfo{"neverShowMarkerInfo"};

  void Open();  // with the search bar
  void ShowSearchBar();
  void ShowSearchUserPanel();
  void ShowListMarkerPanel();  // for the next time, while the menus are closed
  void ShowMarkerInfo();
  void HideMarkerInfo();
  void ShowPreviewMarker() { Show(&*previewMarker); }
  void HidePreviewMarker() { Show(&*opened_); }
  void CloseCustomMarkerMenu();  // makes room for the camera's controls
  void ShowLastOpenedPanel();

  void OnFirstFrame() override;
  static void DescribeOperations(OperationTable& table);

 private:
  void Show(UIPanel* panel);  // and hides the others; null: hides all
  void SetNeverShowInfo(bool isNever);

  Ref<UIPanel> opened_;
  bool isOpen_ = false;
};

// With the id of this visit to the scanner.
void LogScannerEvent(const char* name, EventData values = {});

}  // namespace Mokura::Markers
