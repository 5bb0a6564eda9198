#pragma once
#include "core/Engine.h"
#include "core/events/UIEvents.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "viewer/capture/RecordManager.h"

namespace Mokura::Viewer {

// Hides the viewer's whole interface from photos and recordings.
class ViewModeUIController final : public Component {
 public:
  Wired<CanvasGroup> MainUIHolder{"MainUIHolder"};
  Wired<RecordManager> recordManager{"recordManager"};
  // May be missing. During a recording there is a way back.
  Ref<Button> HideInterfaceCloseButton;
  Ref<SceneObject> NoUIRecordMenu;

  void HideInterface() { Show(false, true); }
  void ShowInterface() { Show(true, false); }

  void OnFirstFrame() override;
  static void DescribeOperations(OperationTable& table) {
    table.Add("HideInterface", &ViewModeUIController::HideInterface);
    table.Add("ShowInterface", &ViewModeUIController::ShowInterface);
  }

 private:
  void Show(bool isShown, bool isWayBackOffered);
};

}  // namespace Mokura::Viewer
