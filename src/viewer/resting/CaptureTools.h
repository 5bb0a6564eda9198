#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"

namespace Mokura::Viewer {

// On a camera, for developers: the "k" key writes what it sees in high resolution to the folder
// "screenshots".
class ScreenCapturePNG final : public Component {
 public:
  int resWidth = 1920, resHeight = 1080;

  void TakeHiResShot() { takeHiResShot_ = true; }  // in the next frame
  std::string ScreenShotName(int width, int height) const;

  void OnLateUpdate() override;
  static void DescribeOperations(OperationTable& table) {
    table.Add("TakeHiResShot", &ScreenCapturePNG::TakeHiResShot);
  }

 private:
  bool takeHiResShot_ = false;
};

// A button that reads the screen without some objects, and keeps nothing of it.
class ScreenCaptureController final : public Component {
 public:
  Wired<Button> captureButton{"captureButton"};
  std::vector<Ref<SceneObject>> objectsToHide;

  void ScreenCapture() { StartRoutine(IEScreenCapture()); }
  void OnFirstFrame() override;

 private:
  Routine IEScreenCapture();
};

class CaptureHUDController final : public Component {};  // marks the controls for captures

}  // namespace Mokura::Viewer
