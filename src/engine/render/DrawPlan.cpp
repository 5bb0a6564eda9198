/*
 * Sorts what a view shows into lists of batches and fills one shared array of instances for them.
 * The constructor turns items and overlay lists into entries, sorts them by rules that differ
 * between solid, transparent and shadow lists, and AddBatches then joins neighbours that can share
 * a draw call. Since only neighbours are joined, the sorting decides how many calls there are.
 * Batches point to looks, meshes and overlay lists without owning them, so these have to outlive
 * the plan.
 */
#include "engine/render/DrawPlan.h"

#include <algorithm>
#include <cmath>
#include <tuple>

#include "engine/render/MeshLevels.h"

namespace Engine {

// One thing to be drawn in one pass. Either `item` or `overlay` is set; Group() needs the item, so
// overlays stay out of the sorts that use it.
struct DrawPlan::Entry {
  const Look* look;
  const DrawItem* item;
  const OverlayList* overlay;
  int queue, order;
  float distance;
  bool isMirrored;
  uint32_t level;

  auto Group() const {
    // Shadow entries without a look count as key 0, so plain casters are joined across materials.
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
  // The lower bound keeps a scale of zero from causing a division by zero later.
  return std::sqrt(std::max({x, y, z, 1e-20f}));
}

// The size of a pixel at the item's near side.
float PixelSize(const View& view, const DrawItem& item, float distance) {
  // With the camera inside the item, the depth would be zero or less, hence the lower bound. With
  // zoom 1, an area 1000 pixels high and depth 10, a pixel measures 0.02.
  float nearest = std::max(distance - glm::length(item.bounds.Extents()), 0.01f);
  return (view.from.isOrthographic ? 1 : nearest) * 2 / (view.from.zoom * view.area.height);
}

// The coarsest form whose errors are below half a pixel. In a crowd, how the light falls matters least.
uint32_t LevelOf(const DrawItem& item, float pixel, float coarseness) {
  // Dividing by the scale brings the limit into the mesh's own units: half of a 0.02 pixel at
  // scale 2 and coarseness 1 allows 0.005.
  float error = 0.5f * pixel * coarseness / LargestScale(item.toWorld);
  return MeshLevels::Choose(*item.mesh, error, error * coarseness * coarseness);
}
uint32_t ShadowLevelOf(const DrawItem& item, float texel, float coarseness) {
  float error = texel * coarseness / LargestScale(item.toWorld);
  // The second limit falls away as soon as the view is coarsened.
  return MeshLevels::Choose(*item.mesh, error, coarseness > 1 ? INFINITY : error);
}

MeshInstance MakeInstance(const DrawItem& item) {
  // GLM stores columns, the shaders read rows; the fourth row isn't passed on.
  Matrix4 rows = glm::transpose(item.toWorld);
  return {rows[0], rows[1], rows[2], item.color ? item.color->AsVec4() : item.material->GetVector("_Color")};
}

}  // namespace

// A A B A becomes three batches with counts 2, 1 and 1. All lists share `instances`, so a batch
// starts at its present end.
void DrawPlan::AddBatches(const std::vector<Entry>& entries, std::vector<Batch>& batches) {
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

struct DrawPlan::Entries {
  const View& view;
  const ShadowFit& fit;
  const float coarseness = view.Coarseness();
  std::vector<Entry> solid{}, transparent{}, casting{}, farCasting{};

  void Add(const DrawItem& item, const std::vector<Look>& passes);
  void Add(const OverlayList& list);
  void Cast(const Entry& entry, const Look& look, const ShadowFit::Part& part, std::vector<Entry>& casting);
};

constexpr float leastPixels = 0.1f;  // anything smaller has as good as vanished

void DrawPlan::Entries::Cast(const Entry& entry, const Look& look, const ShadowFit::Part& part,
                             std::vector<Entry>& casting) {
  if (2 * glm::length(entry.item->bounds.Extents()) < leastPixels * part.texel) return;
  casting.push_back(entry);
  casting.back().level = ShadowLevelOf(*entry.item, part.texel, coarseness);
  // Holes need the material; the others keep the null look and can be joined.
  if (look.HasHoles()) casting.back().look = &look;
}

void DrawPlan::Entries::Add(const DrawItem& item, const std::vector<Look>& passes) {
  bool isMirrored = glm::determinant(item.toWorld) < 0;
  float distance = DistanceTo(view, item.bounds.Center()), reach = glm::length(item.bounds.Extents());
  Entry entry{nullptr, &item, nullptr, 0, item.order, distance, isMirrored, 0};
  // Comes before the test for sight, since things out of view can throw shadows into it. The entry
  // has no look yet, which Cast relies on.
  if (fit.isNeeded && item.castsShadows && item.material->Info().castsShadows && !passes[0].IsGlass()) {
    // With two parts, the far one is offered every caster and the near one just those inside it.
    if (!fit.hasFarPart || fit.IsIn(fit.near, item.bounds)) Cast(entry, passes[0], fit.near, casting);
    if (fit.hasFarPart) Cast(entry, passes[0], fit.far, farCasting);
  }
  float pixel = PixelSize(view, item, distance);
  if (!item.isInSight || 2 * reach < leastPixels * pixel) return;
  entry.level = LevelOf(item, pixel, coarseness);
  for (const Look& look : passes) {
    entry.look = &look;
    entry.queue = look.queue;
    bool isSolid = look.queue < Queue::Transparent - 1;
    if (isSolid) entry.distance += reach;  // things as large as the ground are mostly behind the others
    (isSolid ? solid : transparent).push_back(entry);
  }
}

void DrawPlan::Entries::Add(const OverlayList& list) {
  float distance = DistanceTo(view, Vec3(list.toWorld[3]));
  int queue = list.testsDepth ? Queue::Transparent : Queue::InFront;
  transparent.push_back({nullptr, nullptr, &list, queue, list.order, distance, false, 0});
}

// Equal ones side by side; the group whose nearest copy is nearest comes first.
std::vector<DrawPlan::Entry> DrawPlan::NearestGroupFirst(std::vector<Entry> entries) {
  // Within a group the nearest copy comes first, so the first entry of a run holds the distance
  // for the whole run.
  std::stable_sort(entries.begin(), entries.end(), [](const Entry& a, const Entry& b) {
    return std::tuple(a.queue, a.Group(), a.distance) < std::tuple(b.queue, b.Group(), b.distance);
  });
  std::vector<std::pair<std::pair<int, float>, std::pair<size_t, size_t>>> runs;
  for (size_t i = 0; i < entries.size(); ++i) {
    bool isNew = i == 0 || !entries[i].GoesWith(entries[i - 1]);
    if (isNew) runs.push_back({{entries[i].queue, entries[i].distance}, {i, i}});
    runs.back().second.second = i + 1;
  }
  // Groups of a queue move as a whole: A at 5 and 9 and B at 2 give B, A, A.
  std::sort(runs.begin(), runs.end());
  std::vector<Entry> ordered;
  for (auto& [key, run] : runs) {
    ordered.insert(ordered.end(), entries.begin() + run.first, entries.begin() + run.second);
  }
  return ordered;
}

DrawPlan::DrawPlan(const View& view, Looks& looks, const ShadowFit& fit) {
  Entries entries{view, fit};
  for (const DrawItem& item : view.items) entries.Add(item, looks.Of(*item.material));
  for (const OverlayList* list : view.overlays) entries.Add(*list);

  AddBatches(NearestGroupFirst(std::move(entries.solid)), solid);
  std::stable_sort(
      entries.transparent.begin(), entries.transparent.end(), [](const Entry& a, const Entry& b) {
        // Blending needs far before near, and the set order overrules distance. Copies are
        // therefore joined only when they happen to be neighbours.
        return std::tuple(a.queue, a.order, -a.distance) < std::tuple(b.queue, b.order, -b.distance);
      });
  AddBatches(entries.transparent, transparent);
  for (auto [casting, batches] :
       {std::pair(&entries.casting, &shadows), {&entries.farCasting, &farShadows}}) {
    // Distance doesn't matter in a shadow map, so the sort serves the joining alone.
    std::stable_sort(casting->begin(), casting->end(),
                     [](const Entry& a, const Entry& b) { return a.Group() < b.Group(); });
    AddBatches(*casting, *batches);
  }
}

}  // namespace Engine
