#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/render/Camera.h"
#include "scene_objects/annotations/AnnotationPoint.h"

namespace Mokura::Interactions {

// The annotation points that an object brings along. Whoever loads the object hands them to the
// AnnotationManager.
class AnnotationBundleData : public Component {
 public:
  std::vector<Ref<AnnotationPoint>> AnnotationPoints;

  void SetBillboardARMarkerScene();
  void SetBillboardCamera(Camera* cam);

  static void DescribeOperations(OperationTable& table) {
    table.Add("SetBillboardARMarkerScene", &AnnotationBundleData::SetBillboardARMarkerScene);
    table.Add("SetBillboardCamera", &AnnotationBundleData::SetBillboardCamera);
  }
};

}  // namespace Mokura::Interactions
