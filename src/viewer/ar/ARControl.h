#pragma once
#include "viewer/ar/ARGestures.h"
#include "viewer/modes/ARManager.h"

namespace Mokura::Viewer {

// The viewer's touches in AR: a tap goes to the object below it.
class ARControl final : public ARGestures {
 public:
  uint32_t ObjectLayer = Layer::Mask(Layer::Default);
  uint32_t AnnotationLayer = Layer::Mask(Layer::Annotation);

  void Constructor(ARManager& arManager) { arm_ = arManager; }
  void RepositionAR() override;

  void OnFirstFrame() override;
  static void DescribeOperations(OperationTable& table) {
    table.Add("RepositionAR", &ARControl::RepositionAR);
  }

 protected:
  void Tap(Vec2 point) override;

 private:
  Ref<ARManager> arm_;
};

}  // namespace Mokura::Viewer
