#pragma once
#include <span>
#include <vector>

#include "engine/ui/UIComponent.h"

namespace Engine {

// How long an element wants to be along one axis. Free space goes to the flexible ones by their share.
struct SizeWish {
  float min = 0, preferred = 0, flexible = 0;
  bool operator==(const SizeWish&) const = default;
};

// Content that has wishes of its own: texts, pictures, layout groups.
class LayoutSource {
 public:
  virtual ~LayoutSource() = default;
  virtual SizeWish WidthWish() const { return {}; }
  virtual SizeWish HeightWish(float /*width*/) const { return {}; }
};

// Arranges the active children of its element. All settings may be changed at any time.
class LayoutGroup : public UIComponent, public LayoutSource {
 public:
  // `size` is the element's own. Elements that ignore the layout are not among the children.
  virtual void Arrange(std::span<UIRect* const> children, Vec2 size) const = 0;
  virtual bool TakeEdits() = 0;
};

struct LineSettings {
  Insets padding;
  float spacing = 0;
  Vec2 alignment = Anchor::TopLeft;
  // Whether children get the size that they wish, or keep their own.
  bool controlWidth = true, controlHeight = true;
  // Whether children without a flexible wish fill free space too.
  bool expandWidth = false, expandHeight = false;
  bool operator==(const LineSettings&) const = default;
};

class LineLayout : public LayoutGroup, public Watched<LineSettings> {
 public:
  SizeWish WidthWish() const override;
  SizeWish HeightWish(float width) const override;
  void Arrange(std::span<UIRect* const> children, Vec2 size) const override;
  bool TakeEdits() override { return Watched::TakeEdits(); }

 protected:
  explicit LineLayout(bool isHorizontal) : isHorizontal_(isHorizontal) {}

 private:
  using Children = std::span<UIRect* const>;
  std::vector<SizeWish> WidthWishes(Children children, bool doFill) const;
  std::vector<SizeWish> HeightWishes(Children children, std::span<const float> widths, bool doFill) const;
  std::vector<float> Lengths(std::span<const SizeWish> wishes, bool isAlong, float room) const;
  bool isHorizontal_;
};

// Side by side. Unless set otherwise, children keep to the middle and to the height that they wish.
class HorizontalLayout final : public LineLayout {
 public:
  HorizontalLayout() : LineLayout(true) { alignment = Anchor::Left; }
};

// One below the other. Unless set otherwise, children are as wide as the element.
class VerticalLayout final : public LineLayout {
 public:
  VerticalLayout() : LineLayout(false) { expandWidth = true; }
};

struct GridSettings {
  Insets padding;
  Vec2 spacing{0, 0};
  Vec2 cellSize{100, 100};  // a width of 0 shares the room among the columns
  int columns = 0;          // 0: as many as fit
  Vec2 alignment = Anchor::TopLeft;
  bool operator==(const GridSettings&) const = default;
};

// Equal cells, row by row from the top left.
class GridLayout final : public LayoutGroup, public Watched<GridSettings> {
 public:
  SizeWish WidthWish() const override;
  SizeWish HeightWish(float width) const override;
  void Arrange(std::span<UIRect* const> children, Vec2 size) const override;
  bool TakeEdits() override { return Watched::TakeEdits(); }

 private:
  int ColumnsFor(float width) const;
  float CellWidth(float width) const;
};

// What a layout group is told instead of the content's own wishes; below 0: not said here.
struct LayoutWishes {
  float minWidth = -1, minHeight = -1;
  float preferredWidth = -1, preferredHeight = -1;
  float flexibleWidth = -1, flexibleHeight = -1;
  bool ignoreLayout = false;
  bool operator==(const LayoutWishes&) const = default;
};
class LayoutElement final : public UIComponent, public Watched<LayoutWishes> {};

// Makes the element as large as its content wishes.
enum class Fit { None, Minimum, Preferred };
struct FitSettings {
  Fit horizontal = Fit::None, vertical = Fit::None;
  // Never so large that less than this is left at its parent's edges; below 0: any size.
  float parentMargin = -1;
  bool operator==(const FitSettings&) const = default;
};
class SizeFitter final : public UIComponent, public Watched<FitSettings> {};

// Keeps the element's proportions.
enum class AspectMode { None, WidthControlsHeight, HeightControlsWidth, FitInParent, CoverParent };
struct AspectSettings {
  AspectMode mode = AspectMode::None;
  float ratio = 1;  // width / height
  bool operator==(const AspectSettings&) const = default;
};
class AspectFitter final : public UIComponent, public Watched<AspectSettings> {};

}  // namespace Engine
