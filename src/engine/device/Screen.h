#pragma once
#include "engine/events/Signal.h"
#include "engine/math/Geometry.h"

namespace Engine {

class App;

enum class ScreenOrientation { Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight };

// The picture that the app draws into, in pixels; origin at the bottom left. An app service: the host that owns
// the window keeps it up to date, tests set it.
class Screen {
 public:
  explicit Screen(App&) {}

  int Width() const { return width_; }
  int Height() const { return height_; }
  Vec2 Size() const { return {float(width_), float(height_)}; }
  float Dpi() const { return dpi_; }
  Rect SafeArea() const { return safeArea_; }  // free of notches and system bars
  bool IsPortrait() const { return height_ > width_; }
  ScreenOrientation Orientation() const {
    return IsPortrait() ? ScreenOrientation::Portrait : ScreenOrientation::LandscapeLeft;
  }

  // An empty safe area means the whole screen.
  void Set(int width, int height, float dpi, Rect safeArea = {}) {
    if (safeArea.width <= 0) safeArea = {0, 0, float(width), float(height)};
    if (width == width_ && height == height_ && dpi == dpi_ && safeArea == safeArea_) return;
    width_ = width;
    height_ = height;
    dpi_ = dpi;
    safeArea_ = safeArea;
    Changed.Raise();
  }
  Signal<> Changed;

 private:
  int width_ = 1280, height_ = 800;
  float dpi_ = 96;
  Rect safeArea_{0, 0, 1280, 800};
};

}  // namespace Engine
