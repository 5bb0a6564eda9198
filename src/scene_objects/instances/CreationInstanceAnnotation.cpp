/*
 * Connects an annotation point with its records. Edit events make the base class write the object,
 * which calls WriteShared for number, text and colours; a scene change comes back through
 * OnVisible, which sets place, colour and number on the point. The billboard is switched along
 * with the fades.
 */
#include "scene_objects/instances/CreationInstanceAnnotation.h"

#include "core/events/AnnotationEditEvents.h"
#include "scene_objects/annotations/AnnotationPoint.h"
#include "scene_objects/annotations/Billboard.h"
#include "scene_objects/instances/Placement.h"

namespace Mokura {

void CreationInstanceAnnotation::OnComponentCreated() {
  CreationInstance::OnComponentCreated();
  WriteAfter<AnnotationEditEvents::EditAnnotationEvent, AnnotationEditEvents::EditNumberEvent,
             AnnotationEditEvents::SetColorAnnotationEvent>();
  billboard = GetComponent<Billboard>();
}

AnnotationPoint& CreationInstanceAnnotation::Point() {
  // Looked up on first use and then kept. The object must carry an AnnotationPoint, as the result
  // is dereferenced at once.
  if (!annotationPoint) annotationPoint = GetComponent<AnnotationPoint>();
  return *annotationPoint;
}

void CreationInstanceAnnotation::WriteShared(SharedFields<AnnotationData> fields) {
  fields.Set(&AnnotationData::label, Point().Number());
  fields.Set(&AnnotationData::text, Point().Annotation);
  fields.Set(&AnnotationData::nativeColor, Point().Color);
  // Only line annotations have these.
  if (!Point().TextColor.empty()) fields.Set(&AnnotationData::textColor, Point().TextColor);
  // An empty colour leaves the record's own value in place.
  if (!Point().ColorHex.empty()) fields.Set(&AnnotationData::color, Point().ColorHex);
}

void CreationInstanceAnnotation::WritePlacement(Instantiable& record) const {
  CreationInstance::WritePlacement(record);
  dynamic_cast<AnnotationData&>(record).pos = {};  // an older place, which would count again at the origin
}

void CreationInstanceAnnotation::OnVisible(const AnnotationData& record, bool isImmediate) {
  Placement place(record);
  // At once, the whole placement is applied; in a transition only the position glides, and
  // rotation and scale stay as they are.
  if (isImmediate) {
    place.ApplyTo(Owner());
  } else {
    Glide(Motions::Place, place.position);
  }
  // Records of older files leave both to the point.
  if (record.nativeColor != Color::Clear) Point().SetColor(record.nativeColor, false);
  if (!record.label.empty()) Point().SetNumber(record.label, false);
}

void CreationInstanceAnnotation::FadeObjectInvisible(bool isImmediate) {
  // Goes off as the fade begins, not at its end. Not every annotation object has a billboard.
  if (billboard) billboard->SetEnabled(false);
  CreationInstance::FadeObjectInvisible(isImmediate);
}

void CreationInstanceAnnotation::FadeObjectVisible(bool isImmediate) {
  if (billboard) billboard->SetEnabled(true);
  CreationInstance::FadeObjectVisible(isImmediate);
}

}  // namespace Mokura
