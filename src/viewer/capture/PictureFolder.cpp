/*
 * Stores pictures in the user's pictures folder as background work. The two public functions
 * differ only in where the bytes come from; Keep() reads them, finds a name, writes the file and
 * gives back its path, or the failure that stopped it.
 */
#include "viewer/capture/PictureFolder.h"

#include <filesystem>
#include <mutex>

#include "core/Engine.h"
#include "engine/storage/Files.h"
#include "engine/storage/UserFolders.h"

namespace Mokura::Viewer {

namespace {

std::string PathFor(const Bytes& file, const std::filesystem::path& wanted) {
  std::filesystem::path path = wanted;
  // If cat.png holds other bytes, cat (2).png is tried, then cat (3).png. A file with the same
  // bytes ends the search, so the same picture isn't stored under a further number.
  for (int number = 2; Files::Exists(path) && Files::Read(path).ValueOr({}) != file; ++number) {
    // Built from the wanted name, not the last one tried, so numbers don't pile up.
    path.replace_filename(wanted.stem().string() + " (" + std::to_string(number) + ")" +
                          wanted.extension().string());
  }
  return path;
}

BackgroundWait<PictureWork> Keep(const std::string& name, std::function<Result<Bytes>()> read) {
  std::string path = App::Current().Service<UserFolders>().pictures + "/" + name;
  return InBackground(PictureWork([path, read = std::move(read)]() -> Result<std::string> {
    Result<Bytes> file = read();
    if (!file) return file.AsFailure();
    static std::mutex oneByOne;  // nobody takes a name between the question and the file
    std::lock_guard lock(oneByOne);
    std::string free = PathFor(*file, path);
    Result<void> written = Files::Write(free, *file);
    return written ? Result(free) : written.AsFailure();
  }));
}

}  // namespace

BackgroundWait<PictureWork> KeepPicture(const std::string& name, Bytes file) {
  return Keep(name, [file = std::move(file)] { return file; });
}

BackgroundWait<PictureWork> KeepCopyOfPicture(const std::string& path, const std::string& name) {
  return Keep(name.empty() ? std::filesystem::path(path).filename().string() : name,
              [path] { return Files::Read(path); });
}

}  // namespace Mokura::Viewer
