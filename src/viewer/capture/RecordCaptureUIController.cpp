/*
 * Turns clicks and events into calls on a RecordManager and shows what comes of them. A click on a
 * shutter first puts the manager into the mode chosen here and then calls its Capture; afterwards
 * the manager's own recording flag decides which marks are seen. Mode changes from buttons and
 * from events meet in StateChange. Showing and hiding the panel only raise menu events, while the
 * sliding and the clean-up belong to OnOpen and OnClose.
 */
#include "viewer/capture/RecordCaptureUIController.h"

#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "engine/scene/App.h"
#include "ui/menus/BackKey.h"
#include "ui/menus/MenuIds.h"

namespace Mokura::Viewer {

namespace {

constexpr float shownAt = -61.19f, hiddenAt = 61.19f;  // from the right edge

// Parts that can't be seen aren't there.
Tween Fade(CanvasGroup& group, bool isIn, float seconds) {
  // On in both directions, because a fade out has to be seen too; only its end switches the part
  // off.
  group.Owner().SetActive(true);
  return Tween::Between(group, isIn ? 0.0f : 1.0f, isIn ? 1.0f : 0.0f, seconds,
                        [&group](float alpha) { group.alpha = alpha; })
      .OnComplete([&group, isIn] { group.Owner().SetActive(isIn); });
}
void Fade(const Ref<CanvasGroup>& group, bool isIn) {
  if (group) Fade(*group, isIn, 0.2f);
}

}  // namespace

void RecordCaptureUIController::OnFirstFrame() {
  if (!recordManager) recordManager = GetApp().FindComponent<RecordManager>();
  // Read before ShowState moves either of them. The layout has to start with the photo's name in
  // the selected place, to match the initial state.
  if (capture) selectedPosition_ = capture->AnchoredPosition();
  if (record) unselectedPosition_ = record->AnchoredPosition();
  auto bind = [this](Button* button, void (RecordCaptureUIController::*action)()) {
    if (button) button->Clicked.Subscribe(*this, [this, action] { (this->*action)(); });
  };
  auto buttonOf = [](const Ref<CanvasGroup>& group) {
    return group ? group->GetComponent<Button>() : nullptr;
  };
  // Every shutter runs the same handler: the current state decides between photo and recording,
  // not the button that was pressed.
  for (Button* shutter : {recordCaptureButton.Get(), buttonOf(recordButton), buttonOf(captureButton)}) {
    bind(shutter, &RecordCaptureUIController::OnCaptureButtonClicked);
  }
  for (Button* change :
       {changeStateButton.Get(), buttonOf(switchCaptureButton), buttonOf(switchRecordButton)}) {
    bind(change, &RecordCaptureUIController::OnChangeStateButtonClicked);
  }
  Listen(*this, &RecordCaptureUIController::OnSwitchRecordStateTriggered);
  ShowState();
}

// --- Photo or recording

void RecordCaptureUIController::StateChange(State target) {
  // Asking for the present state does nothing, which is why OnFirstFrame calls ShowState itself
  // for the first look.
  if (target == currentState_) return;
  currentState_ = target;
  ShowState();
}

void RecordCaptureUIController::ShowState() {
  bool isRecord = currentState_ == State::Record;
  if (capture) capture->SetAnchoredPosition(isRecord ? unselectedPosition_ : selectedPosition_);
  if (record) record->SetAnchoredPosition(isRecord ? selectedPosition_ : unselectedPosition_);
  if (fillImage) fillImage->color = isRecord ? recordColor : captureColor;
}

void RecordCaptureUIController::OnChangeStateButtonClicked() {
  StateChange(currentState_ == State::Capture ? State::Record : State::Capture);
}

void RecordCaptureUIController::OnSwitchRecordStateTriggered(
    const UIEvents::RecordCaptureSwitchEvent& event) {
  StateChange(event.record ? State::Record : State::Capture);
}

void RecordCaptureUIController::OnCaptureButtonClicked() {
  RecordManager& manager = *recordManager;
  if (currentState_ == State::Record) {
    // Only for a start. TakeVideoToggle drops a running recording, so calling it here during one
    // would make the Capture below begin a new recording instead of ending the old.
    if (!manager.recording) {
      manager.TakePhotoToggle(false);
      manager.TakeVideoToggle(true);
    }
    manager.Capture();
    return ShowRecording();
  }
  // Each toggle sets the manager's mode whatever its value, so the one for photos has to come
  // last.
  manager.TakeVideoToggle(false);
  manager.TakePhotoToggle(true);
  // No popup is asked of the manager, since the callback chooses what follows. LastCapturedImage
  // is already set when it runs.
  manager.Capture(false, [this](TexturePtr picture) {
    if (captureType == CaptureType::NATIVE) return recordManager->KeepForSharing(std::move(picture));
    Raise(MenuEvents::MenuOpenEvent(MenuIds::CaptureResultMenu));
  });
}

void RecordCaptureUIController::ForceStopRecording() {
  // Capture toggles, so without this check a call while nothing records would start a recording or
  // take a photo.
  if (!recordManager || !recordManager->recording) return;
  recordManager->Capture();
  ShowRecording();
}

void RecordCaptureUIController::ShowRecording() {
  bool isRecording = recordManager->recording;
  for (auto& part : {recordMark, recordTimer}) {
    if (part) part->SetActive(isRecording);
  }
  if (capture) capture->Owner().SetActive(!isRecording);
}

void RecordCaptureUIController::SwitchRecordButton(bool camera) {
  if (containerButton) {
    UIRect& frame = containerButton->Frame();
    // Starts from the present height, so a switch back in the middle of a move doesn't jump. The x
    // is read anew at each step and stays as it is.
    Tween::Between(frame, frame.AnchoredPosition().y, camera ? 47.0f : -47.0f, 0.1f, [&frame](float y) {
      frame.SetAnchoredPosition({frame.AnchoredPosition().x, y});
    }).SetEase(Ease::Flash);
  }
  // With the camera chosen, its shutter and the way to recording are seen; otherwise the other
  // two. This changes the look only, not currentState_.
  for (auto& button : {captureButton, switchRecordButton}) Fade(button, camera);
  for (auto& button : {recordButton, switchCaptureButton}) Fade(button, !camera);
}

// --- The panel

void RecordCaptureUIController::ShowRecordCapturePanel() { Raise(MenuEvents::MenuOpenEvent(MenuId)); }
void RecordCaptureUIController::HideRecordCapturePanel() { Raise(MenuEvents::MenuCloseEvent(MenuId)); }

void RecordCaptureUIController::OnOpen(bool isImmediate) {
  Raise(UIEvents::ShowHideMenuPanel(false, MenuIds::ViewModeMenu));
  backKey_ = CloseByBackKey(GetApp(), [this] { HideRecordCapturePanel(); });
  Slide(true, isImmediate);
}

void RecordCaptureUIController::OnClose(bool isImmediate) {
  backKey_->End();
  // The panel takes its controls along, so a recording can't go on behind it. StopRecordScreen
  // brings the row of buttons back for the next opening.
  if (recordManager && recordManager->recording) {
    ForceStopRecording();
    StopRecordScreen();
  }
  Raise(UIEvents::ShowHideMenuPanel(true, MenuIds::ViewModeMenu));
  // A panel that is off already must not slide: Fade would switch it on again first.
  if (captureRecordPanel->Owner().IsActiveSelf()) Slide(false, isImmediate);
}

void RecordCaptureUIController::Slide(bool isIn, bool isImmediate) {
  // A closing fade left running would end by switching off a panel that has been opened again
  // meanwhile.
  slide_->Kill();
  fade_->Kill();
  UIRect& frame = captureRecordPanel->Frame();
  float y = frame.AnchoredPosition().y;
  if (isImmediate) {
    frame.SetAnchoredPosition({isIn ? shownAt : hiddenAt, y});
    captureRecordPanel->alpha = isIn;
    return captureRecordPanel->Owner().SetActive(isIn);
  }
  slide_ =
      Tween::Between(frame, isIn ? hiddenAt : shownAt, isIn ? shownAt : hiddenAt, 0.5f, [&frame, y](float x) {
        frame.SetAnchoredPosition({x, y});
      });
  // Going out lasts as long as the slide, so the panel is switched off as it arrives outside.
  // Coming in goes on for half a second after the slide.
  fade_ = Fade(*captureRecordPanel, isIn, isIn ? 1.0f : 0.5f);
}

// Swaps the two panels and nothing more; the recording itself begins and ends through the manager.
void RecordCaptureUIController::StartRecordScreen() {
  Fade(recordStatusPanel, true);
  Fade(containerButton, false);
}

void RecordCaptureUIController::StopRecordScreen() {
  Fade(recordStatusPanel, false);
  Fade(containerButton, true);
}

void RecordCaptureUIController::DescribeOperations(OperationTable& table) {
  using Self = RecordCaptureUIController;
  table.Add("ShowRecordCapturePanel", &Self::ShowRecordCapturePanel);
  table.Add("HideRecordCapturePanel", &Self::HideRecordCapturePanel);
  table.Add("SwitchRecordButton", &Self::SwitchRecordButton);
  table.Add("StartRecordScreen", &Self::StartRecordScreen);
  table.Add("StopRecordScreen", &Self::StopRecordScreen);
  table.Add("ForceStopRecording", &Self::ForceStopRecording);
}

}  // namespace Mokura::Viewer
