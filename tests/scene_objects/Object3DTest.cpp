/*
 * Tests 3D objects from their files to their place in a scene. The fixture writes one package and
 * one bundle to the device beforehand, so they load without a server. Add puts a record into a
 * scene, and Load runs the manager's routine to its end and leaves the objects under holder. The
 * tests then check names, shared meshes and placement, what is kept in the records, which clip
 * plays after a scene change, and how an old bundle is replaced by a newer one.
 */
#include "../assets/SamplePackage.h"
#include "assets/objects/CustomComponentAnimationController.h"
#include "backend/Locations.h"
#include "core/state/GameStatic.h"
#include "engine/animation/ClipPlayer.h"
#include "engine/bundles/Bundle.h"
#include "engine/storage/Files.h"
#include "scene_objects/PlacedWorld.h"
#include "scene_objects/objects/Object3DManager.h"
#include "scene_objects/objects/PredefinedObjects.h"
#include "support/RunUntil.h"
#include "support/TemporaryHome.h"
#include "support/TestServer.h"

namespace Mokura {

namespace {

// What outlives the app.
struct Surroundings {
  TemporaryHome home;
  TestServer server;
};

const std::string Packaged = "1_user_1_mokf-Box", BuiltIn = "11_furnitures_17_stool-01";

// As a base before PlacedWorld, Surroundings is made before the app and outlives it.
class Objects3D : protected Surroundings, public PlacedWorld {
 protected:
  Objects3D() {
    // Nothing is expected to answer here, so objects come from the files written below unless a
    // test starts the server.
    GameStatic::dynamicStorageServerPath = GameStatic::dynamicStorageServerPathR2 = "http://127.0.0.1:1/";
    const Locations& places = Locations::Instance();
    auto content = SampleContent(*places.Package(Packaged));
    // The part up to the last slash is the package's folder, which is made before the package is
    // written into it.
    EXPECT_TRUE(Files::MakeFolder(content.resultURL.substr(0, content.resultURL.rfind('/'))));
    EXPECT_TRUE(CreateMokFile(content));
    EXPECT_TRUE(Files::Write(*places.Bundle(BuiltIn), MakeBundle(BuiltIn, 1)));

    auto& controller = app.CreateObject("controller").AddComponent<CustomComponentController>();
    app.Bindings().Bind<CustomComponentController>().ToInstance(controller);
    manager =
        holder.AddComponent<Object3DManager>([&](Object3DManager& made) { made.object3DHolder = holder; });
  }
  // The collider's height marks the bundle: a test reads it from a loaded object to tell an old
  // bundle (1) from a new one (3).
  Bytes MakeBundle(const std::string& name, float height) {
    SceneObject& stool = app.CreateObject(name);
    stool.AddComponent<BoxCollider>().size.y = height;
    app.CreateObject("looks", &stool).AddComponent<MeshRenderer>().mesh = Shapes::Cube();
    BundleWriter writer;
    writer.AddObject(stool);
    Destroy(stool);
    return writer.Write().Take();
  }
  // The scene's number is also the x position, so an object at x = 2 shows that scene 2's record
  // is in force.
  std::shared_ptr<Object3DData> Add(int scene, const std::string& uid, const std::string& id) {
    auto record = NewRecord<Object3DData>(uid, std::to_string(scene).c_str());
    record->nameObject = id;
    // Material and animation are only values in the record here, for
    // KeepWhatTheSceneHasChosenForThem to find again after a write.
    record->materialNameObject = "oak";
    record->animation = {"walk", "Loop"};
    Scene(scene)->SceneData->SetObject3DData(record);
    return record;
  }
  void Load(int scene) {
    auto& records = Scene(scene)->SceneData->object3DData;
    // Called for each record that is done with, including those that gave no object.
    RoutineHandle loading = manager->LoadData(
        records, [this] { ++made; }, true, Scene(scene), nullptr);
    ASSERT_TRUE(RunUntil(app, [&] { return !loading.IsRunning(); }));
  }

