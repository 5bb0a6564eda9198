/*
 * Measures and places a row of equally large buttons, side by side or stacked. The height wish and
 * the arrangement both ask IsStacked with the width at hand, so they agree on the form as long as
 * that width is the same. The widest and the highest button set the measure for all.
 */
#include "ui/popups/ButtonRowLayout.h"

#include <algorithm>

#include "engine/ui/UILayout.h"

namespace Mokura {

namespace {

std::span<UIRect* const> ButtonsOf(const UIComponent& row) { return UINode::Of(row.Frame()).arranged; }

float Widest(std::span<UIRect* const> buttons) {
  float widest = 0;
  for (const UIRect* button : buttons) widest = std::max(widest, UILayout::WidthWish(*button).preferred);
  return widest;
}

float Highest(std::span<UIRect* const> buttons, float width) {
  float highest = 0;
  for (const UIRect* button : buttons)
    highest = std::max(highest, UILayout::HeightWish(*button, width).preferred);
  return highest;
}

}  // namespace

bool ButtonRowLayout::IsStacked(Children buttons, float width) const {
  // With 300 for two buttons and a spacing of 10, each gets 145, so a caption that wants 150
  // stacks them. A single button has nothing to stack with.
  return buttons.size() > 1 && Widest(buttons) > WidthOfEach(buttons.size(), width);
}

SizeWish ButtonRowLayout::WidthWish() const {
  Children buttons = ButtonsOf(*this);
  float widest = Widest(buttons);
  // Three buttons with a widest wish of 100 want 110 * 3 - 10 = 320. Without buttons the sum would
  // be -10, hence the lower limit of 0.
  return {0, std::max((widest + spacing) * float(buttons.size()) - spacing, 0.0f), 1};
}

SizeWish ButtonRowLayout::HeightWish(float width) const {
  Children buttons = ButtonsOf(*this);
  if (buttons.empty()) return {};
  // Measured at the full row width even when the buttons stand side by side. Arrange does the
  // same, so the height asked for is the height used.
  float height = Highest(buttons, width);
  if (IsStacked(buttons, width)) height = (height + spacing) * float(buttons.size()) - spacing;
  return {height, height, 0};
}

void ButtonRowLayout::Arrange(Children buttons, Vec2 size) const {
  // WidthOfEach divides by the count, so an empty row must not get that far.
  if (buttons.empty()) return;
  bool isStacked = IsStacked(buttons, size.x);
  Vec2 each(isStacked ? size.x : WidthOfEach(buttons.size(), size.x), Highest(buttons, size.x));
  for (size_t i = 0; i < buttons.size(); ++i) {
    // Only one axis advances. Buttons of 145 by 40 side by side start 155 apart; stacked ones of
    // the same height start 50 apart.
    Vec2 step = (each + spacing) * (isStacked ? Vec2(0, 1) : Vec2(1, 0));
    UILayout::Put(*buttons[i], step * float(i), each);
  }
}

}  // namespace Mokura
