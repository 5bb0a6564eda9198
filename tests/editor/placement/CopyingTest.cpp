/*
 * Checks how things are created, copied, deleted and changed, comparing live objects with their
 * scene records. The fixture adds a second scene, "2", beside the first, "1", so that an object
 * can belong to both and a test can see which records are touched. Make creates a thing, checks
 * that this took exactly one undo step, and gets the object from Latest. Latest reads the current
 * selection, so it has to be asked before something else is selected.
 */
#include "editor/EditorScreen.h"
#include "editor/gizmo/SelectionBounds.h"
#include "engine/scene/App.h"

namespace Mokura::Editor {

namespace {

class Placing : public EditorScreen {
 protected:
  Placing() {
    auto scene = std::make_shared<SceneInfoData>();
    scene->SceneInfo = std::make_shared<PmokLoader::SceneInfo>();
    scene->SceneInfo->fileId = "2";
    scene->SceneData = std::make_shared<GameSaveManager>();
    model().AddScene("project", scene, false);
  }
  SceneProjectDataManager& model() { return manager->DataManager(); }
  GameSaveManager& Records(const char* scene) { return *model().GetSceneByFileId(scene)->SceneData; }
  static std::string UidOf(const SceneObject& object) {
    return object.GetComponent<ComponentMetaData>()->metaData.uid;
  }
  // Gives an empty pointer when the scene has no record with this UID, which the deletion test
  // relies on.
  InstantiablePtr RecordOf(const SceneObject& object, const char* scene = "1") {
    return Records(scene).GetObjectWithUID(UidOf(object));
  }
  static const std::vector<std::string>& ScenesOf(const SceneObject& object) {
    return object.GetComponent<CreationInstance>()->SceneOwnerFileIds;
  }
  size_t Steps() { return manager->ActivityManager->UndoData().size(); }
  SceneObject& Make(CreationType type, Vec3 place) {
    // Counted before the creation, so the check holds however many steps a test has made already.
    size_t before = Steps();
    manager->CreationMobile(type, place);
    EXPECT_EQ(Steps(), before + 1);
    SceneObject& made = Latest(type);
    app.Run(0.5);
    return made;
  }
  // Texts, images, videos and annotations are each found through the manager of their kind. A
  // plain object is the anchor of the selection instead.
  SceneObject& Latest(CreationType type) {
    auto& bindings = app.ActiveScene().Bindings();
    if (type == CreationType::Text) return bindings.Get<WorldTextManager>().SelectedText->Owner();
    if (type == CreationType::Image) return bindings.Get<ImageManager>().selectedImage->Owner();
    if (type == CreationType::Video) return bindings.Get<VideoManager>().selectedVideo->Owner();
    if (type == CreationType::Annotation) return bindings.Get<AnnotationManager>().SelectedPoint->Owner();
    return *manager->AnchorObject();
  }
};

}  // namespace

TEST_F(Placing, AnObjectStandsWhereTheGroundIsTapped) {
  SceneObject& source = app.CreateObject("11_furnitures_17_laptop-01");
  source.AddComponent<BoxCollider>();
  // The template waits far below the ground, so it isn't in the way of the taps.
  source.SetPosition({0, -50, 0});
  manager->Snap = true;
  Raise(BuildModeEvents::ObjectLibrarySelectedEvent{&source});
  EXPECT_EQ(manager->CurrentState(), CreationState::Create);
  int created = 0;
  auto listening = Listen<BuildModeEvents::CreateObjectEvent>([&](const auto&) { ++created; });
  int count = manager->ObjectCount();
  // Snapping rounds to whole units on the ground: 1.4 becomes 1 and -2.4 becomes -2.
  manager->TapExecuted(PointOf(Vec3(1.4f, 0, -2.4f)));
  SceneObject* placed = manager->AnchorObject();
  ASSERT_TRUE(placed);
  EXPECT_NEAR(placed->Position().x, 1, 1e-3);
  EXPECT_NEAR(placed->Position().y, 1, 1e-3) << "twice as large, and on the ground";
  EXPECT_NEAR(placed->Position().z, -2, 1e-3);
  EXPECT_EQ(placed->Name(), "11_furnitures_17_laptop-01_id001");
  EXPECT_EQ(manager->CurrentState(), CreationState::Select);
  EXPECT_EQ(created, 1);
  EXPECT_EQ(Steps(), 1u);
  EXPECT_EQ(manager->ObjectCount(), count + 1);
  ASSERT_TRUE(RecordOf(*placed));
  // The record carries a short, readable alias beside the long object name.
  EXPECT_EQ(RecordOf(*placed)->aliasName, "Laptop");
  // A type that has no way to be created throws instead of being passed over in silence.
  EXPECT_THROW(manager->CreationMobile(CreationType(5), {}), std::out_of_range);
}

TEST_F(Placing, FlatThingsFaceTheFrontAsLongAsTheCameraSeesThemSo) {
  // Each case is a place on the ground and the expected turn about the up axis in degrees. The
  // turns are multiples of 45, so a thing doesn't follow the camera by small amounts.
  const std::pair<Vec3, float> cases[] = {
      {{0, 0, 0}, 0}, {{4, 0, -4}, 0}, {{-4, 0, 4}, 45}, {{12, 0, 7}, 315}, {{9, 0, 14}, 225}};
  for (auto [place, turn] : cases) {
    for (CreationType type : {CreationType::Text, CreationType::Image, CreationType::Video}) {
      SceneObject& made = Make(type, place);
      // Comparing the rotations by the angle between them makes 315 and -45 degrees count as the
      // same turn.
      EXPECT_NEAR(AngleBetween(made.Rotation(), AngleAxis(turn, Engine::Up)), 0, 0.1f)
          << place.x << " " << int(type);
      EXPECT_NEAR(BoundsOf(made).min.y, 0, 0.01f);
    }
  }
}

TEST_F(Placing, TheRecordOfANewTextSaysThatItIsWhite) {
  auto record = RecordOf(Make(CreationType::Text, {0, 0, 0}));
  // The colour is stored as six hex digits without a leading #.
  EXPECT_EQ(std::dynamic_pointer_cast<WorldTextData>(record)->color, "FFFFFF");
}

TEST_F(Placing, EverythingStandsOnTheThingThatWasTappedAndNothingElseIsSelected) {
  SceneObject& source = app.CreateObject("11_furnitures_17_laptop-01");
  source.AddComponent<BoxCollider>();
  source.SetPosition({0, -50, 0});
  SceneObject& cube = Place({0, 0, 0});
  // The cube fills x and z from -0.5 to 0.5 and y from 0 to 1. So top lies off centre on its upper
  // face, side lies on its face at x = 0.5, and middle is the centre of the upper face.
  const Vec3 top(0.2f, 1, 0.2f), side(0.5f, 0.5f, 0.2f), middle(0, 1, 0), ground(3, 0, 0);
  // Annotations stay at the very point that was tapped. Other things can't hang on a side, so a
  // tap there puts them on the middle of the top.
  struct {
    CreationType type;
    Vec3 tapped, place;
  } cases[] = {{CreationType::Annotation, top, top},       {CreationType::Annotation, side, side},
               {CreationType::Annotation, ground, ground}, {CreationType::Object, top, top},
               {CreationType::Object, side, middle},       {CreationType::Text, top, top},
               {CreationType::Text, side, middle},         {CreationType::Image, top, top}};
  for (auto& [type, tapped, place] : cases) {
    SCOPED_TRACE(std::to_string(int(type)) + " at " + std::to_string(tapped.y));
    manager->SelectAnchorObject(cube);
    Raise(BuildModeEvents::ChangeCreationTypeEvent{type});
    Raise(BuildModeEvents::CreationStateEvent{CreationState::Create});
    if (type == CreationType::Object) Raise(BuildModeEvents::ObjectLibrarySelectedEvent{&source});
    // Starting a creation has dropped the cube from the selection, though it was the anchor a
    // moment ago.
    EXPECT_FALSE(manager->AnchorObject());
    manager->TapExecuted(PointOf(tapped));
    SceneObject& made = Latest(type);
    Vec3 foot = made.Position();
    // A thing's position need not be at its foot, so the lowest point of its bounds is compared.
    // An annotation is compared by its position alone.
    if (type != CreationType::Annotation) foot.y = BoundsOf(made).min.y;
    EXPECT_NEAR(glm::distance(foot, place), 0, 0.01f) << foot.x << " " << foot.y << " " << foot.z;
    // Removed before the next case, or the next tap could land on this thing instead of the cube.
    manager->DeleteObject({&made}, "1", false);
    app.Run(0.5);
  }
}

TEST_F(Placing, ACopyHasAllThatItsSourceHas) {
  SceneObject &chair = Place({0, 0, 0}), &note = Make(CreationType::Annotation, {3, 0, 0}),
              &text = Make(CreationType::Text, {0, 0, 3}), &image = Make(CreationType::Image, {3, 0, 3});
  // These values are set straight in the records, so a copy built from the looks of the live
  // object would lack them.
  std::static_pointer_cast<Object3DData>(RecordOf(chair))->animation = {"Wave", "Loop"};
  std::static_pointer_cast<AnnotationData>(RecordOf(note))->title = "Title";
  std::static_pointer_cast<ImageObjectData>(RecordOf(image))->facingCamera = true;
  CreationManager::Objects sources{&chair, &note, &text, &image};
  manager->DeselectAllObject();
  for (SceneObject* object : sources) {
    // The first object becomes the anchor and the others join it, so the selection has the order
    // of sources.
    manager->AnchorObject() ? manager->MultiSelectObject(*object) : manager->SelectAnchorObject(*object);
  }
  size_t steps = Steps();
  manager->DuplicateObject();
  EXPECT_EQ(Steps(), steps + 1);
  // The copies are now the selection, in the order of their sources, which lets the loop below
  // compare them by index.
  auto copies = manager->Selection();
  ASSERT_EQ(copies.size(), sources.size());
  auto describe = [&](const SceneObject& object) {
    // The clone keeps the real record intact while the UID is blanked. That is the one field in
    // which source and copy may differ; even the position has to match.
    InstantiablePtr record = RecordOf(object)->Clone();
    record->uid = "";
    GameSaveManager scene;
    scene.SetRecord(record);
    return ToJson(scene);
  };
  // The times add up: 0, 0.02, 0.22 and 1.22 seconds after copying. The record must hold the final
  // size even while the live object is still swinging.
  for (float seconds : {0.0f, 0.02f, 0.2f, 1.0f}) {  // also while the copies swing
    app.Run(seconds);
    for (size_t i = 0; i < copies.size(); ++i) {
      EXPECT_NE(UidOf(*copies[i]), UidOf(*sources[i]));
      EXPECT_EQ(describe(*copies[i]), describe(*sources[i])) << seconds;
    }
  }
  EXPECT_EQ(copies[3]->Name().substr(0, 6), "Img_id");
}

TEST_F(Placing, ADoubleClickMakesOneCopy) {
  manager->SelectAnchorObject(Place({0, 0, 0}));
  int count = manager->ObjectCount();
  // The second call comes 0.15 seconds after the first and is ignored. The third comes a second
  // later and counts, which makes two copies.
  for (float pause : {0.15f, 1.0f, 0.0f}) {
    manager->DuplicateObject();
    app.Run(pause);
  }
  EXPECT_EQ(manager->ObjectCount(), count + 2);
}

TEST_F(Placing, AGestureEndsTheSwingOfACopy) {
  SceneObject& chair = Place({0, 0, 0});
  manager->SelectAnchorObject(chair);
  manager->DuplicateObject();
  SceneObject& copy = *manager->AnchorObject();
  app.Run(0.05);
  // Makes sure that the swing is really under way; otherwise the checks below would prove nothing.
  ASSERT_NE(copy.LocalScale(), Vec3(1));
  copy.SetPosition({5, 0, 0});
  // The end of a gesture writes the object, so its size has to be settled first, or a half-swung
  // scale would be recorded.
  Raise(TransformEvents::TransformMoveFinishEvent());
  EXPECT_EQ(copy.LocalScale(), Vec3(1));
  EXPECT_EQ(RecordOf(copy)->scale.x, "1");
  EXPECT_EQ(RecordOf(copy)->position.x, "5");
}

TEST_F(Placing, DeletingTakesAnObjectOutOfThisSceneOnly) {
  SceneObject &shared = Place({0, 0, 0}), &own = Place({3, 0, 0});
  model().AddCreationsToScene("2", false, {&shared});
  // The reference turns false once the object is destroyed, so it can be asked safely after the
  // deletion. The UID is copied for the same reason.
  Ref<SceneObject> ended = own;
  std::string uid = UidOf(own);
  int count = manager->ObjectCount();
  manager->SelectAnchorObject(shared);
  manager->MultiSelectObject(own);
  manager->DeleteObject();
  // Two objects were deleted in one step, but the count drops by one: the shared object lives on,
  // hidden, for scene "2".
  EXPECT_EQ(manager->ObjectCount(), count - 1);
  EXPECT_EQ(Steps(), 1u);
  app.Run(0.1);
  EXPECT_FALSE(ended);
  EXPECT_FALSE(Records("1").GetObjectWithUID(uid));
  EXPECT_EQ(ScenesOf(shared), std::vector<std::string>{"2"});
  EXPECT_FALSE(RecordOf(shared, "1"));
  EXPECT_TRUE(RecordOf(shared, "2"));
  EXPECT_EQ(shared.Tag(), "hidden");
  manager->DeleteObject({&shared}, "1", true);
  EXPECT_EQ(Steps(), 1u) << "it isn't there any more";
}

TEST_F(Placing, AChangeOfContentsLeavesOtherScenesAlone) {
  SceneObject& text = Make(CreationType::Text, {0, 0, 0});
  size_t steps = Steps();
  // An object of one scene is handed back as it is, and a step is recorded for the coming change.
  EXPECT_EQ(&manager->CheckBreakAndGetModifiedInstance(text), &text);
  EXPECT_EQ(Steps(), steps + 1);
  model().AddCreationsToScene("2", false, {&text});
  // Now two scenes own the text, so scene "1" gets a copy to change and the original is left to
  // scene "2". Making the copy and the change to come share one step.
  SceneObject& copy = manager->CheckBreakAndGetModifiedInstance(text);
  EXPECT_EQ(Steps(), steps + 2) << "one step back";
  ASSERT_NE(&copy, &text);
  EXPECT_EQ(manager->AnchorObject(), &copy);
  EXPECT_EQ(ScenesOf(copy), std::vector<std::string>{"1"});
  EXPECT_EQ(ScenesOf(text), std::vector<std::string>{"2"});
  copy.GetComponent<TextBase>()->SetRenderText("changed", true);
  EXPECT_EQ(Records("1").worldTextData[0]->text, "changed");
  EXPECT_NE(Records("2").worldTextData[0]->text, "changed");
}

}  // namespace Mokura::Editor
