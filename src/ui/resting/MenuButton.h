#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"

namespace Mokura {

// A tab of a navigation bar that widens to show its label while it is chosen.
class MenuButton final : public UIComponent {
 public:
  struct MenuItem {
    std::string Label;
    SpritePtr ImageIcon;
    Vec2 ImageScale{1, 1};
    CallbackList Events;  // when it is chosen
  };

  Wired<Image> icon{"icon"};
  Wired<Label> label{"label"};
  Color ActiveColor = Color::White, InactiveColor = Color::White;

  void SetMenuItem(const MenuItem& menuItem);
  void SetDefaultMenu() { GetComponent<Toggle>()->SetIsOn(true); }
  void SetToggleGroup(ToggleGroup* toggleGroup) { GetComponent<Toggle>()->SetGroup(toggleGroup); }
  void SetColor(Color activeColor, Color inactiveColor);

  void Open();
  void Close();

  void OnComponentCreated() override;
  void OnCheckWiring(WiringCheck& check) const override;

 private:
  void MoveTo(Vec2 size, float seconds, Color iconColor);

  MenuItem menuItem_;
  Vec2 buttonInitialSize_{0};
  PerLife<Tween> resize_, paint_;
};

}  // namespace Mokura