  SceneObject& holder = app.CreateObject("objects");
  Ref<Object3DManager> manager;
  int made = 0;
};

}  // namespace

TEST_F(Objects3D, ComeFromPackagesAndFromTheApp) {
  // The number at the end belongs to the record. Objects are numbered anew as they are made, so
  // this one is named with _id001.
  Add(1, "a", Packaged + "_id007");
  Add(1, "b", BuiltIn);
  Add(1, "c", "../../etc");
  Add(1, "d", Packaged);
  // The same uid as in scene 1: one object in two scenes, not two objects.
  Add(2, "a", Packaged);
  Load(1);
  // Four records but three objects: "c" can't be had and is counted all the same, so that waiting
  // for the number still ends.
  EXPECT_EQ(made, 4);
  ASSERT_EQ(holder.ChildCount(), 3u) << "an object that can't be had leaves a gap";
  EXPECT_EQ(holder.Child(0)->Name(), Packaged + "_id001");
  EXPECT_EQ(holder.Child(1)->Name(), BuiltIn + "_id002");
  auto MeshOf = [&](int index) {
    return holder.Child(index)->GetComponentInChildren<MeshRenderer>(true)->mesh;
  };
  EXPECT_EQ(MeshOf(0), MeshOf(2)) << "copies share what they show";

  Load(2);
  // Scene 2's only record belongs to an object that is already there, so no child is added.
  EXPECT_EQ(holder.ChildCount(), 3u);
  app.Run(0.5);
  EXPECT_TRUE(MeshOf(0));
  // Scene 1 is still shown, so loading scene 2 afterwards must not move the object to x = 2.
  EXPECT_EQ(holder.Child(0)->LocalPosition().x, 1);
  EXPECT_EQ(holder.Child(0)->GetLayer(), Layer::Default);
  GoTo(2);
  app.Run(0.5);
  EXPECT_EQ(holder.Child(0)->LocalPosition().x, 2);
  // "b" has no record in scene 2.
  EXPECT_EQ(holder.Child(1)->Tag(), "hidden");
}

TEST_F(Objects3D, KeepWhatTheSceneHasChosenForThem) {
  Add(1, "a", Packaged + "_id007");
  Load(1);
  app.Run(0.5);
  holder.Child(0)->SetLocalPosition({9, 0, 0});
  Raise(TransformEvents::TransformMoveFinishEvent());
  auto record = Scene(1)->SceneData->object3DData.Find("a");
  EXPECT_EQ(record->position.x, "9");
  // The object is named with _id001 by now, but the record must keep the name it came with.
  EXPECT_EQ(record->nameObject, Packaged + "_id007");
  EXPECT_EQ(record->materialNameObject, "oak");
  EXPECT_EQ(record->animation.name, "walk");
}

TEST_F(Objects3D, WithoutAListOfClipsMoveOnFromSceneToScene) {
  // Takes back the animation that Add has set, so that the records choose no clip.
  for (int scene : {1, 2}) Add(scene, "whale", "whale")->animation = {};
  SceneObject& whale = app.CreateObject("whale");
  auto& player = whale.AddComponent<ClipPlayer>();
  auto clip = std::make_shared<AnimationClip>();
  clip->name = player.defaultClip = "swim";
  clip->length = 3;
  clip->wrapMode = WrapMode::Loop;
  player.AddClip(clip);
  auto& controller = whale.AddComponent<CustomComponentAnimationController>();
  using Placed = CreationInstanceObject3D;
  for (int scene : {1, 2}) {
    SceneObjectCreationExtension::AddCreationToScene<Placed>(whale, Scene(scene), *model);
  }
  app.Run(0.5);
  GoTo(2);
  app.Run(0.5);
  // Half a second in each scene makes one: a clip begun again at the change would stand at 0.5.
  EXPECT_NEAR(player.Find("swim")->time, 1, 0.1);
  controller.StopAnimation();
  GoTo(1);
  app.Run(0.5);
  // The scene change also starts a clip again that had been stopped.
  EXPECT_TRUE(player.IsPlaying());
}

TEST_F(Objects3D, ThatAreMadeAnewBeginWithWhatTheSceneHasChosen) {
  Add(1, "tower", "tower")->animation = {"night", "Loop"};
  SceneObject& tower = app.CreateObject("tower");
  tower.AddComponent<ComponentMetaData>().metaData.uid = "tower";
  auto& player = tower.AddComponent<ClipPlayer>();
  for (const char* name : {"day", "night"}) {
    auto clip = std::make_shared<AnimationClip>();
    clip->name = name;
    clip->length = 3;
    player.AddClip(clip);
  }
  // The default entry leads to "day" and the scene's record asks for "night", so hearing only the
  // default would play the wrong clip.
  tower.AddComponent<CustomComponentAnimationController>().SetAnimationData(
      {.list = {{"default", "day"}, {"night", "night"}}});
  SceneObjectCreationExtension::AddCreationToScene<CreationInstanceObject3D>(tower, Scene(1), *model);
  tower.GetComponent<PlacedObject>()->UpdateObjectProperties(nullptr, Scene(1), true);
  app.Run(0.5);
  EXPECT_TRUE(player.IsPlaying("night"));
}

TEST_F(Objects3D, NewOnesStandOnThePointAndBelongToTheirScene) {
  SceneObject* picked = nullptr;
  auto take = [&](SceneObject* object) { picked = object; };
  // The routine hands its object to take, so picked stays null until the app has run it to its
  // end.
  auto handle = manager->StartRoutine(manager->LoadPredefineObject(BuiltIn, {}, {}, take));
  ASSERT_TRUE(RunUntil(app, [&] { return !handle.IsRunning(); }));
  ASSERT_TRUE(picked);
  SceneObject* placed = nullptr;
  SceneInfoDataPtr scene = Scene(2);
  manager->Create(*picked, {.SceneFileId = "2"}, [&](SceneObject& object) { placed = &object; });
  // The callback has come before Create returns: no time passes in between.
  ASSERT_TRUE(placed);
  EXPECT_EQ(placed->Position().y, 1);
  EXPECT_EQ(placed->LocalScale(), Vec3(2));
  // It belongs to scene 2 while scene 1 is shown, so it isn't to be seen until the scene changes.
  EXPECT_FALSE(placed->IsActive());
  ASSERT_EQ(scene->SceneData->object3DData.size(), 1u);
  EXPECT_EQ(scene->SceneData->object3DData[0]->nameObject, BuiltIn);
  app.Run(0.1);
  GoTo(2);
  app.Run(0.5);
  EXPECT_TRUE(placed->Child(0)->IsActive());
}

TEST_F(Objects3D, OldBundlesAreRenewedWhenANewerOneArrives) {
  const std::string lost = "11_furnitures_17_stool-02";
  const Locations& places = Locations::Instance();
  Bytes newer = MakeBundle(BuiltIn, 3);
  EXPECT_TRUE(Files::Write(*places.Bundle(lost), MakeBundle(lost, 1)));
  // Only the first version varies. The second bundle stays at 1, as its newer version can't be
  // fetched.
  auto versions = [&](int first) {
    return "{\"" + BuiltIn + "\":" + std::to_string(first) + ",\"" + lost + "\":1}";
  };
  // This list says which versions there are; the one below says which the device has. Both bundles
  // are therefore out of date, 1 against 2.
  EXPECT_TRUE(Files::Write(places.BundleVersions(false), "{\"" + BuiltIn + "\":2,\"" + lost + "\":2}"));
  EXPECT_TRUE(Files::Write(places.BundleVersions(true), versions(1)));
  server.Get("/.*", [&](const httplib::Request& request, httplib::Response& response) {
    // The 404 carries the same bytes as the 200, so only the status keeps them from being taken
    // for the lost bundle.
    response.status = request.path.find(BuiltIn) == std::string::npos ? 404 : 200;
    response.set_content(reinterpret_cast<const char*>(newer.data()), newer.size(), "application/zip");
  });
  GameStatic::dynamicStorageServerPath = server.At("/");

  Add(1, "a", BuiltIn);
  Add(1, "b", lost);
  Load(1);
  ASSERT_EQ(holder.ChildCount(), 2u) << "the older one serves while there is no newer one";
  // Height 3 is the new bundle's; the one written by the fixture has 1.
  EXPECT_EQ(holder.Child(0)->GetComponent<BoxCollider>()->size.y, 3);
  // Compared as text, so the order of the names counts too. Only the bundle that arrived goes up
  // to 2.
  EXPECT_EQ(*Files::ReadText(places.BundleVersions(true)), versions(2));
}

}  // namespace Mokura
