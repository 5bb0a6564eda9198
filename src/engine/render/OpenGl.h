#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/render/DrawingDevice.h"

namespace Engine {

// Draws with OpenGL 3.3 core or OpenGL ES 3.0, in a context that the host owns. Everything goes into pictures
// of its own; the host shows the screen's one by Present.
class OpenGlDevice : public DrawingDevice {
 public:
  // The context must be current. `makeCurrent` is called whenever drawing begins outside Present.
  static std::unique_ptr<OpenGlDevice> Create(std::string shaderFolder, std::function<void()> makeCurrent);

  // Copies the finished screen into the framebuffer, over its full size, opaque.
  virtual void Present(unsigned framebuffer, int width, int height) = 0;
  // Whether Present has something to show that it didn't before.
  virtual bool IsScreenNew() const = 0;
};

}  // namespace Engine
