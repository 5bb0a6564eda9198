/*
 * Downloads the objects, videos and thumbnails that a project names, one file at a time, and then
 * opens the project. downloadListObject gets the plan and awaits Fetch for each entry; Fetch tries
 * the sources of an entry in order until one has left a file. A failed download is logged and
 * doesn't stop the opening. One BundleVersions serves the whole run.
 */
#include "backend/Backend.h"
#include "backend/loading/BundleVersions.h"
#include "backend/loading/IBackgroundMusic.h"
#include "backend/loading/ProjectDownloader.h"
#include "core/events/EventManager.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"

// The part of an opening that fetches what the project file only names.

using ProjectDownloads::Download;
using ProjectDownloads::Source;

using Qvx::Events::EventManager;

namespace {

void PlayMusic(App& app, const ProjectDownloads::PmokLoader::PMOKData& project) {
  auto music = project.sceneSettings ? project.sceneSettings->BGM : nullptr;
  if (!music || music->path.empty()) return;
  if (auto* player = app.Bindings().Find<IBackgroundMusic>()) player->DownloadAndPlay(*music);
}

bool IsHere(const Download& download) {
  // The sources may be stored under different paths, and a file from one of them is enough.
  for (const Source& source : download.sources) {
    if (Files::Exists(source.path)) return true;
  }
  return false;
}

// A page in place of the file (of a network that wants a login first, say) must not stay in the cache.
bool IsUsable(const HttpResponse& reply, const std::string& path) {
  bool isPage = reply.Header("Content-Type").starts_with("text/html");
  // An empty file counts as a failure too, even with a good status.
  if (reply.Ok() && !isPage && Files::Size(path).ValueOr(0) > 0) return true;
  if (reply.Ok()) (void)Files::Delete(path);
  return false;
}

}  // namespace

Routine ProjectDownloader::downloadListObject(PMOKDataPtr project) {
  const Locations& where = Backend::Instance().Where();
  auto versions = std::make_shared<BundleVersions>(where);
  ProjectDownloads::Plan plan = ProjectDownloads::Make(*project, where, Files::Exists);
  SetActive(initialProgress, false);
  // With nothing to download, neither the panel nor the back button appears and the project opens
  // directly.
  if (!plan.IsEmpty()) {
    EventManager::Instance().Raise(ProjectEvents::ShowCloseButton());
    SetActive(panelLoader, true);
  }

  for (size_t i = 0; i < plan.objects.size(); ++i) {
    ShowPosition(int(i) + 1, int(plan.objects.size()),
                 ProjectDownloads::DisplayName(plan.objects[i].objectId));
    co_await Fetch(plan.objects[i], versions);
  }
  PlayMusic(GetApp(), *project);
  for (auto* files : {&plan.videos, &plan.thumbnails}) {
    // Counts anew for the thumbnails, against the same number of videos.
    int position = 1;
    for (const Download& file : *files) {
      ShowPosition(position, plan.videoCount, "");
      co_await Fetch(file, versions);
      // Only a file that is here moves the count on. With videoCount 2 and three entries of which
      // the first fails, the screen says 1, 1 and 2 of 2.
      if (IsHere(file)) ++position;
    }
  }
  // Written once, after the last download: an opening that is stopped earlier leaves the stored
  // versions as they were.
  versions->Save();
  co_await OpenProject();
}

void ProjectDownloader::ShowPosition(int position, int count, const std::string& name) {
  if (assetCounter)
    assetCounter->text = "Downloading " + std::to_string(position) + " of " + std::to_string(count);
  if (statusText) statusText->text = name;
  if (loaderImg) loaderImg->fillAmount = 0;
}

// What can't be had is left to the viewer, which asks again when it places the object.
Routine ProjectDownloader::Fetch(Download download, std::shared_ptr<BundleVersions> versions) {
  for (const Source& source : download.sources) {
    // Checked before each source, so this ends the loop after a success and also skips a file that
    // was here from the start.
    if (IsHere(download)) co_return;
    HttpRequest request(source.address);
    request.savePath = source.path;
    HttpCall call(request);
    while (!call.IsDone()) {
      if (loaderImg) loaderImg->fillAmount = call.Progress().received;
      co_await NextFrame();
    }
    if (!IsUsable(call.Response(), source.path)) {
      Logger::Error("Download from uri = " + Locations::WithoutQuery(source.address) + " error " +
                    call.Response().error);
    } else if (source.isOldBundle) {
      // Noted only once the file has proved usable; otherwise a failed download would pass for the
      // latest version.
      versions->MarkDownloaded(download.objectId);
    }
  }
}
