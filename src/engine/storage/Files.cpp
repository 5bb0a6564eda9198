/*
 * Reads, writes, copies, moves and deletes whole files and folders through POSIX calls and
 * std::filesystem, and turns error numbers into a Failure with a Cause. Write and Copy feed
 * WriteTemporary part by part; Complete then hands the temporary file to PutInPlace, which brings
 * it to disk, renames it over the target and brings the folder's list of names to disk. That order
 * keeps a half-written file from appearing under the final name. The only state kept between calls
 * is the counter in TemporaryFor.
 */
#include "engine/storage/Files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <chrono>
#include <cstdio>
#include <cstring>
#include <filesystem>
#include <functional>
#include <memory>
#include <string_view>
#include <utility>

namespace Engine::Files {
namespace {

namespace fs = std::filesystem;
using File = std::unique_ptr<FILE, decltype(&fclose)>;

constexpr std::string_view TemporaryExtension = ".part";
// One that nobody has written to for so long is abandoned.
constexpr auto TemporaryLife = std::chrono::hours(1);

// ENOENT counts as Unreachable only for changes; CantRead picks it out before asking here, since
// for a reader it means a missing file.
Cause CauseOf(int error) {
  switch (error) {
    case EACCES:
    case EPERM:
    case EROFS:
      return Cause::Protected;
    case EINVAL:
    case EILSEQ:
    case ENAMETOOLONG:
      return Cause::RefusedName;
    case EIO:
    case ENOENT:  // the folder was there
    case ENODEV:
    case ENXIO:
    case ESTALE:
    case ENOTCONN:
    case ECONNABORTED:
    case ECONNRESET:
    case EHOSTDOWN:
    case EHOSTUNREACH:
    case ENETDOWN:
    case ENETUNREACH:
    case ETIMEDOUT:
      return Cause::Unreachable;
    default:
      return Cause::Other;
  }
}
// The same error can have another cause here than in CantChange: EACCES gives Unreadable for a
// read, but Protected for a write.
Failure CantRead(const std::string& path, int error) {
  Cause cause = error == ENOENT ? Cause::Missing : CauseOf(error);
  return {"can't read " + path + ": " + std::strerror(error),
          cause == Cause::Protected ? Cause::Unreadable : cause};
}
Failure CantChange(const std::string& what, const std::string& path, int error) {
  return {"can't " + what + " " + path + ": " + std::strerror(error), CauseOf(error)};
}
Failure CantWrite(const std::string& path, int error) { return CantChange("write", path, error); }

Result<void> Check(const char* what, const std::string& path, const std::error_code& error) {
  return error ? CantChange(what, path, error.value()) : Result<void>();
}

Result<File> OpenToRead(const std::string& path, struct stat& status) {
  // Others, such as a named pipe, could let us wait without end.
  int handle = open(path.c_str(), O_RDONLY | O_NONBLOCK | O_CLOEXEC);
  // When open failed, the File stays null, and unique_ptr doesn't call fclose for null.
  File file(handle < 0 ? nullptr : fdopen(handle, "rb"), fclose);
  if (!file || fstat(fileno(file.get()), &status)) return CantRead(path, errno);
  // A pipe gets this far because the open didn't wait for a writer; its kind turns it away here,
  // before anything is read.
  if (!S_ISREG(status.st_mode)) return Failure{"can't read " + path + ": not a file", Cause::Unreadable};
  return file;
}

template <class Buffer>
Result<Buffer> ReadInto(const std::string& path) {
  struct stat status;
  auto file = OpenToRead(path, status);
  if (!file) return file.AsFailure();
  // The size comes from the open handle, so it belongs to the file that is read even if another
  // one takes over the path meanwhile. Round brackets matter: they ask for that many zeros, while
  // braces could mean a list of two elements.
  Buffer content(size_t(status.st_size), 0);
  if (fread(content.data(), 1, content.size(), file->get()) != content.size()) return CantRead(path, errno);
  return content;
}

Result<void> MakeFolderFor(const std::string& path) {
  auto folder = fs::path(path).parent_path().string();
  return folder.empty() ? Result<void>() : MakeFolder(folder);
}

using Parts = std::function<Result<ByteView>()>;  // one after the other; an empty one is the end

// Failures name `path`, for which the temporary file is meant.
Result<void> WriteTemporary(const std::string& temporary, const std::string& path, const Parts& next) {
  // Where others may write, a link may lie there, which leads to another file of the user's.
  std::error_code isInUse;
  fs::remove(temporary, isInUse);
  // The x makes fopen fail if something has turned up under this name since the removal, instead
  // of emptying it or following a link.
  File file(fopen(temporary.c_str(), "wbx"), fclose);
  if (!file) return CantWrite(path, errno);
  Result<ByteView> part = next();
  for (; part && !part->empty(); part = next()) {
    if (fwrite(part->data(), 1, part->size(), file.get()) != part->size()) return CantWrite(path, errno);
  }
  // The loop ends at an empty part as well as at a failure; here the two are told apart. The
  // caller removes the unfinished file.
  if (!part) return part.AsFailure();
  // Closing writes out what is still buffered, so a full disk may show only now. After release the
  // unique_ptr doesn't close the file a second time.
  return fclose(file.release()) == 0 ? Result<void>() : CantWrite(path, errno);
}

// What was written to a file, or to a folder's list of names, may be in memory only before this.
Result<void> BringToDisk(const std::string& path) {
  // Reading rights are enough for fsync, and a folder can't be opened for writing at all.
  int handle = open(path.c_str(), O_RDONLY | O_CLOEXEC);
  if (handle < 0) return CantWrite(path, errno);
  // Kept before close, which may overwrite errno.
  int error = fsync(handle) == 0 ? 0 : errno;
  close(handle);
  bool isUnknown =
      error == EINVAL || error == ENOSYS || error == EOPNOTSUPP;  // some file systems have no way
  return error == 0 || isUnknown ? Result<void>() : CantWrite(path, error);
}

// For a change that holds already, whatever comes of this.
void BringNameToDisk(const fs::path& path) {
  // A new or changed name is part of the folder's data, so the folder is what must be synced. A
  // bare "a.txt" has an empty parent and means ".".
  fs::path folder = path.parent_path();
  (void)BringToDisk(folder.empty() ? "." : folder.string());
}

// Takes the outcome of WriteTemporary. After a failure the temporary file goes, and the first
// reason is passed on, whatever the removal gives.
Result<void> Complete(const std::string& temporary, const std::string& path, Result<void> result) {
  if (result) return PutInPlace(temporary, path);
  std::error_code error;
  fs::remove(temporary, error);
  return result;
}

// `error`: why the rest is missing.
template <class Iterator>
std::vector<std::string> Collect(const std::string& folder, bool withFolders, std::error_code& error) {
  std::vector<std::string> paths;
  // With an error code the iterator doesn't throw. A failure ends the loop, and what was found up
  // to then is still returned, sorted.
  for (Iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
    std::error_code unknown;
    // An entry whose kind can't be told is left out when only files are wanted. Its error has a
    // variable of its own, so that it doesn't end the walk.
    if (withFolders || entry->is_regular_file(unknown)) paths.push_back(entry->path().string());
  }
  std::sort(paths.begin(), paths.end());
  return paths;
}

// Puts all that is in one folder into another, by Copy or Share.
Result<void> ForEachIn(const std::string& from, const std::string& to,
                       Result<void> (*put)(const std::string&, const std::string&)) {
  // Copy and Share come back here for each folder inside, which makes this recursive. After the
  // first failure nothing more is put, but what was put before stays.
  auto paths = ReadFolder(from);
  auto done = paths ? MakeFolder(to) : paths.AsFailure();
  for (auto& path : paths.ValueOr({})) {
    if (done) done = put(path, (fs::path(to) / fs::path(path).filename()).string());
  }
  return done;
}

}  // namespace

bool Exists(const std::string& path) {
  std::error_code error;
  return fs::exists(path, error);
}

Result<int64_t> Size(const std::string& path) {
  std::error_code error;
  auto size = fs::file_size(path, error);
  if (error) return CantRead(path, error.value());
  return int64_t(size);
}

Result<Bytes> Read(const std::string& path) { return ReadInto<Bytes>(path); }
Result<std::string> ReadText(const std::string& path) { return ReadInto<std::string>(path); }

Result<void> Write(const std::string& path, ByteView content) {
  if (auto folder = MakeFolderFor(path); !folder) return folder;
  std::string temporary = TemporaryFor(path);
  // The first call hands out the content and leaves an empty view behind, so the second call
  // reports the end.
  auto whole = [&content] { return std::exchange(content, {}); };
  return Complete(temporary, path, WriteTemporary(temporary, path, whole));
}
Result<void> Write(const std::string& path, std::string_view text) { return Write(path, AsBytes(text)); }

Result<void> Copy(const std::string& from, const std::string& to) {
  std::error_code unknown;
  // When the kind can't be told this is false, and OpenToRead below gives the reason.
  if (fs::is_directory(from, unknown)) return ForEachIn(from, to, Copy);
  struct stat status;
  auto source = OpenToRead(from, status);
  if (!source) return source.AsFailure();
  if (auto folder = MakeFolderFor(to); !folder) return folder;
  // The system's own way gives the copy the rights of the original, which disks without rights refuse.
  Bytes buffer(1 << 20);
  // A file of 2.5 MiB comes as parts of 1, 1 and 0.5 MiB and then an empty one. fread returns a
  // short count both at the end and after an error, so ferror has to decide.
  auto read = [&]() -> Result<ByteView> {
    size_t count = fread(buffer.data(), 1, buffer.size(), source->get());
    return ferror(source->get()) ? CantRead(from, errno) : Result(ByteView(buffer).first(count));
  };
  std::string temporary = TemporaryFor(to);
  return Complete(temporary, to, WriteTemporary(temporary, to, read));
}

Result<void> Move(const std::string& from, const std::string& to) {
  if (auto folder = MakeFolderFor(to); !folder) return folder;
  std::error_code error;
  fs::rename(from, to, error);
  if (!error) BringNameToDisk(to);
  // Only a move to another file system goes on from here; success and all other errors return. The
  // original is deleted only after the copy is complete.
  if (error != std::errc::cross_device_link) return Check("move", from, error);
  if (auto copied = Copy(from, to); !copied) return copied;
  return Delete(from);
}

Result<void> Share(const std::string& from, const std::string& to) {
  std::error_code error;
  if (fs::is_directory(from, error)) return ForEachIn(from, to, Share);
  if (auto folder = MakeFolderFor(to); !folder) return folder;
  fs::create_hard_link(fs::canonical(from, error), to, error);  // not a link to what is itself a link
  // Also the way when `to` exists already: a hard link can't replace a file, but Copy can. If
  // canonical failed, linking its empty path fails too, and Copy reports why.
  if (error) return Copy(from, to);
  BringNameToDisk(to);
  return {};
}

Result<void> Delete(const std::string& path) {
  std::error_code error;
  fs::remove_all(path, error);
  return Check("delete", path, error);
}

Result<void> MakeFolder(const std::string& path) {
  std::error_code error;
  std::vector<fs::path> missing;
  // Notes the missing folders before they are made, from the innermost outwards. With only "/a"
  // there, "/a/b/c" gives "/a/b/c" and "/a/b", so afterwards "/a/b" and "/a" are synced, the two
  // folders that got a new name.
  for (fs::path folder = path; !folder.empty() && !fs::exists(folder, error); folder = folder.parent_path()) {
    missing.push_back(folder);
  }
  fs::create_directories(path, error);
  if (!error) std::for_each(missing.begin(), missing.end(), BringNameToDisk);
  return Check("make folder", path, error);
}

Result<void> CheckFolderOf(const std::string& path) {
  return Exists(fs::path(path).parent_path()) ? Result<void>() : CantWrite(path, ENOENT);
}

std::vector<std::string> List(const std::string& folder) {
  std::error_code error;
  return Collect<fs::directory_iterator>(folder, true, error);
}
std::vector<std::string> ListBelow(const std::string& folder) {
  std::error_code error;
  return Collect<fs::recursive_directory_iterator>(folder, false, error);
}
Result<std::vector<std::string>> ReadFolder(const std::string& folder) {
  std::error_code error;
  auto paths = Collect<fs::directory_iterator>(folder, true, error);
  if (error) return CantRead(folder, error.value());
  return paths;
}

// Process number and counter keep names apart among processes and threads, as in ".4711-1.part".
// The same folder means the same file system, where a rename replaces the target in one step.
// DeleteStaleTemporaries recognizes this pattern, so change both together.
std::string TemporaryFor(const std::string& path) {
  static std::atomic<uint64_t> count{0};
  std::string name = "." + std::to_string(getpid()) + "-" + std::to_string(++count);
  return (fs::path(path).parent_path() / name.append(TemporaryExtension)).string();
}

Result<void> PutInPlace(const std::string& temporary, const std::string& path) {
  std::error_code error;
  // The content must be on disk before the rename; otherwise a power failure could leave the final
  // name with only part of it.
  auto result = BringToDisk(temporary);
  if (result) {
    fs::rename(temporary, path, error);
    result = Check("write", path, error);
  }
  if (result) {
    BringNameToDisk(path);
  } else {
    fs::remove(temporary, error);
  }
  return result;
}

void DeleteStaleTemporaries(const std::string& folder) {
  auto isTemporary = [](const std::string& name) {
    // The first character after the leading dot that is neither digit nor hyphen must be the dot
    // of the extension. In ".4711-1.part" that is position 7, which is 12 - 5; ".notes.part" stops
    // at 1 and is left alone.
    return name.starts_with('.') && name.ends_with(TemporaryExtension) &&
           name.find_first_not_of("0123456789-", 1) == name.size() - TemporaryExtension.size();
  };
  std::error_code error;
  // The list is finished before the first removal, so deleting a folder can't disturb the walk. A
  // listed path that went with its folder fails at last_write_time and is passed over.
  for (auto& path : Collect<fs::recursive_directory_iterator>(folder, true, error)) {
    if (!isTemporary(fs::path(path).filename().string())) continue;
    auto lastWritten = fs::last_write_time(path, error);
    if (!error && lastWritten < fs::file_time_type::clock::now() - TemporaryLife) fs::remove_all(path, error);
  }
}

}  // namespace Engine::Files
