/*
 * Holds an exclusive flock on a folder through an open handle, for as long as a copy of the
 * returned object lives. Take makes the folder if needed, then tries again every 2 ms until its
 * patience runs out.
 */
#include "engine/storage/FolderLock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <chrono>
#include <cstring>
#include <thread>

#include "engine/storage/Files.h"

namespace Engine {

using namespace std::chrono_literals;

Result<FolderLock> FolderLock::Take(const std::string& folder) {
  bool isMainThread = gettid() == getpid();
  return Take(folder, isMainThread ? 500ms : 10s);
}
Result<FolderLock> FolderLock::TakeIfFree(const std::string& folder) { return Take(folder, 0ms); }

Result<FolderLock> FolderLock::Take(const std::string& folder, std::chrono::milliseconds patience) {
  using Clock = std::chrono::steady_clock;
  if (auto made = Files::MakeFolder(folder); !made) return made.AsFailure();
  // Each call opens a handle of its own, so threads of one process lock each other out too.
  int handle = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (handle < 0) return Failure{"can't open " + folder + ": " + std::strerror(errno)};
  // A shared_ptr runs its deleter even for null. Closing the handle gives up the lock, also on the
  // failures below.
  std::shared_ptr<void> holder(nullptr, [handle](void*) { close(handle); });
  auto end = Clock::now() + patience;
  while (flock(handle, LOCK_EX | LOCK_NB) != 0) {
    if (errno != EWOULDBLOCK && errno != EINTR)
      return Failure{"can't lock " + folder + ": " + std::strerror(errno)};
    if (Clock::now() > end) return Failure{"another window is writing to " + folder, Cause::HeldByOther};
    std::this_thread::sleep_for(2ms);
  }
  return FolderLock(std::move(holder));
}

}  // namespace Engine
