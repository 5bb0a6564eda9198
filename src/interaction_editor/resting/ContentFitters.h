#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/ui/Layout.h"

// Make a list's container exactly as high as its entries, each with the group's spacing behind it.
namespace Mokura::InteractionEditor {

class ManualContentFitter final : public UIComponent {
 public:
  Wired<UIRect> Content{"Content"};
  Ref<VerticalLayout> layoutGroup;

  void UpdateSize();  // from the active ones directly below this object
};

class ArrayContentFitter final : public UIComponent {
 public:
  std::vector<Ref<UIRect>> targetTransform;  // those that can be seen count
  Wired<UIRect> Content{"Content"};
  Ref<VerticalLayout> layoutGroup;

  void UpdateSize();
  void OnUpdate() override { UpdateSize(); }
};

// Takes its size from another element, then lets the list around it follow.
class ContentSizeAware final : public UIComponent {
 public:
  Wired<UIRect> ReferenceContainer{"ReferenceContainer"};
  Wired<ManualContentFitter> manualContentFitter{"manualContentFitter"};
  bool SetWidth = false, SetHeight = true;

  void UpdateSize();
};

}  // namespace Mokura::InteractionEditor
