/*
 * Works out the sizes that lines and grids of elements wish for, and places the elements. A line
 * settles widths before it asks for heights, since a child's height may depend on its width. The
 * wishes read the children from the group's UI node, while Arrange gets them passed in and hands
 * each its place through UILayout::Put. Places count from the top left corner downwards, so
 * alignment.y, which counts upwards, is turned over.
 */
#include "engine/ui/Layout.h"

#include <algorithm>
#include <cmath>
#include <numeric>

#include "engine/ui/UILayout.h"

namespace Engine {

namespace {

std::span<UIRect* const> ArrangedBy(const UIComponent& group) { return UINode::Of(group.Frame()).arranged; }

float Sum(std::span<const float> values) { return std::accumulate(values.begin(), values.end(), 0.0f); }

SizeWish Fixed(float size) { return {size, size, 0}; }

// Lengths of elements that lie one after the other. Too little room takes from what they prefer down to what
// they need. Where there is more, the flexible ones get lengths in proportion to their shares, as far as each
// still has what it prefers.
std::vector<float> ShareAlong(std::span<const SizeWish> wishes, float room) {
  float min = 0, preferred = 0;
  for (const SizeWish& wish : wishes) {
    min += wish.min;
    preferred += wish.preferred;
  }
  std::vector<float> lengths;
  lengths.reserve(wishes.size());
  if (room < preferred) {
    // Wishes of 20 to 60 and 40 to 40 in a room of 80 give (80 - 60) / (100 - 60) = 0.5, so both
    // get 40. With less room than the sum of the minimums each keeps its minimum and the line
    // overflows.
    float between = preferred > min ? std::clamp((room - min) / (preferred - min), 0.0f, 1.0f) : 1;
    for (const SizeWish& wish : wishes) lengths.push_back(std::lerp(wish.min, wish.preferred, between));
    return lengths;
  }
  // The length of one share falls as those that need more than theirs are taken out.
  float share = 1e30f;
  // Room 100, preferred 70 and 10, one share each: the first round gives a share of 50, which is
  // too little for the 70. That one is taken out, 30 is left for the other, and the next round
  // confirms 30. The share only falls until it settles, so an element once taken out doesn't come
  // back.
  for (bool isSettled = false; !isSettled;) {
    float left = room, shares = 0;
    for (const SizeWish& wish : wishes) {
      bool isSharing = wish.flexible > 0 && wish.preferred <= wish.flexible * share;
      if (isSharing)
        shares += wish.flexible;
      else
        left -= wish.preferred;
    }
    float next = shares > 0 ? std::max(left, 0.0f) / shares : 0;
    isSettled = next >= share;
    share = next;
  }
  for (const SizeWish& wish : wishes) lengths.push_back(std::max(wish.preferred, wish.flexible * share));
  return lengths;
}

float Across(const SizeWish& wish, float room) {
  // A flexible element fills the room but keeps its minimum, even if that sticks out. Others get
  // what they prefer, at most the room. The inner min keeps the lower bound of the clamp from
  // exceeding the upper one, which std::clamp doesn't allow.
  return wish.flexible > 0 ? std::max(room, wish.min)
                           : std::clamp(wish.preferred, std::min(wish.min, room), room);
}

SizeWish Total(std::span<const SizeWish> wishes, bool isAlong, float spacing, float padding) {
  SizeWish total;
  for (const SizeWish& wish : wishes) {
    if (isAlong) {
      total = {total.min + wish.min, total.preferred + wish.preferred, total.flexible + wish.flexible};
    } else {
      total = {std::max(total.min, wish.min), std::max(total.preferred, wish.preferred),
               std::max(total.flexible, wish.flexible)};
    }
  }
  // Three children have two gaps. The check for empty matters because size() - 1 is unsigned and
  // would wrap around.
  if (isAlong && !wishes.empty()) padding += spacing * float(wishes.size() - 1);
  total.min += padding;
  total.preferred += padding;
  return total;
}

}  // namespace

std::vector<SizeWish> LineLayout::WidthWishes(Children children, bool doFill) const {
  std::vector<SizeWish> wishes;
  for (UIRect* child : children) {
    wishes.push_back(controlWidth ? UILayout::WidthWish(*child) : Fixed(UILayout::OwnSize(*child).x));
    // Only a child whose width is controlled can be made to fill; one that keeps its own size
    // stays fixed.
    if (controlWidth && doFill && wishes.back().flexible == 0) wishes.back().flexible = 1;
  }
  return wishes;
}

std::vector<SizeWish> LineLayout::HeightWishes(Children children, std::span<const float> widths,
                                               bool doFill) const {
  std::vector<SizeWish> wishes;
  for (size_t i = 0; i < children.size(); ++i) {
    // Needs the final widths, in the order of the children: a wrapping text gets higher as it gets
    // narrower.
    wishes.push_back(controlHeight ? UILayout::HeightWish(*children[i], widths[i])
                                   : Fixed(UILayout::OwnSize(*children[i]).y));
    if (controlHeight && doFill && wishes.back().flexible == 0) wishes.back().flexible = 1;
  }
  return wishes;
}

std::vector<float> LineLayout::Lengths(std::span<const SizeWish> wishes, bool isAlong, float room) const {
  if (isAlong) return ShareAlong(wishes, room - spacing * float(wishes.size() - 1));
  std::vector<float> lengths;
  for (const SizeWish& wish : wishes) lengths.push_back(Across(wish, room));
  return lengths;
}

// To fill the room that there is isn't a wish for more: `expandWidth` and `expandHeight` don't count here.
SizeWish LineLayout::WidthWish() const {
  return Total(WidthWishes(ArrangedBy(*this), false), isHorizontal_, spacing, padding.left + padding.right);
}

SizeWish LineLayout::HeightWish(float width) const {
  Children children = ArrangedBy(*this);
  float room = width - padding.left - padding.right;
  // The same widths as in Arrange, including expandWidth. Otherwise the height would be wished for
  // widths that the children don't get.
  auto widths = Lengths(WidthWishes(children, expandWidth), isHorizontal_, room);
  return Total(HeightWishes(children, widths, false), !isHorizontal_, spacing, padding.top + padding.bottom);
}

void LineLayout::Arrange(Children children, Vec2 size) const {
  if (children.empty()) return;
  Vec2 room = size - Vec2(padding.left + padding.right, padding.top + padding.bottom);
  auto widths = Lengths(WidthWishes(children, expandWidth), isHorizontal_, room.x);
  auto heights = Lengths(HeightWishes(children, widths, expandHeight), !isHorizontal_, room.y);

  float used = Sum(isHorizontal_ ? widths : heights) + spacing * float(children.size() - 1);
  Vec2 fromTopLeft(alignment.x, 1 - alignment.y);
  float along = isHorizontal_ ? padding.left + (room.x - used) * fromTopLeft.x
                              : padding.top + (room.y - used) * fromTopLeft.y;
  for (size_t i = 0; i < children.size(); ++i) {
    Vec2 childSize(widths[i], heights[i]);
    // Aligned on both axes first; the next step replaces the coordinate along the line with the
    // running position.
    Vec2 place = Vec2(padding.left, padding.top) + (room - childSize) * fromTopLeft;
    (isHorizontal_ ? place.x : place.y) = along;
    UILayout::Put(*children[i], place, childSize);
    along += (isHorizontal_ ? childSize.x : childSize.y) + spacing;
  }
}

int GridLayout::ColumnsFor(float width) const {
  if (columns > 0) return columns;
  // n columns have only n - 1 gaps, so one spacing is added to the room: for cells of 100 with
  // spacing 10, a width of 320 gives 330 / 110 = 3. The 0.01 below keeps rounding from losing a
  // column that fits exactly.
  float room = width - padding.left - padding.right + spacing.x;
  return std::max(1, int((room + 0.01f) / std::max(cellSize.x + spacing.x, 1.0f)));
}

float GridLayout::CellWidth(float width) const {
  if (cellSize.x > 0) return cellSize.x;
  int count = ColumnsFor(width);
  return std::max((width - padding.left - padding.right - spacing.x * float(count - 1)) / float(count), 0.0f);
}

SizeWish GridLayout::WidthWish() const {
  int count = int(ArrangedBy(*this).size());
  float sides = padding.left + padding.right;
  auto widthOf = [&](int cells) {
    return sides + float(cells) * (cellSize.x + spacing.x) - (cells ? spacing.x : 0);
  };
  if (columns > 0) return {widthOf(columns), widthOf(columns), 0};
  // Without a set number of columns, one cell per row is the least and all cells in one row are
  // preferred. No children leave just the padding.
  return {widthOf(std::min(count, 1)), widthOf(count), 0};
}

SizeWish GridLayout::HeightWish(float width) const {
  int count = int(ArrangedBy(*this).size()), perRow = ColumnsFor(width);
  // Rounded up: 7 children at 3 per row give (7 + 2) / 3 = 3 rows.
  int rows = (count + perRow - 1) / perRow;
  float height =
      padding.top + padding.bottom + float(rows) * (cellSize.y + spacing.y) - (rows ? spacing.y : 0);
  return {height, height, 0};
}

void GridLayout::Arrange(std::span<UIRect* const> children, Vec2 size) const {
  int perRow = ColumnsFor(size.x);
  Vec2 cell(CellWidth(size.x), cellSize.y);
  int count = int(children.size()), rows = (count + perRow - 1) / perRow;
  // A single row that isn't full counts only its own cells, so two children in a grid for three
  // are aligned as a block of two.
  Vec2 used = Vec2(std::min(perRow, count), rows) * (cell + spacing) - spacing;
  Vec2 room = size - Vec2(padding.left + padding.right, padding.top + padding.bottom);
  Vec2 start = Vec2(padding.left, padding.top) + (room - used) * Vec2(alignment.x, 1 - alignment.y);
  for (int i = 0; i < count; ++i) {
    UILayout::Put(*children[i], start + Vec2(i % perRow, i / perRow) * (cell + spacing), cell);
  }
}

}  // namespace Engine
