/*
 * Writes a project of the oldest format into the test's home folder, opens it in the running app
 * and checks what came of each object. The scene data holds parallel lists, so an object's name,
 * material, uid and position share one index, and the uids "0" to "5" lead the test back to the
 * objects. At the end it switches to AR and back, because the materials and the landscape have to
 * outlast both changes.
 */
#include "app/RunningApp.h"
#include "app/SmallProject.h"
#include "backend/records/AssetHolders.h"
#include "core/project/ComponentMetaData.h"
#include "core/project/ProjectFile_V0.h"
#include "engine/render/MeshRenderer.h"
#include "engine/storage/Files.h"
#include "viewer/environment/LandscapeManager.h"
#include "viewer/modes/ARManager.h"

namespace Mokura {

namespace {

// A file of the oldest format: a coloured block, one whose material is lost, a brick one, an object that is
// nowhere and a name that is none.
Result<void> WriteOldProject(const std::string& path) {
  auto scene = std::make_shared<GameSaveManager>();
  const std::pair<const char*, const char*> objects[] = {
      {"01_basicgeometry_01_cube_id001", "colors_picked_01_0.5_0.25_1"},
      {"01_basicgeometry_01_cube_id002", "lost"},
      {"01_basicgeometry_01_cube_id003", "02_bricks_bricks-red (Instance)"},
      {"11_furnitures_99_nothing-01_id004", ""},
      {"odd_name", ""},
      {"tempTransform", ""}};
  for (auto& [name, material] : objects) {
    scene->nameObject.push_back(name);
    scene->materialNameObject.push_back(material);
    // The uid is the size before the push and the position uses the size after it: the fifth
    // object gets uid "4" and x = 5 * 2 = 10.
    scene->uid.push_back(std::to_string(scene->uid.size()));
    scene->positionObject.push_back({std::to_string(scene->uid.size() * 2), "0.5", "0"});
  }
  scene->dayTime = 0.75f;
  scene->landscapePos = 3;
  PmokLoader::PMOKData project;
  project.sceneList.scenes.push_back(std::make_shared<PmokLoader::SceneFile>("scene", scene));
  Result<Bytes> file = ProjectFile_V0::EncodePmok(project);
  return file ? Files::Write(path, *file) : file.AsFailure();
}

class OldProject : public RunningApp {
 protected:
  // Null when no object has the uid, which is how the test sees that an entry was left out.
  SceneObject* Placed(const char* uid) {
    auto found = ComponentMetaData::WithUID(uid);
    return found.empty() ? nullptr : &found[0]->Owner();
  }
  // Checks nothing on the way, so ask only for objects that must exist and have a renderer.
  Material& Look(const char* uid) {
    return *Placed(uid)->GetComponentInChildren<MeshRenderer>()->GetMaterial();
  }
};

}  // namespace

TEST_F(OldProject, HasItsMaterialsItsSkyAndABoxForWhatIsMissing) {
  ASSERT_TRUE(WriteOldProject(home.Path() + "/old.pmok"));
  StartWithFile(home.Path() + "/old.pmok");
  ASSERT_TRUE(RunUntil([&] { return !ShownScene().empty(); }));
  app.Run(2);

  // The last three numbers in the material's name are red, green and blue; alpha is 1.
  EXPECT_EQ(Look("0").GetColor("_Color"), Color(0.5f, 0.25f, 1, 1));
  EXPECT_EQ(Look("1").name, "01_bricks_bricks-payne-grey");
  // The suffix " (Instance)" is no part of the material's name and has to go.
  EXPECT_EQ(Look("2").name, "02_bricks_bricks-red");
  EXPECT_TRUE(Look("2").MainTexture());
  EXPECT_EQ(Placed("2")->GetComponent<AssetData>()->MaterialName, "02_bricks_bricks-red");
  for (const char* missing : {"3", "4"}) {
    ASSERT_TRUE(Placed(missing)) << missing;
    EXPECT_TRUE(Placed(missing)->FindChild("Box/Signs")) << missing;
    EXPECT_TRUE(Placed(missing)->IsActive());
  }
  EXPECT_EQ(Placed("4")->LocalPosition(), Vec3(10, 0.5f, 0));
  EXPECT_FALSE(Placed("5")) << "it never was an object";

  auto& landscapes = *app.FindComponent<Viewer::LandscapeManager>();
  EXPECT_EQ(landscapes.dayTime, 0.75f);
  EXPECT_EQ(landscapes.currentLandscapeValue, 3);

  auto& modes = *app.FindComponent<Viewer::ARManager>();
  modes.SwitchARMode();
  ASSERT_TRUE(RunUntil([&] { return modes.isARModeActive.Get(); }));
  app.Run(1);
  EXPECT_EQ(Look("2").name, "02_bricks_bricks-red");
  modes.Switch3DMode();
  app.Run(1);
  EXPECT_EQ(landscapes.currentLandscapeValue, 3) << "also after AR";
}

}  // namespace Mokura
