/*
 * Puts together a project of three scenes from the app's built-in objects, draws its thumbnails
 * and a poster, and writes it all to the sample folder. Library loads the objects and measures
 * them, and Scene uses those measurements to stand them on the floor without hand-tuned heights.
 * Measuring and drawing both create real objects, so an app has to be running each time:
 * MakeProject has its own, and each Draw uses that of a Studio. The images join the project before
 * it is packed.
 */
#include "Workshop.h"

#include <map>

#include "SceneWriter.h"
#include "Studio.h"
#include "core/utilities/MokuraUtility.h"
#include "engine/bundles/Bundle.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "engine/storage/Files.h"
#include "interactions/library_objects/LibraryObjectComponents.h"

using namespace Engine;

namespace Mokura {

using VectorValueExtension::ToVector3;

namespace Workshop {
namespace {

constexpr const char* projectId = "toy-workshop";
constexpr float floorHeight = 0.24f;  // what everything stands on

const std::string cube = "01_basicgeometry_01_cube", ball = "01_basicgeometry_02_sphere";

// The app's built-in objects, as long as one app runs.
class Library {
 public:
  explicit Library(const std::string& resources) : folder_(resources + "/AssetData/objects/") {}

  // The category, which names the folder, is what stands between the first two underscores:
  // "13_mechanical_05_spring" gives "mechanical". A bundle is opened once and then kept, while
  // each call makes a new object.
  SceneObject& Create(const std::string& id) {
    auto& bundle = bundles_[id];
    if (!bundle) {
      size_t start = id.find('_') + 1;
      std::string category = id.substr(start, id.find('_', start) - start);
      bundle = Bundle::OpenFile(folder_ + category + "/" + id + ".mokura").Take();
    }
    return Instantiate(*bundle->LoadObject(id));
  }
  // From its floor to the place that a project knows.
  float HeightOf(const std::string& id) {
    // Measures an object only the first time. A map's entries stay where they are, so the
    // reference is still good after the object has been created.
    auto [known, isNew] = heights_.try_emplace(id);
    if (!isNew) return known->second;
    SceneObject& object = Create(id);
    Bounds bounds;
    for (Renderer* renderer : object.GetComponentsInChildren<Renderer>()) {
      // Renderers without a mesh would add bounds that say nothing about where the object touches
      // the floor.
      if (renderer->PickedMesh()) bounds.Add(renderer->WorldBounds());
    }
    Destroy(object);
    // The lowest point of an object at its origin, with the sign changed: a bottom at -0.5 means
    // that the object has to be raised by 0.5.
    return known->second = -bounds.min.y;
  }
  // From the place that a project knows to what others stand on.
  float FloorOf(const std::string& id) {
    // The object needs a BoxCollider, whose upper side counts as the floor. A centre at -0.1 with
    // a height of 0.4 gives 0.1.
    SceneObject& object = Create(id);
    auto& box = *object.GetComponent<BoxCollider>();
    Destroy(object);
    return box.center.y + box.size.y / 2;
  }

 private:
  std::string folder_;
  std::map<std::string, std::shared_ptr<Bundle>> bundles_;
  std::map<std::string, float> heights_;
};

class Scene : public SceneWriter {
 public:
  Scene(Library& library, int number, const char* name, const char* description, int sky)
      : SceneWriter(Uid(number), name, description, sky, floorHeight), library_(library), number_(number) {}

  // Stands at x, z, and so much above the floor.
  void Stand(const std::string& id, const char* name, Vec2 at, float turn = 0, float scale = 1,
             float above = 0) {
    // The height to the object's origin grows with its scale: 0.5 at a scale of 0.34 raises it by
    // 0.17. The second coordinate of the place is z.
    Vec3 place(at.x, above + library_.HeightOf(id) * scale, at.y);
    Object(NextUid(), name, id, {place, {0, turn, 0}, scale});
  }
  void Floor(const std::string& id, const char* name) {
    // Sinks the object until its upper side lies at height 0, from which Stand counts.
    Object(NextUid(), name, id, {{0, -library_.FloorOf(id), 0}});
  }
  // Scene 2 is number 2 and its objects are 201, 202 and so on, so the ids are the same on each
  // run as long as the order of the calls is. A scene has room for a hundred before it would meet
  // the numbers of the next.
  std::string NextUid() { return Uid(100 * number_ + ++count_); }

 private:
  static std::string Uid(int number) {
    // The id takes 36 characters and the closing zero.
    char uid[40];
    std::snprintf(uid, sizeof uid, "5e7b1c02-41d6-4f0a-9c3e-%012d", number);
    return uid;
  }

