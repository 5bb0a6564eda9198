/*
 * Declares the annotation kind, which adds its billboard to the base class's fades and writes its
 * point's fields into AnnotationData records.
 */
#pragma once
#include "scene_objects/instances/CreationInstance.h"

namespace Mokura {

class AnnotationPoint;
class Billboard;

class CreationInstanceAnnotation : public CreationInstanceOf<AnnotationData> {
 public:
  void FadeObjectInvisible(bool isImmediate) override;
  void FadeObjectVisible(bool isImmediate) override;
  void OnComponentCreated() override;

 protected:
  void WriteShared(SharedFields<AnnotationData> fields) override;
  void WritePlacement(Instantiable& record) const override;
  void OnVisible(const AnnotationData& record, bool isImmediate) override;
  // SetLook puts the object and its children on this layer whenever it becomes visible.
  int VisibleLayer() const override { return Layer::Annotation; }

 private:
  AnnotationPoint& Point();
  Ref<AnnotationPoint> annotationPoint;
  Ref<Billboard> billboard;
};

}  // namespace Mokura
