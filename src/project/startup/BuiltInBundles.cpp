/*
 * Downloads the built-in bundles one after another and remembers in the preferences what the
 * device has. Update() fetches a list of names, then goes through the wanted ones and gets each
 * bundle and its manifest where needed. The list and a completeness flag are shared between the
 * routines, and one failed download is enough to clear the flag. The version and update time are
 * stored only if it is still set, so after a partial update the next check finds the old values.
 */
#include "project/startup/BuiltInBundles.h"

#include <algorithm>
#include <sstream>

#include "backend/Backend.h"
#include "core/state/GameStatic.h"
#include "core/state/Settings.h"
#include "engine/bundles/Bundle.h"
#include "engine/net/Http.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Storage.h"

namespace Mokura {

namespace {

bool HasAny(const std::string& name, std::initializer_list<const char*> words) {
  // A word may stand anywhere in the name, so "x/button_a" matches "button". Case matters.
  return std::any_of(words.begin(), words.end(),
                     [&](const char* word) { return name.find(word) != std::string::npos; });
}

bool IsWanted(const std::string& name) {
  return HasAny(name, {"basic", "materials", "button", "architectural"});
}
// Both words are also in IsWanted(), which Update() asks first. A word added only here would have
// no effect.
bool ChangesOften(const std::string& name) { return HasAny(name, {"button", "materials"}); }

std::string AddressOf(const std::string& server, const std::string& name) {
  std::string address = server, segment;
  // Encodes the name piece by piece, so the slashes between the pieces survive. "s/" and "s" both
  // give "s/x/y" for the name "x/y".
  for (std::istringstream segments(name); std::getline(segments, segment, '/');) {
    address += (address.ends_with('/') ? "" : "/") + UrlEncode(segment);
  }
  return address;
}

// One list at a time is fetched; others wait. It is let go however the routine ends.
class ManifestAccess {
 public:
  ManifestAccess() { GameStatic::accessAssetBundleManifest = true; }
  ~ManifestAccess() { GameStatic::accessAssetBundleManifest = false; }
  // The end of a copy would clear the flag while the first holder is still at work.
  ManifestAccess(const ManifestAccess&) = delete;
};

}  // namespace

Result<std::string> BuiltInBundles::PathOf(const std::string& name) const {
  return app_.Service<Storage>().NestedPath("AssetData/" + Backend::Instance().pathPlatform + "/" + name);
}

bool BuiltInBundles::IsOnDevice() const {
  Backend& backend = Backend::Instance();
  return !Files::ListBelow(backend.saveDataPath + backend.pathPlatform).empty();
}

bool BuiltInBundles::IsUpdateDue() {
  auto& preferences = app_.Service<Preferences>();
  bool isNewVersion = preferences.GetText("versionapp") != Settings::Text("appVersion");
  // Differing starting values make the update due on a device that has neither setting: "0000" is
  // not "1111".
  if (!preferences.Has("AssetBundleDefault")) preferences.SetText("AssetBundleDefault", "0000");
  if (!preferences.Has("AssetBundleDefaultUpdateTime")) {
    preferences.SetText("AssetBundleDefaultUpdateTime", "1111");
  }
  return isNewVersion ||
         preferences.GetText("AssetBundleDefault") != preferences.GetText("AssetBundleDefaultUpdateTime");
}

Routine BuiltInBundles::Update() {
  auto list = std::make_shared<List>();
  co_await FetchList(list);
  // No names means that no list could be had, so the update counts as incomplete from the start
  // and the loop has nothing to do.
  auto isComplete = std::make_shared<bool>(!list->names.empty());
  for (const std::string& name : list->names) {
    if (!IsWanted(name)) continue;
    auto path = PathOf(name);
    // Bundles that change often are fetched even if they are there, the others only when their
    // file is missing. An unusable path goes to FetchFile() too, which logs it and clears the
    // flag.
    if (ChangesOften(name) || !path || !Files::Exists(*path)) co_await FetchFile(list, name, isComplete);
    auto manifest = PathOf(name + ".manifest");
    if (!manifest || !Files::Exists(*manifest)) co_await FetchFile(list, name + ".manifest", isComplete);
  }
  if (!*isComplete) co_return;
  auto& preferences = app_.Service<Preferences>();
  // Makes the two values that IsUpdateDue() compares equal; the next line does the same for the
  // version.
  preferences.SetText("AssetBundleDefaultUpdateTime", preferences.GetText("AssetBundleDefault"));
  preferences.SetText("versionapp", Settings::Text("appVersion"));
}

// The list is a bundle that is named like the platform.
Routine BuiltInBundles::FetchList(std::shared_ptr<List> list) {
  GameStatic::Logger::Info("Wait accessAssetBundleManifest");
  while (GameStatic::accessAssetBundleManifest) co_await Seconds(0.2);
  // There must be no co_await between the last check of the flag and this line, or two routines
  // could both find it clear.
  ManifestAccess access;
  const std::string platform = Backend::Instance().pathPlatform;
  const std::string folder = GameStatic::dynamicStorageServerPath + GameStatic::assetbundleFolderName;
  // The platform's own subfolder is tried first, then the common folder. The first that gives a
  // bundle that opens becomes the server for the files as well; if neither does, the names stay
  // empty.
  for (const std::string& server : {folder + platform + "/", folder}) {
    HttpResponse reply = co_await HttpCall(HttpRequest(AddressOf(server, platform)));
    auto bundle = reply.Ok() ? Bundle::Open(reply.body) : Failure{reply.error};
    if (!bundle) {
      GameStatic::Logger::Warning("no list of bundles at " + server + ": " + bundle.Error());
      continue;
    }
    list->server = server;
    std::istringstream names((*bundle)->LoadText("AssetBundleManifest"));
    for (std::string name; std::getline(names, name);) list->names.push_back(name);
    auto path = PathOf(platform);
    // The list is stored beside the bundles. A failure here is only logged and doesn't make the
    // update incomplete.
    auto kept = path ? Files::Write(*path, reply.body) : path.AsFailure();
    if (!kept) GameStatic::Logger::Error(kept.Error());
    break;
  }
}

Routine BuiltInBundles::FetchFile(std::shared_ptr<List> list, std::string name,
                                  std::shared_ptr<bool> isComplete) {
  auto path = PathOf(name);
  // With an unusable path its error stands and nothing is requested. Otherwise the reply's error
  // takes its place, and an empty one means success.
  std::string problem = path.Error();
  if (path) {
    HttpRequest request(AddressOf(list->server, name));
    request.savePath = *path;
    HttpResponse reply = co_await HttpCall(request);
    problem = reply.error;
  }
  if (problem.empty()) co_return;
  GameStatic::Logger::Warning("the bundle " + name + " can't be had: " + problem);
  *isComplete = false;
}

}  // namespace Mokura
