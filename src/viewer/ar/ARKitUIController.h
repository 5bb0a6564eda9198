#pragma once
#include <string>

#include "core/Engine.h"
#include "core/events/AREvents.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Mokura::Viewer {

// What the user reads and presses while the project looks for its place: tips, a bar that fills as surfaces
// are found, and the button that places it, pale until there is a place.
class ARKitUIController final : public UIComponent {
 public:
  Wired<SceneObject> tipsParent{"tipsParent"};  // around tips and progress
  Wired<SceneObject> tipsObject{"tipsObject"};  // the sign beside the text, while there is still much to do
  Wired<Label> tipsLabel{"tipsLabel"}, progressPercent{"progressPercent"};
  Wired<Button> positioningButton{"positioningButton"};
  Wired<SceneObject> progressObject{"progressObject"};
  Wired<Image> progressImage{"progressImage"};
  Ref<SceneObject> ScanAnchorMarkerTutorial, SetPositionMarkerTutorial;  // may be missing
  Ref<SceneObject> roomNote;  // says that the surroundings are simulated, where they are

  Color zeroColor{1, 0, 0, 1}, targetColor{0, 0.7f, 1, 1};
  std::string initialText, progressingText, finishText;  // "<br/>": a new line

  void SetProgress(float percentProgress, float tweenTime);  // 0 to 1
  void Rescan();
  void HideUI();

  void OnFirstFrame() override;

 private:
  void ShowFill();
  void SetTipsText();
  void SetText(const std::string& text, bool isCentred);
  bool IsByAnchor() const;  // the app's own picture says where the project stands
  void OnStartScan(const AREvents::ARStartScanEvent&) { Rescan(); }
  void OnPlaceARObject(const AREvents::ARPlaceObjectEvent&) { HideUI(); }
  void OnFinishScan(const AREvents::ARFinishScanEvent&) { HideUI(); }

  PerLife<Tween> progressTween_;
};

// At the lower edge of the parent; hidden until a scan begins.
ARKitUIController& AddScanUI(SceneObject& parent);
// Says how one looks around in the simulated room; a FloatingNote.
SceneObject& AddRoomNote(SceneObject& parent);

}  // namespace Mokura::Viewer
