/*
 * Widens a button to show its label when its toggle goes on, and narrows it when the toggle goes
 * off. The toggle's signal drives this: on opens the button and then invokes the menu item's
 * events, off just closes it. Both ways end in MoveTo, which replaces the tweens still running.
 * The label is measured on opening, so its text should be set by then.
 */
#include "ui/resting/MenuButton.h"

namespace Mokura {

namespace {

constexpr float gap = 10;

std::string UpperCase(std::string text) {
  // toupper is undefined for negative values, which a plain char may hold, hence the cast.
  for (char& letter : text) letter = char(std::toupper(static_cast<unsigned char>(letter)));
  return text;
}

}  // namespace

void MenuButton::OnComponentCreated() {
  // Close returns to this size, so it is read before any tween changes it.
  buttonInitialSize_ = Frame().SizeDelta();
  GetComponent<Toggle>()->ValueChanged.Subscribe(*this, [this](bool isOn) {
    if (!isOn) return Close();
    Open();
    menuItem_.Events.Invoke();
  });
}

void MenuButton::SetMenuItem(const MenuItem& menuItem) {
  menuItem_ = menuItem;
  icon->sprite = menuItem.ImageIcon;
  icon->Owner().SetLocalScale(Vec3(menuItem.ImageScale, 1));
  label->text = UpperCase(menuItem.Label);
}

void MenuButton::SetColor(Color activeColor, Color inactiveColor) {
  ActiveColor = activeColor;
  InactiveColor = inactiveColor;
  icon->color = GetComponent<Toggle>()->IsOn() ? activeColor : inactiveColor;
}

void MenuButton::Open() {
  float iconWidth = icon->Frame().Size().x, labelWidth = label->PreferredSize().x;
  UIRect& text = label->Frame();
  text.SetWidth(labelWidth);
  // An icon 40 wide and a label 100 wide give x = 80, and below a button 150 wide. With both
  // centred, the label starts at 30, which is 10 beyond the icon's edge.
  text.SetAnchoredPosition({(iconWidth + labelWidth) / 2 + gap, text.AnchoredPosition().y});
  label->Owner().SetActive(true);
  MoveTo({iconWidth + labelWidth + gap, Frame().SizeDelta().y}, 0.25f, ActiveColor);
}

void MenuButton::Close() {
  label->Owner().SetActive(false);
  MoveTo(buttonInitialSize_, 0.1f, InactiveColor);
}

void MenuButton::MoveTo(Vec2 size, float seconds, Color iconColor) {
  resize_->Kill();
  paint_->Kill();
  auto resize = [this](Vec2 value) { Frame().SetSizeDelta(value); };
  auto paint = [this](Color value) { icon->color = value; };
  // Starts from the present size, so turning back midway does not jump. The colour below takes
  // 0.25 s even when Close resizes in 0.1 s.
  resize_ = Tween::Between(*this, Frame().SizeDelta(), size, seconds, resize).SetEase(Ease::OutQuart);
  paint_ = Tween::Between(*this, icon->color, iconColor, 0.25f, paint).SetEase(Ease::OutQuart);
}

void MenuButton::OnCheckWiring(WiringCheck& check) const { check.Need("Toggle", GetComponent<Toggle>()); }

}  // namespace Mokura
