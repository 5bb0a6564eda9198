#pragma once
#include <functional>
#include <vector>

#include "core/Engine.h"
#include "engine/base/Bytes.h"
#include "engine/math/Geometry.h"
#include "engine/render/Texture.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Viewer {

// Takes pictures of a project for its thumbnail: the square in the middle of the screen.
class CreationShare final : public Component {
 public:
  static Rect PartOfScreen(Vec2 screen);  // that a picture shows

  std::vector<Ref<SceneObject>> disableObjectsWhenCapture;

  const TexturePtr& CapturedTexture() const {
    return capturedTexture_;
  }                                                                 // of the last capture, 570 pixels wide
  const TexturePtr& ShareTexture() const { return shareTexture_; }  // the same in its full size

  // Also writes it to the device, as "Temp/CapturedThumbnail.jpg". `onCaptured` is called in any case.
  void CaptureCreation(std::function<void()> onCaptured, bool hideObject);
  // For the caller alone.
  void CaptureDefaultThumbnail(std::function<void(TexturePtr)> onCaptured, bool hideObject);
  Bytes CaptureThumbnail();  // what the main camera sees, as a small JPEG

  void ToggleCapture(bool isOn);
  static void DescribeOperations(OperationTable& table) {
    table.Add("ToggleCapture", &CreationShare::ToggleCapture);
  }

 private:
  Routine IECapture(std::function<void(Picture)> onTaken, bool hideObject);

  TexturePtr capturedTexture_, shareTexture_;
};

}  // namespace Mokura::Viewer
