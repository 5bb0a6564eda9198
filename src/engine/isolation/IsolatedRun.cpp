/*
 * Lets a separate process work on a file and brings back its answer or the reason why there is
 * none. RunIsolated puts the input into a memory file, starts the program with it and waits;
 * AnswerIsolated, in that program, gives up its rights, reads the input and writes the answer
 * behind it. Both use one open file and so one position in it. The exit code tells the parent how
 * to read what was written.
 */
#include "engine/isolation/IsolatedRun.h"

#include <poll.h>
#include <spawn.h>
#include <sys/mman.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cerrno>
#include <csignal>
#include <stdexcept>

#include "engine/isolation/Confinement.h"

namespace Engine {
namespace {

// What the program has open: a file in memory that both see. Its answer follows what it is to read.
constexpr int SharedFile = 0;

bool Write(int file, ByteView bytes) {
  // A write may take only a part of the bytes, so the rest is tried again.
  while (!bytes.empty()) {
    ssize_t written = write(file, bytes.data(), bytes.size());
    if (written < 0) return false;
    bytes = bytes.subspan(written);
  }
  return true;
}

// Leaves the position behind the last byte read. AnswerIsolated relies on that: after 100 bytes of
// input, its answer starts at 100, where RunIsolated looks for it.
Bytes Read(int file, off_t begin) {
  Bytes bytes(std::max<off_t>(0, lseek(file, 0, SEEK_END) - begin));
  lseek(file, begin, SEEK_SET);
  size_t done = 0;
  while (done < bytes.size()) {
    ssize_t got = read(file, bytes.data() + done, bytes.size() - done);
    if (got <= 0) break;
    done += got;
  }
  bytes.resize(done);
  return bytes;
}

// These are exit codes shared by both processes; an unknown one is treated like Failed.
enum Outcome { Done, Failed, OutOfMemory };

// False when it had to be ended.
bool WaitFor(pid_t child, int seconds) {
  // Such a handle becomes readable when the process ends, which allows waiting with a time limit.
  OpenFile handle(int(syscall(SYS_pidfd_open, child, 0)));
  pollfd ended{handle.Number(), POLLIN, 0};
  int ready;
  do {
    ready = poll(&ended, 1, seconds * 1000);
  } while (ready < 0 && errno == EINTR);
  if (ready > 0) return true;
  // The child hasn't been reaped yet, so its number can't belong to another process.
  kill(child, SIGKILL);
  return false;
}

}  // namespace

pid_t StartProgram(std::vector<std::string> command, const OpenFile& file, int number) {
  std::vector<char*> arguments;
  // The pointers go into `command`, which has to live until the program is started.
  for (std::string& argument : command) arguments.push_back(argument.data());
  arguments.push_back(nullptr);
  char* noSettings[] = {nullptr};  // there may be secrets among them
  posix_spawn_file_actions_t actions;
  posix_spawn_file_actions_init(&actions);
  // The copy stays open in the program, while the original is closed there by its own flag.
  posix_spawn_file_actions_adddup2(&actions, file.Number(), number);
  pid_t process;
  int failure = posix_spawn(&process, arguments[0], &actions, nullptr, arguments.data(), noSettings);
  posix_spawn_file_actions_destroy(&actions);
  return failure == 0 ? process : -1;
}

Result<Bytes> RunIsolated(std::vector<std::string> command, ByteView file, int seconds) {
  OpenFile shared(memfd_create("shared", MFD_CLOEXEC));
  if (!shared || !Write(shared.Number(), file)) return Failure{"no memory to share"};
  pid_t child = StartProgram(std::move(command), shared, SharedFile);
  if (child < 0) return Failure{"no new process could be started"};

  bool ended = WaitFor(child, seconds);
  // The child is reaped in any case, also when it was killed, or it would remain as a zombie.
  int status = 0;
  while (waitpid(child, &status, 0) < 0 && errno == EINTR) continue;
  if (!ended) return Failure{"it takes too long"};
  // It was ended by a signal, as by a crash in the library.
  if (!WIFEXITED(status)) return Failure{"the file is damaged"};
  if (WEXITSTATUS(status) == OutOfMemory) return Failure{"it needs too much memory"};
  Bytes answer = Read(shared.Number(), off_t(file.size()));
  if (WEXITSTATUS(status) == Done) return answer;
  return Failure{std::string(AsText(answer))};
}

void AnswerIsolated(const std::function<Bytes(ByteView file)>& work, size_t memory) {
  signal(SIGINT, SIG_IGN);  // Ctrl+C in a terminal is for the app, which may go on
  // A time limit for RunIsolated above this has no effect, as the signal ends the program first.
  alarm(60);                // the app may have ended before it could end this, too
  Outcome outcome = Failed;
  try {
    // Must come before the first look at the input.
    if (!Confine({SharedFile}, memory)) throw std::runtime_error("this system can't keep it apart");
    if (Write(SharedFile, work(Read(SharedFile, 0)))) outcome = Done;
  } catch (const std::bad_alloc&) {
    // Caught before the general case, of which it is a kind, as it has its own exit code.
    outcome = OutOfMemory;
  } catch (const std::exception& failure) {
    Write(SharedFile, AsBytes(failure.what()));
  }
  // Ends at once, without destructors of static objects or exit handlers.
  _exit(outcome);
}

}  // namespace Engine
