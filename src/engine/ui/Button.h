#pragma once
#include "engine/ui/Control.h"

namespace Engine {

class Button final : public Control, public ClickHandler {
 public:
  Signal<> Clicked;
  CallbackList OnClick;  // calls wired by a template's builder; copies of the button keep them

  void Click();  // as if pressed; nothing while it isn't interactable

  void HandleClick(PointerEvent&) override { Click(); }
  bool HandleKey(const KeyPress& press) override;
};

}  // namespace Engine
