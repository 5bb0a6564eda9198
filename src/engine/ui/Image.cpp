/*
 * Draws an element's picture as textured boxes, and gives the layout an image's natural size.
 * Image::DrawPicture chooses the way: a symbol, nine slices, tiles, or a single shape that may be
 * filled in part; RoundedRect calls it between its shadow and its outline. Changes are found by
 * comparing with what the last TakeOwnChange saw, so each call uses them up.
 */
#include "engine/ui/Image.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Theme.h"
#include "engine/ui/UIPainter.h"

namespace Engine {

// In shares of the texture: x 64 and width 128 on a texture 256 wide give 0.25 and 0.5. An area
// without width stands for the whole texture.
Rect Sprite::Part() const {
  if (!texture || area.width <= 0) return {0, 0, 1, 1};
  Vec2 size(texture->Width(), texture->Height());
  Vec2 min = area.Min() / size, part = area.Size() / size;
  return {min.x, min.y, part.x, part.y};
}

SpritePtr MakeSprite(TexturePtr texture) {
  if (!texture) return nullptr;
  return std::make_shared<Sprite>(Sprite{std::move(texture), {}, {}});
}

Graphic::Change Image::TakeOwnChange() {
  bool look = TakeEdits();
  Vec2 size = sprite ? sprite->Size() : Vec2(0);
  // Wishes change only with the sprite's size; `exchange` gives back the old one while it stores
  // the new.
  return {look, std::exchange(seenSize_, size) != size};
}

SizeWish Image::WidthWish() const { return {0, sprite ? sprite->Size().x : 0, 0}; }

SizeWish Image::HeightWish(float width) const {
  if (!sprite) return {};
  Vec2 size = sprite->Size();
  // A 100 by 50 sprite at width 300 wishes for a height of 150.
  return {0, preserveAspect && size.x > 0 ? size.y * width / size.x : size.y, 0};
}

// The largest area of the sprite's proportions, in the middle.
Rect Image::Fitted(Rect area) const {
  Vec2 size = sprite ? sprite->Size() : Vec2(0);
  if (!preserveAspect || size.x <= 0 || size.y <= 0) return area;
  // For 200 by 100 in a square of 100 the factor is 0.5, which leaves 25 free above and below.
  size *= std::min(area.width / size.x, area.height / size.y);
  Vec2 min = area.Center() - size * 0.5f;
  return {min.x, min.y, size.x, size.y};
}

void Image::Draw(UIPainter& painter, Rect area) const { DrawPicture(painter, area, 0, 0); }

// Slices and tiles return before Fitted and so cover the whole area, without radius or border.
// Without a sprite those types end as a plain box.
void Image::DrawPicture(UIPainter& painter, Rect area, float radius, float border) const {
  if (icon != Icon::None) return painter.Symbol(icon, area, color);
  if (sprite && type == ImageType::Sliced) return DrawSliced(painter, area);
  if (sprite && type == ImageType::Tiled) return DrawTiled(painter, area);
  area = Fitted(area);
  UIPainter::Surface surface{color, radius, border, sprite ? sprite->texture : nullptr};
  if (sprite) surface.part = sprite->Part();
  if (type != ImageType::Filled || fillAmount >= 1) return painter.Box(area, surface);

  float amount = std::max(fillAmount, 0.0f);
  if (fillMethod == FillMethod::Radial) return painter.Sector(area, amount, !isFillReversed, surface);
  bool isHorizontal = fillMethod == FillMethod::Horizontal;
  // Area and texture part are cut alike, so the picture is uncovered, not squeezed. A quarter of 0
  // to 100, reversed, runs from 75 to 100.
  for (Rect* rect : {&area, &surface.part}) {
    float& start = isHorizontal ? rect->x : rect->y;
    float& length = isHorizontal ? rect->width : rect->height;
    if (isFillReversed) start += length * (1 - amount);
    length *= amount;
  }
  painter.Box(area, surface);
}

void Image::DrawSliced(UIPainter& painter, Rect area) const {
  const Insets& border = sprite->border;
  Vec2 size = sprite->Size();
  Rect part = sprite->Part();
  // A small image makes its borders smaller.
  float shrink = std::min({1.0f, area.width / std::max(border.left + border.right, 1.0f),
                           area.height / std::max(border.top + border.bottom, 1.0f)});
  // Borders of 20 and 20 on a width of 30 shrink to 15 each. The texture shares below stay
  // unshrunk, so corners show whole, only smaller.
  float left = border.left * shrink, right = border.right * shrink;
  float bottom = border.bottom * shrink, top = border.top * shrink;
  const float xs[] = {area.x, area.x + left, area.x + area.width - right, area.x + area.width};
  const float ys[] = {area.y, area.y + bottom, area.y + area.height - top, area.y + area.height};
  const float us[] = {0, border.left / size.x, 1 - border.right / size.x, 1};
  const float vs[] = {0, border.bottom / size.y, 1 - border.top / size.y, 1};
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      Rect cell{xs[column], ys[row], xs[column + 1] - xs[column], ys[row + 1] - ys[row]};
      Vec2 min(us[column], vs[row]), max(us[column + 1], vs[row + 1]);
      Vec2 uv = part.Min() + min * part.Size(), uvSize = (max - min) * part.Size();
      painter.Box(cell,
                  {.color = color, .texture = sprite->texture, .part = {uv.x, uv.y, uvSize.x, uvSize.y}});
    }
  }
}

void Image::DrawTiled(UIPainter& painter, Rect area) const {
  Vec2 size = sprite->Size();
  // Tiny tiles on a large area would never end.
  if (size.x < 1 || size.y < 1 || area.width / size.x * (area.height / size.y) > 10000) return;
  Rect part = sprite->Part();
  for (float y = 0; y < area.height; y += size.y) {
    for (float x = 0; x < area.width; x += size.x) {
      // The last tile is cut, not squeezed: with tiles of 40 on 100 the third gets a share of 0.5.
      Vec2 share = glm::min(Vec2(area.width - x, area.height - y) / size, Vec2(1));
      Rect cell{area.x + x, area.y + y, size.x * share.x, size.y * share.y};
      painter.Box(cell, {.color = color,
                         .texture = sprite->texture,
                         .part = {part.x, part.y, part.width * share.x, part.height * share.y}});
    }
  }
}

Graphic::Change RoundedRect::TakeOwnChange() {
  // Called first in any case, so that Image's own memory moves on too.
  Change change = Image::TakeOwnChange();
  const RoundedRectSettings& now = *this;
  if (now == seen_) return change;
  seen_ = now;
  return {true, change.wishes};
}

void RoundedRect::Draw(UIPainter& painter, Rect area) const {
  if (shadow > 0) {
    Rect below{area.x, area.y - shadow * 0.3f, area.width, area.height};
    painter.Shadow(below, radius, shadow, CurrentTheme().shadow);
  }
  if (ring.a > 0) {
    constexpr float gap = 2, width = 2;
    // Gap and width add 4 on each side; the radius grows as much, so the curves stay parallel.
    Rect around{area.x - gap - width, area.y - gap - width, area.width + 2 * (gap + width),
                area.height + 2 * (gap + width)};
    painter.Box(around, ring, radius + gap + width, width);
  }
  DrawPicture(painter, area, radius, borderWidth);
  // One pixel wide at every scale.
  if (outline.a > 0) painter.Box(area, outline, radius, 1 / painter.PixelsPerUnit());
}

void RawImage::Draw(UIPainter& painter, Rect area) const {
  painter.Box(area, {.color = color, .texture = texture, .part = part});
}

}  // namespace Engine
