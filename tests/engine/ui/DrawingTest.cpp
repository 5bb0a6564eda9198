/*
 * Checks the vertices and batches that a canvas produces, and in one test the pixels on the
 * screen. Most tests place boxes at known coordinates, run a frame and read the canvas's overlay
 * lists, with y pointing up from the bottom left. The lists are built during the frame, so each
 * change needs another Frame() before it can be seen. The pixel test needs a real graphics context
 * and is skipped where none can be made.
 */
#include "engine/render/HeadlessContext.h"
#include "engine/render/OpenGl.h"
#include "engine/ui/TestScreen.h"

namespace Engine {
namespace {

class DrawingTest : public TestScreen {
 protected:
  const OverlayList& List(size_t index = 0) const { return *canvas->Lists().at(index); }
  static Rect BoundsOf(const OverlayList& list) {
    // Starts with the limits turned inside out, so that the first vertex sets both. An empty list
    // gives a negative size, hence the separate checks of vertices.empty().
    Vec2 min(1e9f), max(-1e9f);
    for (const OverlayVertex& vertex : list.vertices) {
      min = glm::min(min, Vec2(vertex.position));
      max = glm::max(max, Vec2(vertex.position));
    }
    return {min.x, min.y, max.x - min.x, max.y - min.y};
  }
};

TEST_F(DrawingTest, AScreenFullOfControlsTakesFewDrawCalls) {
  ScrollView& view = AddScrollView(*canvas);
  view.Frame().Fill();
  VerticalLayout& column = AddColumn(*view.content);
  for (int i = 0; i < 20; ++i) {
    HorizontalLayout& row = AddRow(column);
    AddButton(row, "Save", ButtonLook::Primary, Icon::Check);
    AddSwitch(row, "Sound").Frame().Grow();
  }
  Frame();
  // Twenty rows of buttons and switches share these batches. The popup may add two more, as its
  // shapes have to lie above the letters drawn before.
  EXPECT_LE(List().batches.size(), 2u);  // shapes and letters
  AddLabel(AddPanel(*canvas, "Popup"), "Over the others");
  Frame();
  EXPECT_LE(List().batches.size(), 4u);

  // Compares the pointers, not the contents: a frame without changes has to keep the same list.
  auto before = canvas->Lists()[0];
  Frame();
  EXPECT_EQ(canvas->Lists()[0], before);
}

TEST_F(DrawingTest, LaterElementsStayAboveEarlierOnes) {
  auto picture = MakeSprite(std::make_shared<Texture>(Picture(4, 4, Color::White)));
  auto add = [&](Vec2 place, SpritePtr sprite) {
    Box(*canvas, {50, 50}).Pin(Anchor::BottomLeft, {50, 50}, place).GetComponent<Image>()->sprite = sprite;
  };
  add({0, 0}, nullptr);
  add({20, 20}, picture);
  add({100, 0}, nullptr);  // beside the picture: can be drawn with the first box
  Frame();
  EXPECT_EQ(List().batches.size(), 2u);
  // This box covers part of the picture and can't join the first batch, or the picture would be
  // drawn over it. It gets a third batch with a single quad, which is 6 indices.
  add({30, 30}, nullptr);  // over the picture
  Frame();
  ASSERT_EQ(List().batches.size(), 3u);
  EXPECT_EQ(List().batches[1].texture, picture->texture);
  EXPECT_EQ(List().batches[2].indexCount, 6u);
}

TEST_F(DrawingTest, ClipAreasCutWhatSticksOut) {
  UIRect& window = AddElement(*canvas, "Window").Pin(Anchor::BottomLeft, {100, 100}, {10, 10});
  window.Owner().AddComponent<ClipArea>();
  UIRect& box = Box(window, {100, 40}).Pin(Anchor::BottomLeft, {100, 40}, {75, 0});
  auto& image = *box.GetComponent<Image>();
  image.sprite = MakeSprite(std::make_shared<Texture>(Picture(4, 4, Color::White)));
  Frame();
  // The window ends at x = 110 and the box starts at 10 + 75 = 85, so 25 of its 100 units remain.
  // The texture is cut in the same proportion, to 0.25.
  ExpectRect(BoundsOf(List()), {85, 10, 25, 40});
  float right = 0;
  for (const OverlayVertex& vertex : List().vertices) right = std::max(right, vertex.uv.x);
  EXPECT_FLOAT_EQ(right, 0.25f);
  // An upright box is cut in its vertices and needs no clip rectangle in the batch. The turned one
  // below does, and gets the window's area.
  EXPECT_FALSE(List().batches[0].hasClip);

  box.Owner().SetLocalEulerAngles({0, 0, 45});
  Frame();
  ASSERT_TRUE(List().batches[0].hasClip);
  ExpectRect(List().batches[0].clip, {10, 10, 100, 100});
  box.Owner().SetLocalEulerAngles(Zero);
  // The box now starts at 210, wholly outside the window, and leaves no vertices at all.
  box.SetAnchoredPosition({200, 0});
  Frame();
  EXPECT_TRUE(List().vertices.empty());
  // A canvas of its own isn't clipped, and lies above.
  box.Owner().AddComponent<Canvas>().order = 5;
  Frame();
  ExpectRect(BoundsOf(List(1)), {210, 10, 100, 40});
  EXPECT_EQ(List(1).order, 5);
}

TEST_F(DrawingTest, GroupsFadeWhatIsInThem) {
  UIRect& holder = AddElement(*canvas, "Holder");
  auto& group = holder.Owner().AddComponent<CanvasGroup>();
  Box(holder, {50, 50}).GetComponent<Image>()->color = Color::Red.WithAlpha(0.5f);
  group.alpha = 0.5f;
  Frame();
  // The alphas multiply: 0.5 * 0.5 = 0.25, and 0.25 * 255 rounds to 64, or 0x40. Alpha is in the
  // highest byte and red in the lowest.
  EXPECT_EQ(List().vertices[0].color, 0x400000FFu);
  group.alpha = 0;
  Frame();
  EXPECT_TRUE(List().vertices.empty());
}

TEST_F(DrawingTest, FilledImagesShowTheirShare) {
  auto& image = *Box(*canvas, {100, 20}).Pin(Anchor::BottomLeft, {100, 20}).GetComponent<Image>();
  image.type = ImageType::Filled;
  struct Case {
    FillMethod method;
    bool isReversed;
    Rect drawn;
  };
  // A quarter of 100 by 20 is 25 wide or 5 high. Radial filling starts at the top and runs
  // clockwise, so it covers the upper right quarter, or the upper left one when reversed.
  for (Case test :
       {Case{FillMethod::Horizontal, false, {0, 0, 25, 20}},
        Case{FillMethod::Horizontal, true, {75, 0, 25, 20}},
        Case{FillMethod::Vertical, false, {0, 0, 100, 5}}, Case{FillMethod::Radial, false, {50, 10, 50, 10}},
        Case{FillMethod::Radial, true, {0, 10, 50, 10}}}) {
    image.fillMethod = test.method;
    image.isFillReversed = test.isReversed;
    image.fillAmount = 0.25f;
    Frame();
    ExpectRect(BoundsOf(List()), test.drawn);
  }
  image.fillAmount = 0;
  Frame();
  EXPECT_TRUE(List().vertices.empty());
}

TEST_F(DrawingTest, TheScreenShowsRoundPanelsAndTheirText) {
  auto context = HeadlessContext::Create();
  // Returns before a device is set, so a skipped test has nothing to undo.
  if (!context) GTEST_SKIP() << context.Error();
  auto& graphics = app.Service<Graphics>();
  // The lambda holds its own copy of the context handle and doesn't depend on the local variable.
  graphics.UseDevice(
      OpenGlDevice::Create(MOKURA_RESOURCES "/shaders", [context = *context] { context->MakeCurrent(); }));
  AddElement(*canvas, "Background").Fill().Owner().AddComponent<Image>().color = Color::Blue;
  auto& panel =
      AddElement(*canvas, "Panel").Pin(Anchor::Center, {200, 100}).Owner().AddComponent<RoundedRect>();
  panel.radius = 30;
  Label& label = AddLabel(panel, "HHHH");
  label.Frame().Fill();
  label.alignment = TextAlignment::Center;
  label.color = Color::Red;
  label.size = 40;
  Frame();
  Picture picture = graphics.ReadScreen();
  EXPECT_TRUE(Approximately(picture.At(5, 5), Color::Blue, 0.02f));
  // The panel starts at (100, 100), and its corner circle has its centre at (130, 130). This point
  // is about 38 away from there, more than the radius of 30.
  EXPECT_TRUE(Approximately(picture.At(103, 103), Color::Blue, 0.02f));  // cut off by the round corner
  EXPECT_TRUE(Approximately(picture.At(150, 105), Color::White, 0.02f));
  int red = 0;
  // Counts red pixels along the panel's middle row. The upper limit rules out a solid block of
  // colour across its 200 pixels.
  for (int x = 100; x < 300; ++x) red += Approximately(picture.At(x, 150), Color::Red, 0.1f);
  EXPECT_GT(red, 40);  // the bars of the letters
  EXPECT_LT(red, 160);
  // Reached even after a wrong colour, because the checks above are EXPECT and not ASSERT. An
  // ASSERT there would leave the device in use.
  graphics.UseDevice(nullptr);
}

}  // namespace
}  // namespace Engine
