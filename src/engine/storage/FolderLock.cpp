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

Result<FolderLock> FolderLock::Take(const std::string& folder, double seconds) {
  using Clock = std::chrono::steady_clock;
  if (auto made = Files::MakeFolder(folder); !made) return made.AsFailure();
  int handle = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (handle < 0) return Failure{"can't open " + folder + ": " + std::strerror(errno)};
  std::shared_ptr<void> holder(nullptr, [handle](void*) { close(handle); });
  auto end = Clock::now() + std::chrono::duration<double>(seconds);
  while (flock(handle, LOCK_EX | LOCK_NB) != 0) {
    if (errno != EWOULDBLOCK && errno != EINTR)
      return Failure{"can't lock " + folder + ": " + std::strerror(errno)};
    if (Clock::now() > end) return Failure{"another window is writing to " + folder};
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
  }
  return FolderLock(std::move(holder));
}

}  // namespace Engine
