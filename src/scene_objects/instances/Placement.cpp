/*
 * Reads an object's position, angles and scale from a record's texts, applies them to the object
 * and writes them back, leaving out what a Billboard controls.
 */
#include "scene_objects/instances/Placement.h"

#include <strings.h>

#include <cmath>

#include "engine/base/Logger.h"
#include "scene_objects/annotations/Billboard.h"

namespace Mokura {

namespace {

// The text "nan", in capitals or not, gives the fallback quietly; other unreadable or infinite
// values also log a warning.
float Read(const std::string& text, float fallback) {
  float number;
  if (ParseNumber(text, number) && std::isfinite(number)) return number;
  if (strcasecmp(text.c_str(), "nan") != 0) {
    Logger::Warning("a placed object's record has \"" + text + "\" for a number");
  }
  return fallback;
}

Vec3 Read(const VectorValue& value, float fallback) {
  return {Read(value.x, fallback), Read(value.y, fallback), Read(value.z, fallback)};
}

}  // namespace

Placement::Placement(const Instantiable& record)
    : position(Read(record.GetPosition(), 0)),
      rotation(Read(record.GetRotation(), 0)),
      scale(Read(record.GetScale(), 1)) {}

void Placement::ApplyTo(SceneObject& object) const {
  object.SetLocalPosition(position);
  object.SetLocalEulerAngles(rotation);
  object.SetLocalScale(scale);
  if (auto* billboard = object.GetComponent<Billboard>()) billboard->Snap();
}

// What turns and grows by itself has no say in that.
void Placement::Write(const SceneObject& object, Instantiable& record) {
  const auto* billboard = object.GetComponent<Billboard>();
  // A record whose scale is still the default gets one even from a billboard that scales itself;
  // later writes leave that alone.
  bool isNew = record.scale == VectorValue();
  record.position = VectorValueExtension::ToVectorValue(object.LocalPosition());
  if (!billboard) record.rotation = VectorValueExtension::ToRotationValue(object.LocalEulerAngles());
  if (!billboard || !billboard->IsAdjustingScale() || isNew) {
    record.scale = VectorValueExtension::ToVectorValue(object.LocalScale());
  }
}

}  // namespace Mokura
