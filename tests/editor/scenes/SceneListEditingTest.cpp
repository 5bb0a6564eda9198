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
  EXPECT_FLOAT_EQ(entries[3]->LabelButton->color.a, 0.25f);
  Tap(*entries[3]);
  EXPECT_EQ(Names(), "A B ") << "the first one can't move left";
  Tap(*entries[2]);
  EXPECT_EQ(Names(), "B A ");
  EXPECT_FALSE(editing->sceneContextMenu->Owner().IsActive());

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

TEST_F(SceneList, GrowsByCopiesAndAtItsEnd) {
  strip->GetSceneButtons()[0]->duplicateSceneButton->Click();
  EXPECT_EQ(Names(), "A scene-1 B ");
  app.Run(1);
  Tap(*editing->addSceneButton);
  EXPECT_EQ(Names(), "A scene-1 B scene-2 ");
  auto& row = strip->content->Owner();
  EXPECT_EQ(row.Child(row.ChildCount() - 1), &editing->addSceneButton->Owner()) << "the last card";
}

}  // namespace Mokura::Editor
