#include "engine/isolation/IsolatedRun.h"

#include <poll.h>
#include <sys/mman.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cerrno>
#include <csignal>
#include <stdexcept>

#include "engine/isolation/Confinement.h"
#include "engine/isolation/OpenFile.h"

namespace Engine {
namespace {

// A file without a name, in memory, that both processes see.
class SharedFile {
 public:
  bool IsOpen() const { return bool(file_); }
  int Handle() const { return file_.Number(); }
  bool Write(ByteView bytes) const {
    while (!bytes.empty()) {
      ssize_t written = write(Handle(), bytes.data(), bytes.size());
      if (written < 0) return false;
      bytes = bytes.subspan(written);
    }
    return true;
  }
  Bytes Read() const {
    Bytes bytes(std::max<off_t>(0, lseek(Handle(), 0, SEEK_END)));
    size_t done = 0;
    while (done < bytes.size()) {
      ssize_t got = pread(Handle(), bytes.data() + done, bytes.size() - done, done);
      if (got <= 0) break;
      done += got;
    }
    bytes.resize(done);
    return bytes;
  }

 private:
  OpenFile file_{memfd_create("result", MFD_CLOEXEC)};
};

enum Outcome { Done, Failed, OutOfMemory };

// Nothing of the parent's may run here except the work: no clean-up, no handlers, no output.
[[noreturn]] void RunInChild(const std::function<Bytes()>& work, const SharedFile& file, size_t memory) {
  Outcome outcome = Failed;
  try {
    if (!Confine({file.Handle()}, memory)) throw std::runtime_error("this system can't keep it apart");
    Bytes result = work();
    if (file.Write(result)) outcome = Done;
  } catch (const std::bad_alloc&) {
    outcome = OutOfMemory;
  } catch (const std::exception& failure) {
    file.Write(AsBytes(failure.what()));
  }
  _exit(outcome);
}

// False when it had to be ended.
bool WaitFor(pid_t child, int seconds) {
  OpenFile handle(int(syscall(SYS_pidfd_open, child, 0)));
  pollfd ended{handle.Number(), POLLIN, 0};
  int ready;
  do {
    ready = poll(&ended, 1, seconds * 1000);
  } while (ready < 0 && errno == EINTR);
  if (ready > 0) return true;
  kill(child, SIGKILL);
  return false;
}

}  // namespace

Result<Bytes> RunIsolated(const std::function<Bytes()>& work, IsolationLimits limits) {
  SharedFile file;
  if (!file.IsOpen()) return Failure{"no memory to share"};
  pid_t child = fork();
  if (child < 0) return Failure{"no new process could be started"};
  if (child == 0) RunInChild(work, file, limits.memory);

  bool ended = WaitFor(child, limits.seconds);
  int status = 0;
  while (waitpid(child, &status, 0) < 0 && errno == EINTR) continue;
  if (!ended) return Failure{"it takes too long"};
  if (!WIFEXITED(status)) return Failure{"the file is damaged"};
  switch (WEXITSTATUS(status)) {
    case Done:
      return file.Read();
    case OutOfMemory:
      return Failure{"it needs too much memory"};
    default:
      return Failure{std::string(AsText(file.Read()))};
  }
}

}  // namespace Engine
