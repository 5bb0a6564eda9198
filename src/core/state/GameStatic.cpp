/*
 * Fills the shared server addresses from the settings, takes scenes off the return stack and
 * builds the addresses of project files. ReadSettings must run before an address is built, or the
 * base is still empty.
 */
#include "core/state/GameStatic.h"

#include "core/state/Settings.h"
#include "engine/base/ReplaceAll.h"

namespace Mokura {

namespace {

std::string ProjectFilePath(const std::string& hostID, const std::string& roomID) {
  // Starts without a "/" because the bases end in one. Host "h" and room "r" give
  // "UserProject/h/r/r.pmok".
  return "UserProject/" + hostID + "/" + roomID + "/" + roomID + ".pmok";
}

}  // namespace

void GameStatic::ReadSettings() {
  storageServerPathDigitalOcean = Settings::Text("storageServerPathDigitalOcean");
  dynamicStorageServerPath = Settings::Text("dynamicStorageServerPath");
  dynamicStorageServerPathR2 = Settings::Text("dynamicStorageServerPathR2");
  backendFunctionsUrl = Settings::Text("backendFunctionsUrl");
  oldAssetBundleFolderName = Settings::Text("oldAssetBundleFolderName");
  DjangoAPIAddress = Settings::Text("DjangoAPIAddress");
}

std::string GameStatic::GetPreviousMenu() {
  // Copied before the pop, which destroys the stack's own string. An empty stack gives "" and
  // stays empty.
  std::string top = PreviousScene();
  if (!PreviousMenus.empty()) PreviousMenus.pop_back();
  return top;
}

std::string GameStatic::GetPmokProjectAddress(const std::string& hostID, const std::string& roomID) {
  // Drops the "cdn" part of the host name, so "a.cdn.b/" becomes "a.b/"; the stored base stays as
  // it is.
  return ReplaceAll(storageServerPathDigitalOcean, ".cdn.", ".") + ProjectFilePath(hostID, roomID);
}

std::string GameStatic::GetPmokProjectDynamicAddress(const std::string& hostID, const std::string& roomID) {
  return dynamicStorageServerPath + ProjectFilePath(hostID, roomID);
}

}  // namespace Mokura
