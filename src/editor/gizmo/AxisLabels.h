#pragma once
#include <limits>
#include <vector>

#include "core/Engine.h"
#include "engine/render/LineRenderer.h"
#include "engine/text/TextRenderer.h"

namespace Mokura::Editor {

// The numbers along one axis. They always read from the camera.
class AxisLabels {
 public:
  // Copies of the template, in the colour of their axis. They stand beside it, as the camera sees it.
  void Create(int count, const TextRenderer& numberTemplate, const LineRenderer& line, bool isUpright);
  size_t Count() const { return labels_.size(); }
  void Show(size_t index, int number, Vec3 position, Vec3 cameraPosition);
  std::string Text(size_t index) const;  // empty while it is hidden

 private:
  struct Label {
    Ref<TextRenderer> text;
    int number = std::numeric_limits<int>::min();
  };
  std::vector<Label> labels_;
  Vec3 offset_{0};  // from the axis, in sizes of the letters
};

}  // namespace Mokura::Editor
