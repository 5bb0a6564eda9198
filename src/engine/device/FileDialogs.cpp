#include "engine/device/FileDialogs.h"

#include <algorithm>

#include "engine/base/Logger.h"
#include "engine/scene/App.h"

namespace Engine {

void FileDialogs::Show(FileDialog dialog, Answer answer) {
  std::optional<std::string> path;
  if (script_.empty()) {
    Logger::Info("there is no window for the dialog \"" + dialog.title + "\": canceled");
  } else {
    path = script_.front();
    script_.pop_front();
  }
  shown_.push_back(dialog);
  Deliver(dialog, std::move(path), std::move(answer));
}

void FileDialogs::Deliver(const FileDialog& dialog, std::optional<std::string> path, Answer answer) {
  if (path && dialog.kind == FileDialog::Kind::Save && !dialog.filters.empty()) {
    auto& extensions = dialog.filters.front().extensions;
    bool isComplete = std::any_of(extensions.begin(), extensions.end(), [&](const std::string& extension) {
      return path->ends_with("." + extension);
    });
    if (!isComplete && !extensions.empty()) *path += "." + extensions.front();
  }
  app_.GetMainThread()->Post([path = std::move(path), answer = std::move(answer)] { answer(path); });
}

}  // namespace Engine
