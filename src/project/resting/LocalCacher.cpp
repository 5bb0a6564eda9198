/*
 * Writes the project list as JSON and each thumbnail as a JPEG under the device's locations, and
 * returns failures to the caller instead of handling them.
 */
#include "project/resting/LocalCacher.h"

#include "backend/Locations.h"
#include "engine/base/Logger.h"
#include "engine/data/Json.h"
#include "engine/storage/Files.h"

namespace Mokura {

Result<void> LocalCacher::SaveProjectList(const std::vector<RoomDB>& projectData) {
  std::string path = Locations::Instance().Home() + "/ProjectList.txt";
  auto written = Files::Write(path, ToJson(projectData));
  if (written) Logger::Info("File saved successfully in " + path);
  return written;
}

Result<std::string> LocalCacher::GetThumbnailPath(const std::string& projectID) {
  return Locations::Instance().ProjectLastView(projectID);
}

Result<void> LocalCacher::SaveThumbnail(const std::string& projectID, const Picture& thumbnail) {
  auto path = GetThumbnailPath(projectID);
  // Without a usable path nothing is encoded or written, and the path's failure is passed on.
  return path ? Files::Write(*path, EncodeJpeg(thumbnail)) : path.AsFailure();
}

}  // namespace Mokura
