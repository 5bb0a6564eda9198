#pragma once
#include <span>
#include <vector>

#include "core/Engine.h"
#include "engine/ui/Widgets.h"

namespace Mokura::Editor {

// A row of colours, of which one may be chosen.
class ColorChoice final : public Component {
 public:
  Signal<Color> Chosen;  // by the user

  void Show(Color color);  // as the one that is chosen; none when it isn't among them

 private:
  friend ColorChoice& AddColorChoice(Parent parent, std::span<const Color> colors);
  struct Swatch {
    Color color;
    Ref<SceneObject> mark;
  };
  std::vector<Swatch> swatches_;
};

ColorChoice& AddColorChoice(Parent parent, std::span<const Color> colors);

}  // namespace Mokura::Editor
