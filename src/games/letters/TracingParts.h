#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/render/LineRenderer.h"
#include "engine/scene/Component.h"

namespace Mokura::Games {

// A numbered place that the finger has to pass.
class TracingPoint final : public Component {
 public:
  int index = 0;              // from 1 on
  bool single_touch = false;  // a dot, made by one touch
};

// One stroke of the letter that it lies on.
class TracingPart final : public Component {
 public:
  std::vector<int> order;  // of its checkpoints
  bool succeded = false;
  int priority = 1;  // 1: may be drawn at any time
};

// A line that the finger draws.
class LineRendererAttributes final : public Component {
 public:
  Wired<LineRenderer> line{"line"};
  MaterialPtr material;  // of the line and its round ends
  std::vector<Color> colors;

  void Add(Vec3 point) { line->points.push_back(point); }
  void SetRandomColor();
};

}  // namespace Mokura::Games
