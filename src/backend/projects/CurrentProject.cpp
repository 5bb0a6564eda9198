/*
 * Hands out the current record as a copy and puts a changed copy in its place, so that holders of
 * the earlier record don't see it alter under them.
 */
#include "backend/projects/CurrentProject.h"

#include "backend/Backend.h"
#include "backend/projects/StoredProject.h"

namespace Mokura {

RoomDB CurrentProject() {
  auto& module = Backend::Instance().GameDataModule;
  auto project = module ? module->CurrentRoom() : nullptr;
  return project ? *project : RoomDB();
}

void ChangeCurrentProject(const std::function<void(RoomDB&)>& change) {
  auto changed = std::make_shared<RoomDB>(CurrentProject());
  change(*changed);
  Backend::Instance().GameDataModule->SetCurrentRoom(changed);
}

void FollowCurrentProject() {
  if (auto newId = StoredProject(CurrentProject().ID).WhereMoved())
    ChangeCurrentProject([&](RoomDB& project) { project.ID = *newId; });
}

}  // namespace Mokura
