/*
 * Makes edits on a project of three scenes and checks that undoing and redoing them restores the
 * project, the objects in view and the events that are told. Most tests record the old state in
 * the history first, make the change, let the app run, and then step back and forth. The helpers
 * read through uids and scene records, so a check still works after an object was deleted and made
 * again. The later tests cover footing, flipped texts, kept looks, the limit of steps, the last
 * scene and objects that can't be loaded for now.
 */
#include "assets/SamplePackage.h"
#include "backend/Locations.h"
#include "editor/contents/Footing.h"
#include "editor/undo/UndoWorld.h"
#include "engine/physics/Collider.h"
#include "scene_objects/annotations/Billboard.h"

namespace Mokura::Editor {

namespace {

// Each kind of edit on the objects of the first scene.
class EachEdit : public UndoWorld {
 protected:
  // One kind of edit. The look is read before it, after it, after undoing and after redoing, and
  // must give before, after, before and after.
  struct Case {
    const char* name;
    std::function<void()> edit;
    std::function<std::string()> look;
    const char *before, *after;
    const char *undoEvents, *redoEvents;  // those of objects and scenes
  };

  // The listeners live only as long as this call, so it hears nothing but the action. The words
  // come in the order of the events, and the closing "undone" or "redone" shows that the others
  // came before it.
  std::string Hear(const std::function<void()>& action) {
    std::string heard;
    using namespace BuildModeEvents;
    auto created = Listen<CreateObjectEvent>([&](auto&) { heard += "created "; });
    auto deleted = Listen<ObjectMarkedDeletedEvent>([&](auto&) { heard += "deleted "; });
    auto scene = Listen<CurrentSceneSetEvent>([&](auto&) { heard += "scene "; });
    auto undone = Listen<UndoProcessedEvent>([&](auto&) { heard += "undone"; });
    auto redone = Listen<RedoProcessedEvent>([&](auto&) { heard += "redone"; });
    action();
    return heard;
  }
  // Looks the object up at each call, because one that was deleted and brought back need not be
  // the same SceneObject. It must exist and have the component, as neither is checked.
  template <class T>
  T& The(const char* uid) {
    return *Find(uid)->GetComponent<T>();
  }
  std::string SceneNames() {
    std::string names;
    for (auto& name : model().GetProjectScene()->GetSceneNames()) names += name + " ";
    return names;
  }
  std::string Has(const char* uid, int scene) {
    // Asks the record and not the objects in view, so it can answer for a scene that isn't open.
    bool isRecorded = Scene(scene)->SceneData->GetObjectWithUID(uid) != nullptr;
    return isRecorded ? "there" : "gone";
  }
};

}  // namespace

TEST_F(EachEdit, IsUndoneAndDoneAgain) {
  const std::string first = "s0";
  // Undoing a creation is heard as a deletion, and redoing it as a creation. Undoing a deletion
  // tells only "undone", so code that waits for a created event won't learn of it there.
  const Case cases[] = {
      {"create", [&] { editor->CreationMobile(CreationType::Text, Vec3(0)); },
       [&] { return std::to_string(Current()->SceneData->worldTextData.size()); }, "1", "2", "deleted undone",
       "created redone"},
      {"delete", [&] { editor->DeleteObject({Find("image")}, first, true); },
       [&] { return Has("image", 0) + " " + Has("image", 1); }, "there there", "gone there", "undone",
       "deleted redone"},
      {"transform",
       [&] {
         // Recorded while the wall is still at 0. The finish event comes after the move, when the
         // wall stands at 7, which redoing has to bring back.
         history().RecordTransformActivity({Find("wall")}, first);
         Find("wall")->SetLocalPosition({7, 0, 0});
         Raise(TransformEvents::TransformMoveFinishEvent());
       },
       [&] { return NumberText(Find("wall")->Position().x); }, "0", "7", "undone", "redone"},
      {"text",
       [&] {
         history().RecordTextActivity(*Find("text"), first);
         The<TextBase>("text").SetRenderText("Changed", true);
       },
       [&] { return The<TextBase>("text").GetRenderText(); }, "Halo Dunia", "Changed", "undone", "redone"},
      {"annotation",
       [&] {
         history().RecordAnnotationActivity(*Find("note"), first);
         The<AnnotationPoint>("note").SetAnnotation("Changed", true);
       },
       [&] { return The<AnnotationPoint>("note").Annotation; }, "A wall", "Changed", "undone", "redone"},
      {"video",
       [&] {
         history().RecordVideoActivity(*Find("video"), first);
         The<YoutubeSimplifiedController>("video").SetLooping(false);
       },
       [&] { return The<YoutubeSimplifiedController>("video").IsLooping() ? "loops" : "ends"; }, "loops",
       "ends", "undone", "redone"},
      {"image",
       [&] {
         auto& images = Get<ImageManager>();
         // The manager changes the image that is selected, so this has to be set first. No step is
         // recorded here: setting the address must do that itself, or there would be nothing to
         // undo.
         images.selectedImage = The<ImageObjectLoader>("image");
         images.SetImageUrl("http://localhost:1/new.png");
       },
       [&] { return The<ImageObjectLoader>("image").GetImageURL(); }, "", "http://localhost:1/new.png",
       "undone", "redone"},
      {"hide", [&] { editor->ToggleHidden(*Find("wall"), true); },
       [&] { return The<CreationInstance>("wall").IsHidden ? "hidden" : "shown"; }, "shown", "hidden",
       "undone", "redone"},
      {"add scene", [&] { model().AddNewScene("room", true); }, [&] { return SceneNames(); },
       "scene-1 scene-2 scene-3 ", "scene-1 scene-2 scene-3 scene-4 ", "scene undone", "scene redone"},
      {"move scene", [&] { model().Move(Scene(0), SceneMoveDirection::Right, true); },
       [&] { return SceneNames(); }, "scene-1 scene-2 scene-3 ", "scene-2 scene-1 scene-3 ", "undone",
       "redone"},
      {"rename scene",
       [&] {
         history().RecordSceneInfoActivity(Scene(0)->SceneInfo);
         // The alias stands in for the name in the list, so "Start" takes the place of "scene-1".
         Scene(0)->SceneInfo->sceneAlias = "Start";
       },
       [&] { return SceneNames(); }, "scene-1 scene-2 scene-3 ", "Start scene-2 scene-3 ", "undone",
       "redone"},
      {"delete scene", [&] { model().RemoveScene(Scene(1), true, false); }, [&] { return SceneNames(); },
       "scene-1 scene-2 scene-3 ", "scene-1 scene-3 ", "scene undone",
       "deleted deleted deleted deleted deleted scene redone"},
  };
  for (const Case& test : cases) {
    SCOPED_TRACE(test.name);
    // Each case starts from the first scene, wherever the one before it ended.
    model().SetCurrentScene(Scene(0), true);
    app->Run(0.5);
    // Stops the test if the start is wrong, since the cases share one project and the later ones
    // would fail as well.
    ASSERT_EQ(test.look(), test.before);
    test.edit();
    app->Run(0.5);
    EXPECT_EQ(test.look(), test.after);
    EXPECT_EQ(Hear([&] { Undo(); }), test.undoEvents);
    EXPECT_EQ(test.look(), test.before);
    EXPECT_EQ(Hear([&] { Redo(); }), test.redoEvents);
    EXPECT_EQ(test.look(), test.after);
    // Takes the edit back once more, so the next case finds the project as it was.
    Undo();
    EXPECT_EQ(Differences(), "");
  }
}

TEST_F(EachEdit, LeavesTextsAndPicturesStandingInAllScenes) {
  for (const char* uid : {"text", "image"}) {
    for (int i = 0; i < 3; ++i) {
      auto record = Scene(i)->SceneData->GetObjectWithUID(uid)->Clone();
      // The same uid gets scale 1, 2 and 3 in the three scenes, and the text is also tilted and
      // rolled by 0, 70 and 140 degrees. A correction that only suits the open scene would
      // therefore show in the others.
      record->scale = VectorValueExtension::ToVectorValue(Vec3(1 + i));
      if (uid == std::string("text")) record->rotation = {"0", "30", std::to_string(70 * i)};
      Scene(i)->SceneData->SetRecord(record);
    }
  }
  auto feet = [&](const char* uid) {
    std::vector<Vec3> feet;
    // Ends with the first scene, which is the one that the edits and the undoing need open. The
    // results are in this order too, so the first belongs to the third scene.
    for (int i : {2, 1, 0}) {
      model().SetCurrentScene(Scene(i), false);
      app->Run(1);
      auto* box = Find(uid)->GetComponent<BoxCollider>();
      // The middle of the lower edge of the box, in world space. A box with its centre at 0.5 and
      // a height of 1 has it at a local y of 0.
      feet.push_back(Find(uid)->ToWorld({0, box->center.y - box->size.y / 2, 0}));
    }
    return feet;
  };
  auto write = [&] {
    // One record for all three texts, so a single undo has to lead back to the letters before the
    // first of them.
    history().RecordTextActivity(*Find("text"), "s0");
    for (const char* letters : {"One", "One\nTwo", "One\nTwo,\nThree"}) {
      // Comes before the new letters are set, while the text still has the size from which its
      // footing is kept.
      KeepFooting(The<TextBase>("text"), letters, The<TextBase>("text").GetFontName());
      The<TextBase>("text").SetRenderText(letters, true);
    }
  };
  // It arrives while another scene comes into view.
  auto load = [&] {
    history().RecordImageActivity(*Find("image"), "s0");
    // Made before the texture changes and kept after it, so the foot is measured with the old
    // picture and restored with the new one.
    Footing footing(*Find("image"));
    model().SetCurrentScene(Scene(2), false);
    // Only a tenth of a second, so the picture arrives while the objects are still on their way to
    // their places in the third scene.
    app->Run(0.1);
    The<ImageObjectLoader>("image").SetTexture(std::make_shared<Texture>(Picture(4, 1)));
    footing.Keep();
    The<ImageObjectLoader>("image").SetImageURL("wide", true);
  };
  const std::pair<const char*, std::function<void()>> cases[] = {{"text", write}, {"image", load}};
  for (auto& [uid, edit] : cases) {
    // Measured first, as this also opens the first scene again before the project is written down.
    const auto before = feet(uid);
    const std::string project = Project();
    auto expectSame = [&](const char* when) {
      const auto now = feet(uid);
      for (int i = 0; i < 3; ++i) EXPECT_LT(glm::distance(now[i], before[i]), 0.01f) << uid << i << when;
    };
    edit();
    app->Run(1);
    EXPECT_EQ(Differences(), "") << uid;
    // Also brings back the first scene, which the image's edit has left, so that the undo below
    // applies there.
    expectSame(" after it");
    Undo();
    // Undoing has to give back the very same text of the project, not just nearly the same places.
    EXPECT_EQ(Project(), project) << uid;
    Redo();
    expectSame(" done again");
    // Leaves the project as it was for the next uid.
    Undo();
  }
}

TEST_F(EachEdit, OfAFlippedTextIsUndoneWithoutTurningIt) {
  SceneObject& text = *Find("text");
  // The flip is a step of its own, below the change of the text, so the single undo further down
  // must not touch it.
  history().RecordTransformActivity({&text}, "s0");
  text.SetLocalScale({1, -1, 1});
  Raise(TransformEvents::TransformScaleFinishEvent());
  history().RecordTextActivity(text, "s0");
  The<TextBase>("text").SetRenderText("Changed", true);
  // Leaves the scene and comes back, so the text takes its flipped pose from the record.
  for (int scene : {1, 0}) {
    model().SetCurrentScene(Scene(scene), true);
    app->Run(1);
  }
  // The way from the text's position to a point off all its axes. It doesn't depend on where the
  // text stands, but a turn or a mirroring would change it.
  auto corner = [&] { return text.ToWorld({1, 2, 3}) - text.Position(); };
  const Vec3 before = corner();
  Undo();
  EXPECT_LT(glm::distance(corner(), before), 0.001f);
}

TEST_F(EachEdit, OfObjectsMakesThePictureOfTheSceneOutOfDate) {
  history().RecordSceneInfoActivity(Scene(0)->SceneInfo);
  model().Move(Scene(0), SceneMoveDirection::Right, true);
  // Moving a scene leaves the picture as good as it was, while hiding an object changes what the
  // picture shows.
  EXPECT_FALSE(model().NeedsNewPicture());
  editor->ToggleHidden(*Find("wall"), true);
  EXPECT_TRUE(model().NeedsNewPicture());
  model().KeepPictures();
  EXPECT_TRUE(model().NeedsNewPicture()) << "none was taken";
}

TEST_F(EachEdit, BringsBackTheLooksThatOnlyRecordsKnow) {
  // With the other two scenes gone, no further scene holds these objects.
  for (const char* scene : {"s1", "s2"}) {
    model().RemoveScene(model().GetSceneByFileId(scene), false, false);
  }
  TexturePtr picture = std::make_shared<Texture>(Picture(4, 2, Color::Red));
  The<ImageObjectLoader>("image").SetTexture(picture);
  auto version = The<TextBase>("text").GetVersion();
  // The note is named before the wall it is pinned to, so on undoing it can come back while its
  // wall is still missing.
  editor->DeleteObject({Find("note"), Find("image"), Find("text"), Find("wall")}, "s0", true);
  app->Run(0.5);
  ASSERT_FALSE(Find("note"));
  Undo();
  EXPECT_TRUE(The<AnnotationPoint>("note").Line());
  EXPECT_TRUE(The<Billboard>("image").IsEnabled());
  EXPECT_EQ(The<ImageObjectLoader>("image").LoadedTexture(), picture) << "from memory, not from the servers";
  EXPECT_EQ(The<TextBase>("text").GetVersion(), version);
  Vec3 before = Find("note")->Position();
  // Moves the wall by 3 along x. The note follows only if it found the new wall again.
  Find("wall")->SetPosition(Find("wall")->Position() + Right * 3.0f);
  app->Run(0.5);
  EXPECT_NEAR(Find("note")->Position().x, before.x + 3, 1e-3)
      << "pinned to the wall, which came back after it";
}

TEST_F(EachEdit, StepsAreLimitedAndForgottenAsTheyShouldBe) {
  // Records without changing anything, as only the number of steps matters here.
  auto edit = [&] { history().RecordTransformActivity({Find("wall")}, Current()->SceneInfo->fileId); };
  // Sixteen steps where fifteen are kept, so the oldest is dropped.
  for (int i = 0; i < 16; ++i) edit();
  EXPECT_EQ(history().UndoData().size(), 15u);
  Undo();
  Undo();
  Redo();
  // Two undone and one done again leave one step to redo. A new edit then empties that list.
  EXPECT_EQ(history().RedoData().size(), 1u);
  edit();
  EXPECT_EQ(history().RedoData().size(), 0u);
  editor->DeleteObject({}, "s0", true);
  EXPECT_EQ(history().UndoData().size(), 15u) << "nothing was deleted";
  history().CancelLastUndoData();
  EXPECT_EQ(history().UndoData().size(), 14u);

  model().SetCurrentScene(Scene(1), true);
  // The step belongs to the first scene while the second is open. This undo only opens the first
  // scene and leaves the step in the list.
  Raise(BuildModeEvents::UndoEvent());
  EXPECT_EQ(Current(), Scene(0)) << "first its scene comes back";
  EXPECT_EQ(history().UndoData().size(), 14u);

  history().IsRecordingActivity = false;
  edit();
  // Nothing was recorded, so this must not take away the step of an earlier edit, and the undo
  // after it must not use one up.
  history().CancelLastUndoData();
  Raise(BuildModeEvents::UndoEvent());
  EXPECT_EQ(history().UndoData().size(), 14u);
}

TEST_F(EachEdit, TheOnlySceneStays) {
  model().AddNewScene("room", true);
  for (const char* scene : {"s0", "s1", "s2"}) {
    // Leaves only the added scene, which undoing its creation would take away.
    model().RemoveScene(model().GetSceneByFileId(scene), false, false);
  }
  app->Run(0.5);
  std::string before = Project();
  Undo();
  EXPECT_EQ(Project(), before);
  // The step that can't be undone is dropped and doesn't turn into one to redo.
  EXPECT_TRUE(history().UndoData().empty());
  EXPECT_TRUE(history().RedoData().empty());
}

// A user's object whose package has gone from the device while the servers are away.
TEST_F(EachEdit, WhatCannotBeHadIsTriedAgain) {
  const std::string id = "1_user_1_mokf-Box";
  std::string path = *Locations::Instance().Package(id);
  auto content = SampleContent(path);
  ASSERT_TRUE(CreateMokFile(content));
  auto& objects = Get<Object3DManager>();
  auto& packages = Get<CustomComponentController>();
  SceneObject* box = nullptr;
  packages.OpenMokFromId(id, [&](const LoadedCustomObject& opened) {
    objects.Create(*opened.sceneObjectData, {.SceneFileId = "s0"}, [&](SceneObject& made) { box = &made; });
  });
  // The package is opened and the object made through callbacks, so the app has to run until the
  // inner one has set the box.
  ASSERT_TRUE(RunUntil([&] { return box != nullptr; }));
  // Copied now, because the box is deleted below and its new object can only be found by uid.
  std::string uid = box->GetComponent<ComponentMetaData>()->metaData.uid;
  app->Run(0.5);
  // An older step beneath the deletion, needed to see whether a failing one blocks it.
  history().RecordTransformActivity({Find("wall")}, "s0");
  editor->DeleteObject({box, Find("text")}, "s0", true);
  app->Run(0.5);
  std::string package = path + ".mok";
  // The package lies either in a file with this ending or at the path itself, and whichever exists
  // is moved.
  if (!Files::Exists(package)) package = path;
  ASSERT_TRUE(Files::Move(package, path + ".away"));
  // Forgets the packages already opened, so that the box has to come from the device.
  packages.Clear();
  app->Run(0.5);

  Undo();
  EXPECT_EQ(popups->notice, "Some objects can't be loaded now. Please try again later");
  EXPECT_EQ(popups->spinner, "");
  // What can be had comes back at once, while the step stays in the list for the sake of the box.
  EXPECT_EQ(Has("text", 0), "there");
  EXPECT_FALSE(Find(uid));
  ASSERT_EQ(history().UndoData().size(), 2u);
  Undo();
  // The second try fails as well and keeps both steps. The third passes over it and undoes the
  // older one.
  EXPECT_EQ(history().UndoData().size(), 2u);
  Undo();
  EXPECT_EQ(history().UndoData().size(), 1u) << "it doesn't keep older steps from being undone";

  ASSERT_TRUE(Files::Move(path + ".away", package));
  Raise(BuildModeEvents::UndoEvent());
  Raise(BuildModeEvents::UndoEvent());  // dropped while the first is at work
  // Waits for both: the box may be found before the history has finished its work.
  ASSERT_TRUE(RunUntil([&] { return Find(uid) && !history().IsProcessing(); }));
  app->Run(0.5);
  EXPECT_EQ(Differences(), "");
  EXPECT_TRUE(history().UndoData().empty());
}

}  // namespace Mokura::Editor
