// viewer_gallery FILE.png phone|tablet|desktop KIND [turned]: the viewer around a small project, made by
// hand. KIND: sky, thumbnails, closed, steps, plain, long, object, minimised, object-open, object-closed
// (beside the texts of a scene), editor, menu, annotation, dome TIME, landscape NUMBER
#include <cstdio>
#include <cstdlib>
#include <fstream>

#include "core/events/EventManager.h"
#include "core/project/SceneProjectDataManager.h"
#include "editor/scenes/SceneListEditing.h"
#include "engine/device/Device.h"
#include "engine/input/Input.h"
#include "engine/render/Stage.h"
#include "engine/text/Fonts.h"
#include "engine/ui/Widgets.h"
#include "scene_objects/SceneObjectTemplates.h"
#include "scene_objects/annotations/AnnotationController.h"
#include "support/DeviceNamed.h"
#include "ui/RegisterWidgets.h"
#include "ui/menus/MenuManager.h"
#include "viewer/environment/Surroundings.h"
#include "viewer/gestures/GesturesManager.h"
#include "viewer/menus/AnnotationViewerMenuController.h"
#include "viewer/menus/ObjectInformationMenuController.h"
#include "viewer/scenes/SceneInfoPopup.h"
#include "viewer/scenes/SceneStrip.h"

using namespace Mokura;

namespace {

using Model = SceneProjectDataManager;

// Gives the information menu an interactive object to show. It keeps no state and answers with
// constants: it stands at index 2 of 5 however often its steps are asked for.
class Lamp : public Component, public IInteractiveObject {
 public:
  bool IsAutoStart() const override { return true; }
  int CurrentActionIndex() const override { return 2; }
  int ActionCount() const override { return 5; }
  std::string NextStep() override {
    return "The rotor turns with the wind. A gearbox makes it fast enough for the generator.";
  }
  // Back and forth give the same text, as there is no position that could change.
  std::string PreviousStep() override { return NextStep(); }
};

// main fills in kind, detail and stage. The pointers stay null until Build has run as the scene's
// builder, and AddScenes and Show use them unchecked, so the order is Build, then AddModels, then
// Show.
struct Gallery {
  std::string kind, detail;
  Stage& stage;
  Camera* camera = nullptr;
  Viewer::Surroundings* surroundings = nullptr;
  Model* model = nullptr;
  Viewer::SceneScrollRect* strip = nullptr;
  SceneObject* canvas = nullptr;

