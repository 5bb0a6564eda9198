/*
 * Lays out texts with Pango and keeps the results for the same text, style, box and fonts. A new
 * text is made valid UTF-8, parsed for tags if its style is rich, and given to Pango with its
 * spans as attributes. The constructor then reads Pango's lines and glyphs into lists of its own,
 * where y grows upwards and lines stand by their own alignment. The Pango layout stays alive with
 * them, since runs point to its fonts and carets ask it for positions. The cache is shared without
 * a lock, so layouts must not be requested from two threads at once.
 */
#include "engine/text/TextLayout.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>

#include "engine/base/Logger.h"
#include "engine/text/TextContent.h"

namespace Engine {
namespace {

constexpr float MaxSize = 2000;
constexpr size_t MaxKept = 1000, MaxKeptLetters = 500'000;
constexpr size_t LongWord = 500;  // bytes

using AttributesPtr = std::unique_ptr<PangoAttrList, Releaser<pango_attr_list_unref>>;

// The list takes over the attribute, so nobody else may free it. Offsets are bytes, and the end is
// exclusive.
void Insert(PangoAttrList* list, const TextSpan& span, PangoAttribute* attribute) {
  attribute->start_index = guint(span.begin);
  attribute->end_index = guint(span.end);
  pango_attr_list_insert(list, attribute);
}

PangoAttribute* SpriteShape(const TextSpan& span, float size) {
  auto picture = TextSprites::Find(span.sprite);
  if (!picture) Logger::Warning("Text: no sprite named " + span.sprite);
  bool isVisible = picture && !picture->IsEmpty();
  float height = size * SpriteHeight;
  // An empty picture has no height to divide by. Without a visible picture the width is 0 but the
  // height stays, so the line is as high as with one.
  float width = isVisible ? height * picture->width / picture->height : 0;
  // Pango's y grows downwards from the baseline: at size 20 the shape reaches from -18 to 4.
  PangoRectangle area{0, ToPango(size * SpriteDescent - height), ToPango(width), ToPango(height)};
  return pango_attr_shape_new(&area, &area);
}

// Pango shapes all that is left of a word for each line that it fills: endless words are laid out in parts.
// The attribute says what holds anyway; it only makes a part of its range.
void DivideLongWords(PangoAttrList* list, const std::string& text) {
  size_t begin = 0;
  bool isMarked = false, isDivided = false;
  // Goes on by whole characters, so that no part ends within one.
  for (size_t at = 0; at < text.size(); at = size_t(g_utf8_next_char(&text[at]) - text.data())) {
    if (std::isspace(static_cast<unsigned char>(text[at]))) begin = at + 1;
    // Not before an accent, unless there are hundreds of them.
    const size_t most = g_unichar_iszerowidth(g_utf8_get_char(&text[at])) ? 2 * LongWord : LongWord;
    if (at < begin + most) continue;
    // Marking every second part is enough, as parts differ from their neighbours then. A word of
    // 1600 letters of one byte gets marks on 0 to 500 and 1000 to 1500.
    if (isMarked = !isMarked; isMarked)
      Insert(list, {.begin = begin, .end = at}, pango_attr_fallback_new(TRUE));
    begin = at;
    isDivided = true;
  }
  if (isDivided) Insert(list, {.end = text.size()}, pango_attr_insert_hyphens_new(FALSE));  // no such words
}

// Colours and lines under or through a text are drawn by this module; their attributes are here because they
// make Pango split its runs where the look changes.
AttributesPtr MakeAttributes(const RichText& rich, float size) {
  AttributesPtr list(pango_attr_list_new());
  for (const TextSpan& span : rich.spans) {
    if (span.isBold) Insert(list.get(), span, pango_attr_weight_new(PANGO_WEIGHT_BOLD));
    if (span.isItalic) Insert(list.get(), span, pango_attr_style_new(PANGO_STYLE_ITALIC));
    if (span.isUnderlined) Insert(list.get(), span, pango_attr_underline_new(PANGO_UNDERLINE_SINGLE));
    if (span.isStruck) Insert(list.get(), span, pango_attr_strikethrough_new(TRUE));
    if (span.size) Insert(list.get(), span, pango_attr_size_new_absolute(ToPango(*span.size)));
    if (span.color) {
      // Pango's colours have 16 bits a channel; values beyond 1 would not fit without the clamp.
      auto part = [](float value) { return guint16(std::clamp(value, 0.0f, 1.0f) * 65535); };
      Insert(list.get(), span,
             pango_attr_foreground_new(part(span.color->r), part(span.color->g), part(span.color->b)));
    }
    if (!span.sprite.empty()) Insert(list.get(), span, SpriteShape(span, span.size.value_or(size)));
  }
  // Comes after the spans and works on the shown text, so its offsets match theirs.
  DivideLongWords(list.get(), rich.text);
  return list;
}

GObjectPtr<PangoLayout> MakePangoLayout(const RichText& rich, const TextStyle& style, Vec2 box) {
  GObjectPtr<PangoLayout> layout(pango_layout_new(FontSystem::Context()));
  auto font = FontSystem::Describe(style.font);
  // An absolute size is in Pango's device units, not points, so the screen's resolution doesn't
  // change it.
  pango_font_description_set_absolute_size(font.get(), ToPango(style.size));
  pango_layout_set_font_description(layout.get(), font.get());
  pango_layout_set_text(layout.get(), rich.text.data(), int(rich.text.size()));
  auto attributes = MakeAttributes(rich, style.size);
  if (!style.isRich)  // shown as it stands
    Insert(attributes.get(), {.end = rich.text.size()}, pango_attr_insert_hyphens_new(FALSE));
  pango_layout_set_attributes(layout.get(), attributes.get());
  if (style.lineSpacing != 1) pango_layout_set_line_spacing(layout.get(), style.lineSpacing);

  // Shortening needs a limit to exceed: the width for a single line, and the height as well when
  // lines wrap.
  bool shortens = style.overflow == TextOverflow::Ellipsis && box.x > 0 && (!style.wraps || box.y > 0);
  // Without a width Pango breaks lines only where the text does, and the text may stick out of its
  // box.
  if (box.x > 0 && (style.wraps || shortens)) {
    pango_layout_set_width(layout.get(), ToPango(box.x) + 1);  // a text fits into its own preferred width
    pango_layout_set_wrap(layout.get(), PANGO_WRAP_WORD_CHAR);
    pango_layout_set_justify(layout.get(), style.alignment == TextAlignment::Justified);
  }
  if (shortens) {
    pango_layout_set_ellipsize(layout.get(), PANGO_ELLIPSIZE_END);
    if (style.wraps) pango_layout_set_height(layout.get(), ToPango(box.y) + 1);
  }
  return layout;
}

TextAlignment AlignmentAt(const RichText& rich, size_t index, TextAlignment usual) {
  // Searched from the back, so that among changes at the same offset the last one counts. A change
  // without an alignment returns to the usual one.
  for (auto change = rich.alignments.rbegin(); change != rich.alignments.rend(); ++change) {
    if (change->begin <= index) return change->alignment.value_or(usual);
  }
  return usual;
}

// `room` is what the line leaves free: of 40, centred text gets 20 and right-aligned text 40. For
// right-to-left lines the sides are swapped, so Left starts them at the right. A line wider than
// its box has negative room and sticks out on the other side.
float LineStart(TextAlignment alignment, bool isRightToLeft, float room) {
  if (alignment == TextAlignment::Center) return room / 2;
  bool isAtRight = (alignment == TextAlignment::Right) != isRightToLeft;
  return isAtRight ? room : 0;
}

const TextSpan* SpanAt(const RichText& rich, size_t index) {
  // Needs spans in order and without overlap. The one before the first that begins later is the
  // only candidate, and it may have ended already. The pointer stays good as long as the list of
  // spans isn't changed.
  auto after = std::upper_bound(rich.spans.begin(), rich.spans.end(), index,
                                [](size_t at, const TextSpan& span) { return at < span.begin; });
  if (after == rich.spans.begin() || std::prev(after)->end <= index) return nullptr;
  return &*std::prev(after);
}

std::vector<GlyphRun> ReadRuns(const RichText& rich, PangoLayoutLine* line, float x, float baseline) {
  std::vector<GlyphRun> runs;
  for (GSList* entry = line->runs; entry; entry = entry->next) {
    auto* run = static_cast<PangoLayoutRun*>(entry->data);
    PangoAnalysis& analysis = run->item->analysis;
    // Pango splits its runs where attributes change, so the span at the run's start tells its
    // look.
    GlyphRun made{analysis.font, SpanAt(rich, size_t(run->item->offset)), x, x, baseline, {}};
    bool isSprite = made.span && !made.span->sprite.empty();
    x += FromPango(run->start_x_offset);
    for (int i = 0; i < run->glyphs->num_glyphs; ++i) {
      const PangoGlyphInfo& glyph = run->glyphs->glyphs[i];
      // Empty glyphs draw nothing, yet a sprite needs its place. Either way the width below is
      // added, or what follows would move to the left.
      if (glyph.glyph != PANGO_GLYPH_EMPTY || isSprite) {
        // The run's own offset would lift Latin letters behind Chinese ones: all stand on one line.
        Vec2 offset{FromPango(glyph.geometry.x_offset), -FromPango(glyph.geometry.y_offset)};
        // Pango marks characters that no font has; glyph 0 is the font's own sign for them.
        bool isMissing = glyph.glyph & PANGO_GLYPH_UNKNOWN_FLAG;
        made.glyphs.push_back({isMissing ? 0 : glyph.glyph, Vec2(x, baseline) + offset});
      }
      x += FromPango(glyph.geometry.width);
    }
    x += FromPango(run->end_x_offset);
    made.right = x;
    runs.push_back(std::move(made));
  }
  return runs;
}

struct LayoutKey {
  std::string text;
  TextStyle style;
  Vec2 box;
  // With other fonts the version differs, and layouts made before are no longer found.
  uint32_t fontsVersion;
  bool operator==(const LayoutKey&) const = default;
};

// Covers part of the key only. Keys that differ elsewhere in the style share a hash and are told
// apart by the comparison.
struct LayoutKeyHash {
  size_t operator()(const LayoutKey& key) const {
    size_t hash = std::hash<std::string>()(key.text);
    for (float part : {key.box.x, key.box.y, key.style.size}) hash = hash * 31 + std::hash<float>()(part);
    return hash;
  }
};

// Pango and the GLib functions that step through the text need valid UTF-8. With a given length, a
// zero byte within the text counts as invalid too. Bad bytes are replaced, so offsets refer to the
// repaired text.
std::string ValidText(std::string_view text) {
  if (g_utf8_validate(text.data(), gssize(text.size()), nullptr)) return std::string(text);
  std::unique_ptr<char, Releaser<g_free>> valid(g_utf8_make_valid(text.data(), gssize(text.size())));
  return valid.get();
}

}  // namespace

std::shared_ptr<const TextLayout> TextLayout::Of(std::string_view text, const TextStyle& style, Vec2 box) {
  // Never deleted, so no layout in it is released while the program's static objects are being
  // destroyed.
  static auto& kept = *new std::unordered_map<LayoutKey, TextLayoutPtr, LayoutKeyHash>;
  LayoutKey key{std::string(text), style, box, FontSystem::Version()};
  // Done before the search, so that sizes 3000 and 2000 share one entry. NaN, which equals
  // nothing, would never be found again.
  key.style.size = std::isfinite(style.size) ? std::clamp(style.size, 0.1f, MaxSize) : TextStyle().size;
  if (auto found = kept.find(key); found != kept.end()) return found->second;
  static size_t letters = 0;
  // Empties the whole cache at once. Layouts still in use live on through their shared pointers.
  if (kept.size() >= MaxKept || letters >= MaxKeptLetters) {
    kept.clear();
    letters = 0;
  }
  letters += text.size();

  auto content = std::make_unique<Content>();
  std::string valid = ValidText(text);
  // The key keeps the text as it was given, so a text that had to be repaired is found again as
  // well.
  content->rich = style.isRich ? ParseRichText(valid, key.style.size, style.hasOneSize)
                               : RichText{std::move(valid), {}, {}};
  content->style = key.style;
  content->box = box;
  TextLayoutPtr layout(new TextLayout(std::move(content)));
  kept.emplace(std::move(key), layout);
  return layout;
}

TextLayout::TextLayout(std::unique_ptr<Content> content) : content_(std::move(content)) {
  Content& c = *content_;
  c.pango = MakePangoLayout(c.rich, c.style, c.box);
  int width, height;
  pango_layout_get_size(c.pango.get(), &width, &height);
  c.size = {FromPango(width), FromPango(height)};
  // Without a box the widest line gives the room: beside a line of 100, a centred one of 60 starts
  // at 20.
  float roomWidth = c.box.x > 0 ? c.box.x : c.size.x;

  std::unique_ptr<PangoLayoutIter, Releaser<pango_layout_iter_free>> at(pango_layout_get_iter(c.pango.get()));
  // Even an empty text has one line, so the list is never empty; LineAt and IndexAt rely on that.
  do {
    PangoLayoutLine* line = pango_layout_iter_get_line_readonly(at.get());
    PangoRectangle area;
    int top, bottom;
    pango_layout_iter_get_line_extents(at.get(), nullptr, &area);
    // The range includes the spacing between lines, so neighbouring areas meet without a gap.
    pango_layout_iter_get_line_yrange(at.get(), &top, &bottom);
    size_t begin = size_t(line->start_index);
    float lineWidth = FromPango(area.width), baseline = -FromPango(pango_layout_iter_get_baseline(at.get()));
    bool isRightToLeft = pango_layout_line_get_resolved_direction(line) == PANGO_DIRECTION_RTL;
    // Pango's own alignment isn't used, as it holds for the whole layout while tags can change it
    // from line to line.
    float x = LineStart(AlignmentAt(c.rich, begin, c.style.alignment), isRightToLeft, roomWidth - lineWidth);
    c.lines.push_back({{x, -FromPango(bottom), lineWidth, FromPango(bottom - top)},
                       baseline,
                       begin,
                       begin + size_t(line->length),
                       isRightToLeft});
    // Kept so that positions Pango gives later for carets and selections can be moved to our
    // lines.
    c.pangoLineStarts.push_back(FromPango(area.x));
    for (GlyphRun& run : ReadRuns(c.rich, line, x, baseline)) c.runs.push_back(std::move(run));
  } while (pango_layout_iter_next_line(at.get()));
}

// Stands here because Content is complete in this file, as the unique pointer needs to delete it.
TextLayout::~TextLayout() = default;

const std::string& TextLayout::Text() const { return content_->rich.text; }
Vec2 TextLayout::Size() const { return content_->size; }
const std::vector<TextLine>& TextLayout::Lines() const { return content_->lines; }
// True only if something was really cut, not merely because the style allows it.
bool TextLayout::IsShortened() const { return pango_layout_is_ellipsized(content_->pango.get()); }

}  // namespace Engine
