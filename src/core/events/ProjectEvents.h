#pragma once
#include <string>
#include <utility>
#include <vector>

#include "core/events/Event.h"

// The outcome of loading a project file into the viewer.
namespace ViewerEvents {

struct ProjectCantBeLoaded : Qvx::Events::Event {};
struct ProjectFinishLoaded : Qvx::Events::Event {};

}  // namespace ViewerEvents

// Requesting, downloading, placing and closing a project.
namespace ProjectEvents {

struct AnyUpdateItemEvent : Qvx::Events::Event {};
struct CloseLoadingPopup : Qvx::Events::Event {};
struct CloseProject : Qvx::Events::Event {};
struct LoadProject : Qvx::Events::Event {
  std::string projectID;

  explicit LoadProject(std::string projectID) : projectID(std::move(projectID)) {}
};

struct ObjectPlacedListed : Qvx::Events::Event {
  std::vector<std::string> listObject;

  explicit ObjectPlacedListed(std::vector<std::string> listObject) : listObject(std::move(listObject)) {}
};

struct OpenLoadingPopup : Qvx::Events::Event {};
struct OpenProject : Qvx::Events::Event {
  std::string projectID;

  explicit OpenProject(std::string projectID) : projectID(std::move(projectID)) {}
};

struct PlacingObjectARProgress : Qvx::Events::Event {
  float progress;
  std::string objectName;

  PlacingObjectARProgress(float progress, std::string objectName)
      : progress(progress), objectName(std::move(objectName)) {}
};

struct PlacingObjectFinished : Qvx::Events::Event {
  float Progress;

  explicit PlacingObjectFinished(float Progress = 0) : Progress(Progress) {}
};

struct PlacingObjectProgress : Qvx::Events::Event {
  std::string nameObject;
  int posObject;
  int totalObject;

  PlacingObjectProgress(std::string nameObject, int posObject, int totalObject)
      : nameObject(std::move(nameObject)), posObject(posObject), totalObject(totalObject) {}
};

struct PlacingObjectStarted : Qvx::Events::Event {
  int totalObjectToPlace;

  explicit PlacingObjectStarted(int totalObjectToPlace) : totalObjectToPlace(totalObjectToPlace) {}
};

struct ProjectNameUpdated : Qvx::Events::Event {
  std::string projectName;

  explicit ProjectNameUpdated(std::string projectName) : projectName(std::move(projectName)) {}
};

struct ShowCloseButton : Qvx::Events::Event {};

}  // namespace ProjectEvents
