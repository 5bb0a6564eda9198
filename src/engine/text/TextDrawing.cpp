// The part of TextLayout that fills overlay lists.
#include <algorithm>
#include <cmath>

#include "engine/text/GlyphAtlas.h"
#include "engine/text/TextContent.h"

namespace Engine {
namespace {

constexpr float MaxGlyphPixels = 320;  // larger ones are drawn enlarged
constexpr size_t ManyRuns = 100;       // below it, drawing all is quicker than looking what is in sight

// Cuts a picture and its place on the texture to `room`. False when nothing is left.
bool CutTo(const Rect& room, Rect& area, Rect& uv) {
  // Both are in the text's space, before the matrix, so the cut also fits turned texts.
  Vec2 min = glm::max(area.Min(), room.Min()), max = glm::min(area.Max(), room.Max());
  if (min.x >= max.x || min.y >= max.y) return false;
  // Cutting 5 from the left of an area 10 wide, with 0.2 of the texture, moves the uv by 0.1 and
  // leaves 0.1. Areas without width or height have returned above, so nothing is divided by zero.
  Vec2 scale = uv.Size() / area.Size();
  Vec2 uvMin = uv.Min() + (min - area.Min()) * scale, uvSize = (max - min) * scale;
  uv = {uvMin.x, uvMin.y, uvSize.x, uvSize.y};
  area = {min.x, min.y, max.x - min.x, max.y - min.y};
  return true;
}

// Widens the run by the largest font size, as glyphs may reach beyond their advance and baseline.
// The box around the four moved corners holds for turned texts too; it may be too large, which
// costs only some needless quads.
bool IsInSight(const GlyphRun& run, float reach, const TextPlacement& placement) {
  Vec3 low(1e30f), high(-1e30f);
  for (float x : {run.left - reach, run.right + reach}) {
    for (float y : {run.baseline - reach, run.baseline + reach}) {
      Vec3 corner = TransformPoint(placement.toList, {x, y, 0});
      low = glm::min(low, corner);
      high = glm::max(high, corner);
    }
  }
  return placement.sight->Overlaps({low.x, low.y, high.x - low.x, high.y - low.y});
}

// Made for one text and one list, both of which it refers to. The constructor settles the scale of
// the glyph pictures; Add then turns runs into quads.
class Drawing {
 public:
  Drawing(OverlayList& list, const TextPlacement& placement, float textSize, std::optional<Rect> room)
      : list_(list),
        placement_(placement),
        room_(room),
        atlas_(list.isOnScreen ? GlyphAtlas::ForScreen() : GlyphAtlas::ForWorld()) {
    atlas_.Trim();
    const Matrix4& matrix = placement.toList;
    float stretch = glm::length(Vec3(matrix[1]));
    // Text that is merely moved can have its glyphs set on whole pixels; turned or stretched text
    // can't.
    isOnPixels_ = list.isOnScreen && matrix[0] == Vec4(1, 0, 0, 0) && matrix[1] == Vec4(0, 1, 0, 0);
    scale_ = placement.pixelsPerUnit;
    // While a text grows or shrinks, a few sizes of its glyphs have to do.
    if (!isOnPixels_ && stretch > 0) scale_ *= std::exp2(std::ceil(std::log2(stretch) * 2 - 0.01f) / 2);
    // Positions are later divided by the scale, so it must be finite and above zero.
    if (!(scale_ > 0) || !std::isfinite(scale_)) scale_ = 1;
    if (float pixels = textSize * scale_; pixels > MaxGlyphPixels) {
      // Size 100 at scale 4 would need 400 pixels; the scale becomes 3.2. The pictures then no
      // longer match the screen's pixels, so rounding to them is turned off.
      scale_ *= MaxGlyphPixels / pixels;
      isOnPixels_ = false;
    }
  }

  void Add(const GlyphRun& run, float textSize) {
    Color color = placement_.color;
    // A coloured span keeps its own colour but fades with the whole text: alpha 0.5 in both gives
    // 0.25.
    if (run.span && run.span->color) {
      color = run.span->color->WithAlpha(run.span->color->a * placement_.color.a);
    }
    if (run.span && !run.span->sprite.empty()) return AddSprite(run, textSize);
    if (!run.font) return;
    auto& font = atlas_.FontAt(run.font, scale_);
    // Glyphs with colours of their own are multiplied by white, so that only the transparency acts
    // on them.
    uint32_t packed = OverlayVertex::Pack(font.hasColors ? Color::White.WithAlpha(color.a) : color);
    for (const PlacedGlyph& placed : run.glyphs) {
      Vec2 pixel = ToPixels(placed.position);
      int quarter = 0;
      if (isOnPixels_) {
        // Rounds x to quarters of a pixel and splits off the whole part: 10.3 gives pixel 10 and
        // quarter 1, 10.9 gives pixel 11 and quarter 0.
        float quarters = std::floor(pixel.x * 4 + 0.5f);
        pixel = {std::floor(quarters / 4), std::round(pixel.y)};
        quarter = int(quarters - pixel.x * 4);
      }
      AddQuad(atlas_.Glyph(font, placed.glyph, quarter), pixel, packed);
    }
    if (run.span && (run.span->isUnderlined || run.span->isStruck)) AddLines(run, packed);
  }

 private:
  // Pixels on the screen where the text stands on whole ones, else those of the glyphs' pictures.
  Vec2 Origin() const { return isOnPixels_ ? Vec2(placement_.toList[3]) : Vec2(0); }
  // The origin is added so that rounding meets pixels of the screen rather than of the text;
  // AddQuad takes it off again.
  Vec2 ToPixels(Vec2 point) const { return (point + Origin()) * scale_; }

