#pragma once
#include <string>

namespace Mokura::Web {

// Makes the picture by which the marker scanner finds a project. A component of the home screen.
class IQRMarkerGenerator {
 public:
  virtual ~IQRMarkerGenerator() = default;
  virtual void GenerateQRMarker(const std::string& projectID, const std::string& projectName) = 0;
};

}  // namespace Mokura::Web
