/*
 * Works out what a project still lacks on this device and where to get it, without fetching
 * anything itself. Make reduces the project's object ids to inventory ids, drops those that are
 * here already, and pairs the others with addresses and target paths; videos and their thumbnails
 * take the shorter way through AddFile. An address or path that can't be formed is logged and
 * costs that one source, and a download left without sources doesn't get into the plan.
 */
#include "backend/loading/ProjectDownloads.h"

#include <algorithm>

#include "core/project/NameUtility.h"
#include "engine/base/Logger.h"
#include "engine/base/LowerCase.h"
#include "engine/base/ReplaceAll.h"

namespace Mokura {

namespace ProjectDownloads {
namespace {

using Exists = std::function<bool(const std::string&)>;

// Object ids as the project lists them. Files without a list name them in their scenes.
std::vector<std::string> ListedObjects(const PmokLoader::PMOKData& project) {
  if (project.objectList && !project.objectList->objects.empty()) return project.objectList->objects;
  std::vector<std::string> objects;
  for (auto& scene : project.sceneList.scenes) {
    if (scene->data) {
      objects.insert(objects.end(), scene->data->nameObject.begin(), scene->data->nameObject.end());
    }
    if (project.objectList) break;  // an empty list: only the first scene may name some
  }
  return objects;
}

// Basic shapes come with the app. Ids of catalogue items alone (four segments) are loaded where they are
// placed.
bool IsWanted(const std::string& objectId) {
  // Four underscores make five segments: "11_furnitures_17_red-chair" has three and is left out,
  // while the same id with one more segment is wanted.
  return !NameUtility::isBasicOrArchitectural(objectId) &&
         std::count(objectId.begin(), objectId.end(), '_') >= 4;
}

std::vector<std::string> WantedObjects(const PmokLoader::PMOKData& project) {
  std::vector<std::string> wanted;
  for (const std::string& objectId : ListedObjects(project)) {
    if (!IsWanted(objectId)) continue;
    std::string id = NameUtility::ExtractInventoryId(objectId);
    // Different object ids may give the same inventory id, which is planned once, at the place of
    // its first appearance.
    if (std::find(wanted.begin(), wanted.end(), id) == wanted.end()) wanted.push_back(id);
  }
  return wanted;
}

void AddSource(Download& download, const Result<std::string>& address, const Result<std::string>& path,
               bool isOldBundle = false) {
  if (address && path) {
    download.sources.push_back({*address, *path, isOldBundle});
  } else {
    // When both have failed, the reason of the path is told.
    Logger::Error("Not downloaded: " + (path ? address.Error() : path.Error()));
  }
}

Download PlanObject(const std::string& id, const Locations& where) {
  Download download{id, {}};
  if (NameUtility::isMokObject(id)) {
    AddSource(download, where.PackageAddress(id), where.Package(id));
  } else {
    // Both ways are planned, the web bundle first. It goes to the path of a package, the old
    // bundle to one of its own; if one of the two can't be named, the other still stands.
    AddSource(download, where.WebBundleAddress(id), where.Package(id));
    AddSource(download, where.BundleAddress(id), where.Bundle(id), true);
  }
  return download;
}

bool IsWebVideo(std::string address) {
  address = LowerCase(address);
  return address.starts_with("http") && address.find(".mp4") != std::string::npos;
}

void AddFile(std::vector<Download>& downloads, const std::string& address, const Locations& where,
             const Exists& exists) {
  // A path that can't be formed passes this check, so that AddSource logs the reason.
  auto path = where.Video(address);
  if (path && exists(*path)) return;
  Download download;
  AddSource(download, address, path);
  if (!download.sources.empty()) downloads.push_back(download);
}

}  // namespace

Plan Make(const PmokLoader::PMOKData& project, const Locations& where, const Exists& exists) {
  Plan plan;
  for (const std::string& id : WantedObjects(project)) {
    if (where.HasObject(id, exists)) continue;
    Logger::Info("listItem that should be downloaded: " + id);
    Download download = PlanObject(id, where);
    if (!download.sources.empty()) plan.objects.push_back(download);
  }
  for (auto& scene : project.sceneList.scenes) {
    if (!scene->data) continue;
    for (auto& video : scene->data->videoData) {
      if (!IsWebVideo(video->videoURL)) continue;
      // Counted per use and before AddFile looks for the file, so this can be more than the size
      // of plan.videos.
      ++plan.videoCount;
      AddFile(plan.videos, video->videoURL, where, exists);
      AddFile(plan.thumbnails, ThumbnailOf(video->videoURL), where, exists);
    }
  }
  return plan;
}

std::string ThumbnailOf(const std::string& video) { return ReplaceAll(video, ".mp4", ".jpg"); }

std::string DisplayName(const std::string& objectId) {
  std::string name = NameUtility::ExtractMokObjectName(objectId);
  // Ids from which the first extraction gets nothing are read the second way.
  if (name.empty()) name = NameUtility::ExtractNameId(objectId);
  std::replace(name.begin(), name.end(), '-', ' ');
  return name;
}

}  // namespace ProjectDownloads

}  // namespace Mokura
