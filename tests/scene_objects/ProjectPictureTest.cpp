/*
 * Draws a whole loaded project and compares it with a stored picture. Fill writes the records of a
 * small room, SixManagers turns them into objects, and the stage draws them after two simulated
 * seconds. Small differences in few places are allowed.
 */
#include <cmath>
#include <cstdlib>

#include "engine/render/Stage.h"
#include "engine/storage/Files.h"
#include "engine/text/Fonts.h"
#include "scene_objects/SceneObjectTemplates.h"
#include "scene_objects/SixManagers.h"
#include "support/TemporaryHome.h"

namespace Mokura {

namespace {

// Unlike PlacedWorld's function of the same name, it sets no uid, turns the object about y and
// scales it evenly.
template <class Record>
std::shared_ptr<Record> NewRecord(VectorValue position, const char* turn = "0", const char* scale = "1") {
  auto record = std::make_shared<Record>();
  record->position = std::move(position);
  record->rotation = {"0", turn, "0"};
  record->scale = {scale, scale, scale};
  return record;
}

// Puts the records straight into the lists of the scene, several objects and one each of text,
// annotation, image and video, so that one picture covers these kinds.
void Fill(GameSaveManager& scene) {
  auto addObject = [&](const char* id, VectorValue position, const char* turn = "0") {
    auto object = NewRecord<Object3DData>(std::move(position), turn);
    object->nameObject = id;
    scene.object3DData.push_back(object);
  };
  addObject("11_furnitures_02_sofa-01", {"0.6", "0.4", "-0.6"});
  addObject("11_furnitures_03_table-01", {"0.6", "0.35", "0.9"});
  addObject("11_furnitures_05_lamp-01", {"-1.2", "0.8", "-0.6"});
  addObject("12_architectural_02_column", {"2.2", "1.2", "-0.6"});
  auto text = NewRecord<WorldTextData>({"0.5", "2", "-1"}, "180", "0.6");
  text->text = "Living room";
  text->font = "Bangers-Regular";
  text->color = "E2574C";
  text->extrude = 0.25f;
  scene.worldTextData.push_back(text);
  auto annotation = NewRecord<AnnotationData>({"-0.2", "0.9", "0.6"});
  annotation->nativeColor = {0.22f, 0.64f, 0.93f, 1};
  scene.annotationData.push_back(annotation);
  scene.imageData.push_back(NewRecord<ImageObjectData>({"-2.3", "1.2", "-0.6"}, "25"));
  scene.videoData.push_back(NewRecord<VideoObjectData>({"-2.1", "2.2", "-1"}));
}

}  // namespace

// With MOKURA_PICTURES=folder the picture is kept there: look at it before it becomes the new reference.
TEST(ProjectPicture, ALoadedProjectLooksAsBefore) {
  // Made before the stage, so the folder is still there when the stage goes.
  TemporaryHome home;
  Stage stage(480, 270, MOKURA_RESOURCES "/shaders");
  Fonts::AddFolder(MOKURA_RESOURCES "/fonts");
  // Templates and fonts have to be known before the managers load the records that use them.
  RegisterSceneObjectTemplates(stage.app);
  stage.AddSun({45, 150, 0});
  stage.Add(Shapes::Plane(), Painted({0.85f, 0.87f, 0.9f}, 0.2f), Zero, Vec3(3));
  stage.camera->clearMode = ClearMode::Color;
  stage.camera->background = {0.75f, 0.83f, 0.9f};
  stage.camera->fieldOfView = 40;
  stage.Look({-0.3f, 2, 6}, {-0.1f, 1, 0});

  auto scene = MakeProject(stage.app).GetFirstScene();
  Fill(*scene->SceneData);
  SixManagers(stage.app).Load(scene);
  // Time for loading and for fades to end, so that the picture shows the project at rest.
  stage.app.Run(2, 0.1f);
  Picture picture = stage.Draw();
  if (const char* folder = std::getenv("MOKURA_PICTURES")) {
    EXPECT_TRUE(Files::Write(folder + std::string("/project.png"), EncodePng(picture)));
  }
  // A reference that can't be read becomes an empty picture, and the size check below stops the
  // test before the loop reads past its end.
  Picture reference = DecodePicture(Files::Read(MOKURA_TEST_DATA "/project.png").ValueOr({})).ValueOr({});
  ASSERT_EQ(picture.pixels.size(), reference.pixels.size());
  size_t different = 0;
  for (size_t i = 0; i < picture.pixels.size(); ++i) {
    // Counts single color values, not pixels, that are off by more than 24 of 255.
    different += std::abs(picture.pixels[i] - reference.pixels[i]) > 24;
  }
  // At four values a pixel, 480 by 270 makes 518400 values, of which at most 1036 may differ.
  EXPECT_LT(double(different) / picture.pixels.size(), 0.002);
}

}  // namespace Mokura
