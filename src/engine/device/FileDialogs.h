#pragma once
#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace Engine {

class App;

struct FileFilter {
  std::string name;
  std::vector<std::string> extensions;  // without the dot
};

struct FileDialog {
  enum class Kind { Open, Save, Folder };
  Kind kind = Kind::Open;
  std::string title = "";
  std::string folder = "";  // where it starts; empty: the system's choice
  std::string name = "";    // suggested when saving
  std::vector<FileFilter> filters = {};
};

// The system's dialogs for choosing a file to open or to write, or a folder. An app service. Without a window
// the answers come from `Script`, in their order; when there are none left, the user "cancels".
class FileDialogs {
 public:
  // The chosen path; nothing when the user canceled. Comes in a later frame. A chosen name to save under has
  // an extension of the filters; if there is such a file, the user wants to replace it.
  using Answer = std::function<void(std::optional<std::string> path)>;

  explicit FileDialogs(App& app) : app_(app) {}
  virtual ~FileDialogs() = default;
  virtual void Show(FileDialog dialog, Answer answer);

  void Script(std::optional<std::string> path) { script_.push_back(std::move(path)); }
  const std::vector<FileDialog>& Shown() const { return shown_; }

 protected:
  // A scripted path says yes.
  virtual void AskToReplace(const std::string& path, std::function<void(bool)> answer);
  static std::string WithExtension(const FileDialog& dialog, std::string name);
  void Deliver(const FileDialog& dialog, std::optional<std::string> path, Answer answer);
  App& app_;

 private:
  std::optional<std::string> NextOfScript(const std::string& question);

  std::deque<std::optional<std::string>> script_;
  std::vector<FileDialog> shown_;
};

}  // namespace Engine
