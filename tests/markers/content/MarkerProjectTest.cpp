// Projects on markers, from the servers' files to their objects.
#include "backend/BackendFixture.h"
#include "backend/Locations.h"
#include "core/events/EventManager.h"
#include "core/events/ScanAREvents.h"
#include "core/project/ProjectFile_V1.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Widgets.h"
#include "markers/content/AssetLoaderQueue.h"
#include "markers/content/MarkerInteractionController.h"
#include "markers/content/MarkerLoader.h"
#include "markers/targets/TrackerImageTargetController.h"
#include "project/composition/Installers.h"
#include "scene_objects/SceneObjectTemplates.h"
#include "scene_objects/text/WorldTextManager.h"

namespace Mokura::Markers {
namespace {

class MarkerProjects : public BackendFixture {
 protected:
  MarkerProjects() {
    RegisterSceneObjectTemplates(*app);
    MarkerLoader::Register(*app);
    // Fills world and queue when the scene is loaded, so LoadScene has to come before a test uses
    // them.
    app->RegisterScene("ARMarkerScan", [this](AppScene& scene) {
      world = scene.CreateObject("TheWorld");
      ARMarkerScanInstaller::InstallBindings(scene, *world);
      queue = scene.CreateObject("Queue").AddComponent<AssetLoaderQueue>();
      queue->statusDownload = AddLabel(AddElement(AddCanvas(scene.CreateObject("Canvas")), "Status"), "");
    });
    app->LoadScene("ARMarkerScan");
    app->Step(0.05f);
  }

  // The change is applied before anything is written, so it is in the file of either form. From
  // version 2 on, the file that Write has made is replaced by one encoded for that version.
  void AddProject(const std::string& id, int version = 1,
                  const std::function<void(SampleProject&)>& change = {}) {
    SampleProject project;
    project.id = id;
    project.data.pmokversion = version;
    if (change) change(project);
    project.Write(OnServer(""));
    if (version < 2) return;
    std::string file = OnServer("storage/UserProject/local-user/" + id + "/" + id + ".pmok");
    ASSERT_TRUE(Files::Write(file, *ProjectFile_V1::EncodePmok(project.data, version)));
  }
  // As when the marker has just been found.
  MarkerLoader& Find(const std::string& project) {
    // The target's name becomes the marker's id in Attach, so the project "missing" belongs to the
    // id "missing marker".
    SceneObject& target = app->CreateObject(project + " marker");
    target.SetTag("marker");
    return Attach(target, project);
  }
  // The copy is turned on last, when its marker, project and queue are set, for it works with them
  // from then on. A test can call this again for a target whose loader has been destroyed.
  MarkerLoader& Attach(SceneObject& target, const std::string& project) {
    SceneObject& copy = app->Instantiate(*app->LoadTemplate("ARMode/MarkerLoader"), &target);
    auto& loader = *copy.GetComponent<MarkerLoader>();
    loader._markerData = std::make_shared<MarkerData>();
    loader._markerData->marker_id = target.Name();
    loader._markerData->project_id = project;
    loader.assetLoaderQueue = queue;
    loader.SetContentActive(true);
    copy.SetActive(true);
    return loader;
  }
  // The sample project brings one text, so 1 means that it was built once; 2 would mean twice, or
  // remains of another.
  static size_t CountTexts(const MarkerLoader& loader) { return loader.textHolder->ChildCount(); }
  std::string Status() const { return queue->statusDownload->text; }

