#pragma once
#include "engine/images/Picture.h"

namespace Engine {

class App;

enum class CursorShape { Default, Hand, Text, Horizontal, Vertical, Cross, Hidden };

// The mouse pointer over the app's picture. An app service; a host that has a window shows it.
class Cursor {
 public:
  explicit Cursor(App&) {}
  virtual ~Cursor() = default;

  CursorShape Shape() const { return shape_; }
  const Picture& Image() const { return image_; }  // instead of the shape, unless empty
  Vec2 Hotspot() const { return hotspot_; }

  void Set(CursorShape shape) {
    if (shape == shape_ && image_.IsEmpty()) return;
    shape_ = shape;
    image_ = {};
    Show();
  }
  // The hotspot counts in pixels from the picture's top left corner.
  void Set(Picture image, Vec2 hotspot) {
    image_ = std::move(image);
    hotspot_ = hotspot;
    Show();
  }

 protected:
  virtual void Show() {}

 private:
  CursorShape shape_ = CursorShape::Default;
  Picture image_;
  Vec2 hotspot_{0};
};

}  // namespace Engine
