/*
 * Checks the strip of scene cards in use: its context menu, its scrolling, and how it grows. SetUp
 * opens a viewer with two scenes, "A" and "B", makes "A" current and waits for the strip to
 * settle. Tests then act on the cards and compare their order through Names, or their place
 * through the screen areas of the strip.
 */
#include "editor/scenes/SceneListEditing.h"

#include "ui/menus/BackKey.h"
#include "viewer/ViewerScreen.h"

namespace Mokura::Editor {

namespace {

class SceneList : public Viewer::ViewerScreen {
 protected:
  void SetUp() override {
    Open([&](AppScene&) { strip = &AddSceneStrip(canvas->Owner()); });
    ScenePtr first = AddScene("A");
    AddScene("B");
    model->SetCurrentScene(first, false);
    app.Run(0.7);
    editing = strip->GetComponent<SceneListEditing>();
  }
  // Reads the names in the order of the cards, with a space after each one, so one string shows
  // both order and number.
  std::string Names() const {
    std::string names;
    for (auto* button : strip->GetSceneButtons()) {
      names += button->SceneInfoData()->SceneInfo->sceneAlias + " ";
    }
    return names;
  }

  Viewer::SceneScrollRect* strip = nullptr;
  SceneListEditing* editing = nullptr;
};

}  // namespace

TEST_F(SceneList, IsChangedByTheMenuOfAScene) {
  strip->GetSceneButtons()[0]->contextButton->Click();
  app.Run(0.1);
  auto entries = editing->sceneContextMenu->Buttons();
  ASSERT_EQ(entries.size(), 5u);
  EXPECT_EQ(entries[0]->LabelButton->text, "Rename");
  // The entry for moving left is faded to a quarter but can still be tapped, so the tap has to do
  // nothing.
  EXPECT_FLOAT_EQ(entries[3]->LabelButton->color.a, 0.25f);
  Tap(*entries[3]);
  EXPECT_EQ(Names(), "A B ") << "the first one can't move left";
  Tap(*entries[2]);
  EXPECT_EQ(Names(), "B A ");
  EXPECT_FALSE(editing->sceneContextMenu->Owner().IsActive());

  // "A" is the second card by now, hence index 1.
  strip->GetSceneButtons()[1]->contextButton->Click();
  app.Run(0.1);
  ASSERT_TRUE(editing->sceneContextMenu->Owner().IsActive());
  Tap(Vec2(500, 2000));
  EXPECT_FALSE(editing->sceneContextMenu->Owner().IsActive()) << "a touch elsewhere";

  canvas->Owner().AddComponent<BackKey>();
  strip->GetSceneButtons()[1]->contextButton->Click();
  Press("Escape");
  EXPECT_FALSE(editing->sceneContextMenu->Owner().IsActive());
}

TEST_F(SceneList, ShowsWholeCardsInTheMiddleAsLongAsTheyFit) {
  // Both areas are worked out anew at each call, since the row moves between the checks.
  auto view = [&] { return strip->scrollView->Frame().ScreenArea(); };
  auto row = [&] { return strip->content->ScreenArea(); };
  auto choose = [&](size_t index) {
    model->SetCurrentScene(strip->GetSceneButtons()[index]->SceneInfoData(), false);
    app.Run(0.7);
  };
  for (size_t index : {1, 0}) {
    choose(index);
    EXPECT_NEAR(row().Center().x, view().Center().x, 1);
  }
  Vec2 middle = row().Center();
  // Two cards fit, so a row dragged 300 to the left has to come back to the middle.
  Drag(middle, {-300, 0});
  Up(middle - Vec2(300, 0));
  app.Run(1.5);
  EXPECT_NEAR(row().Center().x, middle.x, 1) << "also after a drag";

  // With seven cards the row is too wide. The last card then brings the right edges together, the
  // first one the left edges, and one in between is centred.
  for (const char* name : {"C", "D", "E", "F", "G"}) AddScene(name);
  choose(6);
  EXPECT_NEAR(row().Max().x, view().Max().x, 1);
  choose(0);
  EXPECT_NEAR(row().x, view().x, 1);
  for (bool isPreviewing : {true, false}) {
    model->isPreviewing = isPreviewing;
    app.Run(1);
    EXPECT_NEAR(row().x, view().x, 1) << isPreviewing;
  }
  choose(3);
  EXPECT_NEAR(CenterOf(*strip->GetSceneButtons()[3]).x, view().Center().x, 2);
}

TEST_F(SceneList, GrowsByCopiesAndAtItsEnd) {
  strip->GetSceneButtons()[0]->duplicateSceneButton->Click();
  // The copy stands right behind its source, while a new scene goes to the end. Both take the next
  // free number.
  EXPECT_EQ(Names(), "A scene-1 B ");
  app.Run(1);
  Tap(*editing->addSceneButton);
  EXPECT_EQ(Names(), "A scene-1 B scene-2 ");
  auto& row = strip->content->Owner();
  EXPECT_EQ(row.Child(row.ChildCount() - 1), &editing->addSceneButton->Owner()) << "the last card";
}

}  // namespace Mokura::Editor