  Ref<SceneObject> world;
  Ref<AssetLoaderQueue> queue;
};

TEST_F(MarkerProjects, WhatCantBeShownMakesRoomForTheNext) {
  // Each of these fails in its own way: a version that is too new, a project without scenes, a
  // file that is no project and, further down, one that the server doesn't have. All of them queue
  // before the one that works.
  AddProject("newer", 2);
  AddProject("empty", 1, [](SampleProject& project) { project.data.sceneList.scenes.clear(); });
  AddProject("broken");
  ASSERT_TRUE(Files::Write(OnServer("storage/UserProject/local-user/broken/broken.pmok"), "no project"));
  AddProject("welcome");
  std::vector<MarkerLoader*> failing;
  for (const char* project : {"newer", "empty", "broken"}) failing.push_back(&Find(project));
  Find("missing");
  MarkerLoader& welcome = Find("welcome");
  double start = app->Time().Now();
  app->Step(0.01f);
  // The user has read that there is no such project.
  Raise(ScanAREvent::DeactivateMarkerEvent("missing marker"));
  // Not so fast that the servers' time counts.
  ASSERT_TRUE(Engine::RunUntil(
      *app, [&] { return welcome.finishedLoadingObject; }, patience, 0.005f));
  EXPECT_LT(app->Time().Now() - start, 90) << "the queue waits longer for those that are under way";
  // The missing project isn't among these, as its marker was deactivated by the event above.
  for (MarkerLoader* loader : failing) {
    SCOPED_TRACE(loader->_markerData->project_id);
    EXPECT_TRUE(loader->_isLoadDataFailed);
    EXPECT_TRUE(loader->errorPanel->IsActive());
  }
  EXPECT_EQ(CountTexts(welcome), 1);
  EXPECT_TRUE(welcome.AssetDataParent->IsActive());
  EXPECT_EQ(welcome.AssetDataParent->LocalPosition(), Zero);
  EXPECT_FALSE(welcome.progressPanel);
  // Those that failed have left the total too, otherwise this would be 1 of 5.
  EXPECT_EQ(Status(), "Downloading 1 of 1 project");
  EXPECT_TRUE(RunUntil([&] { return queue->listMarkerToLoad.empty(); }));
}

// The preference holds only "house", to which the file's name adds "-marker.png". The silent
// server keeps the loader waiting, so its panel is still there when the logo arrives, and the size
// of 6 by 4 tells the logo from another picture.
TEST_F(MarkerProjects, WaitBehindTheLogoThatAPageHasNamed) {
  std::string file = OnServer("storage/Asset/CustomLoader/house-marker.png");
  ASSERT_TRUE(Files::Write(file, EncodePng(Picture(6, 4, Color::White))));
  app->Service<Preferences>().SetText("deeplinkCustomLoader", "house");
  server.Tell("/api/v2/creations/silent", {.isSilent = true});
  auto& sign = *Find("silent").waitingPanel->Child(0)->GetComponent<Image>();
  EXPECT_TRUE(RunUntil([&] { return sign.sprite && sign.sprite->Size() == Vec2(6, 4); }));
  EXPECT_TRUE(sign.Owner().IsActive());
}

TEST_F(MarkerProjects, AServerThatNeverAnswersHoldsUpTheOthersForAWhileOnly) {
  // This project exists; it is only the request for its record that gets no answer.
  AddProject("silent");
  AddProject("welcome");
  server.Tell("/api/v2/creations/silent", {.isSilent = true});
  MarkerLoader &silent = Find("silent"), &welcome = Find("welcome");
  // After 98 seconds both are still queued, as the first one holds its turn. Only after that does
  // the second one get through.
  for (int seconds = 0; seconds < 98; ++seconds) app->Step(1);
  EXPECT_EQ(queue->listMarkerToLoad.size(), 2);
  ASSERT_TRUE(RunUntil([&] { return welcome.finishedLoadingObject; }));

  // It comes in the end.
  SampleProject project;
  // Written to a folder of its own and copied to the device from there, so the project's file
  // arrives although the server stays silent. The event then tells the waiting loader to go on.
  project.id = "silent";
  project.Write(OnServer("late/"));
  ASSERT_TRUE(Files::Copy(OnServer("late/storage/UserProject/local-user/silent/silent.pmok"),
                          *Locations::Instance().ProjectFile("silent")));
  Raise(ProjectEvents::OpenProject{"silent"});
  ASSERT_TRUE(RunUntil([&] { return silent.finishedLoadingObject; }));
  EXPECT_EQ(silent.AssetDataParent->LocalPosition(), Zero);
  // The late one counts as well, although the queue had passed it over.
  EXPECT_EQ(Status(), "Downloading 2 of 2 project");
}

TEST_F(MarkerProjects, AReplacedLoaderLeavesItsPlaceAndNothingElse) {
  // Five objects that the server doesn't have keep the building busy, so that the loader can be
  // destroyed in the middle of it.
  AddProject("first", 1, [](SampleProject& project) {
    for (int i = 0; i < 5; ++i) project.Place("2_owner_1_mokf-missing" + std::to_string(i));
  });
  AddProject("second");
  MarkerLoader& first = Find("first");
  ASSERT_TRUE(RunUntil([&] { return queue->IsBuilding(); }));
  // Has to be fetched before the loader goes, since the way to the target leads through its owner.
  SceneObject& target = *first.Owner().Parent();
  app->Destroy(first.Owner());
  MarkerLoader& second = Attach(target, "second");
  ASSERT_TRUE(RunUntil([&] { return second.finishedLoadingObject; }));
  // Four more seconds, in which anything still under way for the first project would turn up in
  // the second or in the world.
  for (int i = 0; i < 40; ++i) app->Step(0.1f);
  EXPECT_EQ(CountTexts(second), 1);
  for (SceneObject* holder : world->Children()) EXPECT_EQ(holder->ChildCount(), 0) << holder->Name();
  EXPECT_TRUE(queue->listMarkerToLoad.empty());
  EXPECT_EQ(Status(), "Downloading 1 of 1 project");
}

// Both targets have the same name, so the loaders share the marker's id as well as the project,
// and neither can serve to tell them apart.
TEST_F(MarkerProjects, TwoMarkersWithOneProjectBothShowIt) {
  AddProject("welcome", 0);
  MarkerLoader &one = Find("welcome"), &other = Find("welcome");
  ASSERT_TRUE(RunUntil([&] { return one.finishedLoadingObject && other.finishedLoadingObject; }));
  // Ten more seconds, in which a second building of the same content would show up as a second
  // text.
  for (int i = 0; i < 100; ++i) app->Step(0.1f);
  EXPECT_EQ(CountTexts(one), 1);
  EXPECT_EQ(CountTexts(other), 1);
  // Counts markers and not projects, so one project on two markers makes 2.
  EXPECT_EQ(queue->progressMarkerDownload, 2);
}

// Two switches decide, and both have to be on. Each is turned off in turn: first loading is
// disallowed while the marker is in view, then it is allowed while the marker is out of view.
TEST_F(MarkerProjects, ContentIsSeenOnlyWhileItsMarkerIsAndMayBe) {
  AddProject("welcome");
  MarkerLoader& loader = Find("welcome");
  ASSERT_TRUE(RunUntil([&] { return loader.finishedLoadingObject; }));
  auto isShown = [&] { return loader.AssetDataParent->IsActive(); };
  loader.SetContentLoadingEnabled(false);
  EXPECT_FALSE(isShown());
  loader.SetContentActive(false);
  loader.SetContentLoadingEnabled(true);
  EXPECT_FALSE(isShown()) << "it is out of view";
  loader.SetContentActive(true);
  EXPECT_TRUE(isShown());
}

// The combination comes from AddMarkerCombinations and not from this test, so the projects' names
// have to be those that it knows.
TEST_F(MarkerProjects, TheKeyPutsOutTheLampWhileOnlyTheyAreInView) {
  struct Marker {
    std::string project;
    MarkerLoader* loader;
  } markers[] = {{"harbour-lamp"}, {"harbour-key"}, {"welcome"}};
  for (Marker& marker : markers) {
    AddProject(marker.project);
    marker.loader = &Find(marker.project);
    ASSERT_TRUE(RunUntil([&] { return marker.loader->finishedLoadingObject; }));
  }
  AddMarkerCombinations(app->CreateObject("Combinations"));
  app->Step(0.05f);
  auto find = [](const Marker& marker) {
    SceneObject* target = marker.loader->Owner().Parent();
    Raise(MarkerScanEvents::MarkerFoundEvent{target->Name(), marker.project, target});
  };
  auto lose = [](const Marker& marker) {
    SceneObject* target = marker.loader->Owner().Parent();
    Raise(MarkerScanEvents::MarkerLostEvent{target->Name(), marker.project, target});
  };
  auto& [lamp, key, other] = markers;
  auto isLit = [&lamp = lamp] { return lamp.loader->AssetDataParent->IsActive(); };
  find(lamp);
  EXPECT_TRUE(isLit());
  find(key);
  EXPECT_FALSE(isLit());
  EXPECT_TRUE(key.loader->AssetDataParent->IsActive());
  // A third marker makes the set differ from that of the combination, so the lamp is lit again.
  // When it goes, lamp and key are alone once more and the light goes out.
  find(other);
  EXPECT_TRUE(isLit());
  lose(other);
  EXPECT_FALSE(isLit());
  lose(key);
  EXPECT_TRUE(isLit());
}

}  // namespace
}  // namespace Mokura::Markers
