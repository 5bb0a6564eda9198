/*
 * Carries an object's record over from one scene's record into another's. Each override runs the
 * base version first, then casts the source to its own kind and takes some of that kind's fields;
 * fields not taken keep the target's value.
 */
#include "core/project/Instantiable.h"

#include <cmath>

namespace Mokura {

void Instantiable::CopyFrom(const Instantiable& source) {
  aliasName = source.aliasName;
  uid = source.uid;
  hidden = source.hidden;
  scripts = source.scripts;
  // The getters matter here: an annotation whose `position` is empty or zero hands over its `pos`,
  // which so lands in `position`.
  position = source.GetPosition();
  scale = source.GetScale();
  rotation = source.GetRotation();
}

void Object3DData::CopyFrom(const Instantiable& source) {
  Instantiable::CopyFrom(source);
  // A source of another kind throws std::bad_cast, after the base fields have been overwritten.
  auto& other = dynamic_cast<const Object3DData&>(source);
  materialNameObject = other.materialNameObject;
  nameObject = other.nameObject;
  animation = other.animation;
}

bool AnnotationData::IsPositionEmptyOrZero() const {
  Vec3 parsed;
  if (!ParseNumber(position.x, parsed.x) || !ParseNumber(position.y, parsed.y) ||
      !ParseNumber(position.z, parsed.z)) {
    // One component that doesn't parse makes the whole position count as empty.
    return true;
  }
  return std::abs(parsed.x) < 1e-5f && std::abs(parsed.y) < 1e-5f && std::abs(parsed.z) < 1e-5f;
}

void AnnotationData::CopyFrom(const Instantiable& source) {
  Instantiable::CopyFrom(source);
  auto& other = dynamic_cast<const AnnotationData&>(source);
  label = other.label;
  text = other.text;
  nativeColor = other.nativeColor;
  textColor = other.textColor;
  color = other.color;
}

void WorldTextData::CopyFrom(const Instantiable& source) {
  Instantiable::CopyFrom(source);
  auto& other = dynamic_cast<const WorldTextData&>(source);
  text = other.text;
  bevel = other.bevel;
  extrude = other.extrude;
  color = other.color;
  font = other.font;
}

}  // namespace Mokura
