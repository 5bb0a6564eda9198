#pragma once
#include "core/Engine.h"
#include "engine/ui/ScrollView.h"

namespace Mokura::Editor {

// Veils the ends of a list behind which there is more.
class ScrollEdges final : public UIComponent {
 public:
  Ref<SceneObject> before, after;  // above and below, or at the left and at the right

  void OnComponentCreated() override;
  void Show();
};

// On one that scrolls in one direction; in the colour of what it lies on.
ScrollEdges& AddScrollEdges(ScrollView& view, Color color);

}  // namespace Mokura::Editor
