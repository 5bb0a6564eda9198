#pragma once
#include <memory>
#include <vector>

#include "engine/images/Picture.h"
#include "engine/render/View.h"

namespace Engine {

enum class EdgeSmoothing {
  None,
  Quick,  // softens the finished picture: for software drawing
  Best,   // several samples for each pixel
};

// What turns views into pixels. The engine has one, OpenGlDevice; whoever tests the drawing logic gives
// another.
class DrawingDevice {
 public:
  virtual ~DrawingDevice() = default;

  // The screen's cameras draw anew from here.
  virtual void BeginScene() {}
  virtual void Draw(const View& view) = 0;
  // Finishes the screen: what the cameras drew last, and over it the lists that lie on the screen.
  virtual void DrawOnScreen(const std::vector<const OverlayList*>& lists, int width, int height) = 0;
  virtual Picture Read(Texture* target, int x, int y, int width, int height) = 0;  // null: the screen

  // Of the screen's scene; pictures drawn into textures always get the best. The device begins with what
  // suits it.
  virtual void SetSmoothing(EdgeSmoothing smoothing) = 0;
};

}  // namespace Engine
