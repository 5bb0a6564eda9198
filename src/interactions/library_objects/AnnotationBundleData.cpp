/*
 * Passes a marker-scene switch or a camera on to the billboards of the listed annotation points.
 * Nothing is stored here, so points added to the list later need the call again.
 */
#include "interactions/library_objects/AnnotationBundleData.h"

#include "interactions/library_objects/LiveReferences.h"
#include "scene_objects/annotations/Billboard.h"

namespace Mokura::Interactions {

void AnnotationBundleData::SetBillboardARMarkerScene() {
  ForEachLiving(AnnotationPoints, [](AnnotationPoint& point) {
    // A point without a Billboard is skipped, and the rest still get the call.
    if (auto* billboard = point.GetComponent<Billboard>()) billboard->SetARMarkerScene();
  });
}

void AnnotationBundleData::SetBillboardCamera(Camera* cam) {
  ForEachLiving(AnnotationPoints, [cam](AnnotationPoint& point) {
    if (auto* billboard = point.GetComponent<Billboard>()) billboard->SetActiveCamera(cam);
  });
}

}  // namespace Mokura::Interactions
