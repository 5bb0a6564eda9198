/*
 * Works out how much light falls on the room's panels and things, by casting rays against one tree
 * of triangles. The constructor gives every panel a grid, collects the surfaces, builds the tree
 * and then finds the direct sun, which stays fixed. Each call of Bounce gathers light from all
 * around, using what the previous call left on the surfaces, so every further call adds one more
 * reflection. OnPanel reads the result between the cells. Before the first Bounce it knows only
 * the sun.
 */
#include "Light.h"

#include <algorithm>
#include <atomic>
#include <cmath>
#include <functional>
#include <thread>

using namespace Engine;

namespace {

const Vec3 ToSun = glm::normalize(Vec3(1, 0.72f, -0.22f));
const Vec3 SunColor = Vec3(1.0f, 0.80f, 0.56f) * 5.0f, SkyColor = Vec3(0.80f, 0.92f, 1.04f) * 6.5f;
const Vec3 LawnColor = Vec3(0.9f, 0.95f, 0.6f) * 1.3f;
const Vec3 Lamp(1.2f, 1.26f, 2.68f), LampColor = Vec3(1.0f, 0.66f, 0.34f) * 0.32f;
const Vec3 Fill(0.10f, 0.10f, 0.105f);  // as if the rest of the house threw some light back
constexpr float GridStep = 0.06f;       // metres
// Sun cells are a third as wide as the others, nine to each, since the edges of sunlight are much
// sharper than the light from all around.
constexpr int SunDetail = 3;

void InParallel(size_t count, const std::function<void(size_t)>& work) {
  // Shared by all threads, each of which takes the next number until none is left, so slow items
  // don't hold up the rest. The threads are joined when their vector goes, before the counter
  // does; the call therefore returns only when all is done. Work may write only to its own item.
  std::atomic<size_t> next = 0;
  std::vector<std::jthread> threads;
  for (unsigned i = 0; i < std::max(1u, std::thread::hardware_concurrency()); ++i) {
    threads.emplace_back([&] {
      for (size_t item; (item = next++) < count;) work(item);
    });
  }
}

// Each cell or vertex has its own, seeded with its number, so the outcome doesn't depend on which
// thread does the work.
struct Dice {
  uint32_t state;
  float Next() {
    state = state * 747796405u + 2891336453u;
    uint32_t word = ((state >> ((state >> 28) + 4)) ^ state) * 277803737u;
    // Keeps 24 bits, which a float holds exactly: from 0 up to, but never reaching, 1.
    return float((word >> 22 ^ word) >> 8) / float(1 << 24);
  }
};

Vec3 Blend(const std::vector<Vec3>& values, int columns, int rows, Vec2 at) {
  // Values belong to the middles of cells, hence the half: 2.0 becomes 1.5, halfway between cells
  // 1 and 2. Beyond the outermost middles the edge value is kept.
  at = glm::clamp(at - 0.5f, Vec2(0), Vec2(columns - 1, rows - 1));
  int x = std::min(int(at.x), columns - 1), y = std::min(int(at.y), rows - 1);
  int nextX = std::min(x + 1, columns - 1), nextY = std::min(y + 1, rows - 1);
  Vec2 part = at - Vec2(x, y);
  Vec3 low = glm::mix(values[y * columns + x], values[y * columns + nextX], part.x);
  return glm::mix(low, glm::mix(values[nextY * columns + x], values[nextY * columns + nextX], part.x),
                  part.y);
}

// Takes the stains away that few rays leave; only for surfaces on which they would be seen.
void Soften(std::vector<Vec3>& values, int columns, int rows) {
  for (int pass = 0; pass < 3; ++pass) {
    // A copy, so that cells already softened in this pass don't flow into their neighbours. At the
    // border the edge cells count repeatedly, and the sum always has nine parts.
    std::vector<Vec3> before = values;
    for (int y = 0; y < rows; ++y) {
      for (int x = 0; x < columns; ++x) {
        Vec3 sum(0);
        for (int dy = -1; dy <= 1; ++dy) {
          for (int dx = -1; dx <= 1; ++dx) {
            int nearY = std::clamp(y + dy, 0, rows - 1), nearX = std::clamp(x + dx, 0, columns - 1);
            sum += before[nearY * columns + nearX];
          }
        }
        values[y * columns + x] = sum / 9.0f;
      }
    }
  }
}

}  // namespace

