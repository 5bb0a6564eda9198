/*
 * Sends the same ray out several times, each time with its own touch rule and layers, to collect
 * what would answer a tap there. Finding is kept apart from running, so a caller can look at the
 * result before anything happens; the run then tests each reference again and lets all that is
 * there answer.
 */
#include "interactions/TapReactions.h"

#include "core/events/AnnotationEditEvents.h"
#include "core/events/EventManager.h"
#include "scene_objects/PlacedObjectAt.h"

namespace Mokura::Interactions {

TapReactions TapReactions::At(const Ray& ray, uint32_t objectLayers, uint32_t annotationLayers) {
  TapReactions found;
  SceneObject* object = PlacedObjectAt(ray, {TouchRule::BoxedMesh, objectLayers});
  if (!object) object = PlacedObjectAt(ray, {TouchRule::SolidCollider, objectLayers});
  if (object) found.actions = object->GetComponentInParent<ITapActions>();
  SceneObject* surface = PlacedObjectAt(ray, {TouchRule::Collider});
  if (surface) found.button = surface->GetComponent<AnimationTriggerCollider>();
  // Actions win over a button: with both found, the object is the one that has the actions, though
  // both will run. With neither it stays empty, even when an annotation or a video was hit.
  SceneObject* part = found.actions ? object : found.button ? surface : nullptr;
  if (part) found.object = PlacedObjectOf(*part, Layer::All);
  SceneObject* point = PlacedObjectAt(ray, {TouchRule::BoxedMesh, annotationLayers});
  if (point) found.annotation = point->GetComponent<AnnotationPoint>();
  SceneObject* nearest = PlacedObjectAt(ray, {});
  if (nearest) found.video = nearest->GetComponent<YoutubeSimplifiedController>();
  return found;
}

void TapReactions::Run() const {
  if (actions) actions->NextAction();
  if (button && button->IsActiveAndEnabled()) button->Press();
  if (annotation) Raise(AnnotationEvents::ShowAnnotation(annotation.Get()));
  if (video) video->OnButtonClick();
}

}  // namespace Mokura::Interactions
