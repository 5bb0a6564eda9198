/*
 * Fetches a list of bundle names and then brings the wanted bundles to the device, one after
 * another. Run awaits FetchList, which fills a List from the first folder whose reply opens as a
 * bundle, and then calls FetchFile for what has to be fetched, with the folder that gave the list.
 * A file that fails doesn't stop the walk: it is logged and turns isComplete to false, which
 * onFinish gets at the end.
 */
#include "assets/objects/BundleCopying.h"

#include <sstream>

#include "backend/Backend.h"
#include "core/state/GameStatic.h"
#include "core/state/Settings.h"
#include "engine/base/HasAny.h"
#include "engine/base/Logger.h"
#include "engine/base/Meanwhile.h"
#include "engine/bundles/Bundle.h"
#include "engine/net/Http.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "engine/storage/Storage.h"

namespace Mokura {

namespace {

// Each segment is encoded alone, so that the slashes between them stay separators. A slash at the
// end of the folder isn't doubled: "x/" and "a/b" give "x/a/b".
std::string AddressOf(const std::string& folder, const std::string& name) {
  std::string address = folder, segment;
  for (std::istringstream segments(name); std::getline(segments, segment, '/');) {
    address += (address.ends_with('/') ? "" : "/") + UrlEncode(segment);
  }
  return address;
}

HttpRequest RequestFor(const std::string& folder, const std::string& name) {
  HttpRequest request(AddressOf(folder, name));
  request.allowsFiles = folder.starts_with("file://");
  return request;
}

struct List {
  std::string folder;  // empty: there is none
  std::vector<std::string> names;
};

// The arguments are references into Run's frame. They hold because Run awaits this routine to its
// end.
Routine FetchList(const BundleCopying& copying, List& list) {
  Logger::Info("Wait accessAssetBundleManifest");
  while (GameStatic::accessAssetBundleManifest) co_await Seconds(0.2);
  // Nothing suspends between the last look at the flag and this line, so no other routine of the
  // same thread can slip in between.
  Meanwhile access(GameStatic::accessAssetBundleManifest, true);
  for (const std::string& folder : copying.folders) {
    HttpResponse reply = co_await HttpCall(RequestFor(folder, copying.list));
    auto bundle = reply.Ok() ? Bundle::Open(reply.body) : Failure{reply.error};
    if (!bundle) {
      Logger::Warning("no list of bundles at " + folder + ": " + bundle.Error());
      // The next folder gets its turn. When none has the list, the folder and the names stay
      // empty.
      continue;
    }
    list.folder = folder;
    std::istringstream names((*bundle)->LoadText("AssetBundleManifest"));
    for (std::string name; std::getline(names, name);) list.names.push_back(name);
    // The list itself is kept under the platform's name. A failed write is only logged, since the
    // names are already in memory.
    auto path = BundleCopying::PathOf(Backend::Instance().pathPlatform);
    auto kept = path ? Files::Write(*path, reply.body) : path.AsFailure();
    if (!kept) Logger::Error(kept.Error());
    break;
  }
}

// An empty problem means success, for the path as for the reply. isComplete is never set back to
// true here, so an earlier failure isn't lost.
Routine FetchFile(const List& list, std::string name, bool& isComplete) {
  auto path = BundleCopying::PathOf(name);
  std::string problem = path.Error();
  if (path) {
    HttpRequest request = RequestFor(list.folder, name);
    request.savePath = *path;
    HttpResponse reply = co_await HttpCall(request);
    problem = reply.error;
  }
  if (problem.empty()) co_return;
  Logger::Warning("the bundle " + name + " can't be had: " + problem);
  isComplete = false;
}

}  // namespace

Result<std::string> BundleCopying::PathOf(const std::string& name) {
  return App::Current().Service<Storage>().NestedPath("AssetData/" + Backend::Instance().pathPlatform + "/" +
                                                      name);
}

bool BundleCopying::IsBuiltIn(const std::string& name) {
  return HasAny(name, {"basic", "materials", "button", "architectural"});
}
// Both words are in IsBuiltIn's list as well, so with the default functions a renewed bundle is
// also a wanted one.
bool BundleCopying::IsRenewed(const std::string& name) { return HasAny(name, {"button", "materials"}); }

void BundleCopying::CountAsUpToDate() {
  auto& preferences = App::Current().Service<Preferences>();
  preferences.SetText("AssetBundleDefaultUpdateTime", preferences.GetText("AssetBundleDefault"));
  // copyDefaultData compares this value with the app's version, so it may be written only after a
  // complete copy.
  preferences.SetText("versionapp", Settings::Text("appVersion"));
}

Routine BundleCopying::Run(BundleCopying copying) {
  List list;
  co_await FetchList(copying, list);
  // A list without names counts as incomplete, although onFinish may still hear that there was a
  // list.
  bool isComplete = !list.names.empty();
  if (copying.onName && isComplete) copying.onName(Backend::Instance().pathPlatform);
  for (const std::string& name : list.names) {
    if (!copying.isWanted(name)) continue;
    if (copying.onName) copying.onName(name);
    auto path = PathOf(name), manifest = PathOf(name + ".manifest");
    bool isOld = copying.changesOften && copying.changesOften(name);
    // A failed path goes to FetchFile too, which logs it and marks the run as incomplete.
    if (isOld || !path || !Files::Exists(*path)) co_await FetchFile(list, name, isComplete);
    if (!manifest || !Files::Exists(*manifest)) co_await FetchFile(list, name + ".manifest", isComplete);
  }
  if (copying.onFinish) copying.onFinish(!list.folder.empty(), isComplete);
}

}  // namespace Mokura
