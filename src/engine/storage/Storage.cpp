/*
 * Finds the app's own folder and builds paths below it from checked names. When made for an App,
 * it picks the folder from the environment, closes it to other users and starts a background job
 * that clears away stale temporary files; when given a folder, it only cuts trailing slashes.
 */
#include "engine/storage/Storage.h"

#include <algorithm>
#include <cstdlib>
#include <filesystem>

#include "engine/base/Logger.h"
#include "engine/storage/Files.h"
#include "engine/tasks/TaskPool.h"

namespace Engine {
namespace {

std::string DefaultRoot() {
  auto variable = [](const char* name) {
    const char* value = std::getenv(name);
    return std::string(value ? value : "");
  };
  if (auto home = variable("MOKURA_HOME"); !home.empty()) return home;
  // A relative path is passed over, since it would depend on the working directory.
  if (auto data = variable("XDG_DATA_HOME"); data.starts_with("/")) return data + "/mokura";
  return variable("HOME") + "/.local/share/mokura";
}

// Some systems let everybody look into the user's folders. Here lie projects, and cookies of web pages.
void KeepPrivate(const std::string& folder) {
  auto made = Files::MakeFolder(folder);
  if (!made) return Logger::Error(made.Error());
  std::error_code error;
  // Replaces all rights, also those of a folder that was there before: the owner keeps everything,
  // group and others get nothing.
  std::filesystem::permissions(folder, std::filesystem::perms::owner_all, error);
  if (error) Logger::Warning("others may be able to read " + folder + ": " + error.message());
}

struct Tidying : BackgroundJob {
  explicit Tidying(std::string folder) : folder(std::move(folder)) {}
  void Work() override { Files::DeleteStaleTemporaries(folder); }
  void Deliver() override {}
  std::string folder;
};

}  // namespace

Storage::Storage(App& app) : Storage(DefaultRoot()) {
  KeepPrivate(root_);
  app.Service<TaskPool>().Run(std::make_shared<Tidying>(root_));
}

Storage::Storage(std::string root) : root_(std::move(root)) {
  while (root_.size() > 1 && root_.ends_with('/')) root_.pop_back();
}

Result<std::string> Storage::Path(std::initializer_list<std::string_view> names) const {
  std::string path = root_;
  for (std::string_view name : names) {
    // Each name is a single step, so "a/b" is refused here; NestedPath takes such paths apart.
    if (!IsPlainName(name)) return Failure{"not a plain file name: \"" + std::string(name) + "\""};
    path.append("/").append(name);
  }
  return path;
}

Result<std::string> Storage::NestedPath(std::string_view names) const {
  std::string path = root_;
  // With <= the end of the text is looked at too: "a/" yields "a" and then an empty name, which is
  // refused, as is an empty path. "a/b" stops after "b", with begin at 4.
  for (size_t begin = 0; begin <= names.size();) {
    size_t end = std::min(names.find('/', begin), names.size());
    std::string_view name = names.substr(begin, end - begin);
    if (!IsPlainName(name)) return Failure{"not a plain path: \"" + std::string(names) + "\""};
    path.append("/").append(name);
    begin = end + 1;
  }
  return path;
}

bool Storage::IsPlainName(std::string_view name) {
  if (name.empty() || name == "." || name == "..") return false;
  return std::none_of(name.begin(), name.end(), [](char character) {
    // Where char is signed, the bytes of UTF-8 letters are negative and would pass for control
    // characters.
    auto code = static_cast<unsigned char>(character);
    return code < 0x20 || code == 0x7f || character == '/' || character == '\\';
  });
}

}  // namespace Engine
