#pragma once
#include <array>
#include <string>
#include <vector>

#include "engine/images/Picture.h"

namespace Engine {

// A QR code that was found in a picture.
struct SeenCode {
  std::string text;
  std::array<Vec2, 4> corners;  // pixels, within one; from the code's top left clockwise
};

// All that can be read, also turned, inverted or seen from the side. Any thread.
std::vector<SeenCode> ReadQRCodes(const Picture& picture);

// One pixel for each module, without the quiet zone: leave at least two more around it, and draw it with
// TextureFilter::Nearest. Fails for texts that are empty or too long.
Result<Picture> MakeQRCode(const std::string& text);

}  // namespace Engine
