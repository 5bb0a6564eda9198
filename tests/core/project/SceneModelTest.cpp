#include <gtest/gtest.h>

#include "core/events/EventManager.h"
#include "core/project/ComponentMetaData.h"
#include "core/project/SceneProjectDataManager.h"
#include "core/utilities/Photographer.h"
#include "engine/base/Logger.h"
#include "engine/render/Graphics.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"
#include "engine/ui/Canvas.h"

namespace Mokura {

namespace {

// Everything that the model tells anybody, in order. Scenes go by their alias.
std::string heard;
void Log(const std::string& line) { heard += line + "\n"; }

// A missing scene reads "none" and an empty alias "nameless", so the two can be told apart in the
// log.
std::string NameOf(const SceneInfoDataPtr& scene) {
  return !scene ? "none" : scene->SceneInfo->sceneAlias.empty() ? "nameless" : scene->SceneInfo->sceneAlias;
}

// Hub and recorder in one object: SceneActivities returns the editor itself, so what the model
// records for undo lands in the same log as its events, and their order can be compared.
struct Editor : Component, IEditorHub, ISceneActivityRecorder {
  void DeselectAllObject() override { Log("deselect"); }
  std::string NextIdCreation() override { return "_id001"; }
  ISceneActivityRecorder& SceneActivities() override { return *this; }

  void RecordAddSceneActivity(int index, const SceneInfoPtr& info) override {
    Log("record add " + info->sceneAlias + " at " + std::to_string(index));
  }
  void RecordDeleteSceneActivity(int index, const SceneInfoDataPtr& scene) override {
    Log("record delete " + NameOf(scene) + " at " + std::to_string(index));
  }
  void RecordDuplicateSceneActivity(const std::string& source, DuplicateDirection,
                                    const SceneInfoDataPtr& copy) override {
    Log("record duplicate " + source + " as " + NameOf(copy));
  }
  void RecordMoveSceneActivity(const SceneInfoDataPtr& scene, SceneMoveDirection) override {
    Log("record move " + NameOf(scene));
  }
  void RecordAddToSceneActivity(const std::vector<SceneObject*>& objects,
                                const std::string& target) override {
    // Names just the first object, so the list must not be empty, and further objects in it leave
    // no trace in the log.
    Log("record add " + objects[0]->Name() + " to " + target);
  }
  void RecordImageActivity(SceneObject&, const std::string&) override {}
  void RecordDuplicateToSceneActivity(const std::vector<SceneObject*>& objects, const std::string& target,
                                      const std::string& source) override {
    Log("record copy " + objects[0]->Name() + " to " + target + " from " + source);
  }
};

// Needs a ComponentMetaData on the same object, since GetUID dereferences it without a check.
struct Placed : Component, PlacedObject {
  std::string GetUID() override { return GetComponent<ComponentMetaData>()->metaData.uid; }
  void UpdateSceneData(const SceneInfoDataPtr& scene) override { Log("write into " + NameOf(scene)); }
  void UpdateObjectProperties(const SceneInfoDataPtr&, const SceneInfoDataPtr& scene, bool) override {
    Log("apply " + NameOf(scene));
  }
  void FadeObjectVisible(bool) override { Log("show"); }
  // The pose lasts as long as the returned subscription, whose end logs "back". Both lines tell
  // the camera's x at that moment, which shows whether the camera was moved before the pose began
  // and put back before it ended.
  Subscription PoseFor(const SceneInfoDataPtr& scene) override {
    Log("pose for " + NameOf(scene) + SeenFrom());
    return Subscription([this] { Log("back" + SeenFrom()); });
  }
  std::string SeenFrom() {  // notes turn there
    auto* camera = GetApp().FindComponent<Camera>();
    return camera ? " from " + NumberText(camera->Owner().Position().x) : "";
  }
};

// Draws nothing and keeps facts about the view instead. Read fills the asked size with one colour,
// so two pictures of equal size are the same exactly when the colour is.
struct PlainPictures : DrawingDevice {
  Color color = Color::Red;
  size_t drawn = 0;  // in the last thumbnail
  ViewPoint from;    // of the last picture
  std::vector<Vec3> letters;
  void Draw(const View& view) override {
    // Views without a target go to the screen and leave this count alone, while the viewpoint and
    // the letters below are replaced by every view.
    if (view.target) drawn = view.items.size();
    from = view.from;
    letters.clear();
    // The fourth column of the matrix is the translation, that is, where the letters stand in the
    // world.
    for (const OverlayList* list : view.overlays) letters.emplace_back(list->toWorld[3]);
  }
  void DrawOnScreen(const std::vector<const OverlayList*>&, int, int) override {}
  Picture Read(Texture*, int, int, int width, int height) override { return {width, height, color}; }
  void SetSmoothing(EdgeSmoothing) override {}
};

class SceneModel : public testing::Test {
 protected:
  SceneModel() {
    editor = CreateObject("editor").AddComponent<Editor>();
    model = CreateObject("model").AddComponent<SceneProjectDataManager>();
    model->Construct(Ref<IEditorHub>(editor));
    for (const char* name : {"scene-1", "scene-2", "scene-3"}) model->AddScene("p", NewScene(name), false);
    model->InitiateScene(Scene(0));
    // Subscribing after the scenes are in keeps their "added" events out of the log. The text is
    // still emptied afterwards, because it is global and the editor has been logging all along.
    Listen();
    heard.clear();
  }
  // The register of placed objects is static and would carry entries into the next test. This body
  // runs before the members go, so the app still exists here.
  ~SceneModel() override { PlacedObjects::Clear(); }

