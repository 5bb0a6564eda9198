/*
 * Tests how the viewer loads a project that is handed over in memory. The fixture opens the
 * viewer's scene in its constructor, because ViewerProjectLoader::Instance depends on that scene.
 * A test then calls LoadData and runs the app until the finishing event or the callback arrives,
 * and checks the model, the objects found by uid and the popups.
 */
#include "core/events/BuildModeEvents.h"
#include "core/events/ProjectEvents.h"
#include "project/ProjectWorld.h"
#include "project/RichProject.h"
#include "project/ViewerProjectLoader.h"

namespace Mokura {

namespace {

class ViewerProject : public ProjectWorld {
 protected:
  ViewerProject() {
    app->RegisterScene("CreationViewerAR", [](AppScene& scene) {
      CreationViewerInstaller::InstallBindings(scene, scene.CreateObject("TheWorld"));
    });
    OpenViewer();
  }
  // A second call builds the scene anew and with it another loader, so a pointer to the former one
  // must not be used afterwards.
  void OpenViewer() {
    app->LoadScene("CreationViewerAR");
    app->Step(0.05f);
  }
};

}  // namespace

TEST_F(ViewerProject, IsCompleteBeforeItsFirstSceneIsShown) {
  auto project = std::make_shared<PmokLoader::PMOKData>(NewProject());
  project->pmokversion = 1;
  // The scene count below stays at 3, so an info without a file adds no scene.
  project->sceneSettings->sceneInfos.push_back(std::make_shared<PmokLoader::SceneInfo>());  // without a file
  std::string heard;
  auto ready = Listen<BuildModeEvents::ObjectReadyToShow>([&](auto&) { heard += "ready, "; });
  ViewerProjectLoader* loader = ViewerProjectLoader::Instance();
  loader->LoadData("room", false, project, [&] { heard += "complete"; });
  ASSERT_TRUE(RunUntilRaised<ViewerEvents::ProjectFinishLoaded>());
  EXPECT_EQ(heard, "ready, complete");
  EXPECT_EQ(model().GetSceneCount("room"), 3);
  EXPECT_EQ(popups->progress + popups->spinner, "");
  for (const char* uid : {"wall", "text", "image", "video", "sound", "note"}) {
    EXPECT_EQ(ComponentMetaData::WithUID(uid).size(), 1u) << uid << " serves all scenes";
  }

  SceneObject& wall = ComponentMetaData::WithUID("wall")[0]->Owner();
  // Loaded objects wait in the temporary layer and only move to the default one once their project
  // is made current.
  EXPECT_EQ(wall.GetLayer(), Layer::TempLayer);
  loader->SetCurrentSceneProject("room");
  app->Run(2);
  EXPECT_EQ(wall.GetLayer(), Layer::Default);

  Ref former(*loader);  // the next one may get its memory
  OpenViewer();
  EXPECT_NE(ViewerProjectLoader::Instance(), nullptr);
  EXPECT_FALSE(former);
}

TEST_F(ViewerProject, ThumbnailsGetNoMoreMemoryThanAllOfThemMayHave) {
  auto project = std::make_shared<PmokLoader::PMOKData>(NewProject());
  // One color compresses to very little, so a limit on file size would let all 20 through; the
  // decoded size has to count.
  Bytes few = EncodePng(Picture(2048, 2048, Color::Red));  // 16 MB in memory
  auto& files = project->imageList.files;
  files.clear();
  for (int i = 0; i < 20; ++i) {
    files.push_back(std::make_shared<PmokLoader::ImageFile>(few, std::to_string(i)));
  }
  ViewerProjectLoader::Instance()->LoadData("room", false, project, {});
  ASSERT_TRUE(RunUntilRaised<ViewerEvents::ProjectFinishLoaded>());
  // At 4 bytes a pixel, 2048 x 2048 makes 16 MB, so 16 pictures fill 256 MB and the other four are
  // left out.
  EXPECT_EQ(model().ThumbnailManager().Images().size(), 16u);
}

TEST_F(ViewerProject, LeftWhileItLoadsBlocksNothing) {
  auto project = std::make_shared<PmokLoader::PMOKData>(NewProject());
  ViewerProjectLoader::Instance()->LoadData("room", false, project, {});
  // One step starts the work but does not finish it.
  app->Step(0.05f);
  // Shown by hand, so that a spinner is certainly up when the scene is left.
  popups->ShowSpinner(0, 0, "Loading text", true);
  app->LoadScene("WebInterface");
  app->Run(0.2);
  EXPECT_EQ(popups->spinner, "");
}

TEST_F(ViewerProject, OfManyObjectsIsLoadedInAMoment) {
  auto project = std::make_shared<PmokLoader::PMOKData>();
  auto records = std::make_shared<GameSaveManager>();
  project->sceneList.scenes.push_back(std::make_shared<PmokLoader::SceneFile>("scene", records));
  for (int i = 0; i < 60; ++i) {
    auto wall = NewRecord<Object3DData>("wall " + std::to_string(i), "0");
    wall->nameObject = "12_architectural_01_wall";
    records->object3DData.push_back(wall);
  }
  // Here an end of 0 means "not finished", so the clock should be past 0 before the measurement.
  app->Run(1);
  double start = app->Time().Now(), end = 0;
  ViewerProjectLoader::Instance()->LoadData("room", false, project, [&] { end = app->Time().Now(); });
  ASSERT_TRUE(RunUntil([&] { return end > 0; }));
  // This is the app's own time. For 60 walls it allows about 0.17 seconds each.
  EXPECT_LT(end - start, 10) << "seconds, at a rate that is never steady";
}

}  // namespace Mokura
