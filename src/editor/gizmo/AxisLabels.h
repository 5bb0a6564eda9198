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
  // Copies of the template, in the colour of their axis.
  void Create(int count, const TextRenderer& numberTemplate, const LineRenderer& line);
  size_t Count() const { return labels_.size(); }
  void Show(size_t index, int number, Vec3 position, Vec3 cameraPosition);
  std::string Text(size_t index) const;  // empty while it is hidden

 private:
  struct Label {
    Ref<TextRenderer> text;
    int number = std::numeric_limits<int>::min();
  };
  std::vector<Label> labels_;
};

}  // namespace Mokura::Editor
