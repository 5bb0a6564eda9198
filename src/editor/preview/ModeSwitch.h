#pragma once
#include <array>

#include "core/Engine.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Widgets.h"

namespace Mokura::Editor {

// Asks in the middle of the screen for 3D or AR, then shrinks into the upper edge, where the mode can still
// be changed.
class ModeSwitch final : public UIComponent {
 public:
  enum Mode { ThreeD, AR };
  struct Choice {
    Ref<Button> button;
    Ref<RoundedRect> face;
    Ref<Image> icon;
    Ref<Label> label;
  };
  std::array<Choice, 2> choices;
  Wired<RoundedRect> surface{"surface"};
  Color selectedColor = CurrentTheme().accent;

  Signal<bool> OnChosen;  // is it AR?

  void SetAROffered(bool isOffered);
  void Open();  // large, and neither is chosen
  void Close(bool isImmediate);
  void Mark(Mode mode, bool isImmediate);

  void OnFirstFrame() override;

 private:
  void SetForm(float closing);
  void SetMark(size_t mode, float marked);

  float closing_ = 0;  // from large to small
  std::array<float, 2> marked_{0, 0};
  PerLife<Tween> form_;
  std::array<PerLife<Tween>, 2> marks_;
};

ModeSwitch& AddModeSwitch(Parent parent);

}  // namespace Mokura::Editor