  // The file id is the alias, which makes logs readable.
  static SceneInfoDataPtr NewScene(const std::string& alias) {
    auto scene = std::make_shared<SceneInfoData>();
    scene->SceneInfo = std::make_shared<PmokLoader::SceneInfo>();
    scene->SceneInfo->fileId = scene->SceneInfo->sceneAlias = alias;
    // PlaceImage writes into this record without a check, so a scene without one could not take
    // objects.
    scene->SceneData = std::make_shared<GameSaveManager>();
    return scene;
  }
  // Looks into the current project and checks no range. An index means another scene after an
  // insert, move or removal, so a scene needed later has to be held by its pointer.
  SceneInfoDataPtr Scene(int index) { return (*model->GetSceneInfoDataList())[index]; }
  // Prints the index stored in each scene, not its place in the list, so a scene that has not been
  // renumbered yet shows up, as in "0:scene-1 0:new 1:scene-2".
  std::string Order() {
    std::string order;
    for (auto& scene : *model->GetSceneInfoDataList()) {
      order += std::to_string(scene->SceneInfo->index) + ":" + NameOf(scene) + " ";
    }
    return order;
  }
  std::string Current() { return NameOf(model->GetProjectScene()->CurrentScene()); }

  // Makes both halves of an image, the record in the scene and the object in the app, joined by
  // the same uid. The metadata goes on before the object is registered, as the uid is read from
  // it.
  SceneObject& PlaceImage(const std::string& uid, const SceneInfoDataPtr& scene) {
    auto record = std::make_shared<ImageObjectData>();
    record->uid = uid;
    record->imageURL = "https://example.org/a.png";
    scene->SceneData->SetImageData(record);
    SceneObject& object = CreateObject(uid);
    object.AddComponent<ComponentMetaData>().metaData.uid = uid;
    PlacedObjects::AddToScene(object.AddComponent<Placed>(), scene);
    return object;
  }

  // Empties the text even after a mismatch, so one wrong step does not make the later ones fail
  // too.
  static void Expect(const std::string& expected) {
    EXPECT_EQ(heard, expected);
    heard.clear();
  }

  // Members are destroyed in reverse order, so the references and the subscriptions declared
  // further down are gone before the app is.
  App app;
  Ref<Editor> editor;
  Ref<SceneProjectDataManager> model;

