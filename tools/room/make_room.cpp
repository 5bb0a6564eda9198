// make_room FILE.glb [RAYS]: makes the furnished room that stands in for a device's camera, with all light
// painted on, so that it is quick to draw. It takes some minutes of a processor's time; the result is among
// the resources.
#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <iostream>
#include <numeric>

#include "Light.h"
#include "engine/models/ModelFiles.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"

using namespace Engine;

namespace {

// Each picture in the atlas gets a frame of Border pixels on every side, so that smoothing at its
// edge does not mix in a neighbour.
constexpr int AtlasWidth = 2048, Border = 2;
constexpr float Exposure = 1.15f;

// As a camera does it: bright light keeps some of its colour.
Color Exposed(Vec3 light) {
  light *= Exposure;
  // A filmic curve for each channel by itself: 1 after the exposure gives about 0.67. For very
  // bright light it tends to 2.51 / 2.43, a little above 1, hence the clamp below.
  Vec3 shown =
      light * (2.51f * 0.6f * light + 0.03f) / (light * 0.6f * (2.43f * 0.6f * light + 0.59f) + 0.14f) * 0.6f;
  shown = glm::clamp(shown, Vec3(0), Vec3(1));
  // The sRGB encoding, with its straight piece near black. The light before this is linear; what
  // goes into the atlas and the vertex colours is not.
  auto encode = [](float value) {
    return value < 0.0031308f ? value * 12.92f : 1.055f * std::pow(value, 1 / 2.4f) - 0.055f;
  };
  return {encode(shown.x), encode(shown.y), encode(shown.z), 1};
}

// In pixels of the atlas, without the border.
struct Place {
  int x, y, width, height;
};

// In rows, the high ones first. Returns the height of all; the first pixels stay white for the things.
int Arrange(const std::vector<Panel>& panels, std::vector<Place>& places) {
  for (const Panel& panel : panels) {
    // Rounded up, so a picture gets at least the texels it asks for. Places are added in the order
    // of the panels, and Build counts on places[i] belonging to panels[i].
    places.push_back({0, 0, int(std::ceil(glm::length(panel.across) * panel.texels)),
                      int(std::ceil(glm::length(panel.up) * panel.texels))});
  }
  // Numbers are sorted instead of the places themselves, which must keep the order of the panels.
  std::vector<size_t> order(panels.size());
  std::iota(order.begin(), order.end(), 0);
  std::stable_sort(order.begin(), order.end(),
                   [&](size_t a, size_t b) { return places[a].height > places[b].height; });
  // The first row begins after a white square of 16 by 16 pixels, and its height starts at 16 so
  // that the next row stays clear of the square too.
  int x = 16, y = 0, rowHeight = 16;
  for (size_t number : order) {
    Place& place = places[number];
    // The exchange adds the finished row's height to y and sets it to 0 for the new row. A picture
    // may be at most 2044 pixels wide, since a new row gives no more room than that.
    if (x + place.width + 2 * Border > AtlasWidth) x = 0, y += std::exchange(rowHeight, 0);
    place.x = x + Border;
    place.y = y + Border;
    x += place.width + 2 * Border;
    rowHeight = std::max(rowHeight, place.height + 2 * Border);
  }
  return y + rowHeight;
}

void Paint(const Room& room, const Light& light, size_t number, const Place& place, Picture& atlas) {
  const Panel& panel = room.panels[number];
  for (int y = -Border; y < place.height + Border; ++y) {
    for (int x = -Border; x < place.width + Border; ++x) {
      // Taken at the pixel's middle. In the border the clamp holds the nearest edge, so pixel -2
      // gets the paint at 0.
      Vec2 part = glm::clamp(Vec2(x + 0.5f, y + 0.5f) / Vec2(place.width, place.height), Vec2(0), Vec2(1));
      Vec2 at = part * Vec2(glm::length(panel.across), glm::length(panel.up));
      Color paint = panel.paint(at);
      // Paint is made linear before light multiplies it, and encoded again afterwards. A glowing
      // panel skips both and keeps its paint.
      Color seen = panel.glows ? paint : Exposed(ToLinear(paint) * light.OnPanel(number, at));
      atlas.Set(place.x + x, place.y + y, seen.WithAlpha(1));
    }
  }
}

ModelData Build(const Room& room, const Light& light) {
  std::vector<Place> places;
  // Must come before the atlas and the texture coordinates, which both need the final height.
  int height = Arrange(room.panels, places);
  Picture atlas(AtlasWidth, height, Color::White);
  auto mesh = std::make_shared<Mesh>();
  mesh->name = "Room";
  mesh->subMeshes.resize(1);
  // The reference holds through the whole function because subMeshes is not resized again.
  auto& indices = mesh->subMeshes[0].indices;
  for (size_t i = 0; i < room.panels.size(); ++i) {
    const Panel& panel = room.panels[i];
    const Place& place = places[i];
    Paint(room, light, i, place, atlas);
    uint32_t first = uint32_t(mesh->positions.size());
    // Up first, then across: with the triangles below, the winding agrees with cross(up, across),
    // the direction of Normal().
    for (Vec2 part : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)}) {
      mesh->positions.push_back(panel.corner + panel.across * part.x + panel.up * part.y);
      mesh->normals.push_back(panel.Normal());
      mesh->colors.push_back(Color::White);
      // The border is left out, so the panel shows exactly its own picture.
      mesh->uvs.push_back((Vec2(place.x, place.y) + part * Vec2(place.width, place.height)) /
                          Vec2(AtlasWidth, height));
    }
    indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
  }
  uint32_t first = uint32_t(mesh->positions.size());
  for (uint32_t i = 0; i < room.things.positions.size(); ++i) {
    mesh->positions.push_back(room.things.positions[i]);
    mesh->normals.push_back(room.things.normals[i]);
    // The things have no picture: their light goes into the vertex colours, looked up by the same
    // index as the vertex.
    mesh->colors.push_back(Exposed(ToLinear(room.things.colors[i]) * light.OnThing(i)));
    // Pixel 6 lies well inside the white square that Arrange kept free, with white around it for
    // smoothing.
    mesh->uvs.push_back(Vec2(6) / Vec2(AtlasWidth, height));
  }
  // Shifted past the panels' vertices. Only the first submesh is read, so the things must all be
  // in that one.
  for (uint32_t index : room.things.subMeshes[0].indices) indices.push_back(first + index);

  ModelData model;
  model.name = "Room";
  auto material = std::make_shared<Material>("Mokura/GlbUnlit", "Room");
  material->SetMainTexture(std::make_shared<Texture>(std::move(atlas), "Room"));
  model.materials = {material};
  model.meshes = {{mesh, {0}}};
  model.nodes = {{.name = "Room", .mesh = 0}};
  std::cout << mesh->positions.size() << " vertices, " << indices.size() / 3 << " triangles, picture "
            << AtlasWidth << " x " << height << "\n";
  return model;
}

}  // namespace

int main(int count, char** arguments) {
  if (count < 2) {
    std::cerr << "make_room: say which file to write\n";
    return 1;
  }
  App app;
  Room room = FurnishRoom();
  Light light(room, count > 2 ? std::atoi(arguments[2]) : 600);
  // Before Build, which bakes in whatever light has been gathered by then.
  for (int i = 0; i < 4; ++i) light.Bounce();
  ModelData model = Build(room, light);
  const TexturePtr atlas = model.materials[0]->MainTexture();
  Result<void> written =
      Files::Write(arguments[1], WriteGlb(model, {{atlas.get(), EncodeJpeg(atlas->Pixels(), 88)}}));
  if (!written) std::cerr << "make_room: " << written.Error() << "\n";
  return written ? 0 : 1;
}
