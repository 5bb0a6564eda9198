// placed_gallery FILE.png WIDTH HEIGHT DPI DISTANCE [texts|annotations|panel]: a model from that many metres,
// with what users put around it.
#include <cstdio>
#include <cstdlib>
#include <fstream>

#include "core/project/SceneProjectDataManager.h"
#include "engine/render/Stage.h"
#include "engine/text/Fonts.h"
#include "engine/ui/Widgets.h"
#include "scene_objects/SceneObjectTemplates.h"
#include "scene_objects/annotations/AnnotationController.h"
#include "scene_objects/annotations/AnnotationManager.h"
#include "scene_objects/annotations/AnnotationPanel.h"
#include "scene_objects/annotations/LineAnnotationController.h"
#include "scene_objects/text/WorldTextManager.h"
#include "support/PlainAnnotationMenu.h"

using namespace Mokura;

namespace {

using Model = SceneProjectDataManager;

// The sphere's centre, at height 0.95, is also the ring's centre and the point at which main aims
// the camera. The positions of the texts and annotations below are chosen around it, so moving it
// means moving them too.
void AddModel(Stage& stage) {
  stage.Add(Shapes::Plane(), Painted({0.55f, 0.6f, 0.58f}, 0.3f), {0, 0, 0}, {2, 1, 2});
  stage.Add(Shapes::Cylinder(), Painted({0.3f, 0.33f, 0.38f}, 0.7f, 0.6f), {0, 0.15f, 0},
            {1.6f, 0.15f, 1.6f});
  stage.Add(Shapes::Sphere(), Painted({0.85f, 0.35f, 0.22f}, 0.7f), {0, 0.95f, 0}, Vec3(1.3f));
  auto& ring = stage.Add(Shapes::Torus(1, 0.07f), Painted({0.95f, 0.8f, 0.4f}, 0.8f, 0.9f), {0, 0.95f, 0});
  ring.Owner().SetLocalEulerAngles({70, 0, 20});
}

// Makes records like those of a saved project and has the manager load them, so the texts take the
// same way as a user's. Positions, scales and angles are strings in these records.
void AddTexts(WorldTextManager& texts) {
  WorldTextManager::Records records;
  auto add = [&](const char* text, const char* font, const char* color, float depth, VectorValue position,
                 VectorValue scale, VectorValue rotation = {}) {
    auto record = std::make_shared<WorldTextData>();
    record->text = text;
    record->font = font;
    record->color = color;
    record->extrude = depth;
    record->position = position;
    record->scale = scale;
    record->rotation = rotation;
    records.push_back(record);
  };
  add("Hello World", "Bangers-Regular", "EC3939", 0.25f, {"0", "2.1", "0"}, {"0.8", "0.8", "0.8"});
  add("Solar system", "NunitoSans-Bold", "FFFFFF", 0.1f, {"-1.9", "1", "0.3"}, {"0.35", "0.35", "0.35"},
      {"0", "330", "0"});
  // Umlauts, an ß and a line break in one text, for glyphs beyond ASCII and for more than one
  // line.
  add("Größe: 42 m\nMaßstab 1:20", "", "0C3AE5", 0.6f, {"1.9", "0.5", "0"}, {"0.3", "0.3", "0.3"},
      {"0", "25", "0"});
  texts.LoadData(records, true, nullptr, nullptr);
}

void AddAnnotations(AnnotationManager& annotations) {
  AnnotationManager::Records records;
  // The list and the caller share the record, so changes to the returned one, such as the label
  // "128" below, still reach the list. They have to be made before LoadData.
  auto add = [&](VectorValue position, AnnotationColor color) {
    auto record = std::make_shared<AnnotationData>();
    record->position = position;
    record->scale = {"1", "1", "1"};
    record->nativeColor = ParseAnnotationColor(color);
    records.push_back(record);
    return record;
  };
  add({"0", "1.6", "0"}, AnnotationColor::Blue);
  add({"0.2", "0.9", "-0.62"}, AnnotationColor::LightBlue);
  add({"-0.95", "1.2", "0"}, AnnotationColor::Orange);
  add({"0.7", "0.3", "-0.3"}, AnnotationColor::Purple)->label = "128";
  add({"0.75", "0.32", "-0.2"}, AnnotationColor::Red);
  // Starts from a plain blue record and turns it into a line annotation. The directions used below
  // are in degrees: 135, 180 and 270.
  auto line = [&](VectorValue position, int direction, const char* title, const char* text) {
    auto record = add(position, AnnotationColor::Blue);
    record->type = "Line";
    record->direction = direction;
    record->title = title;
    record->text = text;
    return record;
  };
  line({"0.45", "1.4", "-0.2"}, 135, "Atmosphere", "Nitrogen, oxygen and a little argon.");
  // A title that is too long for a short label, without a text, and in colours of its own.
  auto dark = line({"-0.5", "0.6", "-0.3"}, 270, "A very long title of an annotation", "");
  dark->color = "#1C2433";
  dark->textColor = "#FFFFFF";
  line({"0.9", "1.1", "-0.3"}, 180, "Ring", "Made of dust and ice.");
  annotations.LoadData(records, true, nullptr);
}

// Needs annotations that are loaded already, at least two of them, because it takes the one at
// index 1. The menu is given its view and button and is handed to the manager before the event
// asks for the panel.
void OpenPanel(Stage& stage, AnnotationManager& annotations) {
  Canvas& canvas = AddCanvas(stage.app.CreateObject("Canvas"));
  auto& menu = canvas.Owner().AddComponent<PlainAnnotationMenu>();
  menu.view = AddAnnotationPanel(canvas.Owner());
  menu.close = AddAnnotationCloseButton(*menu.view);
  annotations.MenuController = menu;
  AnnotationPoint& point = *annotations.Annotations[1];
  point.SetAnnotation(
      "The surface is about 15 °C warm on average. Without its atmosphere it would be 33 °C colder, and "
      "all water would be ice.",
      false);
  Raise(AnnotationEvents::ShowAnnotation(&point));
}

}  // namespace

