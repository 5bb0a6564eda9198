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

struct AnyUpdateItemEvent {};
struct CloseLoadingPopup {};
struct CloseProject {};
struct LoadProject {
  std::string projectID;
};

struct ObjectPlacedListed {
  std::vector<std::string> listObject;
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

struct PlacingObjectStarted {
  int totalObjectToPlace;
};

struct ProjectNameUpdated {
  std::string projectName;
};

struct ShowCloseButton {};

}  // namespace ProjectEvents

}  // namespace Mokura
