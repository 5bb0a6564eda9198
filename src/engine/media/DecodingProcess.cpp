#include "engine/media/DecodingProcess.h"

#include <fcntl.h>
#include <sys/mman.h>
#include <sys/socket.h>
#include <sys/syscall.h>
#include <sys/time.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <csignal>
#include <mutex>
#include <thread>

#include "engine/isolation/IsolatedRun.h"

namespace Engine {
namespace {

constexpr std::chrono::seconds LongestThought(10);  // for one answer, without the time in which it waits
constexpr timeval BetweenChecks{.tv_usec = 100'000};
constexpr std::chrono::steady_clock::duration LongestWait = std::chrono::milliseconds(200);  // else all slept

// The program from which those processes split off. It ends with this one, whatever happens.
class DecodingProgram {
 public:
  static DecodingProgram& Instance() {
    static DecodingProgram program;
    return program;
  }

  void Prepare() {
    std::lock_guard guard(lock_);
    if (process_ < 0) Launch();
  }

  // Gives it the files. It is started when it isn't there.
  bool Order(std::initializer_list<int> files) {
    std::lock_guard guard(lock_);
    return (orders_.Socket() >= 0 && orders_.SendFiles(files)) || (Launch() && orders_.SendFiles(files));
  }

 private:
  bool Launch() {
    auto [here, there] = Channel::MakeEnds();
    orders_ = Channel(std::move(here));  // by this, the program from before ends if it hasn't
    if (process_ > 0) waitpid(process_, nullptr, 0);
    process_ = StartProgram({MOKURA_MEDIA_PROGRAM}, there, DecodingOrders);
    return process_ > 0;
  }

  std::mutex lock_;
  Channel orders_{OpenFile()};
  pid_t process_ = -1;
};

// Its size can't be changed any more: memory that has gone would end this process.
OpenFile MakeSharedMemory() {
  OpenFile file(memfd_create("media", MFD_CLOEXEC | MFD_ALLOW_SEALING));
  bool isReady = file && ftruncate(file.Number(), MediaSharedMemory) == 0 &&
                 fcntl(file.Number(), F_ADD_SEALS, F_SEAL_SHRINK | F_SEAL_GROW | F_SEAL_SEAL) == 0;
  return isReady ? std::move(file) : OpenFile();
}

}  // namespace

void DecodingProcess::Prepare() { DecodingProgram::Instance().Prepare(); }

Result<std::shared_ptr<DecodingProcess>> DecodingProcess::Start(MediaSource source,
                                                                const std::atomic<bool>* isCancelled) {
  std::shared_ptr<DecodingProcess> process(new DecodingProcess(std::move(source), isCancelled));
  OpenFile memory = MakeSharedMemory();
  void* seen = mmap(nullptr, MediaSharedMemory, PROT_READ, MAP_SHARED, memory.Number(), 0);
  if (seen == MAP_FAILED) return Failure{"there is no memory to share"};
  process->shared_ = static_cast<const uint8_t*>(seen);
  for (int tries = 0; tries < 5; ++tries) {  // the program may be ending while it gets the order
    if (process->Begin(memory)) return process;
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
  }
  return Failure{"the program that reads it can't be started"};
}

bool DecodingProcess::Begin(const OpenFile& memory) {
  auto [here, there] = Channel::MakeEnds();
  channel_ = Channel(std::move(here));
  if (!there || !DecodingProgram::Instance().Order({there.Number(), memory.Number()})) return false;
  there = OpenFile();
  std::vector<OpenFile> handles = channel_.ReceiveFiles();
  if (handles.empty()) return false;
  process_ = std::move(handles[0]);
  // It has room for all that it is sent, unless it doesn't listen any more.
  for (int wait : {SO_RCVTIMEO, SO_SNDTIMEO})
    setsockopt(channel_.Socket(), SOL_SOCKET, wait, &BetweenChecks, sizeof BetweenChecks);
  return true;
}

DecodingProcess::~DecodingProcess() {
  End();
  if (shared_) munmap(const_cast<uint8_t*>(shared_), MediaSharedMemory);
}

void DecodingProcess::End() {
  if (process_) syscall(SYS_pidfd_send_signal, process_.Number(), SIGKILL, nullptr, 0);
}

std::optional<MediaMessage> DecodingProcess::Ask(const MediaMessage& question, ByteView more) {
  if (!channel_.Send(question, more)) return {};
  return Answer();
}

std::optional<MediaMessage> DecodingProcess::Answer() {
  std::chrono::steady_clock::duration thought{0};
  while (!isCancelled_ || !*isCancelled_) {
    auto start = std::chrono::steady_clock::now();
    auto message = channel_.Receive<MediaMessage>();
    thought += std::min(std::chrono::steady_clock::now() - start, LongestWait);
    if (!message && errno != EAGAIN) return {};
    if (thought > LongestThought) break;
    if (!message) continue;
    if (message->kind != MediaMessage::Read) return message;
    if (!SendBytes(*message)) break;
  }
  End();
  return {};
}

bool DecodingProcess::SendBytes(const MediaMessage& wish) {
  uint8_t bytes[Channel::MostBytes];
  const auto wanted = size_t(std::clamp<int64_t>(wish.size, 0, sizeof bytes));
  const size_t count = wish.place < 0 ? 0 : source_.read(wish.place, {bytes, wanted});
  return channel_.Send(MediaMessage{MediaMessage::Bytes}, {bytes, count});
}

}  // namespace Engine
