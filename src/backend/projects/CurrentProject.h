#pragma once
#include "backend/records/RoomDB.h"

namespace Mokura {

// The project that the app is working on; without an id as long as there is none. It becomes the current one
// by `GameDataModule->SetCurrentRoom`, and has its new name and id as soon as these are stored.
const RoomDB& CurrentProject();

}  // namespace Mokura
