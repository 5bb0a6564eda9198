#pragma once
#include "core/Engine.h"
#include "core/events/UIEvents.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "ui/menus/MenuController.h"
#include "viewer/capture/RecordManager.h"

namespace Mokura::Viewer {

// The panel that takes photos: a menu that slides in from the right. It can also begin and end the recording
// state, for which no button is offered while there is no recorder.
class RecordCaptureUIController final : public MenuController {
 public:
  enum class State { Capture, Record };
  enum class CaptureType { NATIVE, PREVIEW_POPUP };  // the photo is kept for sharing, or shown

  Wired<Button> recordCaptureButton{"recordCaptureButton"};  // the shutter
  Wired<CanvasGroup> captureRecordPanel{"captureRecordPanel"};
  CaptureType captureType = CaptureType::PREVIEW_POPUP;
  Ref<RecordManager> recordManager;  // none: that of the app scene
  // The rest may be missing.
  Ref<Button> changeStateButton;
  Ref<UIRect> capture, record;  // the names of the states; they swap places
  Ref<Image> fillImage;         // the shutter's
  Color recordColor = Color::Red, captureColor = Color::White;
  Ref<SceneObject> recordMark, recordTimer;             // while it records
  Ref<CanvasGroup> containerButton, recordStatusPanel;  // the row of buttons, and what takes its place
  // Other buttons for the same.
  Ref<CanvasGroup> switchCaptureButton, switchRecordButton, captureButton, recordButton;

  void OnCaptureButtonClicked();
  void OnChangeStateButtonClicked();
  void StateChange(State target);
  void ForceStopRecording();

  void SwitchRecordButton(bool camera);
  void ShowRecordCapturePanel();
  void HideRecordCapturePanel();
  void StartRecordScreen();
  void StopRecordScreen();

  void OnOpen(bool isImmediate) override;
  void OnClose(bool isImmediate) override;
  void OnFirstFrame() override;
  static void DescribeOperations(OperationTable& table);

 private:
  void OnSwitchRecordStateTriggered(const UIEvents::RecordCaptureSwitchEvent& event);
  void ShowState();
  void ShowRecording();
  void Slide(bool isIn, bool isImmediate);

  State currentState_ = State::Capture;
  Vec2 selectedPosition_{0}, unselectedPosition_{0};
  PerLife<Tween> slide_, fade_;
  PerLife<Subscription> backKey_;
};

}  // namespace Mokura::Viewer