  bool Is(const char* name) const { return kind == name; }
  void Build(AppScene& scene);
  void AddModels(SceneObject& world) const;
  void AddScenes() const;
  void ShowAnnotation() const;
  void Show();
};

// Each shape goes through the stage, which makes its renderer, and is then hung below the world
// object. The world is turned last, so the shapes turn with it: the ball at z -0.9 ends up at z
// 0.9.
void Gallery::AddModels(SceneObject& world) const {
  auto add = [&](MeshPtr mesh, Color color, Vec3 position, Vec3 scale, float smoothness = 0.5f) {
    auto& renderer = stage.Add(std::move(mesh), Painted(color, smoothness), position, scale);
    renderer.Owner().SetParent(&world);
  };
  add(Shapes::Cylinder(), {0.93f, 0.94f, 0.95f}, {0, 0.1f, 0}, {3.4f, 0.1f, 3.4f});
  add(Shapes::Cube(), {0.86f, 0.43f, 0.29f}, {-0.7f, 0.75f, 0.3f}, {1.1f, 1.1f, 1.1f});
  add(Shapes::Cone(), {0.35f, 0.42f, 0.55f}, {-0.7f, 1.3f, 0.3f}, {1.7f, 0.8f, 1.7f});
  add(Shapes::Sphere(), {0.32f, 0.62f, 0.38f}, {0.85f, 1.25f, 0.2f}, Vec3(1.2f), 0.2f);
  add(Shapes::Cylinder(), {0.48f, 0.34f, 0.24f}, {0.85f, 0.5f, 0.2f}, {0.16f, 0.4f, 0.16f}, 0.2f);
  add(Shapes::Sphere(), {0.98f, 0.82f, 0.36f}, {0.1f, 0.42f, -0.9f}, Vec3(0.44f), 0.8f);
  world.SetEulerAngles({0, 180, 0});  // its front is where the ball lies
}

// Draws a ball on a graded background, different for each number so that the scenes can be told
// apart. The radius is 14 + 4 * number: 14 for the first scene and 38 for the seventh, which still
// fits around the centre at (50, 42).
TexturePtr PaintThumbnail(int number) {
  constexpr int size = 100;
  Picture picture(size, size);
  Color top = FromHsv({0.12f * float(number) + 0.5f, 0.4f, 0.9f}), ground{0.82f, 0.84f, 0.86f};
  for (int y = 0; y < size; ++y) {
    for (int x = 0; x < size; ++x) {
      bool isBall = glm::length(Vec2(x - 50, y - 42)) < 14 + 4 * number;
      // Brightness grows with x + y, which gives the ball a lit side. At its centre, x + y is 92
      // and the value 0.96.
      Color ball = FromHsv({0.07f + 0.21f * float(number), 0.6f, 0.5f + 0.005f * float(x + y)});
      // The cast keeps the division from being done in integers, which would give 0 in every row.
      // The share of the top colour runs from 0 in row 0 to 0.99 in row 99.
      picture.Set(x, y, isBall ? ball : Lerp(ground, top, float(y) / size));
    }
  }
  return std::make_shared<Texture>(std::move(picture));
}

// Puts seven scenes into one project, with the odd cases among them: the third has no name and the
// fourth no thumbnail. Needs the model that Build made.
void Gallery::AddScenes() const {
  const char* names[] = {"A small village", "The old mill by the river", "",         "Night",
                         "Harvest",         "Winter in the mountains",   "The feast"};
  int count = 0;
  for (const char* name : names) {
    auto scene = std::make_shared<SceneInfoData>();
    scene->SceneInfo = std::make_shared<PmokLoader::SceneInfo>();
    scene->SceneInfo->fileId = "scene" + std::to_string(count);
    scene->SceneInfo->sceneAlias = name;
    scene->SceneInfo->sceneDescription =
        "Three houses, one tree and a ball that somebody forgot. Tap the roof to see who lives below it.";
    if (Is("long")) {
      // The text has 95 characters, so the first round doubles it to 190; each of the other four
      // adds its first 180, which makes 910. substr returns a copy, so the string can be appended
      // to itself.
      for (int i = 0; i < 5; ++i)
        scene->SceneInfo->sceneDescription += scene->SceneInfo->sceneDescription.substr(0, 180);
    }
    // This key must match the one under which the picture is loaded below. Scene 3 refers to none,
    // although its picture is loaded like the others.
    scene->SceneInfo->imageThumbnail = count == 3 ? "" : "picture" + std::to_string(count);
    scene->SceneData = std::make_shared<GameSaveManager>();
    model->ThumbnailManager().LoadImage("picture" + std::to_string(count), PaintThumbnail(count));
    // Comes before AddScene, so the settings are in place when the first scene goes in. Later
    // rounds only write the same values again.
    auto project = model->GetOrCreateProjectScene("project");
    if (Is("steps")) project->SceneSettings.navMode = PmokLoader::SceneNavMode::PrevNext;
    if (Is("plain")) project->SceneSettings.cameraBackgroudColor = {0.98f, 0.91f, 0.80f};
    model->AddScene("project", scene, false);
    ++count;
  }
}

// Runs while the scene loads. The model and the annotation manager are bound before the
// controller, camera, strip and menus are made; keep that order for whatever looks them up.
void Gallery::Build(AppScene& scene) {
  SceneObject& world = scene.CreateObject("World");
  model = &scene.CreateObject("Model").AddComponent<Model>();
  scene.Bindings().Bind<Model>().ToInstance(*model);
  auto& annotations = scene.CreateObject("Annotations").AddComponent<AnnotationManager>();
  annotations.AnnotationParent = world;
  scene.Bindings().Bind<AnnotationManager>().ToInstance(annotations);
  scene.CreateObject("Controller").AddComponent<AnnotationController>();
  camera = &Viewer::BuildViewerCamera(scene);
  surroundings = new Viewer::Surroundings(Viewer::BuildSurroundings(scene, *camera));
  canvas = &AddCanvas(scene.CreateObject("Canvas")).Owner();
  // Only the kinds editor and menu get the editor's strip. Both are kept as a viewer strip, so
  // Show can handle either one.
  strip = &(Is("editor") || Is("menu") ? Editor::AddSceneStrip(*canvas) : Viewer::AddSceneStrip(*canvas));
  SceneObject& menus = AddElement(*canvas, "Menus").Fill().Owner();
  Viewer::AddObjectInformationMenu(menus);
  Viewer::AddAnnotationViewerMenu(menus);
  // Added last, when both menus already hang below it.
  menus.AddComponent<MenuManager>();
}

void Gallery::ShowAnnotation() const {
  auto& annotations = *stage.app.FindComponent<AnnotationManager>();
  auto record = std::make_shared<AnnotationData>();
  record->position = {"0.9", "1.6", "-0.4"};
  record->scale = {"1", "1", "1"};
  record->text = "An apple tree, planted in the year in which the house was built.";
  AnnotationManager::Records records;
  records.push_back(record);
  annotations.LoadData(records, true, nullptr);
  // Relies on LoadData having filled the list by the time it returns. It is the only record, so it
  // is at index 0.
  Raise(AnnotationEvents::ShowAnnotation(annotations.Annotations[0].Get()));
}

// Brings the viewer into the state that kind names. The order matters: scenes must be there before
// a popup is closed or a button clicked, and the lamp before its information is minimised.
void Gallery::Show() {
  App& app = stage.app;
  // Is compares the whole word, so object has no scenes while object-open and object-closed do.
  bool hasScenes = !Is("sky") && !Is("object") && !Is("minimised") && !Is("dome") && !Is("landscape");
  // Three cases: plain hides the dome and asks for no gradient, leaving the background to the
  // colour set in AddScenes; dome keeps the skydome as it was built; all other kinds hide it and
  // ask for the gradient.
  if (Is("plain")) {
    surroundings->skydome.SetActive(false);
  } else if (!Is("dome")) {
    surroundings->skydome.SetActive(false);
    Raise(BuildModeEvents::SetSkyGradientEvent());
  }
  if (hasScenes) {
    AddScenes();
    // Lets the new scenes be taken up before one is chosen. Index 1 is the mill by the river.
    app.Run(0.1);
    model->SetSceneIndex("project", 1);
    app.Run(0.7);
  }
  if (Is("closed") || Is("object-closed")) strip->infoPopup->Close();
  // The same index as the chosen scene. The kind menu is one of those with scenes, so the button
  // exists.
  if (Is("menu")) strip->GetSceneButtons()[1]->contextButton->Click();
  // atof and atoi give 0 for text that doesn't begin with a number, so "dome" with the detail
  // "turned" is drawn at a dayTime of 0.
  if (Is("dome")) surroundings->landscape.dayTime = float(std::atof(detail.c_str()));
  if (Is("landscape")) surroundings->landscape.LandscapeLoader(std::atoi(detail.c_str()));
  if (kind.starts_with("object") || Is("minimised")) {
    auto& lamp = app.CreateObject("Lamp").AddComponent<Lamp>();
    Raise(BuildModeEvents::InteractiveObjectInstantiatedEvent(&lamp));
  }
  if (Is("annotation")) ShowAnnotation();
  if (Is("minimised")) app.FindComponent<Viewer::ObjectInformationMenuController>()->HideInfo();
  // Gives what was raised or clicked above a second to settle before main draws.
  app.Run(1);
}

}  // namespace

