/*
 * Carries out a tap in the viewer: one ray is tried against the object layers and then,
 * independently, against the annotation layers, so a single tap may both run an action and open an
 * annotation.
 */
#include "viewer/gestures/TapObjects.h"

#include "core/events/AnnotationEditEvents.h"
#include "core/events/EventManager.h"
#include "core/project/ObjectActions.h"
#include "scene_objects/PlacedObjectAt.h"
#include "scene_objects/annotations/AnnotationPoint.h"

namespace Mokura::Viewer {

void TapObjects(const Ray& ray, uint32_t objectLayers, uint32_t annotationLayers) {
  SceneObject* object = PlacedObjectAt(ray, {TouchRule::BoxedMesh, objectLayers});
  // Solid colliders are tried only when no boxed mesh was hit.
  if (!object) object = PlacedObjectAt(ray, {TouchRule::SolidCollider, objectLayers});
  if (auto* actions = object ? object->GetComponentInParent<ITapActions>() : nullptr) actions->NextAction();
  SceneObject* annotation = PlacedObjectAt(ray, {TouchRule::BoxedMesh, annotationLayers});
  if (auto* point = annotation ? annotation->GetComponent<AnnotationPoint>() : nullptr) {
    Raise(AnnotationEvents::ShowAnnotation(point));
  }
}

}  // namespace Mokura::Viewer
