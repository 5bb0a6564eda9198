/*
 * Checks the first sample that comes with the app, once as data and once by playing it. The first
 * test reads the file without opening it and follows each reference, from thumbnails and media to
 * the ids in scripts, to something that exists. The second taps its way from scene to scene in the
 * viewer, where the scripts have to answer, and finally searches the log for errors.
 */
#include <regex>
#include <set>

#include "app/RunningApp.h"
#include "backend/Locations.h"
#include "core/project/ComponentMetaData.h"
#include "engine/base/Logger.h"
#include "engine/render/Camera.h"
#include "engine/storage/Files.h"
#include "viewer/scenes/SceneInfoPopup.h"

namespace Mokura {

namespace {

class SampleProject : public RunningApp {
 protected:
  void Open() {
    StartWithFile(file);
    ASSERT_TRUE(RunUntil([&] { return ShownScene() == "Morning"; }));
    Wait(2);  // until the loading panel has gone
  }
  // Steps of a tenth of a second need few frames for a long wait.
  void Wait(double seconds) { app.Run(seconds, 0.1f); }
  // Throws when nothing has the name, so that the test fails with a message and callers get a
  // valid reference.
  SceneObject& Named(const std::string& name) {
    for (ComponentMetaData* data : app.FindComponents<ComponentMetaData>(true)) {
      if (data->metaData.aliasName.Get() == name) return data->Owner();
    }
    throw std::runtime_error("there is no " + name);
  }
  void TapOn(Vec3 place) {
    Vec3 point = Camera::Main(app)->WorldToScreen(place);
    Tap({point.x, point.y});
  }

  std::string file = ProjectOpener::Samples().at(0);
};

}  // namespace

TEST_F(SampleProject, BringsAllThatItNeeds) {
  auto project = *ProjectOpener::ReadFile(file);
  std::set<std::string> media, objects, uids, thumbnails, kinds;
  for (auto& image : project->imageList.files) thumbnails.insert(image->fileId);
  for (auto& info : project->sceneSettings->sceneInfos) {
    EXPECT_FALSE(info->sceneDescription.empty()) << info->sceneAlias;
    EXPECT_TRUE(thumbnails.contains(info->imageThumbnail)) << info->sceneAlias;
    uids.insert(info->fileId);
    GameSaveManager& scene = *project->sceneList.GetSceneFileWithFileId(info->fileId)->data;
    std::set<std::string> own;
    for (auto& record : scene.GetAllInstantiables()) {
      // The second value of insert is false when the uid was there already. The set is new for
      // each scene, as only uids within one scene have to differ.
      EXPECT_TRUE(own.insert(record->uid).second) << record->aliasName << " is twice in " << info->sceneAlias;
      // Through a reference, typeid gives the type of the record itself and not that of its base,
      // so kinds counts the different sorts of objects.
      Instantiable& kind = *record;
      kinds.insert(typeid(kind).name());
    }
    uids.merge(own);
    for (auto& object : scene.object3DData) objects.insert(object->nameObject);
    for (auto& image : scene.imageData) media.insert(image->imageURL);
    for (auto& sound : scene.audioData) media.insert(sound->audioURL);
    for (auto& video : scene.videoData) media.insert(video->videoURL);
  }
  EXPECT_GE(project->sceneSettings->sceneInfos.size(), 3u);
  EXPECT_EQ(kinds.size(), 6u);
  EXPECT_TRUE(project->CanBeEdited());

  media.insert(project->sceneSettings->BGM->path);
  for (const std::string& address : media) {
    // An address without a packed file becomes a path that does not exist, and the check fails
    // with the address in its message.
    EXPECT_TRUE(Files::Exists(Locations::PackedFile(address).ValueOr("none"))) << address;
  }
  for (const std::string& id : objects) {
    EXPECT_TRUE(Locations::Instance().HasObject(id, &Files::Exists)) << id;
  }
  // The scripts speak of scenes and objects that there are.
  std::regex quotedId("\"([0-9a-f]{8}(-[0-9a-f]{4}){3}-[0-9a-f]{12})\"");
  for (auto& script : project->scriptList.files) {
    std::sregex_iterator id(script->script.begin(), script->script.end(), quotedId), end;
    // Group 1 is the id without its quotes; it may be that of a scene or of an object, since uids
    // holds both.
    for (; id != end; ++id) EXPECT_TRUE(uids.contains((*id)[1])) << script->fileId << ": " << (*id)[1];
  }
}

TEST_F(SampleProject, LivesAndLeadsThroughTheDay) {
  Engine::LogCapture log;
  Open();
  SceneObject& boat = Named("Marigold");
  Vec3 pier = boat.Position();
  float lamp = app.FindObject("Lantern")->LocalEulerAngles().y;
  Wait(0.5);
  EXPECT_NE(app.FindObject("Lantern")->LocalEulerAngles().y, lamp) << "a script turns it";

  TapOn(pier + Vec3(0, 0.2f, 0));
  Wait(2);
  EXPECT_GT(glm::distance(boat.Position(), pier), 0.5f) << "she sails";
  EXPECT_EQ(ShownScene(), "Morning");
  Wait(3);
  EXPECT_EQ(ShownScene(), "Noon");

  app.FindComponent<Viewer::SceneInfoPopup>()->Close();  // on so small a screen it lies over the whale
  Wait(0.5);
  SceneObject& whale = Named("Whale");
  SceneObject& body = *whale.FindChild("Whale/Body");
  float highest = body.LocalPosition().y;
  TapOn(whale.Position());
  // Twenty steps of 0.1 make two seconds. The highest point is kept, because she may be down again
  // at the end.
  for (int i = 0; i < 20; ++i) {
    app.Step(0.1f);
    highest = std::max(highest, body.LocalPosition().y);
  }
  EXPECT_GT(highest, 1) << "she leaps";

  for (const char* next : {"Evening", "Night", "Morning"}) {
    // Looked up anew in each round, since the tap has led to another scene.
    SceneObject& sun = Named("Sun");
    TapOn(sun.ToWorld({0, 4.9f, 0}));
    Wait(2);
    EXPECT_EQ(ShownScene(), next);
  }
  for (const char* trouble : {"error", "Error", "Exception"})
    EXPECT_FALSE(log.Contains(trouble)) << log.Text();
}

}  // namespace Mokura
