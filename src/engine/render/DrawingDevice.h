#pragma once
#include <memory>
#include <vector>

#include "engine/images/Picture.h"
#include "engine/render/View.h"

namespace Engine {

// What turns views into pixels. The engine has one, MakeOpenGlDevice; whoever tests the drawing logic gives
// another.
class DrawingDevice {
 public:
  virtual ~DrawingDevice() = default;

  virtual void Draw(const View& view) = 0;
  // Lists that lie on the screen, over what the cameras drew.
  virtual void DrawOnScreen(const std::vector<const OverlayList*>& lists, int width, int height) = 0;
  virtual Picture Read(Texture* target, int x, int y, int width, int height) = 0;  // null: the screen

  // Samples for each pixel that smooth the edges: 1 (none), 2, 4 or 8, as far as the device can.
  virtual void SetSamples(int samples) = 0;
};

}  // namespace Engine
