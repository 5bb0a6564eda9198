#include <algorithm>
#include <fstream>

#include "backend/Fetcher.h"
#include "backend/Locations.h"
#include "backend/loading/BundleVersions.h"
#include "backend/loading/IBackgroundMusic.h"
#include "core/events/EventManager.h"
#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "loading/ProjectDownloader.h"

namespace Mokura {

// The part of an opening that fetches what the project file only names.

using ProjectDownloads::Download;
using ProjectDownloads::Source;

namespace {

void PlayMusic(App& app, const PmokLoader::PMOKData& project) {
  auto music = project.sceneSettings ? project.sceneSettings->BGM : nullptr;
  if (!music || music->path.empty()) return;
  if (auto* player = app.Bindings().Find<IBackgroundMusic>()) player->DownloadAndPlay(*music);
}

// A page in place of the file (of a network that wants a login first, say) must not stay in the cache.
Result<void> CheckIsNoPage(const std::string& path) {
  std::ifstream file(path);
  char first = 0;
  if (file >> first && first != '<') return {};
  return Failure{first ? "a page came in its place" : "it is empty"};
}

// Downloads on their way at the same time. They end with it.
class Batch {
 public:
  Batch(Fetcher& fetcher, BundleVersions& versions, std::vector<Download> downloads)
      : fetcher_(fetcher), versions_(versions) {
    for (Download& download : downloads) items_.push_back({std::move(download)});
    for (Item& item : items_) TryNext(item);
  }
  Batch(const Batch&) = delete;

  struct Item {
    Download download;
    size_t tried = 0;  // of its sources
    bool isDone = false;
    float received = 0;
    Subscription request{};
  };
  const std::vector<Item>& Items() const { return items_; }
  size_t FirstRunning() const {  // or the number of all
    return std::find_if(items_.begin(), items_.end(), [](auto& item) { return !item.isDone; }) -
           items_.begin();
  }

 private:
  // What can't be had is left to the viewer, which asks again when it places the object.
  void TryNext(Item& item) {
    if (item.tried == item.download.sources.size()) {
      item.isDone = true;
      return;
    }
    const Source& source = item.download.sources[item.tried++];
    auto done = [this, &item, &source](const Result<std::string>& path) {
      if (!path) return TryNext(item);
      item.isDone = true;
      if (source.isOldBundle) versions_.MarkDownloaded(item.download.objectId);
    };
    item.request = fetcher_.FetchFile({source.path, {source.address}}, &CheckIsNoPage, done,
                                      [&item](float received) { item.received = received; });
  }

  Fetcher& fetcher_;
  BundleVersions& versions_;
  std::vector<Item> items_;
};

}  // namespace

Routine ProjectDownloader::FetchDependencies(PMOKDataPtr project) {
  const Locations& where = Locations::Instance();
  auto versions = std::make_shared<BundleVersions>(where);
  ProjectDownloads::Plan plan = ProjectDownloads::Make(*project, where, Files::Exists);
  if (!plan.IsEmpty()) {
    Raise(ProjectEvents::ShowCloseButton());
    SetActive(initialProgress, !panelLoader);
    SetActive(panelLoader, true);
  }

  co_await Fetch(plan.objects, int(plan.objects.size()), versions);
  PlayMusic(GetApp(), *project);
  co_await Fetch(plan.videos, plan.videoCount, versions);
  co_await Fetch(plan.thumbnails, plan.videoCount, versions);
  versions->Save();
}

Routine ProjectDownloader::Fetch(std::vector<Download> downloads, int count,
                                 std::shared_ptr<BundleVersions> versions) {
  Batch batch(GetApp().Service<Fetcher>(), *versions, std::move(downloads));
  for (size_t shown; (shown = batch.FirstRunning()) < batch.Items().size();) {
    const Batch::Item& item = batch.Items()[shown];
    if (assetCounter)
      assetCounter->text = "Downloading " + std::to_string(shown + 1) + " of " + std::to_string(count);
    if (statusText) statusText->text = ProjectDownloads::DisplayName(item.download.objectId);
    if (loaderImg) loaderImg->fillAmount = item.received;
    co_await NextFrame();
  }
}

}  // namespace Mokura
