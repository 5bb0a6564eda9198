#include "backend/projects/CurrentProject.h"

#include "backend/Backend.h"

namespace Mokura {

const RoomDB& CurrentProject() {
  static const RoomDB none;
  auto& module = Backend::Instance().GameDataModule;
  RoomDBPtr project = module ? module->CurrentRoom() : nullptr;
  return project ? *project : none;  // the module keeps it
}

}  // namespace Mokura
