#include "engine/web/WebKitDownloads.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <filesystem>

#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/UserFolders.h"

namespace Engine {

namespace {

// In bytes, of the 255 that a name may have: the browser and a number add to it.
constexpr size_t longestName = 200;

std::string Shortened(std::string text, size_t length) {
  if (text.size() <= length) return text;
  while (length > 0 && (text[length] & 0xC0) == 0x80) --length;  // within a letter
  return text.substr(0, length);
}

// By an empty file: that the browser replaces. Other downloads of that name may begin meanwhile.
std::string TakeFreeName(const std::string& folder, const std::string& suggested) {
  std::filesystem::path name = suggested.empty() ? "download" : suggested;
  std::string extension = Shortened(name.extension(), longestName / 2),
              stem = Shortened(name.stem(), longestName - extension.size());
  (void)Files::MakeFolder(folder);
  for (int number = 1;; ++number) {
    std::string path = folder + "/" + stem + (number > 1 ? " " + std::to_string(number) : "") + extension;
    int file = open(path.c_str(), O_CREAT | O_EXCL | O_CLOEXEC, 0666);
    if (file >= 0) close(file);
    if (file >= 0 || errno != EEXIST) return path;
  }
}

}  // namespace

void KeepDownloads(App& app, WebKitNetworkSession* session) {
  static constexpr auto place = +[](WebKitDownload* download, const char* name, App* app) -> gboolean {
    std::string path = TakeFreeName(app->Service<UserFolders>().downloads, name);
    webkit_download_set_allow_overwrite(download, true);
    webkit_download_set_destination(download, path.c_str());
    return true;
  };
  // What a server refuses never replaces the empty file.
  static constexpr auto giveBack = +[](WebKitDownload* download, GError*, void*) {
    std::error_code error;
    const char* path = webkit_download_get_destination(download);
    if (path && std::filesystem::is_empty(path, error)) std::filesystem::remove(path, error);
  };
  auto begin = +[](WebKitNetworkSession*, WebKitDownload* download, App* app) {
    g_signal_connect(download, "decide-destination", G_CALLBACK(place), app);
    g_signal_connect(download, "failed", G_CALLBACK(giveBack), nullptr);
  };
  g_signal_connect(session, "download-started", G_CALLBACK(begin), &app);
}

}  // namespace Engine
