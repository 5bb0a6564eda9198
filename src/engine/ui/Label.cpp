/*
 * Measures, places and draws a text through TextLayout::Of, which gets no box for the size in one
 * piece, a width for the wrapped height and the frame's size for what is drawn.
 */
#include "engine/ui/Label.h"

#include <cmath>

#include "engine/ui/UIPainter.h"

namespace Engine {

Graphic::Change Label::TakeOwnChange() {
  bool isOther = TakeEdits();
  return {isOther, isOther};
}

Vec2 Label::PreferredSize(const std::string& shown) const { return TextLayout::Of(shown, *this)->Size(); }

// Rounded up: a text that is given exactly what it measures must not wrap for a hair.
SizeWish Label::WidthWish() const {
  float width = std::ceil(PreferredSize().x);
  bool canShrink = wraps || overflow != TextOverflow::Visible;
  return {canShrink ? 0 : width, width, 0};
}

SizeWish Label::HeightWish(float width) const {
  // An unwrapped text passes a width of 0, so a wrapped one goes no lower than 1 to stay apart
  // from it.
  float height = std::ceil(TextLayout::Of(text, *this, {wraps ? std::max(width, 1.0f) : 0, 0})->Size().y);
  return {height, height, 0};
}

TextLayoutPtr Label::Layout() const { return TextLayout::Of(text, *this, Frame().Size()); }

Vec2 Label::TopLeft(const TextLayout& layout) const {
  Rect area = Frame().Area();
  // Negative when the text is higher than its rectangle: 40 in 20 with Middle gives top = -10, so
  // it sticks out equally above and below.
  float free = area.height - layout.Size().y;
  float top = verticalAlignment == VerticalAlignment::Top      ? 0
              : verticalAlignment == VerticalAlignment::Middle ? free / 2
                                                               : free;
  return {area.x, area.y + area.height - top};
}

void Label::Draw(UIPainter& painter, Rect) const {
  if (text.empty()) return;
  auto layout = Layout();
  painter.Text(*layout, TopLeft(*layout), color);
}

}  // namespace Engine
