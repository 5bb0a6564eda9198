#include "engine/storage/Files.h"

#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <memory>

namespace Engine::Files {
namespace {

namespace fs = std::filesystem;
using File = std::unique_ptr<FILE, decltype(&fclose)>;

Failure SystemFailure(const std::string& what, const std::string& path, int error) {
  return Failure{"can't " + what + " " + path + ": " + std::strerror(error)};
}

Result<void> Check(const char* what, const std::string& path, const std::error_code& error) {
  if (error) return Failure{std::string("can't ") + what + " " + path + ": " + error.message()};
  return {};
}

template <class Buffer>
Result<Buffer> ReadInto(const std::string& path) {
  File file(fopen(path.c_str(), "rb"), fclose);
  struct stat status;
  if (!file || fstat(fileno(file.get()), &status)) return SystemFailure("read", path, errno);
  if (!S_ISREG(status.st_mode)) return Failure{"can't read " + path + ": not a file"};
  Buffer content(size_t(status.st_size), 0);
  if (fread(content.data(), 1, content.size(), file.get()) != content.size()) {
    return SystemFailure("read", path, errno);
  }
  return content;
}

Result<void> MakeFolderFor(const std::string& path) {
  auto folder = fs::path(path).parent_path().string();
  return folder.empty() ? Result<void>() : MakeFolder(folder);
}

Result<void> WriteDirectly(const std::string& path, ByteView content) {
  File file(fopen(path.c_str(), "wb"), fclose);
  if (!file) return SystemFailure("write", path, errno);
  bool isWritten = fwrite(content.data(), 1, content.size(), file.get()) == content.size();
  if (!isWritten || fflush(file.get())) return SystemFailure("write", path, errno);
  return {};
}

// The finished temporary file takes its place, or goes.
Result<void> Complete(const std::string& temporary, const std::string& path, Result<void> result) {
  std::error_code error;
  if (result) {
    fs::rename(temporary, path, error);
    result = Check("write", path, error);
  }
  if (!result) fs::remove(temporary, error);
  return result;
}

template <class Iterator>
std::vector<std::string> Collect(const std::string& folder, bool withFolders) {
  std::vector<std::string> paths;
  std::error_code error;
  for (Iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
    std::error_code unknown;
    if (withFolders || entry->is_regular_file(unknown)) paths.push_back(entry->path().string());
  }
  std::sort(paths.begin(), paths.end());
  return paths;
}

}  // namespace

bool Exists(const std::string& path) {
  std::error_code error;
  return fs::exists(path, error);
}

Result<int64_t> Size(const std::string& path) {
  std::error_code error;
  auto size = fs::file_size(path, error);
  if (error) return Check("measure", path, error).AsFailure();
  return int64_t(size);
}

Result<Bytes> Read(const std::string& path) { return ReadInto<Bytes>(path); }
Result<std::string> ReadText(const std::string& path) { return ReadInto<std::string>(path); }

Result<void> Write(const std::string& path, ByteView content) {
  if (auto folder = MakeFolderFor(path); !folder) return folder;
  std::string temporary = TemporaryFor(path);
  return Complete(temporary, path, WriteDirectly(temporary, content));
}
Result<void> Write(const std::string& path, std::string_view text) { return Write(path, AsBytes(text)); }

Result<void> Copy(const std::string& from, const std::string& to) {
  if (auto folder = MakeFolderFor(to); !folder) return folder;
  std::error_code error;
  if (fs::is_directory(from, error)) {
    fs::copy(from, to, fs::copy_options::recursive | fs::copy_options::overwrite_existing, error);
    return Check("copy", from, error);
  }
  std::string temporary = TemporaryFor(to);
  fs::copy_file(from, temporary, error);
  return Complete(temporary, to, Check("copy", from, error));
}

Result<void> Move(const std::string& from, const std::string& to) {
  if (auto folder = MakeFolderFor(to); !folder) return folder;
  std::error_code error;
  fs::rename(from, to, error);
  if (error != std::errc::cross_device_link) return Check("move", from, error);
  if (auto copied = Copy(from, to); !copied) return copied;
  return Delete(from);
}

Result<void> Delete(const std::string& path) {
  std::error_code error;
  fs::remove_all(path, error);
  return Check("delete", path, error);
}

Result<void> MakeFolder(const std::string& path) {
  std::error_code error;
  fs::create_directories(path, error);
  return Check("make folder", path, error);
}

std::vector<std::string> List(const std::string& folder) {
  return Collect<fs::directory_iterator>(folder, true);
}
std::vector<std::string> ListBelow(const std::string& folder) {
  return Collect<fs::recursive_directory_iterator>(folder, false);
}

std::string TemporaryFor(const std::string& path) {
  static std::atomic<uint64_t> count{0};
  std::string name = "." + std::to_string(getpid()) + "-" + std::to_string(++count) + ".part";
  return (fs::path(path).parent_path() / name).string();
}

}  // namespace Engine::Files
