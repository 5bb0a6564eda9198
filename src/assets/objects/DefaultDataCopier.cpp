#include "assets/objects/DefaultDataCopier.h"

#include <sstream>

#include "backend/Backend.h"
#include "core/state/Resources.h"
#include "core/state/Settings.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "engine/tasks/Background.h"

namespace Mokura {

namespace {

Result<void> CopyListed(const std::string& from, const std::string& to) {
  auto list = Files::ReadText(from + "filelist.txt");
  if (!list) return list.AsFailure();
  std::istringstream names(*list);
  for (std::string name; std::getline(names, name);) {
    if (name.empty() || Files::Exists(to + name)) continue;
    if (auto copied = Files::Copy(from + name, to + name); !copied) return copied;
  }
  return {};
}

}  // namespace

Routine DefaultDataCopier::CopySampleProjects(std::function<void()> onFinish) {
  const char* const key = "SampleProject";
  auto& preferences = App::Current().Service<Preferences>();
  std::string version = Settings::Text("appVersion");
  if (preferences.GetText(key) != version) {
    std::string from = Resources::Path("AssetData/localFiles/");
    std::string to = Backend::Instance().saveDataPath + "localFiles/";
    Result<void> copied = co_await InBackground([from, to] { return CopyListed(from, to); });
    if (copied) {
      preferences.SetText(key, version);
    } else {
      Logger::Error("the sample files can't be copied: " + copied.Error());
    }
  }
  if (onFinish) onFinish();
}

}  // namespace Mokura
