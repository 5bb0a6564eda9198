/*
 * Derives the orientation from the picture's shape and the allowed list, and tells listeners when
 * size, density or safe area change.
 */
#include "engine/device/Screen.h"

namespace Engine {

bool Screen::Allows(ScreenOrientation orientation) const {
  return allowed_.empty() || std::find(allowed_.begin(), allowed_.end(), orientation) != allowed_.end();
}

// The shape can't tell a picture from its upside-down twin, so the twin is reported only if it
// alone is allowed.
ScreenOrientation Screen::Orientation() const {
  auto usual = IsPortrait() ? ScreenOrientation::Portrait : ScreenOrientation::LandscapeLeft;
  auto other = IsPortrait() ? ScreenOrientation::PortraitUpsideDown : ScreenOrientation::LandscapeRight;
  return !Allows(usual) && Allows(other) ? other : usual;
}

void Screen::AllowOrientations(std::vector<ScreenOrientation> allowed) {
  allowed_ = std::move(allowed);
  // If neither orientation of this shape is allowed, one of the other shape is, so swapping the
  // sides is enough: 1280 by 800 becomes 800 by 1280.
  if (Allows(Orientation())) return;
  if (Resize) {
    Resize(height_, width_);
  } else {
    Set(height_, width_, dpi_);
  }
}

void Screen::Set(int width, int height, float dpi, Rect safeArea) {
  if (safeArea.width <= 0) safeArea = {0, 0, float(width), float(height)};
  if (width == width_ && height == height_ && dpi == dpi_ && safeArea == safeArea_) return;
  width_ = width;
  height_ = height;
  dpi_ = dpi;
  safeArea_ = safeArea;
  Changed.Raise();
}

}  // namespace Engine
