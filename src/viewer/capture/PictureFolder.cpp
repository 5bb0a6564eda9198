#include "viewer/capture/PictureFolder.h"

#include <filesystem>
#include <mutex>

#include "core/Engine.h"
#include "engine/storage/Files.h"
#include "engine/storage/UserFolders.h"

namespace Mokura::Viewer {

namespace {

std::string FreePath(const std::filesystem::path& wanted) {
  std::filesystem::path path = wanted;
  for (int number = 2; Files::Exists(path); ++number) {
    path.replace_filename(wanted.stem().string() + " (" + std::to_string(number) + ")" +
                          wanted.extension().string());
  }
  return path;
}

BackgroundWait<PictureWork> Keep(const std::string& name,
                                 std::function<Result<void>(const std::string&)> write) {
  std::string path = App::Current().Service<UserFolders>().pictures + "/" + name;
  return InBackground(PictureWork([path, write = std::move(write)]() -> Result<std::string> {
    static std::mutex oneByOne;  // nobody takes a name between the question and the file
    std::lock_guard lock(oneByOne);
    std::string free = FreePath(path);
    Result<void> written = write(free);
    return written ? Result(free) : written.AsFailure();
  }));
}

}  // namespace

BackgroundWait<PictureWork> KeepPicture(const std::string& name, Bytes file) {
  return Keep(name, [file = std::move(file)](const std::string& path) { return Files::Write(path, file); });
}

BackgroundWait<PictureWork> KeepCopyOfPicture(const std::string& path, const std::string& name) {
  return Keep(name.empty() ? std::filesystem::path(path).filename().string() : name,
              [path](const std::string& copy) { return Files::Copy(path, copy); });
}

}  // namespace Mokura::Viewer
