#pragma once
#include <string>

namespace Mokura::Web {

// What users are told of it. The code leads to the site of this computer.
inline constexpr const char* aboutQRMarkers = "Scan it with Mokura on this computer to see your project.";

// Makes the picture by which the marker scanner finds a project. A component of the home screen.
class IQRMarkerGenerator {
 public:
  virtual ~IQRMarkerGenerator() = default;
  virtual void GenerateQRMarker(const std::string& projectID, const std::string& projectName) = 0;
};

}  // namespace Mokura::Web
