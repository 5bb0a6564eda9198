#pragma once
#include <functional>

#include "backend/records/RoomDB.h"

namespace Mokura {

// The project that the app is working on; without an id as long as there is none. It becomes the current one
// by `GameDataModule->SetCurrentRoom`. Publishing gives it another id, so nobody remembers that over time.
RoomDB CurrentProject();

// Changes something of its record, as far as the app knows it.
void ChangeCurrentProject(const std::function<void(RoomDB&)>& change);

// Another window may have published it.
void FollowCurrentProject();

}  // namespace Mokura
