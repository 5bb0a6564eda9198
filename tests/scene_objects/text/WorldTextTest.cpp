/*
 * Checks texts in the world from record to letters and back. The fixture loads records into
 * consecutive scenes, and the tests change the text through its own methods, through messages or
 * by changing scenes. They measure the result mostly by the size of the box collider, which
 * follows font, wording and depth, and look into the scene's records to see what was written and
 * what was left alone.
 */
#include "core/events/TextEditEvents.h"
#include "core/project/MeshBoundaryFinder.h"
#include "engine/text/Fonts.h"
#include "scene_objects/PlacedWorld.h"
#include "scene_objects/SceneObjectTemplates.h"
#include "scene_objects/text/TextObjectTextTool.h"
#include "scene_objects/text/WorldTextManager.h"

namespace Mokura {

namespace {

class WorldTextTest : public PlacedWorld {
 protected:
  WorldTextTest() {
    Fonts::AddFolder(MOKURA_RESOURCES "/fonts");
    RegisterSceneObjectTemplates(app);
    SceneObject& holder = app.CreateObject("holder");
    texts = holder.AddComponent<WorldTextManager>([&](auto& made) { made.textParent = holder; });
  }

  // In every given scene one record of it.
  TextObjectTextTool& Load(const std::vector<std::shared_ptr<WorldTextData>>& records) {
    // Counted up before use, so the first record goes into scene 1 and the second into scene 2.
    int number = 0;
    for (auto& record : records) {
      auto scene = Scene(++number);
      scene->SceneData->SetTextData(record);
      texts->LoadData(scene->SceneData->worldTextData, true, scene, nullptr);
    }
    // Inactive texts are searched too, and the last one found is handed back.
    return *texts->textParent->GetComponentsInChildren<TextObjectTextTool>(true).back();
  }
  // The uid is the same each time, so records loaded into several scenes describe one text that
  // differs from scene to scene. Whoever needs separate texts has to change the uid.
  std::shared_ptr<WorldTextData> Text(const std::string& text = "Hello") {
    auto record = NewRecord<WorldTextData>("text", "0");
    record->text = text;
    record->font = "Bangers-Regular";
    record->extrude = 0.25f;
    return record;
  }
  static Vec3 BoxOf(TextBase& text) { return text.GetComponent<BoxCollider>()->size; }

