#pragma once
#include <string>
#include <utility>

#include "engine/math/Color.h"

namespace Mokura {

// Edits of a 3D text object.
namespace TextEditEvents {

struct SetColorTextEvent {
  Engine::Color TargetColor;
};

struct SetDepthTextEvent {
  float Depth;
};

struct SetRenderTextEvent {
  std::string Text;
};

}  // namespace TextEditEvents

}  // namespace Mokura