int main(int count, char** arguments) {
  if (count < 6) {
    std::fprintf(stderr, "usage: placed_gallery FILE.png WIDTH HEIGHT DPI DISTANCE [KIND]\n");
    return 2;
  }
  // Without a kind both texts and annotations are drawn. "texts" leaves out the annotations,
  // "annotations" and "panel" leave out the texts. "open" keeps both and also opens the details of
  // a line annotation.
  std::string kind = count > 6 ? arguments[6] : "";
  Fonts::AddFolder(MOKURA_RESOURCES "/fonts");
  int width = std::atoi(arguments[2]), height = std::atoi(arguments[3]);
  Stage stage(width, height, MOKURA_RESOURCES "/shaders");
  // The stage was given only the size in pixels; this adds the density.
  stage.app.Service<Screen>().Set(width, height, float(std::atof(arguments[4])));
  stage.AddSun();
  auto distance = float(std::atof(arguments[5]));
  // The offset grows with the distance. For 2 the camera stands at (0.7, 0.9, -2), about 2.1
  // metres from the point it looks at.
  stage.Look(Vec3(0.35f, 0.45f, -1) * distance, {0, 0.95f, 0});
  AddModel(stage);
  // Comes before the managers load their records, which are shown with these templates.
  RegisterSceneObjectTemplates(stage.app);

  auto& model = stage.app.CreateObject("Model").AddComponent<Model>();
  // Bound before the managers are created and loaded, so that they can ask for it.
  stage.app.Bindings().Bind<Model>().ToInstance(model);
  SceneObject& holder = stage.app.CreateObject("Holder");
  auto& annotations = stage.app.CreateObject("Annotations").AddComponent<AnnotationManager>();
  stage.app.Bindings().Bind<AnnotationManager>().ToInstance(annotations);
  annotations.AnnotationParent = holder;
  annotations.ChangeMode(AnnotationMode::View);
  auto& texts = stage.app.CreateObject("Texts").AddComponent<WorldTextManager>();
  texts.textParent = holder;
  stage.app.CreateObject("Controller").AddComponent<AnnotationController>();

  if (kind != "annotations" && kind != "panel") AddTexts(texts);
  if (kind != "texts") AddAnnotations(annotations);
  // Gives the loaded objects some frames before a panel or a line is opened. The longer run below
  // does the same for what was opened, before the picture is taken.
  stage.app.Run(0.1);
  if (kind == "panel") OpenPanel(stage, annotations);
  if (kind == "open") stage.app.FindComponent<LineAnnotationController>()->ShowDetailLineAnnotation();
  stage.app.Run(0.6);
  Bytes file = EncodePng(stage.Draw());
  std::ofstream(arguments[1], std::ios::binary)
      .write(reinterpret_cast<const char*>(file.data()), long(file.size()));
}