int main(int count, char** arguments) {
  // Arguments 2 and 3 are read only if they exist. Too few arguments and an unknown device both
  // end in the usage text and exit code 2.
  auto profile = count > 3 ? DeviceNamed(arguments[2]) : std::nullopt;
  if (!profile) {
    std::fprintf(stderr, "usage: viewer_gallery FILE.png phone|tablet|desktop KIND [turned | DETAIL]\n");
    return 2;
  }
  std::string detail = count > 4 ? arguments[4] : "";
  // Swapped before the stage and the screen are made, since both take their size from the profile.
  if (detail == "turned") std::swap(profile->width, profile->height);
  Fonts::AddFolder(MOKURA_RESOURCES "/fonts");
  Stage stage(profile->width, profile->height, MOKURA_RESOURCES "/shaders");
  // The scene brings its own camera in Build, so the stage's goes first.
  Destroy(stage.camera->Owner());
  stage.app.Service<Screen>().Set(profile->width, profile->height, profile->dpi);
  stage.app.Service<Device>().SetProfile(*profile);
  RegisterWidgets(stage.app);
  RegisterSceneObjectTemplates(stage.app);
  // Must outlive the scene's builder, which holds it by reference and runs when the scene is
  // loaded.
  Gallery gallery{arguments[3], detail, stage};
  stage.app.RegisterScene("CreationViewerAR", [&](AppScene& scene) { gallery.Build(scene); });
  stage.app.LoadScene("CreationViewerAR");
  stage.app.Run(0.1);
  // The world exists only once the scene is built, hence the load and the short run before.
  gallery.AddModels(*stage.app.FindObject("World"));
  gallery.Show();
  Bytes file = EncodePng(stage.Draw());
  // The temporary stream writes the file and closes it at the end of the statement. Binary mode
  // keeps line-end bytes in the PNG as they are.
  std::ofstream(arguments[1], std::ios::binary)
      .write(reinterpret_cast<const char*>(file.data()), long(file.size()));
}
