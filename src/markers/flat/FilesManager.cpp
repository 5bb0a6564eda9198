/*
 * Keeps the user's target pictures as files in one folder. Encoding and writing run in the
 * background, and `isWriting` lets one photo through at a time.
 */
#include "markers/flat/FilesManager.h"

#include <filesystem>

#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Storage.h"
#include "engine/tasks/Background.h"

namespace Mokura::Markers {

void FilesManager::OnComponentCreated() {
  MarksDirectory = *GetApp().Service<Storage>().Path({"TargetsOnFly"});
}

Routine FilesManager::TakePhoto(std::shared_ptr<const Picture> photo) {
  if (std::exchange(isWriting, true)) co_return;
  constexpr int quality = 80;
  // The task holds its own share of the photo and a copy of the path, so it needs nothing of the
  // component.
  Result<void> written = co_await InBackground([photo, path = MarksDirectory + "/TargetMarker.jpg"] {
    return Files::Write(path, EncodeJpeg(*photo, quality));
  });
  // Cleared before the result is looked at, so a failed write doesn't block the next photo.
  isWriting = false;
  if (!written) Logger::Error("the picture to stand on: " + written.Error());
}

std::map<std::string, std::string> FilesManager::GetDirectoryName_FileDic() const {
  std::map<std::string, std::string> pictures;
  for (const std::string& file : Files::List(MarksDirectory)) {
    std::filesystem::path path = file;
    // The comparison is exact: "a.jpg" is listed, "a.JPG" isn't.
    if (path.extension() == ".jpg" || path.extension() == ".bmp" || path.extension() == ".png") {
      pictures.emplace(path.stem(), file);
    }
  }
  return pictures;
}

void FilesManager::ClearTexture() {
  for (auto& [name, path] : GetDirectoryName_FileDic()) {
    if (auto deleted = Files::Delete(path); !deleted) Logger::Error(deleted.Error());
  }
}

}  // namespace Mokura::Markers
