#pragma once
#include "core/Engine.h"
#include "engine/ui/ScrollView.h"

namespace Mokura {

// On a scroll view inside a layout: as high as its content, where there is room for that.
class GrowingScroll final : public UIComponent {
 public:
  void OnComponentCreated() override {
    Ref<UIRect> content = GetComponent<ScrollView>()->content;
    content->Resized.Subscribe(*this, [this, content] { Frame().Prefer({-1, content->Size().y}); });
  }
  void OnComponentEnabled() override { GetComponent<ScrollView>()->content->SetAnchoredPosition({0, 0}); }
};

}  // namespace Mokura
