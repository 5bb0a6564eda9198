#pragma once
#include <string>
#include <utility>

#include "core/events/Event.h"
#include "engine/math/Color.h"

// Edits of a 3D text object.
namespace TextEditEvents {

struct SetColorTextEvent : Qvx::Events::Event {
  Engine::Color TargetColor;

  explicit SetColorTextEvent(Engine::Color TargetColor) : TargetColor(TargetColor) {}
};

struct SetDepthTextEvent : Qvx::Events::Event {
  float Depth;

  explicit SetDepthTextEvent(float Depth) : Depth(Depth) {}
};

struct SetRenderTextEvent : Qvx::Events::Event {
  std::string Text;

  explicit SetRenderTextEvent(std::string Text) : Text(std::move(Text)) {}
};

}  // namespace TextEditEvents
