#pragma once
#include <algorithm>
#include <functional>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/math/Geometry.h"

namespace Engine {

class App;

enum class ScreenOrientation { Portrait, PortraitUpsideDown, LandscapeLeft, LandscapeRight };

// The picture that the app draws into, in pixels; origin at the bottom left. An app service: the host that
// owns the window keeps it up to date, tests set it.
class Screen {
 public:
  explicit Screen(App&) {}

  int Width() const { return width_; }
  int Height() const { return height_; }
  Vec2 Size() const { return {float(width_), float(height_)}; }
  float Dpi() const { return dpi_; }
  // Of an interface that counts so many units to the inch, but never makes one smaller than a point.
  float PixelsPerUnit(float unitsPerInch = 160) const {
    return std::max(dpi_ / unitsPerInch, pixelsPerPoint);
  }
  Rect SafeArea() const { return safeArea_; }  // free of notches and system bars
  bool IsPortrait() const { return height_ > width_; }
  ScreenOrientation Orientation() const;

  // Turns the screen when its present orientation is not among them. None means any.
  void AllowOrientations(std::vector<ScreenOrientation> allowed);

  float pixelsPerPoint = 1;  // what a pixel of a usual screen measures on this one
  float refreshRate = 60;    // of the display, in frames per second
  int frameRateLimit = 0;    // 0: as fast as the display
  bool verticalSync = true;

  // An empty safe area means the whole screen.
  void Set(int width, int height, float dpi, Rect safeArea = {});
  Signal<> Changed;
  // How the host turns its window; it calls `Set` when that is done.
  std::function<void(int width, int height)> Resize;

 private:
  bool Allows(ScreenOrientation orientation) const;

  int width_ = 1280, height_ = 800;
  float dpi_ = 96;
  Rect safeArea_{0, 0, 1280, 800};
  std::vector<ScreenOrientation> allowed_;
};

}  // namespace Engine
