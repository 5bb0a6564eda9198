/*
 * Takes a dialog's answer from the script and delivers it to the caller through the main thread's
 * queue. A path to save under is completed on the way, and may lead to a second question or back
 * to the dialog.
 */
#include "engine/device/FileDialogs.h"

#include <algorithm>
#include <filesystem>

#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"

namespace Engine {

// Dialogs and questions about replacing draw from the same queue, so a script needs an entry for
// each, in the order in which they come up.
std::optional<std::string> FileDialogs::NextOfScript(const std::string& question) {
  if (script_.empty()) {
    Logger::Info("there is no window for the dialog \"" + question + "\": canceled");
    return std::nullopt;
  }
  std::optional<std::string> path = script_.front();
  script_.pop_front();
  return path;
}

void FileDialogs::Show(FileDialog dialog, Answer answer) {
  shown_.push_back(dialog);
  Deliver(dialog, NextOfScript(dialog.title), std::move(answer));
}

void FileDialogs::AskToReplace(const std::string& path, std::function<void(bool)> answer) {
  answer(NextOfScript("Replace " + path + "?").has_value());
}

// Only the first filter counts. With "png" and "jpg" in it, "a.jpg" stays and "a" becomes "a.png".
std::string FileDialogs::WithExtension(const FileDialog& dialog, std::string name) {
  if (name.empty() || dialog.filters.empty() || dialog.filters.front().extensions.empty()) return name;
  auto& extensions = dialog.filters.front().extensions;
  bool isComplete = std::any_of(extensions.begin(), extensions.end(),
                                [&](auto& extension) { return name.ends_with("." + extension); });
  return isComplete ? name : name + "." + extensions.front();
}

// The system's dialog has asked about files of the name that was typed, not about those of the completed one.
void FileDialogs::Deliver(const FileDialog& dialog, std::optional<std::string> path, Answer answer) {
  if (path && dialog.kind == FileDialog::Kind::Save) {
    std::string typed = std::exchange(*path, WithExtension(dialog, *path));
    if (*path != typed && Files::Exists(*path)) {
      return AskToReplace(*path, [this, dialog, path = *path, answer](bool isReplaced) {
        if (isReplaced) return Deliver(dialog, path, answer);
        FileDialog again = dialog;
        std::filesystem::path chosen(path);
        again.folder = chosen.parent_path();
        again.name = chosen.filename();
        Show(std::move(again), answer);
      });
    }
  }
  // Posted even when the path is known at once, so that the caller's code is not entered from
  // within `Show`.
  app_.GetMainThread()->Post([path = std::move(path), answer = std::move(answer)] { answer(path); });
}

}  // namespace Engine
