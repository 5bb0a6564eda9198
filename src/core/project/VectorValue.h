#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/data/Record.h"
#include "engine/math/Math.h"

namespace Mokura {

// A vector as project files keep it: three decimal texts.
struct VectorValue {
  std::string x = "0", y = "0", z = "0";

  VectorValue() = default;
  VectorValue(std::string x, std::string y, std::string z)
      : x(std::move(x)), y(std::move(y)), z(std::move(z)) {}
  void CopyFrom(const VectorValue& source) { *this = source; }
  bool operator==(const VectorValue&) const = default;
  RECORD_FIELDS(x, y, z)
};

namespace VectorValueExtension {

VectorValue ToVectorValue(Vec3 vector);     // at most three decimals each
VectorValue ToRotationValue(Vec3 degrees);  // the same, with 0 for a full turn
// The zero vector, and a line in the log, when any of the texts is no number.
Vec3 ToVector3(const VectorValue& value);
std::vector<Vec3> ToArrayVec(const std::vector<VectorValue>& values);

}  // namespace VectorValueExtension

}  // namespace Mokura
