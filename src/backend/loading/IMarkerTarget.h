#pragma once

namespace Mokura {

// On the object of a marker that the scanner looks for; the object has the marker's id as its name.
class IMarkerTarget {
 public:
  virtual ~IMarkerTarget() = default;
};

}  // namespace Mokura
