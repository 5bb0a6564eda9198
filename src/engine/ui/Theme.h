#pragma once
#include <string>

#include "engine/math/Color.h"
#include "engine/ui/UIRect.h"

namespace Engine {

// How the interface looks: what the calls of Widgets.h make takes its colours, sizes and fonts from here.
struct Theme {
  Color accent{0.06f, 0.47f, 0.92f};
  Color onAccent = Color::White;
  Color danger{0.84f, 0.2f, 0.24f};
  Color focus{0.06f, 0.47f, 0.92f, 0.45f};

  Color background{0.945f, 0.953f, 0.968f};  // behind panels
  Color panel = Color::White;
  Color field{0.945f, 0.953f, 0.968f};  // inputs, quiet buttons, tracks
  Color line{0.87f, 0.89f, 0.92f};
  Color text{0.11f, 0.14f, 0.2f};
  Color quietText{0.42f, 0.46f, 0.54f};
  Color shadow{0.08f, 0.12f, 0.24f, 0.16f};
  Color veil{0.06f, 0.08f, 0.14f, 0.4f};  // over what waits behind a popup

  std::string font;  // empty: the default one
  std::string boldFont = "Nunito Sans SemiBold";
  float textSize = 16, smallTextSize = 13, titleSize = 21;

  float controlHeight = 44;  // large enough for a finger
  float radius = 10;         // of controls
  float panelRadius = 18;
  float shadowBlur = 18;
  float spacing = 12;
  Insets padding{20, 20};
  float iconSize = 22;
};

Theme& CurrentTheme();

}  // namespace Engine