  Library& library_;
  int number_, count_ = 0;
};

// Little is farther out than two metres, for upright screens. The cameras look down, so that the depth fills
// wide ones.
void AddMachines(PmokLoader::PMOKData& project, Library& library) {
  Scene scene(library, 1, "Machines",
              "Tap a machine, and it runs. The red button runs them all. The menu at the upper right puts "
              "everything back.",
              0xCFE3EA);
  scene.LookFrom({0.2f, 7.2f, -7.5f}, {0, -0.6f, -0.1f});
  scene.Floor("14_toys_06_workbench", "Workbench");
  // The temporary string lives until the call has returned, so the pointer is good for that long
  // and no longer.
  scene.Title(scene.NextUid().c_str(), "Toy Workshop", 0xE0523F, {{0.3f, 1.8f, 2.95f}, {-25, 180, 0}, 0.52f});

  scene.Stand("13_mechanical_06_spawner", "Ball machine", {0.75f, 0.95f});
  scene.Stand("13_mechanical_05_spring", "Spring", {0.05f, 0.1f});
  scene.Stand("13_mechanical_07_destroyer", "Glutton", {-0.8f, -0.55f}, 25);
  scene.Stand("13_mechanical_09_switch", "Red button", {0.2f, -2.1f});
  scene.Stand("13_mechanical_04_spinner", "Tea cups", {1.6f, -1.0f}, 0, 1.2f);

  scene.Stand("13_mechanical_01_flap", "Crocodile", {-1.35f, -2.05f});
  scene.Stand(cube, "Block", {-1.0f, -2.05f}, 0, 0.22f, 0.44f);

  scene.Stand("13_mechanical_03_magnet", "Magnet", {-1.8f, 1.85f});
  for (Vec2 at : {Vec2(-0.95f, 1.35f), Vec2(-1.25f, 0.9f), Vec2(-1.85f, 0.75f), Vec2(-2.35f, 0.95f)}) {
    scene.Stand(ball, "Marble", at, 0, 0.17f);
  }

  const Vec2 pillar(0.12f, 2.25f);
  scene.Stand(cube, "Foot", pillar, 0, 0.34f);
  scene.Stand("13_mechanical_02_plate", "Sign", pillar, 0, 0.8f, 0.34f);
  // The head goes on top of the foot and the sign. The factor 1.6 is twice the sign's scale of
  // 0.8: its height up to the origin counts once for the lower half and once for the upper.
  scene.Stand(cube, "Head", pillar, 0, 0.34f, 0.34f + 1.6f * library.HeightOf("13_mechanical_02_plate"));

  scene.Stand("13_mechanical_08_explosive", "Confetti bomb", {1.75f, 1.45f}, 0, 0.85f);
  for (int row = 0; row < 4; ++row) {
    for (int column = 0; column < 4; ++column) {
      // Four rows of four bricks, each turned by a number of quarter turns that depends on its row
      // and column, so that the wall looks mixed but comes out the same each time. Row 1, column 2
      // gives 10 % 4 = 2, half a turn.
      scene.Stand("14_toys_08_brick", "Brick", {1.15f + 0.36f * float(column), 2.3f},
                  90 * float((column * 3 + row * 2 + column * row) % 4), 1, 0.345f * float(row));
    }
  }
  scene.AddTo(project);
}

void AddSounds(PmokLoader::PMOKData& project, Library& library) {
  Scene scene(library, 2, "Sounds",
              "Tap the loudspeaker for some music. The parrot repeats whatever you say.", 0xF3D9C6);
  scene.LookFrom({0, 5.7f, -7.6f}, {0, -0.1f, 0});
  scene.Floor("14_toys_07_stage", "Stage");
  scene.Stand("14_toys_02_loudspeaker", "Loudspeaker", {0, 1.2f}, 0, 1.5f);
  scene.Stand("14_toys_01_parrot", "Parrot", {-1.05f, -1.95f}, 14, 1.35f);
  scene.Stand("14_toys_03_music-box", "Music box", {0.95f, -1.85f}, -14, 1.5f);
  scene.Note(scene.NextUid().c_str(), {-0.55f, 0.25f, -2.15f}, 0xEC3939,
             "Polly. Tap her, speak for four seconds, and listen.");
  scene.AddTo(project);
}

void AddGarden(PmokLoader::PMOKData& project, Library& library) {
  Scene scene(library, 3, "Garden", "Come closer, and the flower opens. What may be in the present?",
              0xCDE9F2);
  scene.LookFrom({0.1f, 5.3f, -8.1f}, {0, 0.45f, 0});
  scene.Floor("14_toys_16_lawn", "Lawn");
  scene.Stand("14_toys_14_windmill", "Windmill", {-1.3f, 1.9f}, 12, 1.35f);
  scene.Stand("14_toys_12_balloon", "Balloon", {1.1f, 2.1f}, 0, 0.95f, 1.6f);
  scene.Stand("14_toys_11_flower", "Flower", {-0.65f, -1.05f}, 0, 1.35f);
  scene.Stand("14_toys_15_sunflower", "Sunflower", {1.75f, 0.75f}, 0, 1.1f);
  scene.Stand("14_toys_13_card", "Card", {0.35f, 0.95f}, 0, 0.95f);
  scene.Stand("14_toys_05_lantern", "Lantern", {-1.6f, -0.75f}, 0, 1.1f);
  scene.Stand("14_toys_04_present", "Present", {1.15f, -1.35f}, -16, 1.1f);
  scene.AddTo(project);
}

Picture Draw(const GameSaveManager& scene, const std::string& resources, int width, int height) {
  // The studio brings the app in which the library creates its objects, so it has to come first.
  // Being made later, the library also goes before the app does.
  Studio studio(resources, width, height);
  Library library(resources);
  studio.camera.background = scene.cameraBackgroudColor;
  studio.camera.fieldOfView = width > height ? 38 : 42;
  // The stored camera looks along z the other way round from the engine, so a z of -7.5 becomes
  // 7.5. Only the camera needs this here; the records are placed as ToVector3 gives them.
  auto seen = [](Vec3 stored) { return stored * Vec3(1, 1, -1); };
  studio.camera.Owner().SetPosition(seen(scene.cameraPosition));
  const Vec3 middle(0, 1.05f, 0);  // the viewer looks lower: its sheet covers the lower part of the picture
  studio.camera.Owner().LookAt(seen(scene.cameraTarget) + middle);
  auto place = [](SceneObject& object, const Instantiable& record) {
    object.SetPosition(ToVector3(record.position));
    object.SetEulerAngles(ToVector3(record.rotation));
    object.SetLocalScale(ToVector3(record.scale));
  };
  // The name in a record is the object's id in the library.
  for (auto& record : scene.object3DData) place(library.Create(record->nameObject), *record);
  for (auto& record : scene.worldTextData) {
    auto paint = std::make_shared<Material>("Standard");
    paint->SetColor(ParseHtmlColor("#" + record->color).value_or(Color::White));
    place(studio.ShowText(record->text, record->extrude, paint), *record);
  }
  return studio.Draw();
}

void DrawThumbnails(PmokLoader::PMOKData& project, const std::string& resources) {
  for (auto& info : project.sceneSettings->sceneInfos) {
    auto file = project.sceneList.GetSceneFileWithFileId(info->fileId);
    auto image = std::make_shared<PmokLoader::ImageFile>();
    // Each picture gets a studio and a library of its own, so nothing is left over from the scene
    // before.
    image->pngFile = EncodePng(Draw(*file->data, resources, 200, 200));
    image->fileId = info->imageThumbnail = MokuraUtility::GetImageHash(image->pngFile);
    project.imageList.files.push_back(image);
  }
}

PmokLoader::PMOKData MakeProject(const std::string& resources) {
  // Needed while the scenes are put together, because the library measures objects by creating
  // them. It ends with this function, before Draw starts a studio with another app.
  App app;
  Library library(resources);
  PmokLoader::PMOKData project;
  project.pmokversion = PmokLoader::DefaultPMOKVersion;
  project.metadata->projectId = projectId;
  project.sceneSettings->skyDome = false;
  AddMachines(project, library);
  AddSounds(project, library);
  AddGarden(project, library);
  // The project takes the background of its first scene, so the scenes have to be added before
  // this.
  project.sceneSettings->cameraBackgroudColor = project.sceneList.scenes[0]->data->cameraBackgroudColor;
  return project;
}

}  // namespace

Result<void> Make(const std::string& resources) {
  // Has to happen before the first library object is created, which MakeProject already does.
  Interactions::RegisterLibraryObjectComponents();
  PmokLoader::PMOKData project = MakeProject(resources);
  // Adds the images to the project, so it has to come before CreatePmok.
  DrawThumbnails(project, resources);
  std::string file = resources + "/sampleProjects/Toy Workshop";
  Picture poster = Draw(*project.sceneList.scenes[0]->data, resources, 1440, 900);
  if (auto written = Files::Write(file + ".jpg", EncodeJpeg(poster, 88)); !written) return written;
  return PmokLoader::CreatePmok(project.pmokversion, project, file + ".pmok");
}

}  // namespace Workshop

}  // namespace Mokura
