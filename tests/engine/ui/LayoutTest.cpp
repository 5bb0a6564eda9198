/*
 * Checks where rows, columns, grids and aspect fitters put their children and how large they make
 * them. The tests state the wishes of each piece, run a frame and compare areas in the parent's
 * coordinates, which start at its bottom left. The last test looks at effort instead of places: it
 * counts how many elements are laid out again after a small change. Sizes are worked out from
 * exact numbers, except for text, whose line height is measured first.
 */
#include "engine/ui/TestScreen.h"
#include "engine/ui/UILayout.h"

namespace Engine {
namespace {

class LayoutTest : public TestScreen {
 protected:
  // A piece with wishes: minimum, preferred, flexible.
  UIRect& Piece(Parent parent, Vec3 width, Vec3 height) {
    UIRect& piece = AddElement(parent, "Piece");
    auto& wishes = piece.Owner().AddComponent<LayoutElement>();
    wishes.minWidth = width.x;
    wishes.preferredWidth = width.y;
    wishes.flexibleWidth = width.z;
    wishes.minHeight = height.x;
    wishes.preferredHeight = height.y;
    wishes.flexibleHeight = height.z;
    return piece;
  }
};

TEST_F(LayoutTest, ARowSharesItsWidth) {
  struct Case {
    float width;
    std::vector<Vec3> wishes;
    std::vector<float> expected;
  };
  // In the second case 75 - 10 leaves 65, which is 15 more than the minimums of 50. The preferred
  // sizes ask for 40 more, so each piece gets 15/40 of its own wish: 20 + 7.5 and 30 + 7.5. In the
  // last case 180 is left for three; an equal share of 60 is less than the 120 the first prefers,
  // so it keeps 120 and the others share the remaining 60.
  const Case cases[] = {
      {120, {{0, 40, 0}, {0, 50, 0}}, {40, 50}},                   // enough room: what they prefer
      {75, {{20, 40, 0}, {30, 50, 0}}, {27.5f, 37.5f}},            // less: between minimum and preferred
      {30, {{20, 40, 0}, {30, 50, 0}}, {20, 30}},                  // too little: never below the minimum
      {200, {{0, 40, 0}, {0, 50, 1}}, {40, 150}},                  // the flexible one fills
      {200, {{0, 40, 1}, {0, 50, 1}}, {95, 95}},                   // equal shares are equal lengths
      {200, {{0, 120, 1}, {0, 20, 1}, {0, 0, 1}}, {120, 30, 30}},  // unless one prefers more
  };
  for (const Case& test : cases) {
    HorizontalLayout& row = AddRow(*canvas);
    row.spacing = 10;
    row.Frame().Pin(Anchor::BottomLeft, {test.width, 50});
    std::vector<UIRect*> pieces;
    for (Vec3 wish : test.wishes) pieces.push_back(&Piece(row, wish, {0, 20, 0}));
    Frame();
    float x = 0;
    for (size_t i = 0; i < pieces.size(); ++i) {
      // The row is 50 high and the pieces are 20, so centring puts them at y = 15.
      ExpectRect(pieces[i]->AreaInParent(), {x, 15, test.expected[i], 20});
      x += test.expected[i] + 10;
    }
  }
}

TEST_F(LayoutTest, AColumnIsAsHighAsItsWrappedTexts) {
  VerticalLayout& column = AddColumn(*canvas);
  column.padding = {10, 5};
  column.spacing = 4;
  // Only the height follows the content; the width stays at 200 and so decides where the text
  // wraps.
  column.Frame().Pin(Anchor::TopLeft, {200, 0}).FitContent(false, true);
  Label& text = AddLabel(column, "a few words that need more than one line at this width");
  UIRect& below = Piece(column, {0, 30, 0}, {0, 30, 0});
  Frame();
  float line = TextLayout::Of("a", text)->Size().y;
  // 200 less the padding of 10 on both sides. The height adds up from the text, the spacing of 4,
  // the piece of 30 and twice the padding of 5.
  EXPECT_FLOAT_EQ(text.Frame().Size().x, 180);
  EXPECT_GT(text.Frame().Size().y, 1.5f * line);
  EXPECT_FLOAT_EQ(column.Frame().Size().y, text.Frame().Size().y + 4 + 30 + 10);
  EXPECT_FLOAT_EQ(below.AreaInParent().y, 5);

  text.text = "short";
  // Rebuild lays out at once, without a frame. The text's height is rounded up to a whole number,
  // and 44 is the spacing, the piece and the padding together.
  column.Frame().Rebuild();
  EXPECT_NEAR(column.Frame().Size().y, std::ceil(line) + 44, 0.01f);
}

TEST_F(LayoutTest, AlignmentFixedSizesAndIgnoredElements) {
  VerticalLayout& column = AddColumn(*canvas);
  column.spacing = 0;
  column.alignment = Anchor::BottomRight;
  // The column places its children but leaves their sizes alone, so the size deltas below hold.
  column.controlWidth = column.controlHeight = false;
  column.Frame().Pin(Anchor::BottomLeft, {100, 100});
  UIRect& first = AddElement(column, "First");
  first.SetSizeDelta({20, 30});
  UIRect& free = AddElement(column, "Free").Pin(Anchor::TopLeft, {5, 5});
  free.Owner().AddComponent<LayoutElement>().ignoreLayout = true;
  UIRect& second = AddElement(column, "Second");
  second.SetSizeDelta({40, 10});
  Frame();
  // The children are stacked against the bottom right: Second lies on the floor and First on top
  // of it, at y = 10. Free takes no room and stays at its own anchor.
  ExpectRect(first.AreaInParent(), {80, 10, 20, 30});
  ExpectRect(second.AreaInParent(), {60, 0, 40, 10});
  ExpectRect(free.AreaInParent(), {0, 95, 5, 5});

  second.SetHeight(25);
  Frame();
  ExpectRect(first.AreaInParent(), {80, 25, 20, 30});
  // An inactive child gives up its room, and First drops to the floor.
  second.Owner().SetActive(false);
  Frame();
  ExpectRect(first.AreaInParent(), {80, 0, 20, 30});
}

TEST_F(LayoutTest, GridsFillRowsFromTheTopLeft) {
  // With 0 columns the grid takes as many as fit. Three cells need 3 * 30 + 2 * 5 = 100 of the
  // 110, while a fourth would need 135. Five cells make two rows, 2 * 20 + 2 = 42 high.
  GridLayout& grid = AddGrid(*canvas, 0, 20);
  grid.cellSize = {30, 20};
  grid.spacing = {5, 2};
  grid.Frame().Pin(Anchor::TopLeft, {110, 0}).FitContent(false, true);
  std::vector<UIRect*> cells;
  for (int i = 0; i < 5; ++i) cells.push_back(&AddElement(grid, "Cell"));
  Frame();
  EXPECT_FLOAT_EQ(grid.Frame().Size().y, 42);  // three fit in a row
  ExpectRect(cells[2]->AreaInParent(), {70, 22, 30, 20});
  ExpectRect(cells[3]->AreaInParent(), {0, 0, 30, 20});

  grid.columns = 2;
  // Two columns share 110 - 5, so each is 52.5 wide and the second starts at 57.5. There are three
  // rows now, which puts the first one at y = 2 * (20 + 2) = 44.
  grid.cellSize.x = 0;  // shares the width
  Frame();
  ExpectRect(cells[1]->AreaInParent(), {57.5f, 44, 52.5f, 20});
}

TEST_F(LayoutTest, AspectFittersKeepProportions) {
  UIRect& parent = AddElement(*canvas, "Parent").Pin(Anchor::Center, {200, 100});
  UIRect& child = AddElement(parent, "Child");
  auto& aspect = child.Owner().AddComponent<AspectFitter>();
  aspect.ratio = 1.5f;
  struct Case {
    AspectMode mode;
    Vec2 size;
  };
  for (Case test :
       {Case{AspectMode::FitInParent, {150, 100}}, Case{AspectMode::CoverParent, {200, 200 / 1.5f}},
        Case{AspectMode::WidthControlsHeight, {60, 40}}, Case{AspectMode::HeightControlsWidth, {60, 40}}}) {
    // Set anew for each mode, since the fitter may have changed the size in the round before. The
    // last two modes start from one side: 60 / 1.5 = 40 and 40 * 1.5 = 60.
    child.SetSizeDelta({60, 40});
    aspect.mode = test.mode;
    Frame();
    EXPECT_LT(glm::distance(child.Size(), test.size), 0.01f);
  }
}

// A list of rows with two texts each, next to another one.
TEST_F(LayoutTest, AChangedLabelLaysOutOnlyWhatDependsOnIt) {
  std::vector<Label*> labels;
  for (int column = 0; column < 2; ++column) {
    VerticalLayout& list = AddColumn(*canvas);
    list.Frame().Pin(Anchor::TopLeft, {180, 250}, {float(column) * 200, 0});
    for (int i = 0; i < 20; ++i) {
      HorizontalLayout& row = AddRow(list);
      labels.push_back(&AddLabel(row, "name"));
      AddLabel(row, "value").Frame().Grow();
    }
  }
  // The first frame settles whatever is pending, so the difference counts only what the change
  // itself causes. The counter keeps running and has no meaning by itself.
  auto placedBy = [&](auto change) {
    Frame();
    int before = UILayout::PlacedCount();
    change();
    Frame();
    return UILayout::PlacedCount() - before;
  };
  // A still screen, a new colour and a text of the same width must cost no layout at all.
  EXPECT_EQ(placedBy([] {}), 0);
  EXPECT_EQ(placedBy([&] { labels[3]->color = Color::Red; }), 0);
  EXPECT_EQ(placedBy([&] { labels[3]->text = "eman"; }), 0);  // as long as before
  // The way down from the canvas, the rows beside it, the two texts of its own row.
  EXPECT_LE(placedBy([&] { labels[3]->text = "another"; }), 1 + 2 + 20 + 2);
  // A larger font also changes the row's height and moves the rows below it, yet the limit stays
  // at 25 elements. Laying out everything would take 1 + 2 + 40 + 80 = 123.
  Label* taller = labels[3];
  EXPECT_LE(placedBy([&] { taller->size = 20; }), 1 + 2 + 20 + 2);
}

}  // namespace
}  // namespace Engine
