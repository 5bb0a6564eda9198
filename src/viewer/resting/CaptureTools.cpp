/*
 * Two ways to take the screen: one draws a camera's view at a chosen size and saves it as PNG, the
 * other reads the finished frame with some objects hidden.
 */
#include "viewer/resting/CaptureTools.h"

#include "core/utilities/HideObjects.h"
#include "core/utilities/Photographer.h"
#include "engine/base/LocalTime.h"
#include "engine/base/Logger.h"
#include "engine/input/Input.h"
#include "engine/storage/Files.h"
#include "engine/storage/Storage.h"
#include "engine/tasks/Background.h"

namespace Mokura::Viewer {

std::string ScreenCapturePNG::ScreenShotName(int width, int height) const {
  return GetApp().Service<Storage>().Root() + "/screenshots/screen_" + std::to_string(width) + "x" +
         std::to_string(height) + "_" + LocalTimeText("%Y-%m-%d_%H-%M-%S") + ".png";
}

void ScreenCapturePNG::OnLateUpdate() {
  auto& input = GetApp().Service<Input>();
  bool isKeyPressed = input.WasKeyPressed("k") && !input.AreKeysTaken();
  // The request is cleared as it is read, so one call gives one picture. The key doesn't count
  // while keys are taken.
  if (!std::exchange(takeHiResShot_, false) && !isKeyPressed) return;
  Picture picture = GetApp().Service<Photographer>().Draw(*GetComponent<Camera>(), resWidth, resHeight);
  // The task owns the picture and the path, so the slow encoding and writing needs nothing from
  // this component.
  auto write = [picture = std::move(picture),
                path = ScreenShotName(resWidth, resHeight)]() -> Result<std::string> {
    Result<void> written = Files::Write(path, EncodePng(picture));
    return written ? Result(path) : written.AsFailure();
  };
  RunInBackground(*this, write, [](const Result<std::string>& path) {
    path ? Logger::Info("Took screenshot to: " + *path) : Logger::Error(path.Error());
  });
}

void ScreenCaptureController::OnFirstFrame() {
  captureButton->Clicked.Subscribe(*this, [this] { ScreenCapture(); });
}

Routine ScreenCaptureController::IEScreenCapture() {
  auto& photographer = GetApp().Service<Photographer>();
  // Held to the end of the routine, so captures take turns. The locals go in reverse order: the
  // objects' hiding ends before the turn does.
  Subscription turn = co_await photographer.Turn();
  Subscription hidden = HideObjects(objectsToHide);
  // The frame has to be drawn without the hidden objects before it is read.
  co_await EndOfFrame();
  photographer.ReadScreen();
}

}  // namespace Mokura::Viewer
