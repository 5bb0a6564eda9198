#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Toggle.h"

namespace Mokura {

// Lets a toggle grow a box to show more in it, or shrink it to hide some.
class ToggleExpand final : public UIComponent {
 public:
  enum class ExpandType { Width, Height };
  enum class ToggleType { Expand, Hide };

  Wired<UIRect> rectTransform{"rectTransform"};  // the box
  Wired<Toggle> toggle{"toggle"};
  std::vector<Ref<UIRect>> objectsToEnable;  // what appears or goes; the box changes by their size
  ExpandType expandType = ExpandType::Height;
  ToggleType toggleType = ToggleType::Expand;

  void OnToggleValueChanged(bool value);

  void OnFirstFrame() override;

 private:
  void Initialization();
  void ActivateObjects(bool value);

  Vec2 initialSize_{0}, targetSize_{0};
  PerLife<Tween> resize_;
};

}  // namespace Mokura
