#pragma once

namespace Engine {

// Where the app draws its picture, between the toolkit's own redraws. Needs its GL context to be current.
class ScreenBuffer {
 public:
  // Makes it the target of drawing, in the given size.
  void Bind(int width, int height);
  // Copies the picture into whatever is the target now, stretched to that size.
  void CopyTo(unsigned framebuffer, int width, int height) const;
  void Release();

 private:
  int width_ = 0, height_ = 0;
  unsigned framebuffer_ = 0, color_ = 0, depth_ = 0;
};

}  // namespace Engine
