#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Label.h"

namespace Mokura {

// The name of a text field: inside it while it is empty, small above the text otherwise.
class InputFieldLabel final : public UIComponent {
 public:
  Wired<Engine::Label> Label{"Label"};
  Vec2 offset{0, 10.465f};
  Color NullColor{0.88f, 0.88f, 0.88f}, ValColor{0.69f, 0.69f, 0.69f};

  void CheckInput(const std::string& text);
  void OnFirstFrame() override;

 private:
  Vec2 initialPosition_{0};
  PerLife<Tween> move_, fade_;
};

}  // namespace Mokura