 private:
  void Listen() {
    auto& owner = *editor;
    model->OnDataClear.Subscribe(owner, [] { Log("cleared"); });
    model->OnDataAdd.Subscribe(
        owner, [](auto& project, auto& scene, bool) { Log("added " + NameOf(scene) + " to " + project); });
    model->OnDataRemove.Subscribe(owner, [](auto&, auto& scene, bool) { Log("removed " + NameOf(scene)); });
    // Logs the order as it is during the event, which shows that listeners are told before the
    // scenes are renumbered.
    model->onProjectDataInsert.Subscribe(owner, [this](auto&, int index, auto& scene) {
      Log("inserted " + NameOf(scene) + " at " + std::to_string(index) + ", still " + Order());
    });
    model->OnDataMoved.Subscribe(
        owner, [](int from, int to) { Log("moved " + std::to_string(from) + " to " + std::to_string(to)); });
    // The name of this method hides the free function, hence the qualified call. Each flag adds
    // words only when it is set, so a plain change of scene has a plain line.
    sceneSet = Mokura::Listen<CurrentSceneSetEvent>([](const CurrentSceneSetEvent& event) {
      Log("current in " + event.ProjectId + ": " + NameOf(event.PreviousSceneInfoData) + " > " +
          NameOf(event.SceneInfoData) + (event.IsImmediate ? " at once" : "") +
          (event.ForceSet ? " again" : ""));
    });
    captured = Mokura::Listen<CaptureSceneThumbnailEvent>(
        [](const CaptureSceneThumbnailEvent& event) { Log("thumbnail of " + event.SceneFileId); });
  }
  Subscription sceneSet, captured;
};

}  // namespace

TEST_F(SceneModel, AddsScenes) {
  model->AddNewScene("p", true);
  // The highest number was 3, so the new alias is scene-4. The scene is added and recorded first
  // and becomes current last, so listeners to the change find it in the list already.
  Expect("added scene-4 to p\nrecord add scene-4 at 3\ndeselect\ncurrent in p: scene-1 > scene-4\n");
  EXPECT_EQ(Order(), "0:scene-1 1:scene-2 2:scene-3 3:scene-4 ");
  model->InsertScene("p", 1, NewScene("new"), true);
  // The inserted scene still carries index 0 here, and the scenes behind it their old ones. Unlike
  // AddNewScene, inserting does not change the current scene.
  Expect("inserted new at 1, still 0:scene-1 0:new 1:scene-2 2:scene-3 3:scene-4 \nrecord add new at 1\n");
  EXPECT_EQ(Order(), "0:scene-1 1:new 2:scene-2 3:scene-3 4:scene-4 ");
  // This overload leaves the alias empty, and its scene becomes current as well.
  model->AddNewScene("p", 0, false);
  EXPECT_EQ(Current(), "nameless");
  // An unknown project is not created on the way: the scene is dropped and the count stays 0.
  model->InsertScene("unknown", 0, NewScene("lost"), false);
  EXPECT_EQ(model->GetSceneCount("unknown"), 0);
}

// A copy to the right of index 1 goes to index 2 and becomes current. The placed object is not
// doubled but belongs to both scenes, while its record is copied, so a change in one scene leaves
// the other as it was.
TEST_F(SceneModel, DuplicatesScenesWithTheirObjects) {
  SceneObject& image = PlaceImage("image", Scene(1));
  model->Duplicate("scene-2", DuplicateDirection::Right, "", true);
  Expect(
      "inserted scene-4 at 2, still 0:scene-1 1:scene-2 0:scene-4 2:scene-3 \ndeselect\n"
      "current in p: scene-1 > scene-4\nrecord duplicate scene-2 as scene-4\n");
  EXPECT_EQ(Order(), "0:scene-1 1:scene-2 2:scene-4 3:scene-3 ");
  auto copy = Scene(2);
  EXPECT_EQ(image.GetComponent<PlacedObject>()->SceneOwnerFileIds,
            std::vector<std::string>({"scene-2", copy->SceneInfo->fileId}));
  EXPECT_NE(copy->SceneData->imageData[0], Scene(1)->SceneData->imageData[0]);
  EXPECT_EQ(copy->SceneData->imageData[0]->imageURL, "https://example.org/a.png");

  // A copy to the left takes index 1 and pushes its source to 2. A given id becomes the file id,
  // where an empty one lets the model choose. The alias is scene-5, as scene-4 is taken by now.
  model->Duplicate("scene-2", DuplicateDirection::Left, "earlier id", false);
  EXPECT_EQ(Order(), "0:scene-1 1:scene-5 2:scene-2 3:scene-4 4:scene-3 ");
  EXPECT_EQ(Scene(1)->SceneInfo->fileId, "earlier id");
  // Has to exist before the call whose message it should catch.
  LogCapture log;
  model->Duplicate("unknown", DuplicateDirection::Left, "", true);
  EXPECT_TRUE(log.Contains("Target duplicate scene not found. It was:unknown"));
}

TEST_F(SceneModel, MovesScenes) {
  model->Move(Scene(0), SceneMoveDirection::Right, true);
  Expect("moved 0 to 1\nrecord move scene-1\n");
  EXPECT_EQ(Order(), "0:scene-2 1:scene-1 2:scene-3 ");
  // The first scene has nothing to its left, the last nothing to its right, and the foreign one is
  // not in the list. None of these moves is told or recorded, even when recording is asked for.
  model->Move(Scene(0), SceneMoveDirection::Left, false);
  model->Move(Scene(2), SceneMoveDirection::Right, false);
  model->Move(NewScene("foreign"), SceneMoveDirection::Right, true);
  Expect("");
}

TEST_F(SceneModel, RemovesScenes) {
  SceneObject& image = PlaceImage("image", Scene(1));
  PlacedObjects::AddToScene(*image.GetComponent<PlacedObject>(), Scene(0));
  // The model first goes to the scene it is about to delete and records it at index 1 while it is
  // still in the list. Then it goes on to scene-1, and only after that tells of the removal, so
  // nobody is left looking at a removed scene.
  model->RemoveScene(Scene(1), true, false);
  Expect(
      "deselect\ncurrent in p: scene-1 > scene-2 at once\nrecord delete scene-2 at 1\n"
      "deselect\ncurrent in p: scene-2 > scene-1 at once\nremoved scene-2\n");
  EXPECT_EQ(Order(), "0:scene-1 1:scene-3 ");
  // The object outlives the removal, as it belongs to scene-1 too, and loses just the id of the
  // removed scene.
  EXPECT_EQ(image.GetComponent<PlacedObject>()->SceneOwnerFileIds, std::vector<std::string>({"scene-1"}));

  // Removing the current first scene leaves none before it, so the following one becomes current.
  // Without recording, no line about a record appears.
  model->RemoveScene(Scene(0), false, false);
  Expect("deselect\ncurrent in p: scene-1 > scene-3 at once\nremoved scene-1\n");
  LogCapture log;
  // The last scene of a project cannot be removed this way: the call logs a message and tells no
  // listener. ClearScene below does remove it.
  model->RemoveScene(Scene(0), true, false);
  Expect("");
  EXPECT_TRUE(log.Contains("Prevented to delete all scene data"));
  model->ClearScene();
  Expect("current in p: scene-3 > scene-3 at once\nremoved scene-3\n");
  EXPECT_EQ(model->GetSceneCount(), 0);
  model->ClearData();
  Expect("cleared\n");
}

TEST_F(SceneModel, PutsObjectsIntoFurtherScenes) {
  SceneObject& image = PlaceImage("image", Scene(0));
  SceneObject& other = CreateObject("no placed object");
  // The second object has no PlacedObject and is passed over. As scene-2 is not the current scene,
  // the image is written into its data but neither applied nor shown.
  model->AddCreationsToScene("scene-2", true, {&image, &other});
  Expect("write into scene-2\nrecord add image to scene-2\n");
  // The target is the current scene, so the object is applied and shown at once. It was in this
  // scene before, and the list of owners below names scene-1 just once.
  model->AddCreationsToScene("scene-1", false, {&image});
  Expect("write into scene-1\napply scene-1\nshow\n");
  // Copies the record as scene-1 has it rather than writing the object's present state, so no
  // "write into" line appears.
  model->DuplicateCreationsToScene("scene-1", "scene-3", true, {&image});
  Expect("record copy image to scene-3 from scene-1\n");
  EXPECT_EQ(Scene(2)->SceneData->imageData[0]->imageURL, "https://example.org/a.png");
  EXPECT_EQ(image.GetComponent<PlacedObject>()->SceneOwnerFileIds,
            std::vector<std::string>({"scene-1", "scene-2", "scene-3"}));
}

TEST_F(SceneModel, NamesNewScenesAfterTheHighestNumber) {
  struct Case {
    std::vector<std::string> aliases;
    const char* next;
  };
  // The next number is the highest one found plus one. It may stand inside an alias, as in "my
  // scene-7 copy", but the word must be lower case, so "Scene-30" does not count. A number too
  // large for an int is passed over and leaves scene-1, while 2147483647 still gives 2147483648,
  // so the sum needs more than 32 bits.
  for (auto& [aliases, next] : std::vector<Case>{{{"scene-1", "scene-5"}, "scene-6"},
                                                 {{"my scene-7 copy", "Scene-30", "intro"}, "scene-8"},
                                                 {{"scene-99999999999999", ""}, "scene-1"},
                                                 {{"scene-2147483647"}, "scene-2147483648"}}) {
    model->ClearData("p");
    for (auto& alias : aliases) model->AddScene("p", NewScene(alias), false);
    EXPECT_EQ(model->GetNextIncrementSceneAlias(), next);
  }
  model->ClearData();
  EXPECT_EQ(model->GetNextIncrementSceneAlias(), "scene-1");
}

TEST_F(SceneModel, StepsThroughTheScenes) {
  // Nothing comes before the first scene, and with three scenes the indexes -1 and 3 are just
  // outside. Such requests are ignored without an event.
  model->PreviousScene();
  model->SetSceneIndex("p", -1);
  model->SetSceneIndex("p", 3);
  Expect("");
  // An empty project id means the current project. Of these five requests three change the scene:
  // the step beyond scene-3 and the unknown id do nothing.
  Raise(TriggerNextScene(""));
  Raise(TriggerChangeScene("scene-3", "p"));
  Raise(TriggerNextScene("p"));
  Raise(TriggerChangeScene("unknown", "p"));
  Raise(TriggerChangeSceneIndex(0, ""));
  Expect(
      "deselect\ncurrent in p: scene-1 > scene-2\ndeselect\ncurrent in p: scene-2 > scene-3\n"
      "deselect\ncurrent in p: scene-3 > scene-1\n");
  // Setting the current scene once more still raises the event. An immediate change skips the
  // deselecting, and null leaves the project without a current scene until the reload goes to
  // scene-1 with force.
  model->SetCurrentScene(Scene(0), true);
  model->SetCurrentScene(nullptr, false);
  model->ReloadScene("p");
  Expect(
      "current in p: scene-1 > scene-1 at once\ndeselect\ncurrent in p: scene-1 > none\n"
      "current in p: none > scene-1 at once again\n");
  // Once the model is destroyed, events have to reach nobody, or the handler would run on a dead
  // object.
  Destroy(*model);
  app.Step(0.1f);
  Raise(TriggerNextScene(""));
  Expect("");
}

TEST_F(SceneModel, RemovesNothingFromTheCopyOfAProject) {
  // The two projects share the scene's file id and the object's uid, so a removal that went by
  // these ids alone would also strip the object in the copy. Scene(1) still means project p, as
  // adding to another project does not make it current.
  auto sameScene = NewScene("scene-2");
  model->AddScene("copy of p", sameScene, false);
  auto& inCopy = *PlaceImage("image", sameScene).GetComponent<PlacedObject>();
  auto& original = *PlaceImage("image", Scene(1)).GetComponent<PlacedObject>();
  model->RemoveScene(Scene(1), false, false);
  EXPECT_TRUE(original.SceneOwnerFileIds.empty());
  EXPECT_EQ(inCopy.SceneOwnerFileIds.size(), 1u);
}

TEST_F(SceneModel, KeepsSeveralProjectsApart) {
  model->AddScene("q", NewScene("first of q"), false);
  model->AddScene("q", NewScene("second of q"), false);
  EXPECT_EQ(model->GetProjectScene("unknown"), nullptr);
  EXPECT_EQ(model->GetProjectScene()->ProjectId, "p");
  heard.clear();
  // Naming a scene of q makes q the current project. The previous scene is "none" since q had no
  // current scene, and the one in p does not count.
  Raise(TriggerChangeScene("second of q", "q"));
  Expect("deselect\ncurrent in q: none > second of q\n");
  EXPECT_EQ(model->GetProjectScene()->ProjectId, "q");
  // Without a project id the search covers just the current project, which is q by now.
  EXPECT_EQ(model->GetSceneByFileId("scene-1"), nullptr);
  // An event without a project id must not wipe the current one.
  Raise(CurrentSceneSetEvent("", nullptr, nullptr, false, false));
  EXPECT_EQ(model->CurrentProjectID(), "q");
}

TEST_F(SceneModel, TakesThumbnailsThatScenesMayShare) {
  model->CaptureCurrentSceneThumbnail();  // no camera, nothing that draws
  app.Run(1);
  Expect("deselect\n");

  auto device = std::make_unique<PlainPictures>();
  // Taken before the device is moved into Graphics. Moving the pointer leaves the device where it
  // is, so these references hold as long as Graphics keeps it.
  Color& color = device->color;
  size_t& drawn = device->drawn;
  app.Service<Graphics>().UseDevice(std::move(device));
  CreateObject("camera").AddComponent<Camera>().Owner().SetTag("MainCamera");
  for (int layer : {Layer::Default, Layer::Tools}) {
    auto& box = CreateObject("box").AddComponent<MeshRenderer>();
    box.mesh = Shapes::Cube();
    box.Owner().SetLayer(layer);
  }
  // Has no effect so far. CaptureCurrentSceneThumbnail below finds the camera by itself, and after
  // that a scene can be captured by name.
  model->CaptureSceneThumbnail("scene-1");
  app.Step(0.1f);
  Expect("");  // no capture camera yet

  auto capture = [&](const char* scene) {
    model->CaptureSceneThumbnail(scene);
    app.Run(1);
  };
  model->CaptureCurrentSceneThumbnail();
  app.Run(1);
  capture("scene-1");  // the same picture again: no news
  // Capturing a scene that is not current goes there first, which accounts for the change from
  // scene-1 to scene-2 in the log.
  capture("scene-2");
  Expect(
      "deselect\nthumbnail of scene-1\ndeselect\ndeselect\ncurrent in p: scene-1 > scene-2\n"
      "thumbnail of scene-2\n");
  EXPECT_EQ(drawn, 1u) << "tools are no part of a scene";
  auto& store = model->ThumbnailManager();
  std::string red = Scene(0)->SceneInfo->imageThumbnail;
  // Equal pictures are stored once, and both scenes hold the same id.
  EXPECT_EQ(red, Scene(1)->SceneInfo->imageThumbnail);
  ASSERT_EQ(store.Images().size(), 1u);
  EXPECT_EQ(store.GetTextureData(red)->Width(), 100);

  color = Color::Blue;
  // scene-1 now has a blue picture and leaves the red one to scene-2. When scene-2 is removed the
  // red one has no user left and goes too.
  capture("scene-1");
  ASSERT_EQ(store.Images().size(), 2u);
  EXPECT_EQ(store.Images()[0].sceneId, std::vector<std::string>({"scene-2"}));
  model->RemoveScene(Scene(1), false, false);
  EXPECT_EQ(store.GetTextureData(red), nullptr);

  store.LoadImage("from a file", std::make_shared<Texture>(Picture(1, 1)));
  // The loaded image belongs to no scene and is dropped, so just the blue one remains.
  store.EvaluateUnusedThumbnails();
  EXPECT_EQ(store.Images().size(), 1u);
}

TEST_F(SceneModel, TakesNewPicturesOfScenesThatHaveChangedUntilTheyAreSaved) {
  auto device = std::make_unique<PlainPictures>();
  Color& color = device->color;
  app.Service<Graphics>().UseDevice(std::move(device));
  model->captureCamera = CreateObject("camera").AddComponent<Camera>();
  // A picture is taken on leaving a scene, so this enters the first scene and leaves it again for
  // the second. It returns the thumbnail id, which stays as it was if no picture was taken.
  auto pictureAfter = [&](Color now) {
    color = now;
    model->SetCurrentScene(Scene(0), true);
    model->SetCurrentScene(Scene(1), true);
    return Scene(0)->SceneInfo->imageThumbnail;
  };
  SceneObject& thing = PlaceImage("a", Scene(0));
  thing.AddComponent<MeshRenderer>().mesh = Shapes::Cube();
  thing.SetPosition({0, 0, 5});
  EXPECT_EQ(pictureAfter(Color::Red), "") << "nothing has changed";
  model->OnSceneChanged("scene-1");
  model->isPreviewing = true;
  EXPECT_EQ(pictureAfter(Color::Red), "") << "playing takes no pictures";
  // scene-1 still counts as changed after this call: the next visit takes a picture without
  // another OnSceneChanged.
  model->KeepPictures();
  model->isPreviewing = false;
  // Both visits take a picture, since a change counts until the next KeepPictures and not just for
  // one picture.
  std::string first = pictureAfter(Color::Red), second = pictureAfter(Color::Blue);
  EXPECT_NE(first, "");
  EXPECT_NE(second, first);
  model->KeepPictures();
  EXPECT_EQ(pictureAfter(Color::Red), second);
  model->OnSceneChanged("scene-1");
  // The camera looks along positive z, so the object is behind it now and the old picture stays.
  // The change is not used up: with the object back in front, the next visit takes one. That is
  // red again and so has the first id.
  thing.SetPosition({0, 0, -5});
  EXPECT_EQ(pictureAfter(Color::Red), second) << "the user looks elsewhere";
  thing.SetPosition({0, 0, 5});
  EXPECT_EQ(pictureAfter(Color::Red), first);
  // The second argument marks the picture as the user's choice, which later changes no longer
  // replace.
  model->CaptureSceneThumbnail("scene-1", true);
  app.Run(1);
  model->OnSceneChanged("scene-1");
  EXPECT_EQ(pictureAfter(Color::Blue), first) << "the user has chosen it";
}

TEST_F(SceneModel, OtherScenesThatHaveChangedArePhotographedAsTheyWereSeenLast) {
  auto device = std::make_unique<PlainPictures>();
  const PlainPictures& pictures = *device;
  app.Service<Graphics>().UseDevice(std::move(device));
  SceneObject& camera = CreateObject("camera").AddComponent<Camera>().Owner();
  model->captureCamera = camera.GetComponent<Camera>();
  SceneObject& thing = PlaceImage("a", Scene(0));
  thing.AddComponent<MeshRenderer>().mesh = Shapes::Cube();
  thing.SetPosition({0, 0, 5});
  const Vec3 first(2, 0, -7);
  camera.SetPosition(first);
  // The model notes the camera's starting place in this step, and scene-3 is photographed from
  // there at the end.
  app.Step(0.02f);
  camera.SetPosition({1, 0, 0});
  model->OnSceneChanged("scene-1");
  // Leaving scene-1 keeps the view from x = 1 for it. The camera then moves elsewhere, so a
  // picture from the present place would show up as wrong.
  model->SetCurrentScene(Scene(1), true);
  camera.SetPosition({0, 0, -9});
  model->KeepPictures();
  heard.clear();
  model->OnSceneChanged("scene-1");
  // The first round photographs scene-1 from its own view and puts the camera back. The second
  // finds no change left and does nothing, so the viewpoint is still the one of the first round.
  for (int i = 0; i < 2; ++i) {
    model->TakePicturesOfOthers();
    EXPECT_EQ(pictures.from.position, Vec3(1, 0, 0));
    EXPECT_EQ(camera.Position(), Vec3(0, 0, -9));
    Expect(i == 0 ? "pose for scene-1 from 1\nback from 0\n" : "");
  }
  model->OnSceneChanged("scene-1");
  Scene(0)->SceneData->cameraBackgroudColor = Color::Blue;
  model->TakePicturesOfOthers();
  Expect("");  // it would have another sky
  model->OnSceneChanged("scene-3");
  model->TakePicturesOfOthers();
  EXPECT_EQ(pictures.from.position, first) << "nobody has seen it yet";
}

TEST_F(SceneModel, PicturesShowLettersWhereTheyAreByNow) {
  auto device = std::make_unique<PlainPictures>();
  const auto& letters = device->letters;
  app.Service<Graphics>().UseDevice(std::move(device));
  auto& camera = CreateObject("camera").AddComponent<Camera>();
  SceneObject& note = CreateObject("note");
  auto& canvas = note.AddComponent<Canvas>([](Canvas& made) { made.space = CanvasSpace::World; });
  canvas.Frame().SetSizeDelta({0, 0});
  app.Step(0.02f);
  auto& photographer = app.Service<Photographer>();
  // No step follows the move, so the picture has to fetch the present place of the letters rather
  // than what the last step gathered at the origin. Switching the note off below works without a
  // step as well.
  note.SetPosition({0, 0, 5});  // for a picture of another scene
  photographer.Draw(camera, 10, 10);
  EXPECT_EQ(letters, std::vector{Vec3(0, 0, 5)});
  note.SetActive(false);
  photographer.Draw(camera, 10, 10);
  EXPECT_TRUE(letters.empty());
  note.SetActive(true);
  app.Step(0.02f);
  EXPECT_EQ(letters.size(), 1u) << "the screen shows them once";
}

TEST_F(SceneModel, PicturesAreCutToWhatIsInTheScene) {
  auto device = std::make_unique<PlainPictures>();
  const ViewPoint& from = device->from;
  app.Service<Graphics>().UseDevice(std::move(device));
  auto& camera = CreateObject("camera").AddComponent<Camera>();
  model->captureCamera = camera;
  // Read before the first picture is taken, as the measure for the zooms below.
  const float usualZoom = camera.GetViewPoint().zoom;
  SceneObject& thing = PlaceImage("a", Scene(0));
  thing.AddComponent<MeshRenderer>().mesh = Shapes::Cube();
  SceneObject& other = PlaceImage("b", Scene(0));
  other.AddComponent<MeshRenderer>().mesh = Shapes::Cube();

  struct Case {
    const char* title;
    Vec3 size;
    float distance;
    Vec3 other;
    float nearer;
  };
  // In most cases the second object is at z = -5, behind the camera, so the first one alone
  // decides. Zooming in ends at 8 for the tiny cube. A thing outside the usual view does not
  // count, one in its corner holds the zoom at 1.3, and a wide one takes it below 1. The last cube
  // reaches from z = -25 to 65 and encloses the camera, so the usual zoom stays.
  const Case cases[] = {{"tiny", Vec3(0.1f), 40, {0, 0, -5}, 8},
                        {"small", Vec3(4), 20, {0, 0, -5}, 4.16f},
                        {"with something beside the picture", Vec3(4), 20, {90, 0, 20}, 4.16f},
                        {"with something in its corner", Vec3(4), 20, {-14, -9, 20}, 1.3f},
                        {"wider than such a picture", {32, 1, 1}, 20, {0, 0, -5}, 0.87f},
                        {"around the camera", Vec3(90), 20, {0, 0, -5}, 1}};
  for (const Case& sample : cases) {
    thing.SetPosition({0, 2, sample.distance});
    thing.SetLocalScale(sample.size);
    other.SetPosition(sample.other);
    EXPECT_FALSE(model->Photograph(400, 300).IsEmpty());
    EXPECT_NEAR(from.zoom / usualZoom, sample.nearer, 0.05f) << sample.title;
    // The zoom could be right with the object out of view, so its middle is checked as well.
    EXPECT_TRUE(from.Sees(Bounds::FromCenter(thing.Position(), Vec3(0.1f)))) << sample.title;
  }
}

}  // namespace Mokura