  Ref<WorldTextManager> texts;
};

}  // namespace

TEST_F(WorldTextTest, CollidersFollowTheLetters) {
  TextBase& text = Load({Text()});
  Vec3 box = BoxOf(text);
  EXPECT_NEAR(box.z, 0.25f, 1e-4f);
  text.SetDepth(1);
  EXPECT_NEAR(BoxOf(text).z, 1, 1e-4f);
  text.SetRenderText("Hello Hello");
  // Two words and a space should be at least twice as wide; 1.8 leaves room for the margins.
  EXPECT_GT(BoxOf(text).x, 1.8f * box.x);
  text.SetFontName("NunitoSans-Regular");
  EXPECT_NE(BoxOf(text).y, box.y);
  text.SetRenderText("");
  EXPECT_EQ(BoxOf(text).x, 0);
}

TEST_F(WorldTextTest, AMissingFontIsShownInAnotherOneAndStaysWhatItIs) {
  auto record = Text();
  record->font = "fonts/Missing-Bold.ttf";
  int events = CountOf<TextEditEvents::SetDepthTextEvent>([&] { Load({record}); });
  EXPECT_EQ(events, 0);  // or all texts would write themselves back
  TextBase& text = *texts->textParent->GetComponentInChildren<TextBase>(true);
  EXPECT_GT(BoxOf(text).x, 0.5f);
  app.Run(2);
  // Setting the colour writes the record, which must still name the font that was asked for and
  // not the one shown in its place.
  text.SetColor(Color::Red, true);
  auto written = Scene(1)->SceneData->worldTextData.Find("text");
  EXPECT_EQ(written->font, "fonts/Missing-Bold.ttf");
  EXPECT_EQ(written->color, "FF0000");
}

TEST_F(WorldTextTest, OlderRecordsTurnTheTextOrItsLetters) {
  struct Case {
    VectorValue rotation;
    int version;
    Vec3 turn;
    float depthScale, letters;
  };
  // 350 and -10 are the same angle, yet at version 1 only -10 with a z of 0 mirrors the text: x
  // becomes 10, y goes from 20 to 340, and the depth turns to -1. With a z of -5 the angles are
  // just brought between 0 and 360. At version 2 the object stays as it is and its letters turn by
  // 180.
  for (const Case& each :
       {Case{{"350", "20", "0"}, 1, {350, 20, 0}, 1, 0}, Case{{"-10", "20", "0"}, 1, {10, 340, 0}, -1, 0},
        Case{{"-10", "20", "-5"}, 1, {350, 20, 355}, 1, 0}, Case{{"0", "20", "0"}, 2, {0, 20, 0}, 1, 180}}) {
    auto record = Text();
    // The angles are texts and are appended, which gives uids such as text3500 and text-10-5, so
    // each case gets an object of its own.
    record->uid += each.rotation.x + each.rotation.z;
    record->rotation = each.rotation;
    record->version = each.version;
    SceneObject& object = Load({record}).Owner();
    app.Run(0.1);
    for (int axis : {0, 1, 2}) EXPECT_NEAR(object.LocalEulerAngles()[axis], each.turn[axis], 0.01f);
    EXPECT_EQ(object.LocalScale().z, each.depthScale);
    EXPECT_NEAR(object.Child(0)->LocalEulerAngles().y, each.letters, 0.01f);
  }
}

TEST_F(WorldTextTest, MirroredTextsComeBackAsTheyWere) {
  SceneObject& object = Load({Text()}).Owner();
  app.Run(0.1);
  // Each bit of the number mirrors one axis: 5 gives the scale -1, 2, -3. The eight rounds cover
  // all combinations.
  for (int signs = 0; signs < 8; ++signs) {
    object.SetLocalScale({signs & 1 ? -1 : 1, signs & 2 ? -2 : 2, signs & 4 ? -3 : 3});
    object.SetLocalEulerAngles({10, 20, 30});
    Matrix4 before = object.LocalToWorld();
    Raise(TransformEvents::TransformScaleFinishEvent());
    GoTo(2);
    app.Run(0.1);
    // The placement is wiped while scene 2 is shown, so it can come back only from what scene 1
    // has kept.
    object.ResetLocalPlacement();
    GoTo(1);
    // Compares the axes of the matrix and not angles and scale, because two mirrored axes equal
    // half a turn and the same placement can be written in several ways.
    for (int axis : {0, 1, 2}) {
      EXPECT_LT(glm::distance(before[axis], object.LocalToWorld()[axis]), 0.001f) << signs;
    }
    app.Run(0.5);
  }
}

TEST_F(WorldTextTest, ColourAndThicknessGlideFromSceneToScene) {
  auto second = Text();
  second->color = "0000FF";
  second->extrude = 1;
  TextObjectTextTool& text = Load({Text(), second});
  app.Run(2);
  EXPECT_EQ(text.SelectedColor, Color::White);
  GoTo(2);
  // On the way from 0.25 to 1 the depth must be strictly in between; after 0.47 in all it has to
  // be exactly 1.
  app.Run(0.17);
  EXPECT_GT(text.GetDepth(), 0.3f);
  EXPECT_LT(text.GetDepth(), 0.95f);
  app.Run(0.3);
  EXPECT_EQ(text.GetDepth(), 1);
  EXPECT_EQ(text.textObj->GetMaterial()->GetColor(), Color(0, 0, 1));
}

TEST_F(WorldTextTest, WhatScriptsChangeLastsUntilASceneShowsIt) {
  TextBase& text = Load({Text(), Text()});
  app.Run(0.5);
  Vec3 box = BoxOf(text);
  text.Owner().SendMessage("SetFontName", std::string("NunitoSans-Bold"));
  EXPECT_NE(BoxOf(text), box);
  box = BoxOf(text);
  text.Owner().SendMessage("SetRenderText", std::string("12 : 10"));
  text.Owner().SendMessage("SetDepth", 1.0);
  EXPECT_GT(BoxOf(text).x, box.x);
  EXPECT_EQ(BoxOf(text).z, 1);
  // Text this long is turned down with an exception that reaches the caller of SendMessage.
  EXPECT_THROW(text.Owner().SendMessage("SetRenderText", std::string(1'000'000, 'x')), std::runtime_error);
  text.Owner().SendMessage("SetDepth", std::nan(""));
  GoTo(2);
  app.Run(0.5);
  EXPECT_EQ(BoxOf(text), box);
  // Both records still hold the wording and the font they were loaded with, so what a script
  // changes isn't written into the project.
  for (int scene : {1, 2}) {
    auto record = Scene(scene)->SceneData->worldTextData.Find("text");
    EXPECT_EQ(record->text + record->font, "HelloBangers-Regular");
  }
}

TEST_F(WorldTextTest, ANewTextStandsOnItsPlaceAndACopyHasItsOwnColour) {
  TextBase& text = texts->Create({.Position = {0, 1, 0}, .SceneFileId = "1"});
  EXPECT_EQ(texts->SelectedText, &text);
  // The given position is where the lower edge of the text comes to stand, not its middle.
  EXPECT_NEAR(MeshBoundaryFinder::CalculateColliderBoundaries(text.Owner()).bottom.y, 1, 0.001f);
  EXPECT_EQ(Scene(1)->SceneData->worldTextData.begin()->get()->font, "Bangers-Regular");
  EXPECT_EQ(Scene(1)->SceneData->worldTextData.begin()->get()->version, 2) << "it looks to the front";

  // The copy needs a material of its own; with a shared one, painting it red would turn the first
  // text red as well.
  auto& copy = Instantiate(dynamic_cast<TextObjectTextTool&>(text));
  copy.SetColor(Color::Red);
  EXPECT_EQ(copy.textObj->GetMaterial()->GetColor(), Color::Red);
  EXPECT_EQ(dynamic_cast<TextObjectTextTool&>(text).textObj->GetMaterial()->GetColor(), Color::White);
}

}  // namespace Mokura
