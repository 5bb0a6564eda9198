/*
 * Builds the room out of two kinds of things: flat panels whose colour comes from a paint
 * function, and one large mesh with a colour at each vertex for everything else. The four steps of
 * Furnish all add to the same room, which is handed over at the end. Shapes from ObjectBuilder and
 * whole pieces of furniture take the same path: AddMesh simplifies them and moves them into the
 * room, AddTriangle cuts them small, and VertexAt joins equal corners. The small triangles matter
 * because Light keeps one value per vertex of that mesh, so shadows on furniture can be no finer
 * than its vertices.
 */
#include <meshoptimizer.h>
#include <array>
#include <cmath>
#include <map>

#include "Paints.h"
#include "Room.h"
#include "engine/render/MeshRenderer.h"
#include "objects/Furniture.h"
#include "objects/ObjectBuilder.h"
#include "objects/Palette.h"

using namespace Engine;

namespace {

// The room reaches from -x to x; the window is in the wall to the right.
constexpr float Left = -2.25f, Right = 2.25f, Back = -1.7f, Front = 3.0f, Height = 2.6f;
// Start and end are measured along z, bottom and top along y.
constexpr float WindowStart = 0.25f, WindowEnd = 2.25f, WindowBottom = 0.8f, WindowTop = 2.25f;
// The longest edge, in metres, that a triangle in the mesh may have. A smaller value gives finer
// light on the furniture, but halving it makes about four times as many triangles.
constexpr float VertexDistance = 0.16f;

// Rounded edges need fewer triangles here than in objects that are looked at from close by.
std::vector<uint32_t> Simplified(const Mesh& mesh, const std::vector<uint32_t>& indices) {
  // Measured before Place scales the object: at a scale of 1.35 the plant may deviate by about
  // 0.0034.
  constexpr float allowed = 0.0025f;  // metres
  const float* positions = &mesh.positions[0].x;
  // The simplifier wants its error relative to the size of the mesh. With a scale of 2, 0.0025
  // metres become 0.00125. The mesh needs at least one position.
  float size = meshopt_simplifyScale(positions, mesh.positions.size(), sizeof(Vec3));
  // The buffer starts as long as the input, since the simplifier may keep everything, and then
  // shrinks to the count it returns. The target of 0 triangles leaves only the allowed error as a
  // limit. The indices still point into the old vertices, so AddMesh can go on using the mesh's
  // normals.
  std::vector<uint32_t> fewer(indices.size());
  fewer.resize(meshopt_simplify(fewer.data(), indices.data(), indices.size(), positions,
                                mesh.positions.size(), sizeof(Vec3), 0, allowed / size));
  return fewer;
}

class Furnisher {
 public:
  Room Furnish() {
    AddShell();
    AddWindow();
    AddSideboard();
    AddFurniture();
    // Empties the room while vertices_ keeps its numbers, so a Furnisher can be used only once.
    return std::move(room_);
  }

 private:
  // Up cross across has to point to the side from which the panel is seen: for the floor, z cross
  // x gives +y. Paint gets metres from the corner, along across and up. Callers set flags on the
  // result at once, as adding another panel may move it.
  Panel& AddPanel(Vec3 corner, Vec3 across, Vec3 up, float texels, std::function<Color(Vec2)> paint) {
    return room_.panels.emplace_back(Panel{corner, across, up, texels, std::move(paint)});
  }
  void AddPlain(Vec3 corner, Vec3 across, Vec3 up, int rgb, float texels = 45) {
    Color color{(rgb >> 16 & 255) / 255.0f, (rgb >> 8 & 255) / 255.0f, (rgb & 255) / 255.0f};
    // Plain panels have their light softened by Light, as stains would show on an even colour.
    AddPanel(corner, across, up, texels, [color](Vec2) { return color; }).isPlain = true;
  }
  void AddShell();
  void AddWindow();
  void AddCurtain(float from, float to);
  void AddSideboard();
  void AddFurniture();

  // On the floor, or higher; turned about y. An object's front is its +z side.
  void Place(SceneObject& object, Vec3 at, float degrees, float scale = 1);
  void AddMesh(const Mesh& mesh, const std::vector<MaterialPtr>& materials, const Matrix4& toRoom);
  struct Corner {
    Vec3 position, normal;
  };
  void AddTriangle(std::array<Corner, 3> corners, Color color);
  uint32_t VertexAt(const Corner& corner, Color color);

