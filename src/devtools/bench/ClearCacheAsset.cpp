/*
 * Goes through the device's local files and deletes those that count as projects; a failed
 * deletion is logged and does not stop the rest.
 */
#include "devtools/bench/ClearCacheAsset.h"

#include "backend/Backend.h"
#include "devtools/bench/BenchInput.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"

namespace Mokura::DevTools {

void ClearCacheAsset::OnUpdate() {
  if (IsPressed(GetApp(), "m")) Clear();
}

void ClearCacheAsset::Clear() {
  for (const std::string& file : Files::List(Backend::Instance().saveDataPath + "localFiles")) {
    // Searching from the last slash keeps a folder with .pmok in its name from making its files
    // count.
    bool isProject = file.find(".pmok", file.rfind('/')) != file.npos;
    if (!isProject || file.find("sbuildTutorialData") != file.npos) continue;
    Logger::Info(file);
    if (auto deleted = Files::Delete(file); !deleted) Logger::Error(deleted.Error());
  }
}

}  // namespace Mokura::DevTools
