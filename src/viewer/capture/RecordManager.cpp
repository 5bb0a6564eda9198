/*
 * Takes photos in routines and keeps the state of a recording. A photo waits for its turn at the
 * shared Photographer, hides the controls, waits for the end of the frame, reads the screen and
 * puts the controls back. Encoding and writing files happen in the background, and their results
 * come back to the routines or callbacks here. The recording flag is flipped by recordVideo, and
 * OnUpdate runs the timer while it is set.
 */
#include "viewer/capture/RecordManager.h"

#include <cstdio>

#include "backend/Backend.h"
#include "backend/IFileSharing.h"
#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "core/events/UIEvents.h"
#include "core/utilities/ExplainUnwritten.h"
#include "core/utilities/MokuraUtility.h"
#include "core/utilities/Photographer.h"
#include "engine/base/LocalTime.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Storage.h"
#include "engine/tasks/Background.h"
#include "ui/menus/MenuIds.h"
#include "ui/popups/WidgetProxy.h"
#include "viewer/capture/PictureFolder.h"

namespace Mokura::Viewer {

namespace {

constexpr const char* numberKey = "screenShotNumber";

void Show(const Ref<SceneObject>& part, bool isShown) {
  if (part) part->SetActive(isShown);
}
void Show(const Ref<Image>& part, bool isShown) {
  if (part) part->Owner().SetActive(isShown);
}

void Share(const std::string& path) {
  if (auto* sharing = App::Current().Bindings().Find<IFileSharing>()) return sharing->Share(path);
  Logger::Error("there is no way to share " + path);
}

// Success goes to the log only, failure to the user as a notice. The returned flag lets callers go
// on only with a written file.
bool Tell(const Result<std::string>& written) {
  if (written) {
    Logger::Info("written: " + *written);
  } else {
    WidgetProxy::Root().ShowNotice(ExplainUnwritten("The picture can't be saved.", written.AsFailure()));
  }
  return written.Ok();
}

}  // namespace

// --- Photos

void RecordManager::Capture(bool showPopup, OnPicture onComplete) {
  // In recording mode both arguments are dropped: there is no picture to hand over.
  modeRecord ? recordVideo() : ScreenshootFcn(showPopup, std::move(onComplete));
}

void RecordManager::ScreenshootFcn(bool showPopup, OnPicture onComplete) {
  StartRoutine(SaveAndOpenSharePopup(showPopup, std::move(onComplete)));
}

Subscription RecordManager::BeginPicture() {
  // Remembered so that a panel that was hidden before the photo stays hidden after it.
  bool hadPanel = RecordPanel && RecordPanel->IsActiveSelf();
  Raise(UIEvents::ScreenCaptureStartEvent());
  Show(RecordPanel, false);
  Show(watermark, true);
  // The undoing is held by the subscription and not by the manager, which may be gone by then. The
  // mark stays on if a recording is under way.
  return Subscription([self = Ref(*this), hadPanel] {
    if (!self) return;
    Show(self->watermark, self->recording);
    Show(self->RecordPanel, hadPanel);
    Raise(UIEvents::ScreenCaptureFinishEvent());
  });
}

Routine RecordManager::SaveAndOpenSharePopup(bool showPopup, OnPicture onComplete) {
  auto& photographer = GetApp().Service<Photographer>();
  Subscription turn = co_await photographer.Turn();
  // Declared after the turn and so destroyed before it: the controls are back before the next
  // photo begins, which then remembers their real state and not the hidden one.
  Subscription picture = BeginPicture();
  // What was just shown and hidden has to be drawn before the screen is read.
  co_await EndOfFrame();
  auto photo = std::make_shared<Texture>(photographer.ReadScreen(), "photo");
  co_await Seconds(0.2);  // long enough to be noticed
  co_await EndOfFrame();
  // Set before the menu opens and the callback runs, so that both find the new photo here.
  LastCapturedImage = photo;
  if (showPopup) Raise(MenuEvents::MenuOpenEvent(MenuIds::CaptureResultMenu));
  if (onComplete) onComplete(photo);
}

void RecordManager::CaptureAndShare() {
  ScreenshootFcn(false, [this](TexturePtr picture) { KeepForSharing(std::move(picture)); });
}

void RecordManager::KeepForSharing(TexturePtr picture,
                                   std::function<void(const std::string& path)> onWritten) {
  if (!picture) return;
  // The folder is looked up before the work starts, so the background thread needs no service. The
  // picture is moved in and lives as long as the work does.
  auto write = [picture = std::move(picture), folder = GetApp().Service<Storage>().Root()] {
    return MokuraUtility::SaveTemporaryTexture2D(picture->Pixels(), folder);
  };
  RunInBackground(*this, write, [onWritten = std::move(onWritten)](const Result<std::string>& path) {
    if (Tell(path) && onWritten) onWritten(*path);
  });
}

Routine RecordManager::ShareScreenshot(Ref<SceneObject> control) {
  auto& photographer = GetApp().Service<Photographer>();
  Subscription turn = co_await photographer.Turn();
  Show(control, false);
  Show(mainControls, false);
  Subscription controls([self = Ref(*this), control] {
    if (!self) return;
    Show(control, true);
    // Both flags are read when the controls come back, not when they were hidden. With MobileUI
    // and UIShow both true the main controls stay off; if either is false they return.
    Show(self->mainControls, !self->MobileUI || !self->UIShow);
    if (!self->UIShow) Show(self->hiddenControls, true);
    Show(self->watermark, false);
  });
  Show(watermark, true);
  co_await EndOfFrame();
  Picture picture = photographer.ReadScreen();
  // Ended by hand as soon as the screen is read, controls first: the encoding and writing below
  // take a while, and neither the user nor the next photo should wait for them.
  controls.End();
  turn.End();

  Bytes png = co_await InBackground([picture = std::move(picture)] { return EncodePng(picture); });
  std::string path = GetApp().Service<Storage>().Root() + "/" + LocalTimeText("%Y-%m-%d-%H%M%S") + ".png";
  // The bytes are copied for this work because Save needs them again below.
  auto written = co_await InBackground([png, path] { return Files::Write(path, png); });
  if (written) {
    Share(path);
  } else {
    Logger::Error(written.Error());
  }
  // Independent of the file for sharing: the user's folder gets its picture even when that one
  // couldn't be written.
  co_await Save(std::move(png), "Mokura", true);
}

// --- The user's folder

int RecordManager::ScreenShotNumber() { return App::Current().Service<Preferences>().GetInt(numberKey); }

Routine RecordManager::Save(Bytes png, std::string fileName, bool isReported) {
  int number = ScreenShotNumber() + 1;
  // Counted before the writing, so saves that overlap get different numbers, and a failed one uses
  // its number up. With 4 stored, this picture is number 5.
  App::Current().Service<Preferences>().SetInt(numberKey, number);
  std::string name = fileName + "_" + std::to_string(number) + "_" + LocalTimeText("%d-%m-%y") + ".png";
  Logger::Info("Save screenshot " + name);
  auto written = co_await KeepPicture(name, std::move(png));
  // Tell comes first, so a failure reaches the user even when success isn't to be reported.
  if (!Tell(written) || !isReported) co_return;
  if (!ScreenshotFinishedSaving.HasListeners()) {
    Logger::Warning("ScreenshotFinishedSaving callback was null");
  }
  ScreenshotFinishedSaving.Raise();
}

Routine RecordManager::SaveExisting(std::string path, bool isReported, std::string name) {
  Logger::Info("Save existing file to gallery " + path);
  if (Tell(co_await KeepCopyOfPicture(path, name)) && isReported) ImageFinishedSaving.Raise();
}

// --- Recording

void RecordManager::TakePhotoToggle(bool value) {
  // Either value chooses photos; the value only decides whether the mark is seen. TakeVideoToggle
  // does the same for recordings, so the last toggle called sets the mode.
  modeRecord = false;
  if (!captureMark) return;
  Show(captureMark, value);
  if (value) captureMark->icon = Icon::Camera;
  Show(timerMark, false);
}

void RecordManager::TakeVideoToggle(bool value) {
  if (recording) LeaveRecording();
  modeRecord = true;
  Show(captureMark, value);
  Show(timerMark, value);
  if (!value) Show(timerRecordingMark, false);
  if (value && captureMark) captureMark->icon = Icon::Record;
}

void RecordManager::InstantCapture(Toggle& toggle) {
  bool isOn = toggle.IsOn();
  // The search minds upper and lower case, and a name without that word means a recording:
  // "PhotoToggle" takes a photo, "VideoToggle" records.
  modeRecord = toggle.Owner().Name().find("Photo") == std::string::npos;
  if (modeRecord) {
    // With the flag cleared here, the Capture below begins a new recording instead of ending the
    // running one.
    if (isOn && recording) LeaveRecording();
    Show(timerMark, isOn);
  } else if (isOn) {
    Show(captureMark, false);
  }
  Capture();
}

// The user has gone on to something else: nobody hears of it.
void RecordManager::LeaveRecording() {
  recording = false;
  Show(captureMark, false);
  Show(timerRecordingMark, false);
  Show(watermark, false);
  if (Timer) Timer->text = "00:00";
}

void RecordManager::recordVideo() {
  // Flipped before the events are raised, so listeners that ask already see the new state.
  recording = !recording;
  if (recording) {
    Raise(UIEvents::ScreenRecordStartEvent());
    timeCount = 0;
  } else {
    Raise(UIEvents::ScreenRecordFinishEvent());
    // OnUpdate no longer writes the text once the flag is off, so the last time would stay.
    if (Timer) Timer->text = "00:00";
  }
  Show(watermark, recording);
  ShowRecordMarks(recording);
}

void RecordManager::ShowRecordMarks(bool isRecording) {
  Show(timerRecordingMark, isRecording);
  // The marks below belong to the shutter and change only while its mark is seen; the timer's mark
  // above follows in any case.
  if (!captureMark || !captureMark->Owner().IsActive()) return;
  captureMark->icon = isRecording ? Icon::Stop : Icon::Record;
  Show(startRecordMark, !isRecording);
  Show(stopRecordMark, isRecording);
}

void RecordManager::shareVideoAndroid() {
  // No separator is put in between, so saveDataPath has to end with one.
  std::string path = Backend::Instance().saveDataPath + "tempVideo.mp4";
  if (Files::Exists(path)) Share(path);
}

void RecordManager::OnFirstFrame() {
  // Without a toggle the microphone counts as on; with one it starts off and follows the toggle's
  // changes.
  recordMicrophone = !toggleMic;
  if (toggleMic) toggleMic->ValueChanged.Subscribe(*this, [this](bool isOn) { SetActiveMicrophone(isOn); });
}

void RecordManager::OnUpdate() {
  if (!recording) return;
  timeCount += GetApp().Time().Delta();
  char text[16];
  int seconds = int(timeCount);
  // Fractions are cut off and hours are dropped: 75.9 seconds show as 01:15, and 3600 as 00:00
  // again.
  std::snprintf(text, sizeof text, "%02d:%02d", seconds / 60 % 60, seconds % 60);
  if (Timer) Timer->text = text;
}

void RecordManager::DescribeOperations(OperationTable& table) {
  table.Add("CaptureAndShare", &RecordManager::CaptureAndShare);
  table.Add("TakePhotoToggle", &RecordManager::TakePhotoToggle);
  table.Add("TakeVideoToggle", &RecordManager::TakeVideoToggle);
  table.Add("SetActiveMicrophone", &RecordManager::SetActiveMicrophone);
  table.Add("UIState", &RecordManager::UIState);
  table.Add("recordVideo", &RecordManager::recordVideo);
  table.Add("shareVideoAndroid", &RecordManager::shareVideoAndroid);
}

}  // namespace Mokura::Viewer
