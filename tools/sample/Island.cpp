/*
 * Builds the island: a round piece of sea with land, wooden stand, quay, houses, scaffold and
 * trees, and two sets of foam crests that bob on it. LandAt is what the parts share: the land
 * mesh, the shoreline of the sea rings, the houses, the trees and the crests ask it for heights,
 * so a change there moves them too. MakeIsland passes one builder through the Add functions, which
 * set paint and place on it and then add shapes. Random numbers come from fixed seeds, so each run
 * builds the same island.
 */
#include <cmath>
#include <random>

#include "Paints.h"
#include "Toys.h"

using namespace Engine;

namespace Mokura {

namespace {

// At one radius from the middle exp(-2), about 0.14 of the height, is left. It never reaches zero,
// so LandAt has to fade it out.
float Hill(Vec2 at, Vec2 middle, Vec2 radius, float height) {
  Vec2 away = (at - middle) / radius;
  return height * std::exp(-2 * glm::dot(away, away));
}

// The land by its height above the sea.
float LandAt(Vec2 at) {
  float ripple = 0.05f * std::sin(at.x * 3.1f + 1) * std::cos(at.y * 2.7f);
  float shore = std::max(1 - glm::length((at - Vec2(-0.75f, 1.15f)) / Vec2(2.5f, 1.75f)),
                         1 - glm::length((at - Vec2(2.05f, 1.1f)) / Vec2(1.15f, 1.0f)));
  // Shore is 1 in the middle of an ellipse, 0 on its rim and negative outside. The ground climbs
  // from the rim to a flat 0.2, reached at shore 0.18. Ripple and hills are multiplied by factors
  // that are 0 at the rim, or the hills would lift the sea floor and move the coast.
  float land = std::min(shore * 1.1f, 0.2f) + ripple * Clamp01(shore * 4);
  return land + Clamp01(shore * 3) * (Hill(at, {-1.5f, 1.75f}, {1.5f, 0.9f}, 0.95f) +
                                      Hill(at, {2.15f, 1.2f}, {0.8f, 0.7f}, 0.5f));
}

Vec3 OnLand(float x, float z) { return {x, LandAt({x, z}), z}; }

void AddLand(ObjectBuilder& island) {
  constexpr float step = 0.2f;
  std::mt19937 random(7);
  std::uniform_real_distribution<float> shift(-0.055f, 0.055f);
  constexpr int count = 41;
  std::vector<Vec3> points;
  for (int row = 0; row < count; ++row) {
    for (int column = 0; column < count; ++column) {
      // Odd rows stand half a step aside. x is drawn in a statement of its own, as two draws among
      // the arguments of one call would have no fixed order.
      float x = (column - count / 2 + (row % 2 ? 0.5f : 0)) * step + shift(random);
      points.push_back(OnLand(x, (row - count / 2) * step + shift(random)));
    }
  }
  std::vector<Vec3> sand, grass, meadow, rock;
  auto add = [&](Vec3 a, Vec3 b, Vec3 c) {
    Vec3 middle = (a + b + c) / 3.0f;
    if (middle.y < -0.12f) return;
    Vec3 normal = glm::normalize(glm::cross(b - a, c - a));
    bool isSteep = std::abs(normal.y) < 0.72f;
    bool isRocky = middle.x > 1.35f && middle.y > 0.1f;
    // The first match wins: a steep triangle on the beach stays sand, and one above 0.55 is rock,
    // not meadow. Steep is a slope of more than about 44 degrees, whose cosine is 0.72.
    auto& kind = middle.y < 0.13f ? sand : isSteep || isRocky ? rock : middle.y > 0.55f ? meadow : grass;
    kind.insert(kind.end(), {a, b, c});
  };
  for (int row = 0; row + 1 < count; ++row) {
    for (int column = 0; column + 1 < count; ++column) {
      Vec3 a = points[row * count + column], b = points[row * count + column + 1];
      Vec3 c = points[(row + 1) * count + column], d = points[(row + 1) * count + column + 1];
      // The diagonal follows the shift of the rows. After an even row the next points lie at 0.5
      // and 1.5, so a and b at 0 and 1 take c at 0.5; after an odd row they take d. The other
      // diagonal would give long, thin triangles.
      if (row % 2) {
        add(a, b, d), add(a, d, c);
      } else {
        add(a, b, c), add(b, d, c);
      }
    }
  }
  Vec3 below(0, -1000, 0);
  island.At(Zero);
  island.Use(Colours().Sand).Facets(sand, below);
  island.Use(Colours().Grass).Facets(grass, below);
  island.Use(Colours().Meadow).Facets(meadow, below);
  island.Use(Colours().Rock).Facets(rock, below);
}

// Rings around the land, lighter where the water is shallow.
void AddSea(ObjectBuilder& island) {
  constexpr int sides = 90;
  auto shoreAt = [](float angle) {  // how far from the middle the land ends
    Vec2 way(std::sin(angle), std::cos(angle));
    for (float r = seaRadius; r > 0.3f; r -= 0.05f) {
      if (LandAt(way * r) > 0) return r;
    }
    return 0.3f;
  };
  auto reach = [&](float angle, float distance) {  // from the middle to so far off the shore, without bays
    float shore = 0;
    // The mean of 13 directions, up to 0.42 radians to either side, smooths the coast; taking the
    // coast straight ahead where it is larger keeps headlands inside the ring.
    for (int i = -6; i <= 6; ++i) shore += shoreAt(angle + i * 0.07f) / 13;
    return std::min(std::max(shore, shoreAt(angle)) + distance + 0.04f * std::sin(angle * 9),
                    seaRadius - 0.03f);
  };
  std::vector<float> distances = {-10, 0.2f, 0.55f, 1.05f, 10};
  MaterialPtr paints[] = {Colours().Shallow, Colours().Lagoon, Colours().Sea, Colours().Deep};
  for (size_t ring = 0; ring < 4; ++ring) {
    std::vector<Vec3> corners;
    for (int side = 0; side < sides; ++side) {
      Vec3 edge[4];
      for (int i = 0; i < 4; ++i) {
        // i / 2 picks this side or the next, i % 2 the inner or outer edge. Neighbouring rings
        // compute their common edge from the same angle and distance, so they meet without a gap.
        float angle = 2 * Pi * (side + i / 2) / sides, distance = distances[ring + i % 2];
        float radius = distance < 0 ? 0 : distance > 5 ? seaRadius - 0.03f : reach(angle, distance);
        edge[i] = {std::sin(angle) * radius, 0, std::cos(angle) * radius};
      }
      corners.insert(corners.end(), {edge[0], edge[1], edge[3], edge[0], edge[3], edge[2]});
    }
    island.Use(paints[ring]).At(Zero).Facets(corners, {0, -1000, 0});
  }
}

void AddStand(ObjectBuilder& island) {
  constexpr float r = seaRadius, bottom = -seaHeight;
  // The water's side ends at seaRadius - 0.03, the rim that AddSea gives its outermost ring;
  // change both together.
  island.At(Zero).Use(Colours().Deep).Lathe({{r - 0.06f, -0.3f}, {r - 0.03f, -0.03f}, {r - 0.03f, 0}}, 72);
  island.Use(Colours().Wood)
      .Lathe({{r - 0.12f, bottom},
              {r + 0.1f, bottom},
              {r + 0.16f, bottom + 0.05f},
              {r + 0.16f, -0.34f},
              {r + 0.11f, -0.28f},
              {r - 0.06f, -0.28f}},
             72);
  island.Use(Colours().Gold)
      .Lathe({{r + 0.15f, -0.44f}, {r + 0.175f, -0.43f}, {r + 0.175f, -0.41f}, {r + 0.15f, -0.4f}}, 72);
}

struct House {
  Vec2 at;
  float turn;
  Vec3 size;  // to the eaves
  MaterialPtr walls, roof;
};

void AddHouse(ObjectBuilder& island, const House& house) {
  // Sunk by 0.03 so that uneven ground leaves no gap under the walls, and never based on ground
  // lower than 0.2.
  Vec3 place(house.at.x, std::max(LandAt(house.at), 0.2f) - 0.03f, house.at.y), size = house.size;
  Matrix4 frame = Compose(place, FromEuler({0, house.turn, 0}), One);
  auto at = [&](Vec3 part, Vec3 lean = Zero) -> ObjectBuilder& {
    return island.At(TransformPoint(frame, part), Vec3(0, house.turn, 0) + lean);
  };
  // The roof rises 0.75 for each 1 across, which is the 36.9 degrees of the boards below; change
  // both together. A house 0.6 wide has half 0.3, a gable 0.225 above the eaves and a slope of
  // 0.375.
  float half = size.x / 2, gable = size.y + half * 0.75f;
  island.Use(house.walls);
  at(Zero).Slab({{0, 0}, {half, 0}, {half, size.y}, {0, gable}, {-half, size.y}, {-half, 0}}, size.z);
  island.Use(house.roof);
  float slope = std::sqrt(half * half + (gable - size.y) * (gable - size.y));
  for (float side : {-1.0f, 1.0f}) {
    at({side * half * 0.54f, (size.y + gable) / 2 - 0.005f, 0}, {0, 0, -side * 36.9f})
        .Box({slope * 1.18f, 0.035f, size.z + 0.09f}, 0);
  }
  island.Use(Colours().Roof);
  at({half * 0.5f, gable - 0.02f, size.z * 0.2f}).Box({0.07f, 0.2f, 0.07f}, 0);

  float front = -size.z / 2;
  island.Use(Colours().White);
  auto frameAt = [&](Vec3 part, Vec2 extent, float turned) {
    at(part, {0, turned, 0}).Box({extent.x + 0.03f, extent.y + 0.03f, 0.012f}, 0);
  };
  std::vector<std::pair<Vec3, float>> windows;
  int floors = size.y > 0.5f ? 2 : 1;
  for (int floor = 0; floor < floors; ++floor) {
    float y = 0.2f + 0.25f * floor;
    for (float x : {-0.27f, 0.27f}) {
      // On the ground floor the left place at the front is kept free for the door.
      if (floor > 0 || x > 0) windows.push_back({{x * size.x, y, front}, 0});
      for (float side : {-1.0f, 1.0f}) windows.push_back({{side * half, y, x * size.z}, 90});
    }
  }
  windows.push_back({{0, size.y + 0.06f, front}, 0});
  for (auto& [part, turned] : windows) frameAt(part, {0.085f, 0.11f}, turned);
  island.Use(Colours().Window);
  for (auto& [part, turned] : windows) at(part, {0, turned, 0}).Box({0.085f, 0.11f, 0.02f}, 0);
  island.Use(Colours().DarkWood);
  at({-0.27f * size.x, 0.13f, front}).Box({0.12f, 0.24f, 0.025f}, 0);
}

void AddTown(ObjectBuilder& island) {
  const Paints& paint = Colours();
  const House houses[] = {
      {{-2.3f, 0.45f}, 12, {0.62f, 0.42f, 0.6f}, paint.Yellow, paint.Roof},
      {{-1.55f, 0.35f}, 4, {0.56f, 0.62f, 0.6f}, paint.Coral, paint.Slate},
      {{-0.85f, 0.32f}, 0, {0.6f, 0.48f, 0.6f}, paint.White, paint.Roof},
      {{-0.15f, 0.38f}, -4, {0.54f, 0.66f, 0.58f}, paint.Mint, paint.Slate},
      {{0.55f, 0.5f}, -10, {0.6f, 0.42f, 0.6f}, paint.Blue, paint.Roof},
      {{-1.2f, 1.22f}, 8, {0.58f, 0.44f, 0.55f}, paint.White, paint.Slate},
      {{-0.4f, 1.25f}, -6, {0.56f, 0.42f, 0.55f}, paint.Yellow, paint.Roof},
  };
  for (const House& house : houses) AddHouse(island, house);
}

void AddQuay(ObjectBuilder& island) {
  island.Use(Colours().Stone).At({-0.85f, 0.02f, -0.16f}, {0, 0, 0}).Box({3.5f, 0.4f, 0.8f}, 0.03f);
  island.Use(Colours().Wood);
  for (int i = 0; i < 11; ++i) {
    island.At({0.25f, 0.17f, -0.66f - 0.15f * i}).Box({0.46f, 0.03f, 0.13f}, 0);
  }
  island.Use(Colours().DarkWood);
  for (float x : {0.03f, 0.47f}) {
    for (float z : {-0.95f, -1.55f, -2.15f}) {
      island.At({x, -0.05f, z}).Lathe({{0.035f, -0.1f}, {0.035f, 0.36f}, {0, 0.37f}}, 8);
    }
  }
  for (float x : {-2.3f, -1.5f, -0.7f}) {
    island.At({x, 0.2f, -0.48f})
        .Lathe({{0.035f, 0}, {0.03f, 0.07f}, {0.045f, 0.09f}, {0.04f, 0.12f}, {0, 0.12f}}, 10);
  }
}

// The letters of the harbour's name stand on it.
void AddScaffold(ObjectBuilder& island) {
  island.Use(Colours().DarkWood).At({0.62f, 1.29f, 2.05f}).Box({2.15f, 0.035f, 0.06f}, 0);
  for (float x : {-0.35f, 0.3f, 0.95f, 1.55f}) {
    island.At({x, 0.65f, 2.06f}).Box({0.035f, 1.3f, 0.035f}, 0);
  }
}

void AddTrees(ObjectBuilder& island) {
  const Vec3 pines[] = {{-2.6f, 1.3f, 1}, {-2.3f, 1.75f, 1.2f}, {-1.8f, 2.1f, 1.1f},  {-1.3f, 2.25f, 0.9f},
                        {-0.7f, 2.1f, 1}, {-2.0f, 1.4f, 0.9f},  {-0.15f, 2.0f, 0.8f}, {-1.55f, 1.75f, 1.3f}};
  for (Vec3 pine : pines) {  // z: its size
    Vec3 place = OnLand(pine.x, pine.y);
    float size = pine.z;
    island.Use(Colours().DarkWood).At(place).Lathe({{0.03f, -0.05f}, {0.025f, 0.15f * size}}, 6);
    island.Use(Colours().Pine);
    for (int i = 0; i < 3; ++i) {
      // Each cone starts below the tip of the one under it: at size 1 the feet are at 0.1, 0.26
      // and 0.42, the first two tips at 0.37 and 0.53.
      float foot = (0.1f + 0.16f * i) * size, wide = (0.2f - 0.045f * i) * size;
      island.Lathe({{0, foot}, {wide, foot}, {0, foot + 0.27f * size}}, 9);
    }
  }
  const Vec3 leafy[] = {{0.35f, 1.3f, 1}, {0.95f, 1.0f, 0.85f}, {-2.85f, 0.75f, 0.8f}, {0.75f, 1.6f, 0.9f}};
  for (Vec3 tree : leafy) {
    Vec3 place = OnLand(tree.x, tree.y);
    island.Use(Colours().DarkWood).At(place).Lathe({{0.03f, -0.05f}, {0.02f, 0.2f}}, 6);
    island.Use(Colours().Leaf).At(place + Vec3(0, 0.3f * tree.z, 0));
    float r = 0.18f * tree.z;
    island.Lathe(
        {{0, -r}, {r * 0.75f, -r * 0.6f}, {r, 0.02f}, {r * 0.8f, r * 0.65f}, {r * 0.4f, r}, {0, r * 1.1f}},
        10);
  }
}

// Crests of foam that come and go.
ObjectBuilder Waves(int which) {
  ObjectBuilder waves("Waves");
  waves.Use(Colours().Foam);
  std::mt19937 random(which * 5 + 3);
  std::uniform_real_distribution<float> part(0, 1);
  for (int made = 0; made < 9;) {
    float angle = 2 * Pi * part(random), away = 1 + 2.6f * std::sqrt(part(random));
    Vec2 at(std::sin(angle) * away, std::cos(angle) * away);
    // Rejected places don't count, so the loop runs until nine are found and needs open water
    // between 1 and 3.6 from the middle. The second condition keeps the pier clear.
    if (LandAt(at) > -0.3f || (at.y > -2.6f && at.y < 0.4f && std::abs(at.x) < 1.2f)) continue;
    ++made;
    float wide = 0.16f + 0.1f * part(random);
    waves.At({at.x, 0.006f, at.y}, {0, 20 * part(random) - 10, 0});
    waves.Leaf({{-wide, 0, 0.05f}, {-wide / 2, 0, 0.01f}, {0, 0, 0}, {wide / 2, 0, 0.01f}, {wide, 0, 0.05f}},
               0.06f);
  }
  return waves;
}

}  // namespace

ToyModel MakeIsland() {
  ObjectBuilder island("Island");
  AddSea(island);
  AddLand(island);
  AddStand(island);
  AddQuay(island);
  AddTown(island);
  AddScaffold(island);
  AddTrees(island);
  ToyModel model("Little Harbour");
  model.Add("Island", island);
  for (int which : {0, 1}) {
    std::string name = "Waves " + std::to_string(which + 1);
    model.Add(name, Waves(which));
    // Two whole circles while part goes from 0 to 1, so the end meets the start; the second set is
    // half a circle behind. The offset in height swings between -0.03 and 0.01 and the crests lie
    // at 0.006, so they rise to 0.016 above the water and sink to 0.024 below it.
    model.Move(name, ToyModel::Property::Position, [which](float part) {
      float turn = 2 * Pi * (part * 2 + which * 0.5f);
      return Vec3(0.05f * std::cos(turn), 0.02f * std::sin(turn) - 0.01f, 0);
    });
  }
  return model;
}

}  // namespace Mokura
