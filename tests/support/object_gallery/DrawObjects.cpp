// object_gallery FOLDER WIDTH HEIGHT: what the renderer makes of the built-in objects, from near and far.
// Draws one picture for each of the shots below.
#include <cstdio>
#include <cstdlib>
#include <fstream>

#include "engine/bundles/Bundle.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/render/Stage.h"
#include "engine/text/Fonts.h"
#include "engine/text/TextMesh.h"

using namespace Engine;

namespace {

// Says where the camera looks and from how far. The name becomes the file name, so two shots with
// the same name would overwrite each other.
struct Shot {
  const char* name;
  Vec3 at;
  float distance, pitch, turn;  // metres, degrees
};
const Shot shots[] = {
    {"all", {0.3f, 0.6f, 0}, 9, 22, 15},        {"all-low", {0.3f, 0.5f, 0}, 8, 6, -10},
    {"all-far", {0, 0, 0}, 25, 20, 30},         {"sofa", {-0.4f, 0.5f, 1.2f}, 3.2f, 18, 20},
    {"table", {2.6f, 0.5f, 0.5f}, 2, 30, 25},   {"shelf", {-3.4f, 0.9f, 1.9f}, 2.5f, 10, 10},
    {"stone", {4.8f, 1.5f, 2.4f}, 5, 5, -15},   {"plant", {1.3f, 0.5f, 1.9f}, 1.4f, 25, 0},
    {"materials", {0.3f, 0.2f, -2}, 3, 14, -5}, {"shapes", {0, 0.4f, -6}, 4.5f, 20, -15},
};

struct PlacedObject {
  const char *category, *name;
  Vec3 position;
  float turn = 0;
};
const PlacedObject objects[] = {
    {"furnitures", "11_furnitures_02_sofa-01", {-0.2f, 0, 1.6f}},
    {"furnitures", "11_furnitures_01_armchair-01", {-2.2f, 0, 0.9f}, -50},
    {"furnitures", "11_furnitures_03_table-01", {2.6f, 0, 1}},
    {"furnitures", "11_furnitures_17_laptop-01", {2.4f, 0.753f, 0.95f}, 20},
    {"furnitures", "11_furnitures_04_chair-01", {2.6f, 0, 0.2f}, 180},
    {"furnitures", "11_furnitures_05_lamp-01", {-1.9f, 0, 1.9f}},
    {"furnitures", "11_furnitures_06_plant-01", {1.3f, 0, 1.9f}},
    {"furnitures", "11_furnitures_07_bookshelf-01", {-3.4f, 0, 1.9f}},
    {"architectural", "12_architectural_02_column", {4.2f, 0, 2}},
    {"architectural", "12_architectural_03_arch", {6, 0, 3}},
    {"architectural", "12_architectural_04_stairs", {-5.5f, 0, 2}},
    {"basicgeometry", "01_basicgeometry_01_cube", {-3, 0, -6}},
    {"basicgeometry", "01_basicgeometry_02_sphere", {-1.5f, 0, -6}},
    {"basicgeometry", "01_basicgeometry_03_cylinder", {0, 0, -6}},
    {"basicgeometry", "01_basicgeometry_04_cone", {1.5f, 0, -6}},
    {"basicgeometry", "01_basicgeometry_05_torus", {3, 0, -6}},
};

// Loads one object from its bundle and stands it on its position, whatever height its own origin
// has. The object in the bundle has the same name as the file.
void Place(Stage& stage, const PlacedObject& placed) {
  std::string file = std::string("/AssetData/objects/") + placed.category + "/" + placed.name + ".mokura";
  auto bundle = Bundle::OpenFile(MOKURA_RESOURCES + file).Take();
  SceneObject& object = stage.app.Instantiate(*bundle->LoadObject(placed.name));
  object.SetActive(true);
  object.SetEulerAngles({0, placed.turn + 180, 0});  // seen from -z here
  Bounds bounds;
  // Measured after the turn and before the move. If an object at height 0 reaches down to -0.5,
  // its y becomes the placed height plus 0.5. The 0.753 of the laptop is therefore the height of
  // its underside, not of its origin.
  for (Renderer* renderer : object.GetComponentsInChildren<Renderer>()) bounds.Add(renderer->WorldBounds());
  object.SetPosition(placed.position - Vec3(0, bounds.min.y, 0));
}

void AddMaterials(Stage& stage) {
  // The fourth number of the colour is its opacity, which is why these two need the transparent
  // shader.
  auto glass = [](Color color) { return Painted(color, 0.95f, 0, "StandardCustom/Transparent"); };
  const MaterialPtr materials[] = {
      Painted(Color::White, 0.1f),          Painted(Color::White, 0.9f),
      Painted({0.9f, 0.05f, 0.05f}),        Painted({0.05f, 0.15f, 0.9f}),
      Painted({0.02f, 0.02f, 0.02f}, 0.8f), Painted({1, 0.78f, 0.34f}, 0.9f, 1),
      Painted({0.95f, 0.95f, 0.96f}, 1, 1), Painted({0.95f, 0.64f, 0.54f}, 0.6f, 1),
      glass({0.8f, 0.95f, 1, 0.25f}),       glass({0.2f, 0.6f, 0.4f, 0.5f}),
  };
  // The ten spheres stand in a row from x = -2 to x = 2.5, in the order of the list.
  float x = -2;
  for (const MaterialPtr& material : materials) {
    stage.Add(Shapes::Sphere(), material, {x, 0.2f, -2}, Vec3(0.4f));
    x += 0.5f;
  }
}

// A horn whose upper bone is turned aside.
void AddBent(Stage& stage) {
  auto mesh = std::make_shared<Mesh>();
  mesh->subMeshes.resize(1);
  constexpr uint32_t rings = 24, sides = 24;
  // Makes 25 rings of 25 points. The last point of a ring lies on its first, which closes the
  // tube. The radius shrinks from 0.16 at the bottom to 0.06 at the top.
  for (uint32_t i = 0; i <= rings; ++i) {
    for (uint32_t k = 0; k <= sides; ++k) {
      float angle = 2 * Pi * k / sides, height = float(i) / rings;
      Vec3 out(std::sin(angle), 0, std::cos(angle));
      mesh->positions.push_back(out * (0.16f - 0.1f * height) + Up * height);
      mesh->normals.push_back(out);
      // The weights of the two bones add up to 1 at each height: the bottom follows the root
      // alone, the middle both by half, the top the tip alone. That spreads the bend over the
      // whole length.
      mesh->boneWeights.push_back({{0, 1, 0, 0}, {1 - height, height, 0, 0}});
      // The last ring and the last point of a ring still get their vertices but start no face, as
      // there is no neighbour above or beside them.
      if (i == rings || k == sides) continue;
      // `b` is the point above `a`. For i = 1 and k = 2 they are 27 and 52, giving the triangles
      // 27, 28, 53 and 27, 53, 52.
      uint32_t a = i * (sides + 1) + k, b = a + sides + 1;
      auto& indices = mesh->subMeshes[0].indices;
      indices.insert(indices.end(), {a, a + 1, b + 1, a, b + 1, b});
    }
  }
  // A bind pose takes a point from the mesh into its bone's space. The second has to undo the
  // tip's unturned place at height 0.5; the later turn by -70 degrees then swings the horn around
  // that point.
  mesh->bindPoses = {Matrix4(1), Compose({0, -0.5f, 0}, Identity, One)};
  mesh->MarkChanged();
  SceneObject& root = stage.app.CreateObject("Horn");
  root.SetPosition({3.3f, 0, -1.6f});
  SceneObject& tip = stage.app.CreateObject("Tip", &root);
  tip.SetLocalPosition({0, 0.5f, 0});
  tip.SetLocalEulerAngles({0, 0, -70});
  auto& renderer = root.AddComponent<SkinnedMeshRenderer>();
  renderer.mesh = mesh;
  // The order matters: the indices 0 and 1 in the weights and the bind poses refer to this list.
  renderer.bones = {root, tip};
  renderer.SetMaterial(Painted({0.95f, 0.6f, 0.15f}));
}

}  // namespace

