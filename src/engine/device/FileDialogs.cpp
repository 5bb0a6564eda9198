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

std::string FileDialogs::WithExtension(const FileDialog& dialog, std::string name) {
  if (name.empty() || dialog.filters.empty() || dialog.filters.front().extensions.empty()) return name;
  auto& extensions = dialog.filters.front().extensions;
  bool isComplete = std::any_of(extensions.begin(), extensions.end(),
                                [&](auto& extension) { return name.ends_with("." + extension); });
  return isComplete ? name : name + "." + extensions.front();
}

void FileDialogs::Deliver(const FileDialog& dialog, std::optional<std::string> path, Answer answer) {
  if (path && dialog.kind == FileDialog::Kind::Save) path = WithExtension(dialog, *path);
  app_.GetMainThread()->Post([path = std::move(path), answer = std::move(answer)] { answer(path); });
}

}  // namespace Engine
