// DefaultDataCopier: the bundles.
#include <utility>

#include "assets/objects/BundleCopying.h"
#include "assets/objects/DefaultDataCopier.h"
#include "backend/Backend.h"
#include "core/state/Resources.h"
#include "core/state/Settings.h"
#include "engine/base/Logger.h"
#include "engine/net/Http.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"

namespace Mokura {

namespace {

bool isCopying = false;

// Lives in the routine's frame, so the flag falls at each way out, also when the routine is ended
// halfway. It can't be copied, because the end of a copy would clear the flag too early.
class CopyingScope {
 public:
  CopyingScope() { isCopying = true; }
  ~CopyingScope() { isCopying = false; }
  CopyingScope(const CopyingScope&) = delete;
};

// A failure is logged and goes no further, so the remaining steps of the cleanup still run.
void Report(const Result<void>& result) {
  if (!result) Logger::Error(result.Error());
}

// What belongs to the version before.
void ForgetFormerVersion(bool doesClearBundles, const std::string& bundles) {
  auto& preferences = App::Current().Service<Preferences>();
  // Set only where it exists already; a device without the entry doesn't get one.
  if (preferences.Has("FirstInstall")) preferences.SetInt("FirstInstall", 1);
  for (const char* key : {"OpenProject", "NeverAskAgainRating"}) preferences.Delete(key);
  if (doesClearBundles && Files::Exists(bundles)) Report(Files::Delete(bundles));
  std::string slots = Backend::Instance().saveDataPath + "slot";
  if (Files::Exists(slots)) Report(Files::Delete(slots));
  // The folder is made anew whether or not there was one, so the new version starts with empty
  // slots.
  Report(Files::MakeFolder(slots));
}

}  // namespace

bool DefaultDataCopier::IsCopyingDefaultData() { return isCopying; }

void DefaultDataCopier::ExecuteCopyDefaultData(Component& host, bool updateVersionNative, bool forceCopy,
                                               std::function<void()> onFinish) {
  host.StartRoutine(copyDefaultData(updateVersionNative, forceCopy, std::move(onFinish)));
}

Routine DefaultDataCopier::copyDefaultData(bool updateVersionNative, bool forceCopy,
                                           std::function<void()> onFinish) {
  Logger::Info("==================Copy Default Data");
  CopyingScope scope;
  auto& preferences = App::Current().Service<Preferences>();
  const std::string version = Settings::Text("appVersion");
  const std::string bundles = Backend::Instance().saveDataPath + Backend::Instance().pathPlatform;
  bool isNewVersion = preferences.GetText("versionapp") != version;
  if (isNewVersion || forceCopy) ForgetFormerVersion(updateVersionNative, bundles);
  // An empty folder is reason enough to copy, even if the version is the present one. Where the
  // folder wasn't cleared, BundleCopying leaves existing bundles alone except those that IsRenewed
  // names.
  if (isNewVersion || forceCopy || Files::ListBelow(bundles).empty()) {
    // isWanted and changesOften keep their defaults, so just the built-in bundles are copied, out
    // of the app's own resources.
    BundleCopying copying{.folders = {FileAddress(Resources::Path("AssetData/"))},
                          .list = "AssetBundleManifest"};
    copying.onFinish = [version, &preferences](bool, bool isComplete) {
      if (!isComplete) return;  // the next start tries anew
      preferences.SetText("assetBundleVersion", version);
      // This writes "versionapp". As long as it keeps the former version, isNewVersion holds at
      // the next call and the copying starts again.
      BundleCopying::CountAsUpToDate();
    };
    co_await BundleCopying::Run(copying);
  } else {
    // onFinish comes a frame later even if there was nothing to copy, and not within the call that
    // started the routine.
    co_await NextFrame();
  }
  // Runs after an incomplete copy too. The scope is still open here, so IsCopyingDefaultData is
  // true during the callback.
  if (onFinish) onFinish();
}

}  // namespace Mokura