int main(int count, char** arguments) {
  if (count != 4) {
    std::fprintf(stderr, "usage: object_gallery FOLDER WIDTH HEIGHT\n");
    return 2;
  }
  // The folder is added before MakeTextMesh asks for a font by name.
  Fonts::AddFolder(MOKURA_RESOURCES "/fonts");
  Stage stage(std::atoi(arguments[2]), std::atoi(arguments[3]), MOKURA_RESOURCES "/shaders");
  stage.AddSun().color = {1, 0.97f, 0.92f};
  stage.app.Service<Environment>().ambient.below = {0.6f, 0.58f, 0.55f};
  stage.Add(Shapes::Plane(), Painted({0.87f, 0.85f, 0.82f}, 0.1f), Zero, {10, 1, 10});
  for (const PlacedObject& object : objects) Place(stage, object);
  AddMaterials(stage);
  AddBent(stage);
  auto text = MakeTextMesh("Mokura", {.font = "Bangers-Regular", .bevel = 0.02f});
  stage.Add(text, Painted({0.93f, 0.22f, 0.22f}, 0.4f), {0, 0.26f, -0.6f}, Vec3(0.6f));

  for (const Shot& shot : shots) {
    // Steps back from the target against the viewing direction, so the target is in the middle of
    // the picture at any pitch and turn.
    stage.Look(shot.at - FromEuler({shot.pitch, shot.turn, 0}) * Forward * shot.distance, shot.at);
    Bytes file = EncodePng(stage.Draw());
    std::ofstream(arguments[1] + std::string("/") + shot.name + ".png", std::ios::binary)
        .write(reinterpret_cast<const char*>(file.data()), long(file.size()));
  }
}
