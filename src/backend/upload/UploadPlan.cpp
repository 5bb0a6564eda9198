/*
 * Decides where in the storage each local file belongs, from its path and name alone; no file is
 * opened. PlanUploads cuts the root off each path, StoragePaths gives zero or more destinations,
 * and the first file to claim a destination keeps it. The rules in StoragePaths are tried
 * independently, so one file can match several.
 */
#include "backend/upload/UploadPlan.h"

#include <set>
#include <string_view>

#include "core/Engine.h"
#include "engine/base/HasAny.h"
#include "engine/base/LowerCase.h"

namespace Mokura {

namespace {

// With another ending in place of ".mokura", which the app gives to most of what it caches.
std::string Renamed(std::string name, std::string_view ending) {
  // 7 is the length of ".mokura": "a.mokura" with ".png" becomes "a.png". A name without it comes
  // back unchanged.
  size_t at = name.find(".mokura");
  return at == std::string::npos ? name : name.replace(at, 7, ending);
}

// "1_<owner>_1_mokf-<name>": a package that the user made.
bool IsOwnPackage(const std::string& name) {
  // In "1_u_1_mokf-x" the underscores are at 1 and 3, and the rest, "1_mokf-x", begins with "1_".
  // With no underscore `second + 1` wraps to 0, the second search fails too, and the answer is
  // false.
  size_t second = name.find('_'), third = name.find('_', second + 1);
  return HasAny(name, {"mokf-"}) && third != std::string::npos && name.substr(third + 1).starts_with("1_");
}

// `path` begins with "/", below the root.
std::vector<std::string> StoragePaths(const std::string& path) {
  if (HasAny(path, {".meta", "localFile", "tempText", "Temp", "DBrooms"})) return {};
  std::string name = path.substr(path.rfind('/') + 1), lowerPath = LowerCase(path);
  bool isCached = HasAny(name, {".mokura"}), isObject = HasAny(path, {"UserComponents/"});
  bool isOther =
      HasAny(path, {"CurrentAssetBundleUpdateData", "ProjectCategories", "materials", "Creations"});

  std::vector<std::string> paths;
  if (isCached && !isOther && !isObject && IsOwnPackage(name))
    paths.push_back("UserComponents/" + Renamed(name, ".mok"));
  // ".mokura" also contains ".mok", hence the test that the file is not a cached one.
  if (!isCached && HasAny(name, {".mok"}) && IsOwnPackage(name)) paths.push_back("UserComponents/" + name);
  if (isCached && isObject) paths.push_back("UserComponents/" + Renamed(name, ".png"));
  if (HasAny(name, {".mp4"})) paths.push_back("Video/" + name);
  if (HasAny(name, {".mp3"})) paths.push_back("Audio/" + name);
  if (HasAny(name, {".jpg"}) && HasAny(lowerPath, {"video"})) paths.push_back("Video/ThumbnailVideo/" + name);
  size_t project = path.find("/Creations/");
  if (isCached && HasAny(lowerPath, {"image"}) && project != std::string::npos) {
    // 11 is the length of "/Creations/". Subfolders are kept: "/Creations/p1/image.mokura" goes to
    // "UserProject/p1/image.png".
    paths.push_back("UserProject/" + Renamed(path.substr(project + 11), ".png"));
  }
  if (HasAny(name, {".pmok"})) paths.push_back("UserProject/" + name);
  return paths;
}

}  // namespace

std::vector<UploadItem> PlanUploads(const std::string& root, const std::vector<std::string>& files) {
  // A trailing slash on the root is not counted, so what is left of each file begins with "/", as
  // StoragePaths needs.
  size_t rootLength = root.size() - root.ends_with('/');
  std::vector<UploadItem> items;
  std::set<std::string> taken;
  for (const std::string& file : files) {
    for (std::string& storagePath : StoragePaths(file.substr(rootLength))) {
      if (taken.insert(storagePath).second) items.push_back({std::move(storagePath), file});
    }
  }
  return items;
}

}  // namespace Mokura
