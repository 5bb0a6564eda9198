#pragma once
#include "core/Engine.h"
#include "core/project/ObjectActions.h"
#include "engine/math/Geometry.h"
#include "interactions/library_objects/AnimationTriggerCollider.h"
#include "scene_objects/annotations/AnnotationPoint.h"
#include "scene_objects/media/YoutubeSimplifiedController.h"

namespace Mokura::Interactions {

// What does something by itself when it is tapped: an object with actions of its own, a button on it, an
// annotation whose text opens, a video that plays or pauses. Several can lie behind one another.
struct TapReactions {
  Ref<ITapActions> actions;
  Ref<AnimationTriggerCollider> button;
  Ref<AnnotationPoint> annotation;
  Ref<YoutubeSimplifiedController> video;
  Ref<SceneObject> object;  // the placed one whose actions or button these are

  static TapReactions At(const Ray& ray, uint32_t objectLayers = Layer::Mask(Layer::Default),
                         uint32_t annotationLayers = Layer::Mask(Layer::Annotation));
  void Run() const;
};

}  // namespace Mokura::Interactions