Light::Light(const Room& room, int rays) : room_(room), rays_(rays) {
  surfaces_.subMeshes.resize(1);
  auto& indices = surfaces_.subMeshes[0].indices;
  for (size_t i = 0; i < room.panels.size(); ++i) {
    const Panel& panel = room.panels[i];
    Vec2 size(glm::length(panel.across), glm::length(panel.up));
    // A wall 2.6 high gets 43 rows, and 129 for the sun. Two is the least, for narrow panels.
    Grid grid{std::max(2, int(size.x / GridStep)), std::max(2, int(size.y / GridStep)), {}, {}, {}};
    grid.around.resize(grid.columns * grid.rows);
    grid.sun.resize(grid.around.size() * SunDetail * SunDetail);
    for (int cell = 0; cell < grid.columns * grid.rows; ++cell) {
      Vec2 part((cell % grid.columns + 0.5f) / grid.columns, (cell / grid.columns + 0.5f) / grid.rows);
      grid.paint.push_back(ToLinear(panel.paint(part * size)));
    }
    grids_.push_back(std::move(grid));
    // Its grid stays, so that grids_ and the room's panels keep the same numbers, but it adds no
    // triangles and stops no ray.
    if (panel.glows) continue;
    uint32_t first = uint32_t(surfaces_.positions.size());
    for (Vec3 corner : {Vec3(0), panel.up, panel.up + panel.across, panel.across}) {
      surfaces_.positions.push_back(panel.corner + corner);
    }
    // ThrownBack relies on this order of corners to turn a hit back into a place on the panel.
    indices.insert(indices.end(), {first, first + 1, first + 2, first, first + 2, first + 3});
    panelOf_.insert(panelOf_.end(), {i, i});
  }
  // Things follow after all panels: a triangle number below the size of panelOf_ is a panel's, and
  // any other a thing's.
  uint32_t first = uint32_t(surfaces_.positions.size());
  for (Vec3 position : room.things.positions) surfaces_.positions.push_back(position);
  for (uint32_t index : room.things.subMeshes[0].indices) indices.push_back(first + index);
  // All surfaces have to be in place by now, because the sun is found with this tree right below.
  tree_ = &TriangleTree::Of(surfaces_);
  things_.resize(room.things.positions.size());

  for (size_t i = 0; i < grids_.size(); ++i) {
    const Panel& panel = room_.panels[i];
    if (panel.glows) continue;
    Grid& grid = grids_[i];
    int columns = grid.columns * SunDetail, rows = grid.rows * SunDetail;
    InParallel(grid.sun.size(), [&](size_t cell) {
      Vec2 part((cell % columns + 0.5f) / columns, (cell / columns + 0.5f) / rows);
      grid.sun[cell] = SunAt(panel.corner + panel.across * part.x + panel.up * part.y, panel.Normal(), cell);
    });
  }
  thingsSun_.resize(things_.size());
  InParallel(things_.size(),
             [&](size_t i) { thingsSun_[i] = SunAt(room_.things.positions[i], room_.things.normals[i], i); });
}

bool Light::IsFree(Vec3 from, Vec3 direction, float distance) const {
  return !tree_->Cast({from, direction}, TriangleTree::Sides::Both, distance);
}

Vec3 Light::SunAt(Vec3 point, Vec3 normal, uint32_t seed) const {
  float facing = glm::dot(normal, ToSun);
  if (facing <= 0) return Vec3(0);
  Dice dice{seed * 9781u + 77};
  constexpr int rays = 32;
  int free = 0;
  for (int i = 0; i < rays; ++i) {
    Vec3 spread(dice.Next() - 0.5f, dice.Next() - 0.5f, dice.Next() - 0.5f);
    // Starts 3 mm off the surface, which the ray would otherwise hit at once. The slight spread
    // makes the sun a small disc, so shadows get soft edges: with 8 of 32 rays free and facing
    // 0.5, an eighth of the sun's colour arrives.
    free += IsFree(point + normal * 0.003f, glm::normalize(ToSun + spread * 0.02f), 30);
  }
  return SunColor * (facing * free / rays);
}

Vec3 Light::LampAt(Vec3 point, Vec3 normal) const {
  Vec3 way = Lamp - point;
  float distance = glm::length(way), facing = glm::dot(normal, way) / distance;
  // Looks only as far as the lamp; what stands behind it casts no shadow here.
  if (facing <= 0 || !IsFree(point + normal * 0.003f, way / distance, distance)) return Vec3(0);
  // The 0.06 limits the light close to the lamp: at 0.1 metres the factor is about 14 instead of
  // 100.
  return LampColor * (facing / (distance * distance + 0.06f));
}

