/*
 * Turns a ray into the object it is meant for, and acts on it. A drawn mesh is tried before the
 * colliders, and TapObjects asks twice, once for objects and once for annotations, so one tap may
 * serve both.
 */
#include "viewer/gestures/TouchedObject.h"

#include "core/events/AnnotationEditEvents.h"
#include "core/events/EventManager.h"
#include "core/project/ObjectActions.h"
#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/render/Picking.h"
#include "engine/scene/App.h"
#include "scene_objects/annotations/AnnotationPoint.h"

namespace Mokura::Viewer {

SceneObject* FindTouchedObject(const Ray& ray, uint32_t layers) {
  constexpr int levels = 20;
  auto drawn = PickRenderer(ray, layers);
  SceneObject* object = drawn ? &drawn->renderer->Owner() : nullptr;
  for (int level = 0; object && level < levels; ++level, object = object->Parent()) {
    // The nearest box at or above the mesh decides: if its layer is outside the mask, the climb
    // ends and the colliders are asked.
    if (!object->GetComponent<BoxCollider>()) continue;
    if (layers & Layer::Mask(object->GetLayer())) return object;
    break;
  }
  // Triggers are left out, so they don't catch the tap.
  PhysicsFilter solid{.layers = layers, .includeTriggers = false};
  auto hit = App::Current().Service<PhysicsWorld>().Cast(ray, PhysicsWorld::Unlimited, solid);
  return hit ? &hit->collider->Owner() : nullptr;
}

void TapObjects(const Ray& ray, uint32_t objectLayers, uint32_t annotationLayers) {
  SceneObject* object = FindTouchedObject(ray, objectLayers);
  if (auto* actions = object ? object->GetComponentInParent<ITapActions>() : nullptr) actions->NextAction();
  SceneObject* annotation = FindTouchedObject(ray, annotationLayers);
  if (auto* point = annotation ? annotation->GetComponent<AnnotationPoint>() : nullptr) {
    Raise(AnnotationEvents::ShowAnnotation(point));
  }
}

}  // namespace Mokura::Viewer
