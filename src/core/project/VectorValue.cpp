/*
 * Converts between engine vectors and the decimal texts of project files. The way back reads all
 * three axes or none, so a result never mixes parsed numbers with defaults.
 */
#include "core/project/VectorValue.h"

#include "engine/base/Logger.h"

namespace Mokura {

namespace VectorValueExtension {

VectorValue ToVectorValue(Vec3 vector) {
  return {NumberText(vector.x), NumberText(vector.y), NumberText(vector.z)};
}

// What is a little less than a full turn is rounded up to one.
VectorValue ToRotationValue(Vec3 degrees) {
  VectorValue value = ToVectorValue(degrees);
  for (std::string* angle : {&value.x, &value.y, &value.z}) {
    // Compares the rounded text, not the float: 359.9996 becomes "360" only when it is written
    // with three decimals.
    if (*angle == "360") *angle = "0";
  }
  return value;
}

Vec3 ToVector3(const VectorValue& value) {
  Vec3 vector;
  if (ParseNumber(value.x, vector.x) && ParseNumber(value.y, vector.y) && ParseNumber(value.z, vector.z)) {
    return vector;
  }
  Logger::Error("not a vector: \"" + value.x + "\", \"" + value.y + "\", \"" + value.z + "\"");
  return Vec3(0);
}

std::vector<Vec3> ToArrayVec(const std::vector<VectorValue>& values) {
  std::vector<Vec3> vectors;
  // An unreadable entry becomes a zero vector and isn't dropped, so indexes still match the input.
  for (const VectorValue& value : values) vectors.push_back(ToVector3(value));
  return vectors;
}

}  // namespace VectorValueExtension

}  // namespace Mokura