Vec3 Light::ThrownBack(const TriangleHit& hit) const {
  if (hit.triangle < panelOf_.size()) {
    size_t number = panelOf_[hit.triangle];
    const Panel& panel = room_.panels[number];
    // The first triangle has the corners 0, up, both; the second 0, both, across.
    bool isFirst = hit.triangle == 0 || panelOf_[hit.triangle - 1] != number;
    // The weights belong to the corners in order. Halfway between up and both they are 0, 0.5, 0.5
    // in the first triangle, which gives 0.5 across and 1 up.
    Vec2 part = isFirst ? Vec2(hit.weights.z, hit.weights.y + hit.weights.z)
                        : Vec2(hit.weights.y + hit.weights.z, hit.weights.y);
    Vec2 at = part * Vec2(glm::length(panel.across), glm::length(panel.up));
    const Grid& grid = grids_[number];
    return OnPanel(number, at) *
           Blend(grid.paint, grid.columns, grid.rows, part * Vec2(grid.columns, grid.rows));
  }
  // With 40 panel triangles, hit 42 is the third triangle of the things and starts at index 6. One
  // corner's colour is enough, as Furnisher gives all three the same.
  const uint32_t* corners = &room_.things.subMeshes[0].indices[(hit.triangle - panelOf_.size()) * 3];
  Vec3 light(0);
  for (int i = 0; i < 3; ++i) light += things_[corners[i]] * hit.weights[i];
  return light * ToLinear(room_.things.colors[corners[0]]);
}

Vec3 Light::Around(Vec3 point, Vec3 normal, uint32_t seed) const {
  // The number of the bounce is part of the seed, so each round casts other rays.
  Dice dice{seed * 7919u + bounces_ * 104729u + 13};
  Quaternion turn = FromTo(Forward, normal);
  Vec3 light(0);
  float shift = dice.Next();
  for (int i = 0; i < rays_; ++i) {
    // Evenly spread, denser towards the normal.
    float height = (i + dice.Next()) / rays_, angle = 2 * Pi * (i * 0.618034f + shift);
    // The rays are already denser where they count more, in proportion to the cosine, so the plain
    // average below needs no further weight.
    float radius = std::sqrt(height);
    Vec3 direction = turn * Vec3(std::cos(angle) * radius, std::sin(angle) * radius, std::sqrt(1 - height));
    auto hit = tree_->Cast({point + normal * 0.003f, direction}, TriangleTree::Sides::Both, 30);
    if (hit) {
      light += ThrownBack(*hit);
    } else if (room_.window.Cast({point, direction})) {  // and not through a crack
      light += direction.y > 0 ? SkyColor : LawnColor;
    }
  }
  return light / float(rays_) + LampAt(point, normal) + Fill;
}

void Light::Bounce() {
  ++bounces_;
  // New values are kept aside until all are done: the threads still read the old ones through
  // ThrownBack.
  std::vector<std::vector<Vec3>> around;
  for (size_t i = 0; i < grids_.size(); ++i) {
    const Grid& grid = grids_[i];
    const Panel& panel = room_.panels[i];
    auto& values = around.emplace_back(grid.around.size());
    if (panel.glows) continue;
    InParallel(values.size(), [&](size_t cell) {
      Vec2 part((cell % grid.columns + 0.5f) / grid.columns, (cell / grid.columns + 0.5f) / grid.rows);
      Vec3 point = panel.corner + panel.across * part.x + panel.up * part.y;
      values[cell] = Around(point, panel.Normal(), cell);
    });
  }
  std::vector<Vec3> things(things_.size());
  InParallel(things.size(), [&](size_t i) {
    // Things have the sun added here because they keep a single value per vertex; panels keep it
    // in its own finer grid until OnPanel.
    things[i] = thingsSun_[i] + Around(room_.things.positions[i], room_.things.normals[i], i);
  });
  for (size_t i = 0; i < grids_.size(); ++i) {
    grids_[i].around = std::move(around[i]);
    // Only the light from around is softened; the sun's edges stay sharp.
    if (room_.panels[i].isPlain) Soften(grids_[i].around, grids_[i].columns, grids_[i].rows);
  }
  things_ = std::move(things);
}

// Gives the light that arrives, without the paint's colour; ThrownBack multiplies that in. The
// same place is looked up in both grids, with three times the coordinates in the finer one.
Vec3 Light::OnPanel(size_t panel, Vec2 metres) const {
  const Grid& grid = grids_[panel];
  Vec2 part = metres / Vec2(glm::length(room_.panels[panel].across), glm::length(room_.panels[panel].up));
  Vec2 at = part * Vec2(grid.columns, grid.rows);
  return Blend(grid.around, grid.columns, grid.rows, at) +
         Blend(grid.sun, grid.columns * SunDetail, grid.rows * SunDetail, at * float(SunDetail));
}
