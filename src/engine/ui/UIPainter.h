#pragma once
#include <array>

#include "engine/render/Overlay.h"
#include "engine/text/TextLayout.h"
#include "engine/ui/Icon.h"

namespace Engine {

// Draws one element into an overlay list, in the element's own units. All colours are multiplied by the
// element's own, with the groups' alpha in it.
class UIPainter {
 public:
  // `pixelsPerUnit` is that of the list.
  UIPainter(OverlayList& list, const Matrix4& toList, float pixelsPerUnit, Color color);

  // What a box is filled with.
  struct Surface {
    Color color = Color::White;
    float radius = 0;
    float border = 0;  // only the frame, that wide
    TexturePtr texture = nullptr;
    Rect part{0, 0, 1, 1};  // of the texture
  };
  void Box(Rect area, const Surface& surface);
  void Box(Rect area, Color color, float radius = 0, float border = 0) {
    Box(area, Surface{color, radius, border});
  }
  // The part of the box that a clock's hand has passed; `share` of a full turn from the top.
  void Sector(Rect area, float share, bool isClockwise, const Surface& surface);
  // Corners in turn, each with its place in the texture.
  void Quad(const std::array<Vec2, 4>& corners, const std::array<Vec2, 4>& uvs, const TexturePtr& texture,
            Color color = Color::White);
  // The soft shadow of a box, `blur` wide to both sides of its outline.
  void Shadow(Rect box, float radius, float blur, Color color);
  void Text(const TextLayout& text, Vec2 topLeft, Color color = Color::White);
  void Symbol(Icon icon, Rect area, Color color = Color::White);

  float PixelsPerUnit() const { return pixelsPerUnit_; }

  // The part of the list's space that can be seen: long texts are drawn only there.
  void SetSight(const std::optional<Rect>& area) { sight_ = area; }
  bool IsComplete() const { return isComplete_; }  // nothing was left out

 private:
  struct Source {
    TexturePtr texture;
    Rect part;
    bool isShape;
  };
  struct Corner {
    Vec2 position, uv, boxPoint{0};
  };
  using Corners = std::array<Corner, 4>;
  struct BoxShape {
    Vec2 halfSize{0};
    float radius = 0, border = 0;
  };
  static Source SourceOf(const Surface& surface);
  static Corner CornerAt(Vec2 position, Rect area, const Source& source);
  static BoxShape ShapeOf(Rect area, const Surface& surface);
  void Add(const Corners& corners, const Source& source, Color color, const BoxShape& shape);
  OverlayBatch& BatchFor(const Source& source);
  Rect OnPixels(Rect area) const;

  OverlayList& list_;
  Matrix4 toList_;
  float pixelsPerUnit_;  // of the list's units
  Color color_;
  Vec2 scale_;  // from the element's units to the list's
  std::optional<Rect> sight_;
  bool isComplete_ = true;
  bool isStraight_;  // neither turned nor tilted: edges can lie on whole pixels
};

}  // namespace Engine