  void AddSprite(const GlyphRun& run, float textSize) {
    auto picture = TextSprites::Find(run.span->sprite);
    if (!picture || run.glyphs.empty()) return;
    Color tint = run.span->color.value_or(Color::White);
    float size = run.span->size.value_or(textSize);
    // At size 20 the picture starts 4 below the baseline and is 22 high. SpriteShape reserves the
    // same space in the layout.
    Vec2 corner = ToPixels(run.glyphs[0].position - Vec2(0, size * SpriteDescent));
    if (isOnPixels_) corner = glm::round(corner);
    auto& sprite = atlas_.Sprite(picture, int(std::round(size * SpriteHeight * scale_)));
    AddQuad(sprite, corner, OverlayVertex::Pack(tint.WithAlpha(tint.a * placement_.color.a)));
  }

  void AddLines(const GlyphRun& run, uint32_t color) {
    PangoFontMetrics* metrics = pango_font_get_metrics(run.font, nullptr);
    auto add = [&](int position, int thickness) {
      // When the white picture lies on the texture of the last batch, the line joins that batch
      // instead of opening another.
      AtlasPicture line = atlas_.White(list_.batches.empty() ? nullptr : list_.batches.back().texture);
      Vec2 start = ToPixels({run.left, run.baseline + FromPango(position)});
      // At least one pixel, or thin lines would vanish in small text.
      float height = std::max(1.0f, std::round(FromPango(thickness) * scale_));
      if (isOnPixels_) start = glm::round(start);
      // Pango gives the upper edge of the line, so the area hangs down from it.
      line.area = {0, -height, (run.right - run.left) * scale_, height};
      AddQuad(line, start, color);
    };
    if (run.span->isUnderlined) {
      add(pango_font_metrics_get_underline_position(metrics),
          pango_font_metrics_get_underline_thickness(metrics));
    }
    if (run.span->isStruck) {
      add(pango_font_metrics_get_strikethrough_position(metrics),
          pango_font_metrics_get_strikethrough_thickness(metrics));
    }
    pango_font_metrics_unref(metrics);
  }

  void AddQuad(const AtlasPicture& picture, Vec2 pixel, uint32_t color) {
    if (!picture.texture) return;
    Vec2 min = (pixel + picture.area.Min()) / scale_ - Origin(), size = picture.area.Size() / scale_;
    Rect area{min.x, min.y, size.x, size.y}, uv = picture.uv;
    if (room_ && !CutTo(*room_, area, uv)) return;
    // Must come before the indices are added: a new batch takes their present count as its first
    // index.
    OverlayBatch& batch = BatchFor(picture.texture);
    auto first = uint32_t(list_.vertices.size());
    for (auto [x, y] : {std::pair(0, 0), {0, 1}, {1, 1}, {1, 0}}) {
      Vec3 corner(area.x + float(x) * area.width, area.y + float(y) * area.height, 0);
      OverlayVertex vertex;
      vertex.position = TransformPoint(placement_.toList, corner);
      vertex.uv = {uv.x + float(x) * uv.width, uv.y + float(y) * uv.height};
      vertex.color = color;
      list_.vertices.push_back(vertex);
    }
    // Two triangles share the diagonal from corner 0 to corner 2.
    for (uint32_t corner : {0, 1, 2, 0, 2, 3}) list_.indices.push_back(first + corner);
    batch.indexCount += 6;
  }

  // Looks at the last batch alone. Joining an earlier one would break its run of consecutive
  // indices and change the order of drawing.
  OverlayBatch& BatchFor(const TexturePtr& texture) {
    if (!list_.batches.empty()) {
      OverlayBatch& last = list_.batches.back();
      bool hasSameClip =
          last.hasClip == placement_.clip.has_value() && (!last.hasClip || last.clip == *placement_.clip);
      if (last.texture == texture && !last.isGlyphs && hasSameClip) return last;
    }
    OverlayBatch& batch = list_.batches.emplace_back();
    batch.texture = texture;
    batch.hasClip = placement_.clip.has_value();
    batch.clip = placement_.clip.value_or(Rect{});
    batch.firstIndex = uint32_t(list_.indices.size());
    return batch;
  }

  OverlayList& list_;
  const TextPlacement& placement_;
  std::optional<Rect> room_;
  GlyphAtlas& atlas_;
  float scale_;  // from the text's units to pixels of the glyphs' pictures
  bool isOnPixels_;
};

}  // namespace

bool TextLayout::AppendTo(OverlayList& list, const TextPlacement& placement) const {
  std::optional<Rect> room;
  if (content_->style.overflow == TextOverflow::Clip) {
    constexpr float Endless = 1e7f;
    // A side of the box that is not above zero sets no limit. The text hangs down from y = 0, so
    // the room reaches from -height to 0.
    Vec2 size{content_->box.x > 0 ? content_->box.x : Endless,
              content_->box.y > 0 ? content_->box.y : Endless};
    room = Rect{0, -size.y, size.x, size.y};
  }
  // Serves both as the size that limits the glyph scale and as the reach of a run in the test of
  // sight.
  float largest = content_->style.size;
  for (const TextSpan& span : content_->rich.spans) largest = std::max(largest, span.size.value_or(0));
  Drawing drawing(list, placement, largest, room);
  // False as a result means that runs were left out, so the list fits this sight alone.
  bool isSelective = placement.sight && content_->runs.size() > ManyRuns, isComplete = true;
  for (const GlyphRun& run : content_->runs) {
    if (isSelective && !IsInSight(run, largest, placement)) {
      isComplete = false;
    } else {
      drawing.Add(run, content_->style.size);
    }
  }
  return isComplete;
}

}  // namespace Engine
