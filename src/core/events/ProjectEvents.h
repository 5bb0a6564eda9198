#pragma once
#include <string>
#include <utility>
#include <vector>

namespace Mokura {

// The outcome of loading a project file into the viewer.
namespace ViewerEvents {

struct ProjectCantBeLoaded {};
struct ProjectFinishLoaded {};

}  // namespace ViewerEvents

// Requesting, downloading, placing and closing a project.
namespace ProjectEvents {

struct CloseLoadingPopup {};
struct LoadProject {
  std::string projectID;
};

struct OpenLoadingPopup {};
struct OpenProject {
  std::string projectID;
};

struct PlacingObjectARProgress {
  float progress;
  std::string objectName;
};

struct PlacingObjectFinished {
  float Progress = 0;
};

struct PlacingObjectProgress {
  std::string nameObject;
  int posObject;
  int totalObject;
};

struct ProjectNameUpdated {
  std::string projectName;
};

struct ShowCloseButton {};

}  // namespace ProjectEvents

}  // namespace Mokura
