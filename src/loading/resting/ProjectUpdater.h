#pragma once
#include <functional>
#include <string>

#include "backend/Backend.h"
#include "core/Engine.h"
#include "core/events/ProjectEvents.h"

namespace Mokura {

// Looks whether the servers have a newer version of a project that is shown from this device, and brings it
// if the user wants it. Its owner makes it on an object of its own, which goes when there is nothing more to
// do.
class ProjectUpdater final : public Component {
 public:
  // `actionToUpdate` is called when the new version is on the device. Without `showPopUpUpdate` nobody is
  // asked; else the question waits until the project's objects stand there.
  void UpdateProjectData(std::string projectID, std::function<void()> actionToUpdate, bool showPopUpUpdate);

  void OnFirstFrame() override;

 private:
  void OnPlaceObjectFinished(const ProjectEvents::PlacingObjectFinished& event);
  Routine Run();
  Routine FindNewVersion();
  Routine Offer();
  Routine Update();

  std::string projectID_;
  std::function<void()> actionToUpdate_;
  bool showPopUpUpdate_ = true;
  bool isPlaced_ = false;
  RoomDBPtr newVersion_;  // its record; null: there is none
};

}  // namespace Mokura