  Room room_;
  // From rounded position, normal and colour to the vertex's number in room_.things.
  std::map<std::array<int, 9>, uint32_t> vertices_;
};

void Furnisher::AddShell() {
  const float width = Right - Left, depth = Front - Back;
  const int white = 0xF1EBE0, sage = 0xB9C4AE;
  AddPanel({Left, 0, Back}, {width, 0, 0}, {0, 0, depth}, 210, Planks);
  AddPlain({Left, Height, Front}, {width, 0, 0}, {0, 0, -depth}, 0xF8F5EF, 30);
  AddPlain({Left, 0, Front}, {width, 0, 0}, {0, Height, 0}, sage);
  AddPlain({Right, 0, Back}, {-width, 0, 0}, {0, Height, 0}, white);
  AddPlain({Left, 0, Back}, {0, 0, depth}, {0, Height, 0}, white);
  // The wall to the right, around the window.
  auto part = [&](float from, float to, float bottom, float top) {
    // Starts at the far end and runs back towards smaller z, so that the piece faces into the
    // room.
    AddPlain({Right, bottom, to}, {0, 0, from - to}, {0, top - bottom, 0}, white);
  };
  // Two pieces of full height beside the window, then one below and one above it; what they leave
  // open is exactly the window.
  part(WindowEnd, Front, 0, Height);
  part(Back, WindowStart, 0, Height);
  part(WindowStart, WindowEnd, 0, WindowBottom);
  part(WindowStart, WindowEnd, WindowTop, Height);

  const Vec2 rug(2.1f, 1.45f);
  // Lies 8 mm above the planks so that the two don't share a plane. The size is captured by value
  // because the paint is called long after this function has returned.
  AddPanel({-1.0f, 0.008f, 0.85f}, {rug.x, 0, 0}, {0, 0, rug.y}, 330,
           [rug](Vec2 at) { return Rug(at, rug); });

  ObjectBuilder skirting("Skirting");
  skirting.Use(Colors().Porcelain);
  // In short pieces: long strips would be cut into far too many triangles.
  const float high = 0.09f, thick = 0.014f;
  // The wall is 4.5 long, which makes ten pieces. The 0.01 keeps rounding errors in x from adding
  // an eleventh beyond the corner; the loop along z does the same with 4.7 and 0.47.
  for (float x = Left; x < Right - 0.01f; x += 0.45f) {
    for (float z : {Front - thick / 2, Back + thick / 2}) {
      skirting.At({x + 0.225f, high / 2, z}).Box({0.45f, high, thick}, 0);
    }
  }
  for (float z = Back; z < Front - 0.01f; z += 0.47f) {
    for (float x : {Left + thick / 2, Right - thick / 2}) {
      skirting.At({x, high / 2, z + 0.235f}).Box({thick, high, 0.47f}, 0);
    }
  }
  // The pieces were placed in room coordinates already, so nothing is left to transform.
  AddMesh(skirting.Shape(), skirting.Materials(), Matrix4(1));
}

void Furnisher::AddWindow() {
  // As deep as the opening, 0.2 outwards. Light counts a ray that hits nothing as daylight only if
  // it passes through this box.
  room_.window = {{Right, WindowBottom, WindowStart}, {Right + 0.2f, WindowTop, WindowEnd}};
  const Vec2 garden(16, 9);
  // Centred on z = 1.25, the middle of the window, and 6 metres outside. Since it glows, Light
  // leaves it out of the surfaces that stop rays; otherwise it would stand between the sun and the
  // window.
  AddPanel({Right + 6, -2.6f, 1.25f + garden.x / 2}, {0, 0, -garden.x}, {0, garden.y, 0}, 34,
           [garden](Vec2 at) { return Garden(at, garden); })
      .glows = true;

  ObjectBuilder frame("Window");
  frame.Use(Colors().Porcelain);
  const float middleZ = (WindowStart + WindowEnd) / 2, middleY = (WindowBottom + WindowTop) / 2;
  const float wide = WindowEnd - WindowStart, high = WindowTop - WindowBottom, deep = 0.16f;
  // The frame reaches 0.01 into the room, from 2.24 to 2.40, so its face doesn't coincide with the
  // wall.
  const float x = Right + deep / 2 - 0.01f;
  for (float z : {WindowStart, WindowEnd}) frame.At({x, middleY, z}).Box({deep, high + 0.05f, 0.05f}, 0);
  frame.At({x, WindowTop, middleZ}).Box({deep, 0.05f, wide}, 0);
  frame.At({x - 0.05f, WindowBottom, middleZ}).Box({deep + 0.14f, 0.035f, wide + 0.14f}, 0);
  for (int i = 1; i < 3; ++i) {
    frame.At({Right + 0.1f, middleY, WindowStart + wide * i / 3}).Box({0.04f, high, 0.045f}, 0);
  }
  frame.At({Right + 0.1f, WindowTop - 0.42f, middleZ}).Box({0.04f, 0.035f, wide}, 0);
  // The curtain rod: a lathed shape stands along y, so it is tipped by 90 degrees to run along z.
  // It reaches from -0.2 to 2.7, which is 0.07 further than the curtains at either end.
  frame.Use(Colors().Brass).At({Right - 0.1f, 2.4f, middleZ}, {90, 0, 0});
  frame.Lathe({{0, -1.45f}, {0.011f, -1.45f}, {0.011f, 1.45f}, {0, 1.45f}}, 10);
  AddMesh(frame.Shape(), frame.Materials(), Matrix4(1));
  AddCurtain(WindowStart - 0.38f, WindowStart + 0.02f);
  AddCurtain(WindowEnd - 0.02f, WindowEnd + 0.38f);
}

// Linen in soft folds, down to the floor.
void Furnisher::AddCurtain(float from, float to) {
  constexpr int steps = 40;
  auto at = [&](int i, float y) {
    // Five waves in 40 steps leave eight steps for each, enough to meet both the crests and the
    // zero points.
    float part = float(i) / steps, fold = std::sin(part * 2 * Pi * 5) * 0.035f;
    return Vec3(Right - 0.1f + fold, y, Lerp(from, to, part));
  };
  // Taken from the neighbours on both sides. At the ends this asks for steps -1 and 41, which is
  // fine because the curve simply goes on there.
  auto normal = [&](int i) { return glm::normalize(glm::cross(Up, at(i + 1, 0) - at(i - 1, 0))); };
  const Color linen{0.94f, 0.89f, 0.8f};
  constexpr int rows = 8;
  auto height = [](int row) { return Lerp(0.02f, 2.39f, float(row) / rows); };
  // One loop over both directions: i = 83 is fold 10, row 3.
  for (int i = 0; i < steps * rows; ++i) {
    int fold = i / rows, row = i % rows;
    // Each patch is laid twice with opposite normals, so the cloth has a front and a back.
    // AddTriangle turns each copy's corners to suit its normals, and the differing normals keep
    // the vertices apart.
    for (float side : {1.0f, -1.0f}) {
      Corner a{at(fold, height(row)), normal(fold) * side},
          b{at(fold + 1, height(row)), normal(fold + 1) * side};
      Corner c{at(fold, height(row + 1)), a.normal}, d{at(fold + 1, height(row + 1)), b.normal};
      AddTriangle({a, b, c}, linen);
      AddTriangle({b, d, c}, linen);
    }
  }
}

void Furnisher::AddSideboard() {
  // The board is 0.44 deep and its centre 0.25 from the wall, which leaves 0.03 behind it, more
  // than the skirting needs.
  const Vec3 place(0.35f, 0, Front - 0.25f);
  const Vec3 size(1.7f, 0.5f, 0.44f);
  const float bottom = 0.28f, top = bottom + size.y;
  ObjectBuilder board("Sideboard");
  board.Use(Colors().Walnut).At(place + Vec3(0, bottom + size.y / 2, 0)).Box(size, 0.008f);
  for (float x : {-0.72f, 0.72f}) {
    for (float z : {-0.15f, 0.15f}) {
      board.At(place + Vec3(x, 0, z)).Lathe({{0, 0}, {0.012f, 0}, {0.02f, bottom}, {0, bottom}}, 14);
    }
  }
  const float face = place.z - size.z / 2;
  for (int door = 0; door < 3; ++door) {
    float x = place.x + (door - 1) * 0.55f;
    // The oak door's face lies 0.011 in front of the board, the painted panel 0.0115: half a
    // millimetre keeps the wood pattern visible. Swapping x and y turns the pattern upright, and
    // the shift by door number makes the three doors differ.
    AddPanel({x - 0.265f, bottom + 0.03f, face - 0.0115f}, {0.53f, 0, 0}, {0, size.y - 0.06f, 0}, 260,
             [door](Vec2 at) { return Wood(Vec2(at.y, at.x) + float(door) * 3.7f); });
    board.Use(Colors().Oak)
        .At({x, bottom + size.y / 2, face - 0.005f})
        .Box({0.53f, size.y - 0.06f, 0.012f}, 0.002f);
    // The last door has its knob on the left, the others on the right. The turn by -90 degrees
    // points the lathed shape's axis to -z, out into the room.
    board.Use(Colors().Brass).At({x + (door == 2 ? -0.2f : 0.2f), top - 0.12f, face - 0.014f}, {-90, 0, 0});
    board.Lathe({{0, 0}, {0.006f, 0}, {0.006f, 0.014f}, {0.013f, 0.02f}, {0.013f, 0.026f}, {0, 0.03f}}, 16);
  }
  AddPanel({place.x - size.x / 2 + 0.004f, top + 0.001f, face + 0.004f}, {size.x - 0.008f, 0, 0},
           {0, 0, size.z - 0.008f}, 330, [](Vec2 at) { return Wood(at + Vec2(7, 2)); });

  // A vase and some books at its right end; the left is free.
  board.Use(Colors().Porcelain).At({place.x + 0.68f, top, place.z + 0.04f});
  board.Lathe({{0, 0},
               {0.05f, 0},
               {0.085f, 0.06f},
               {0.095f, 0.12f},
               {0.07f, 0.19f},
               {0.034f, 0.24f},
               {0.032f, 0.27f},
               {0.042f, 0.29f},
               {0.036f, 0.288f},
               {0.026f, 0.25f}},
              32);
  board.Use(Colors().Leaves);
  for (int i = 0; i < 6; ++i) {
    board.At({place.x + 0.68f, top + 0.25f, place.z + 0.04f}, {0, i * 67.0f, 0});
    // Remainders by 3 and by 4 repeat together only after twelve, so each of the six stems has its
    // own pair of reach and height.
    float reach = 0.06f + 0.025f * (i % 3), high = 0.32f - 0.04f * (i % 4);
    board.Tube(Curve({{0, 0, 0}, {reach * 0.4f, high * 0.5f, 0}, {reach, high * 0.8f, 0}}), 0.003f, 5);
    board.Leaf(Curve({{reach * 0.4f, high * 0.5f, 0}, {reach, high * 0.85f, 0}, {reach * 1.9f, high, 0}}),
               0.055f);
  }
  const MaterialPtr covers[] = {Colors().Teal, Colors().Mustard, Colors().Terracotta};
  for (int i = 0; i < 3; ++i) {
    // The books are 0.026 thick and 0.028 apart, so they don't cut into each other; they are
    // turned by -6, 3 and 12 degrees.
    board.Use(covers[i]).At({place.x + 0.42f, top + 0.014f + i * 0.028f, place.z + 0.05f},
                            {0, i * 9.0f - 6, 0});
    board.Box({0.23f - i * 0.015f, 0.026f, 0.16f}, 0.004f);
  }

  // A picture above.
  const Vec2 art(0.62f, 0.8f);
  const Vec3 center(place.x, 1.55f, Front - 0.015f);
  board.Use(Colors().Oak).At(center).Box({art.x + 0.04f, art.y + 0.04f, 0.028f}, 0.004f);
  // The frame's front is 0.014 from its centre; the picture lies 0.002 before it.
  AddPanel(center - Vec3(art.x / 2, art.y / 2, 0.016f), {art.x, 0, 0}, {0, art.y, 0}, 420,
           [art](Vec2 at) { return Landscape(at, art); });
  AddMesh(board.Shape(), board.Materials(), Matrix4(1));
}

void Furnisher::AddFurniture() {
  std::map<std::string, SceneObject*> furniture;
  for (SceneObject* object : MakeFurniture()) {
    std::string name = object->Name().substr(object->Name().rfind('_') + 1);
    // "11_furnitures_01_armchair-01" is kept as "armchair". If several names start with the same
    // word, the last one made wins. Each name asked for below must exist, as Place is given what
    // the pointer refers to.
    furniture[name.substr(0, name.find('-'))] = object;
  }
  const Vec3 table(-1.62f, 0, 1.15f);
  Place(*furniture["table"], table, 90);
  AddPanel({table.x - 0.415f, 0.7535f, table.z + 0.79f}, {0, 0, -1.58f}, {0.83f, 0, 0}, 330, Wood);
  Place(*furniture["chair"], {-0.92f, 0, 0.95f}, -78);
  // The same chair a second time: Place copies its triangles into the room, so an object can be
  // placed as often as needed.
  Place(*furniture["chair"], {-1.6f, 0, 2.28f}, 176);
  Place(*furniture["sofa"], {-0.3f, 0, Back + 0.5f}, 0);
  Place(*furniture["armchair"], {1.6f, 0, 0.35f}, -62);
  Place(*furniture["lamp"], {1.62f, 0, 2.5f}, 205);
  Place(*furniture["plant"], {-1.85f, 0, 2.62f}, 40, 1.35f);
  Place(*furniture["bookshelf"], {1.55f, 0, Back + 0.17f}, 0);
}

void Furnisher::Place(SceneObject& object, Vec3 at, float degrees, float scale) {
  // Otherwise the place where the object was made would be added to the one wanted here.
  object.SetPosition(Zero);
  Bounds bounds;
  auto renderers = object.GetComponentsInChildren<MeshRenderer>(true);
  for (MeshRenderer* renderer : renderers) bounds.Add(renderer->WorldBounds());
  // Puts the lowest point at the wanted height. A lowest point at -0.1 with a scale of 1.35 lifts
  // the object by 0.135. Turning about y afterwards doesn't change heights.
  at.y -= bounds.min.y * scale;
  Matrix4 toRoom = Compose(at, FromEuler({0, degrees, 0}), Vec3(scale));
  for (MeshRenderer* renderer : renderers) {
    AddMesh(*renderer->mesh, renderer->materials, toRoom * renderer->Owner().LocalToWorld());
  }
}

void Furnisher::AddMesh(const Mesh& mesh, const std::vector<MaterialPtr>& materials, const Matrix4& toRoom) {
  for (size_t part = 0; part < mesh.subMeshes.size(); ++part) {
    const std::vector<uint32_t> indices = Simplified(mesh, mesh.subMeshes[part].indices);
    // Materials belong to the parts by position, so there must be one for each. Only the
    // material's colour reaches the room's mesh.
    Color color = materials[part]->GetColor();
    auto corner = [&](uint32_t index) {
      return Corner{TransformPoint(toRoom, mesh.positions[index]),
                    glm::normalize(TransformDirection(toRoom, mesh.normals[index]))};
    };
    for (size_t i = 0; i + 2 < indices.size(); i += 3) {
      AddTriangle({corner(indices[i]), corner(indices[i + 1]), corner(indices[i + 2])}, color);
    }
  }
}

// Cuts long edges in the middle, as the triangle on the other side does: no gaps.
void Furnisher::AddTriangle(std::array<Corner, 3> corners, Color color) {
  int longest = 0;
  float length = 0;
  for (int i = 0; i < 3; ++i) {
    float edge = glm::distance(corners[i].position, corners[(i + 1) % 3].position);
    if (edge > length) longest = i, length = edge;
  }
  Corner& a = corners[longest];
  Corner& b = corners[(longest + 1) % 3];
  // Halves the longest edge until none is over the limit: 0.5 becomes 0.25, then 0.125. Neighbours
  // that share a long edge both have to cut it, and the middle depends only on its two ends, so
  // they meet in the same point.
  if (length > VertexDistance) {
    Corner middle{(a.position + b.position) * 0.5f, glm::normalize(a.normal + b.normal)};
    auto first = corners, second = corners;
    // Each half has the middle in place of one end; the order of the corners, and so the facing,
    // stays as it was.
    first[(longest + 1) % 3] = middle;
    second[longest] = middle;
    AddTriangle(first, color);
    AddTriangle(second, color);
    return;
  }
  uint32_t numbers[3];
  for (int i = 0; i < 3; ++i) numbers[i] = VertexAt(corners[i], color);
  Vec3 facing =
      glm::cross(corners[1].position - corners[0].position, corners[2].position - corners[0].position);
  // The normals decide which side is the front. If the corners run the other way round, swapping
  // two of them turns the triangle over.
  if (glm::dot(facing, corners[0].normal + corners[1].normal + corners[2].normal) < 0)
    std::swap(numbers[1], numbers[2]);
  // Everything shares one part, made with the first triangle; Light reads just that part.
  auto& indices = room_.things.subMeshes.empty() ? room_.things.subMeshes.emplace_back().indices
                                                 : room_.things.subMeshes[0].indices;
  indices.insert(indices.end(), {numbers[0], numbers[1], numbers[2]});
}

uint32_t Furnisher::VertexAt(const Corner& corner, Color color) {
  std::array<int, 9> key;
  for (int i = 0; i < 3; ++i) {
    // Steps of about 0.06 mm, so that a middle reached from two triangles is found again despite
    // rounding. Normal and colour belong to the key because a vertex has just one of each: sharp
    // edges and borders between colours need separate vertices.
    key[i] = int(std::lround(corner.position[i] * 16384));
    key[3 + i] = int(std::lround(corner.normal[i] * 100));
    key[6 + i] = int(std::lround(color.AsVec4()[i] * 255));
  }
  // The number is the count before the new vertex is appended, so the three arrays below must
  // always grow together.
  auto [place, isNew] = vertices_.try_emplace(key, uint32_t(room_.things.positions.size()));
  if (isNew) {
    room_.things.positions.push_back(corner.position);
    room_.things.normals.push_back(corner.normal);
    room_.things.colors.push_back(color);
  }
  return place->second;
}

}  // namespace

Room FurnishRoom() { return Furnisher().Furnish(); }
