/*
 * Prepares HTTP requests according to who is asking. A request of the app loses its origin and, if
 * it goes to the app's own site, gains the site's cookie. A request of a project goes on unchanged
 * when the project counts as the user's own; otherwise it carries a list of servers in
 * privateServers. FromShownProject finds the project id from the active scene or the current
 * project and hands over to FromProject.
 */
#include "backend/FromApp.h"

#include "backend/projects/CurrentProject.h"
#include "backend/projects/StoredProject.h"
#include "core/state/AppScenes.h"
#include "core/state/GameStatic.h"
#include "core/state/Settings.h"
#include "engine/scene/App.h"

namespace Mokura {

namespace {

// A file can say that it is anybody's. The record on the device is from the app or its servers.
bool IsUsersOwn(const std::string& projectId) {
  App& app = App::Current();
  if (app.ActiveScene().Name() == AppScenes::Editor) return true;  // perhaps it has no record yet
  StoredProject project = StoredProject::Find(projectId);
  auto record = project.Record();
  if (!record) return false;
  const std::string& user = GameStatic::UserID;
  // Without the check, an empty UserID would match a record whose HostID is empty too.
  if (!user.empty() && (*record)->HostID == user) return true;
  return project.IsChangedHere() && !IsOfAnotherAccount(**record);
}

}  // namespace

bool IsOfAnotherAccount(const RoomDB& record) {
  const std::string &owner = record.HostID, &user = GameStatic::UserID;
  return !user.empty() && owner != user && App::Current().Service<SiteKey>().hasAccount(owner);
}

HttpRequest FromApp(HttpRequest request) {
  request.origin.clear();
  const SiteKey& key = App::Current().Service<SiteKey>();
  if (!key.site.empty() && request.address.starts_with(key.site + "/"))
    request.headers.emplace_back("Cookie", key.cookie);
  return request;
}

HttpRequest FromProject(HttpRequest request, const std::string& projectId) {
  if (IsUsersOwn(projectId)) return request;
  request.privateServers = {Settings::Text("server"), GameStatic::DjangoAPIAddress,
                            GameStatic::storageServerPathDigitalOcean, GameStatic::dynamicStorageServerPath,
                            GameStatic::dynamicStorageServerPathR2};
  return request;
}

HttpRequest FromShownProject(const std::string& address) {
  if (App::Current().ActiveScene().Name() == AppScenes::Scanner) return FromProject(address, "");
  std::string shown = CurrentProject().ID;
  return shown.empty() ? HttpRequest(address) : FromProject(address, shown);
}

}  // namespace Mokura
