#include "engine/render/DrawPlan.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "engine/render/MeshLevels.h"

namespace Engine {

struct DrawPlan::Entry {
  const Look* look;
  const DrawItem* item;
  const OverlayList* overlay;
  int queue, order;
  float distance;
  bool isMirrored;
  uint32_t level;

  auto Group() const {
    return std::tuple(look ? look->key : 0, item->mesh, item->subMesh, level, isMirrored,
                      item->receivesShadows);
  }
  bool GoesWith(const Entry& other) const { return item && other.item && Group() == other.Group(); }
};

namespace {

float DistanceTo(const View& view, Vec3 point) {
  return glm::dot(point - view.from.position, view.from.forward);
}

float LargestScale(const Matrix4& matrix) {
  float x = glm::dot(matrix[0], matrix[0]), y = glm::dot(matrix[1], matrix[1]),
        z = glm::dot(matrix[2], matrix[2]);
  return std::sqrt(std::max({x, y, z, 1e-20f}));
}

// The size of a pixel at the item's near side.
float PixelSize(const View& view, const DrawItem& item, float distance) {
  float nearest = std::max(distance - glm::length(item.bounds.Extents()), 0.01f);
  return (view.from.isOrthographic ? 1 : nearest) * 2 / (view.from.zoom * view.area.height);
}

// The coarsest form whose errors are below half a pixel. In a crowd, how the light falls matters least.
uint32_t LevelOf(const DrawItem& item, float pixel, float coarseness) {
  float error = 0.5f * pixel * coarseness / LargestScale(item.toWorld);
  return MeshLevels::Choose(*item.mesh, error, error * coarseness * coarseness);
}
uint32_t ShadowLevelOf(const DrawItem& item, float texel, float coarseness) {
  float error = texel * coarseness / LargestScale(item.toWorld);
  return MeshLevels::Choose(*item.mesh, error, coarseness > 1 ? INFINITY : error);
}

MeshInstance MakeInstance(const DrawItem& item) {
  Matrix4 rows = glm::transpose(item.toWorld);
  return {rows[0], rows[1], rows[2], item.color ? item.color->AsVec4() : item.material->GetVector("_Color")};
}

}  // namespace

void DrawPlan::AddBatches(std::vector<Entry>& entries, std::vector<Batch>& batches) {
  const Entry* last = nullptr;
  for (const Entry& entry : entries) {
    if (!last || !entry.GoesWith(*last)) {
      Batch batch{.look = entry.look, .firstInstance = uint32_t(instances.size()), .overlay = entry.overlay};
      if (entry.item) {
        batch.mesh = entry.item->mesh;
        batch.subMesh = entry.item->subMesh;
        batch.level = entry.level;
        batch.isMirrored = entry.isMirrored;
        batch.receivesShadows = entry.item->receivesShadows;
      }
      batches.push_back(batch);
    }
    if (entry.item) {
      instances.push_back(MakeInstance(*entry.item));
      batches.back().bounds.Add(entry.item->bounds);
    }
    ++batches.back().count;
    last = &entry;
  }
}

DrawPlan::DrawPlan(const View& view, Looks& looks, const ShadowFit& fit) {
  float coarseness = view.Coarseness();
  std::vector<Entry> nearFirst, farFirst, casting, farCasting;
  for (const DrawItem& item : view.items) {
    bool isMirrored = glm::determinant(item.toWorld) < 0;
    float distance = DistanceTo(view, item.bounds.Center());
    Entry entry{nullptr, &item, nullptr, 0, item.order, distance, isMirrored, 0};
    const auto& passes = looks.Of(*item.material);
    float width = 2 * glm::length(item.bounds.Extents());
    constexpr float leastPixels = 0.1f;  // anything smaller has as good as vanished
    auto cast = [&](const ShadowFit::Part& part, std::vector<Entry>& casting) {
      if (width < leastPixels * part.texel) return;
      casting.push_back(entry);
      casting.back().level = ShadowLevelOf(item, part.texel, coarseness);
      if (passes[0].HasHoles()) casting.back().look = &passes[0];
    };
    if (fit.isNeeded && item.castsShadows && item.material->Info().castsShadows && !passes[0].IsGlass()) {
      if (!fit.hasFarPart || fit.IsIn(fit.near, item.bounds)) cast(fit.near, casting);
      if (fit.hasFarPart) cast(fit.far, farCasting);
    }
    float pixel = PixelSize(view, item, distance);
    if (!item.isInSight || width < leastPixels * pixel) continue;
    entry.level = LevelOf(item, pixel, coarseness);
    for (const Look& look : passes) {
      entry.look = &look;
      entry.queue = look.queue;
      // Things as large as the ground are mostly behind the others.
      bool isSolid = look.queue < Queue::Transparent - 1;
      if (isSolid) entry.distance += glm::length(item.bounds.Extents());
      (isSolid ? nearFirst : farFirst).push_back(entry);
    }
  }
  for (const OverlayList* list : view.overlays) {
    float distance = DistanceTo(view, Vec3(list->toWorld[3]));
    int queue = list->testsDepth ? Queue::Transparent : Queue::InFront;
    farFirst.push_back({nullptr, nullptr, list, queue, list->order, distance, false, 0});
  }

  // Equal ones side by side; then the batch whose nearest copy is nearest comes first.
  std::stable_sort(nearFirst.begin(), nearFirst.end(), [](const Entry& a, const Entry& b) {
    return std::tuple(a.queue, a.Group(), a.distance) < std::tuple(b.queue, b.Group(), b.distance);
  });
  std::vector<std::pair<std::pair<int, float>, std::pair<size_t, size_t>>> runs;
  for (size_t i = 0; i < nearFirst.size(); ++i) {
    bool isNew = i == 0 || !nearFirst[i].GoesWith(nearFirst[i - 1]);
    if (isNew) runs.push_back({{nearFirst[i].queue, nearFirst[i].distance}, {i, i}});
    runs.back().second.second = i + 1;
  }
  std::sort(runs.begin(), runs.end());
  std::vector<Entry> ordered;
  for (auto& [key, run] : runs) {
    ordered.insert(ordered.end(), nearFirst.begin() + run.first, nearFirst.begin() + run.second);
  }
  AddBatches(ordered, solid);

  std::stable_sort(farFirst.begin(), farFirst.end(), [](const Entry& a, const Entry& b) {
    return std::tuple(a.queue, a.order, -a.distance) < std::tuple(b.queue, b.order, -b.distance);
  });
  AddBatches(farFirst, transparent);

  for (auto [entries, batches] : {std::pair(&casting, &shadows), {&farCasting, &farShadows}}) {
    std::stable_sort(entries->begin(), entries->end(),
                     [](const Entry& a, const Entry& b) { return a.Group() < b.Group(); });
    AddBatches(*entries, *batches);
  }
}

}  // namespace Engine
