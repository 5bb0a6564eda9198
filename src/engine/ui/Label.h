#pragma once
#include "engine/text/TextLayout.h"
#include "engine/ui/Graphic.h"

namespace Engine {

enum class VerticalAlignment { Top, Middle, Bottom };

struct LabelSettings : TextStyle {  // font, size, alignment, overflow, wraps, isRich
  std::string text;
  VerticalAlignment verticalAlignment = VerticalAlignment::Middle;
  bool operator==(const LabelSettings&) const = default;
};

// A text: label.text = "Hello"; label.size = 20; ...
class Label final : public Graphic, public Watched<LabelSettings> {
 public:
  Label() { catchesTouches = false; }

  // The size of the text in one piece, before any layout; also for a text that isn't shown.
  Vec2 PreferredSize() const { return PreferredSize(text); }
  Vec2 PreferredSize(const std::string& text) const;

  // As it stands in its rectangle now, and where its top left corner lies there; for carets and links.
  TextLayoutPtr Layout() const;
  Vec2 TopLeft(const TextLayout& layout) const;

  SizeWish WidthWish() const override;
  SizeWish HeightWish(float width) const override;
  void Draw(UIPainter& painter, Rect area) const override;

 protected:
  Change TakeOwnChange() override;
};

}  // namespace Engine
