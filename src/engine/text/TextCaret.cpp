// The part of TextLayout that text inputs use.
#include <algorithm>
#include <cmath>

#include "engine/text/TextContent.h"

namespace Engine {
namespace {

// Pango keeps its attributes by character, while the indices here count bytes: in "äb", byte 2 is
// character 1. An index beyond the text counts as its end.
size_t CharacterAt(const std::string& text, size_t index) {
  return size_t(g_utf8_pointer_to_offset(text.data(), text.data() + std::min(index, text.size())));
}

size_t IndexOf(const std::string& text, size_t character) {
  return size_t(g_utf8_offset_to_pointer(text.data(), glong(character)) - text.data());
}

// The next place after `index`, or before it, that the test accepts; else the text's end or start.
template <class Test>
size_t Seek(PangoLayout* layout, const std::string& text, size_t index, int step, Test isPlace) {
  int count;
  // Has one entry more than the text has characters, for the place behind the last one.
  const PangoLogAttr* places = pango_layout_get_log_attrs_readonly(layout, &count);
  int last = count - 1;
  // The step comes before the first test, so the place at `index` itself is never the answer
  // unless the text ends there.
  int at = std::clamp(int(CharacterAt(text, index)) + step, 0, last);
  while (at > 0 && at < last && !isPlace(places[at])) at += step;
  return IndexOf(text, size_t(at));
}

}  // namespace

Rect TextLayout::CaretAt(size_t index, bool isAtEnd) const {
  PangoRectangle caret;
  pango_layout_get_cursor_pos(content_->pango.get(), int(std::min(index, Text().size())), &caret, nullptr);
  // Where a line wraps, one index is both the end of a line and the start of the next. Pango's
  // position belongs to the next line, so for the end of the upper one the line's edge is taken
  // instead.
  const size_t number = LineAt(index, isAtEnd);
  const Rect& line = Lines()[number].area;
  if (number != LineAt(index))
    return {Lines()[number].isRightToLeft ? line.x : line.Max().x, line.y, 0, line.height};
  // Pango's x follows its own placing of the lines. Taking off its line start and adding ours
  // moves the caret to where the line is drawn.
  return {line.x + FromPango(caret.x) - content_->pangoLineStarts[number], line.y, 0, line.height};
}

size_t TextLayout::LineAt(size_t index, bool isAtEnd) const {
  auto next = std::ranges::upper_bound(Lines(), index, {}, &TextLine::begin);
  const size_t number = size_t(next - Lines().begin()) - 1;
  return isAtEnd && number > 0 && Lines()[number - 1].end == index ? number - 1 : number;
}

// As y grows upwards, area.y is a line's lower edge. Points above the text fall on the first line,
// points below it on the last.
size_t TextLayout::IndexAt(Vec2 point) const {
  size_t number = 0;
  while (number + 1 < Lines().size() && point.y < Lines()[number].area.y) ++number;
  const TextLine& place = Lines()[number];
  PangoLayoutLine* line = pango_layout_get_line_readonly(content_->pango.get(), int(number));
  int index, charactersAfter;
  pango_layout_line_x_to_index(line, ToPango(point.x - place.area.x), &index, &charactersAfter);
  // Pango names the character that was hit and how many to go on from it when the point lies
  // nearer to its far side.
  size_t found = IndexOf(Text(), CharacterAt(Text(), size_t(index)) + size_t(charactersAfter));
  // The end of a wrapped line is the start of the next one: stay on the line that was meant.
  bool isWrapped = number + 1 < Lines().size() && Lines()[number + 1].begin == place.end;
  return isWrapped && found >= place.end ? PreviousIndex(place.end) : found;
}

size_t TextLayout::NextIndex(size_t index) const {
  return Seek(content_->pango.get(), Text(), index, 1, [](auto& place) { return place.is_cursor_position; });
}

size_t TextLayout::PreviousIndex(size_t index) const {
  return Seek(content_->pango.get(), Text(), index, -1, [](auto& place) { return place.is_cursor_position; });
}

size_t TextLayout::BackspaceIndex(size_t index) const {
  int count;
  const PangoLogAttr* places = pango_layout_get_log_attrs_readonly(content_->pango.get(), &count);
  // At the start of the text both are 0, and the result is 0 too.
  const size_t at = CharacterAt(Text(), index), before = IndexOf(Text(), at > 0 ? at - 1 : 0);
  const bool isSign = g_unichar_ismark(g_utf8_get_char(&Text()[before]));  // not so a part of a flag
  // Takes back a lone accent where Pango allows it; otherwise all up to the previous caret
  // position goes.
  return isSign && places[at].backspace_deletes_character ? before : PreviousIndex(index);
}

// Stops behind words going forward and before them going back: in "one two", 0 leads to 3, and 7
// leads back to 4.
size_t TextLayout::NextWord(size_t index) const {
  return Seek(content_->pango.get(), Text(), index, 1, [](auto& place) { return place.is_word_end; });
}

size_t TextLayout::PreviousWord(size_t index) const {
  return Seek(content_->pango.get(), Text(), index, -1, [](auto& place) { return place.is_word_start; });
}

std::vector<Rect> TextLayout::SelectionAreas(size_t begin, size_t end) const {
  std::vector<Rect> areas;
  for (size_t number = 0; number < Lines().size(); ++number) {
    const TextLine& place = Lines()[number];
    size_t from = std::max(begin, place.begin), to = std::min(end, place.end);
    // A line break lies outside its line's range, so an empty line gets no area.
    if (from >= to) continue;
    PangoLayoutLine* line = pango_layout_get_line_readonly(content_->pango.get(), int(number));
    int* ranges;
    int count;
    // Text of mixed direction can give several ranges for one selection. They are measured from
    // the layout's left edge, not the line's, hence `toLine`.
    pango_layout_line_get_x_ranges(line, int(from), int(to), &ranges, &count);
    float toLine = place.area.x - content_->pangoLineStarts[number];
    for (int i = 0; i < count; ++i) {
      float left = FromPango(ranges[i * 2]), right = FromPango(ranges[i * 2 + 1]);
      // Ranges that touch become one area. As i > 0, the last area is of this same line.
      bool continues = i > 0 && std::abs(areas.back().Max().x - (toLine + left)) < 0.01f;
      if (continues)
        areas.back().width += right - left;
      else
        areas.push_back({toLine + left, place.area.y, right - left, place.area.height});
    }
    // Pango allocates the array for the caller.
    g_free(ranges);
  }
  return areas;
}

}  // namespace Engine
