#pragma once
#include <functional>
#include <string>

#include "core/Engine.h"
#include "core/events/BuildModeEvents.h"
#include "engine/base/Bytes.h"
#include "engine/render/Texture.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"

namespace Mokura::Viewer {

// Takes photos of the screen, and keeps what the controls show while something records. There is no recorder
// yet: the recording state has its timer, marks and events, but leaves no file. One in each app scene that
// has photos.
class RecordManager final : public Component {
 public:
  using OnPicture = std::function<void(TexturePtr)>;

  // All of these may be missing.
  Ref<SceneObject> watermark;    // the app's mark, in each picture
  Ref<SceneObject> RecordPanel;  // the controls that take the picture
  Ref<Image> captureMark;        // what the shutter does
  Ref<SceneObject> timerMark, timerRecordingMark, startRecordMark, stopRecordMark;
  Ref<Label> Timer;
  Ref<Toggle> toggleMic;
  Ref<SceneObject> mainControls,
      hiddenControls;     // of who shares a screenshot: with and without the interface
  bool MobileUI = false;  // `mainControls` give way to the interface

  bool UIShow = true;  // the app's interface is there
  bool recordMicrophone = false;
  bool modeRecord = false;  // the shutter begins and ends a recording
  bool recording = false;
  float timeCount = 0;  // seconds since the recording has begun
  TexturePtr LastCapturedImage;

  // --- Photos. Several wait for each other.
  // By the mode: a photo, or the start or end of a recording.
  void Capture(bool showPopup = false, OnPicture onComplete = {});
  void ScreenshootFcn(bool showPopup, OnPicture onComplete);
  void CaptureAndShare();  // keeps the photo as the picture that is shared next
  // Writes that picture and hands over its path; none when that failed, of which the user hears.
  void KeepForSharing(TexturePtr picture, std::function<void(const std::string& path)> onWritten = {});
  Routine ShareScreenshot(Ref<SceneObject> control);  // hides the control meanwhile

  // --- Recording
  void TakePhotoToggle(bool value);
  void TakeVideoToggle(bool value);
  void InstantCapture(Toggle& toggle);  // the mode is in its name
  void recordVideo();                   // begins or ends
  void shareVideoAndroid();
  void SetActiveMicrophone(bool value) { recordMicrophone = value; }
  void UIState(bool isShown) { UIShow = isShown; }
  void ShowRecordingUI() { ShowRecordMarks(true); }
  void ShowStopUI() { ShowRecordMarks(false); }

  // --- Into the user's folder for pictures, over nothing that is there. A failure is shown to the user.
  static Routine Save(Bytes png, std::string fileName, bool isReported);
  // The copy has the file's name unless another one is given.
  static Routine SaveExisting(std::string path, bool isReported, std::string name = "");
  inline static Signal<> ScreenshotFinishedSaving, ImageFinishedSaving;
  static int ScreenShotNumber();  // of the last one saved

  void OnFirstFrame() override;
  void OnUpdate() override;
  static void DescribeOperations(OperationTable& table);

 private:
  Routine SaveAndOpenSharePopup(bool showPopup, OnPicture onComplete);
  Subscription BeginPicture();  // until it ends: controls off, mark on
  void LeaveRecording();
  void ShowRecordMarks(bool isRecording);
};

}  // namespace Mokura::Viewer
