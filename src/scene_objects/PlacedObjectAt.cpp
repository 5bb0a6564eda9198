/*
 * Finds the scene object that a ray meets. The two mesh rules pick the nearest rendered mesh and
 * climb from it to the owner that counts; the two collider rules ask the physics world and return
 * the collider's own object without climbing. A mesh hit is judged after it is picked, so an
 * unsuitable one gives null, not the object behind it.
 */
#include "scene_objects/PlacedObjectAt.h"

#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/render/Picking.h"
#include "engine/scene/App.h"
#include "scene_objects/instances/CreationInstance.h"

namespace Mokura {

namespace {

// The nearest one upwards that has such a component, if it is on these layers.
template <class T>
SceneObject* FindOwner(SceneObject& part, uint32_t layers) {
  constexpr int levels = 20;
  SceneObject* object = &part;
  for (int level = 0; object && level < levels; ++level, object = object->Parent()) {
    // The first owner with the component decides: on another layer the answer is null, and the
    // climb doesn't go on.
    if (object->GetComponent<T>()) return layers & Layer::Mask(object->GetLayer()) ? object : nullptr;
  }
  return nullptr;
}

}  // namespace

SceneObject* PlacedObjectOf(SceneObject& part, uint32_t layers) {
  SceneObject* object = FindOwner<CreationInstance>(part, layers);
  return object && object->Tag() != "hidden" ? object : nullptr;
}

SceneObject* PlacedObjectAt(const Ray& ray, TouchRule rule) {
  // Hidden objects, and the ground: what has sunk into it can be seen.
  rule.layers &= ~(Layer::Mask(Layer::TempLayer) | Layer::Mask(Layer::Ground));
  if (rule.surface == TouchRule::Mesh || rule.surface == TouchRule::BoxedMesh) {
    // Layer::AllButTools narrows mesh picking alone; the collider rules go by rule.layers as it
    // is.
    auto hit = PickRenderer(ray, rule.layers & Layer::AllButTools);
    if (!hit) return nullptr;
    SceneObject& part = hit->renderer->Owner();
    return rule.surface == TouchRule::Mesh ? PlacedObjectOf(part, rule.layers)
                                           : FindOwner<BoxCollider>(part, rule.layers);
  }
  PhysicsFilter filter{.layers = rule.layers, .includeTriggers = rule.surface == TouchRule::Collider};
  auto hit = App::Current().Service<PhysicsWorld>().Cast(ray, PhysicsWorld::Unlimited, filter);
  return hit ? &hit->collider->Owner() : nullptr;
}

}  // namespace Mokura
