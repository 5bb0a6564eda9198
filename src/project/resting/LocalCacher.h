#pragma once
#include <string>
#include <vector>

#include "backend/records/RoomDB.h"
#include "engine/base/Result.h"
#include "engine/images/Picture.h"

namespace Mokura {

// What the device keeps of the user's projects so that lists of them can be shown without a network.
namespace LocalCacher {

Result<void> SaveProjectList(const std::vector<RoomDB>& projectData);
Result<std::string> GetThumbnailPath(const std::string& projectID);
Result<void> SaveThumbnail(const std::string& projectID, const Picture& thumbnail);  // as JPEG

}  // namespace LocalCacher

}  // namespace Mokura
