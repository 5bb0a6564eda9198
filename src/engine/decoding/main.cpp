// mokura_media: decodes sounds and videos for the app, which starts it and ends it. For each file that the
// app opens, a process splits off that has no rights: whoever gets it into his power by a damaged file finds
// nothing there. This one itself never sees a file.
#include <sys/mman.h>
#include <sys/syscall.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cmath>
#include <csignal>
#include <cstring>
#include <map>

#include "engine/decoding/MediaReader.h"
#include "engine/isolation/Channel.h"
#include "engine/isolation/Confinement.h"

namespace Engine {
namespace {

constexpr size_t MostMemory = 1536 << 20;
constexpr int64_t SoundAtOnce = 256 * 1024;  // bytes: more than a second

// Answers the app's questions about one file.
class Decoder {
 public:
  Decoder(Channel channel, uint8_t* shared) : channel_(std::move(channel)), shared_(shared) {}

  void Run() {
    while (auto question = channel_.Receive<MediaMessage>()) Answer(*question);
  }

 private:
  void Say(const MediaMessage& answer, ByteView more = {}) { channel_.Send(answer, more); }

  void Answer(const MediaMessage& question) {
    switch (question.kind) {
      case MediaMessage::Open:
        return Open(question);
      case MediaMessage::Next:
        return SendNext();
      case MediaMessage::Seek:
        ahead_.reset();
        return Say({reader_->Seek(question.time) ? MediaMessage::Done : MediaMessage::Failed});
      case MediaMessage::Convert:
        return Convert(question.number);
      case MediaMessage::Drop:
        frames_.erase(question.number);
        return;
      default:
        return Say({MediaMessage::Failed});
    }
  }

  void Open(const MediaMessage& question) {
    auto read = [this](int64_t place, std::span<uint8_t> to) { return Read(place, to); };
    reader_ = std::make_unique<MediaReader>(
        MediaSource{read, question.size, question.canJump != 0, std::string(AsText(channel_.More()))});
    auto facts = reader_->Open(question.withSound, question.withPictures);
    if (!facts) return Say({MediaMessage::Failed}, AsBytes(facts.Error()));
    facts_ = *facts;
    Say(facts_);
  }

  size_t Read(int64_t place, std::span<uint8_t> to) {
    Say({.kind = MediaMessage::Read, .place = place, .size = int64_t(to.size())});
    std::optional<MediaMessage> answer;
    do {
      answer = channel_.Receive<MediaMessage>();
      if (!answer) _exit(0);  // nobody waits for the file any more
    } while (answer->kind != MediaMessage::Bytes);
    ByteView bytes = channel_.More();
    std::copy(bytes.begin(), bytes.end(), to.begin());
    return bytes.size();
  }

  void SendNext() {
    if (!ahead_) ahead_ = reader_->Next();
    if (std::holds_alternative<MediaReader::Samples>(*ahead_)) return SendSound();
    auto piece = std::exchange(ahead_, std::nullopt);
    auto* frame = std::get_if<MediaReader::Frame>(&*piece);
    if (!frame) return Say({MediaMessage::End});
    frames_[++lastFrame_] = std::move(frame->picture);
    Say({.kind = MediaMessage::Frame, .number = lastFrame_, .time = frame->time});
  }

  // Joins short pieces, since each answer takes its time. But pictures don't wait for it.
  void SendSound() {
    const double bytesInSecond = double(sizeof(int16_t)) * facts_.channels * facts_.sampleRate;
    MediaMessage answer{MediaMessage::Sound};
    answer.time = std::get<MediaReader::Samples>(*ahead_).time;
    while (auto* sound = std::get_if<MediaReader::Samples>(&*ahead_)) {
      const double end = answer.time + double(answer.size) / bytesInSecond;
      if (std::abs(sound->time - end) > 0.001) break;  // a gap stays one
      const size_t size =
          std::min(sound->values.size() * sizeof(int16_t), MediaSharedMemory - size_t(answer.size));
      std::memcpy(shared_ + answer.size, sound->values.data(), size);
      answer.size += int64_t(size);
      ahead_.reset();
      if (facts_.width > 0 || answer.size >= SoundAtOnce) break;
      ahead_ = reader_->Next();
    }
    Say(answer);
  }

  void Convert(int number) {
    auto frame = frames_.find(number);
    if (frame == frames_.end() || !ToPixels(*frame->second, shared_)) return Say({MediaMessage::Failed});
    Say({.kind = MediaMessage::Done, .width = frame->second->width, .height = frame->second->height});
  }

  Channel channel_;
  uint8_t* const shared_;  // with the app
  std::unique_ptr<MediaReader> reader_;
  MediaMessage facts_{MediaMessage::Opened};
  std::optional<MediaReader::Piece> ahead_;  // has been read, but not sent
  std::map<int, FramePtr> frames_;
  int lastFrame_ = 0;
};

// A process without rights that waits for its file.
struct Reader {
  Channel channel;
  OpenFile handle;  // by which the app ends it, whatever it does

  static Reader Start() {
    auto [here, there] = Channel::MakeEnds();
    const pid_t process = fork();
    if (process == 0) Run(Channel(std::move(there)));
    return {Channel(std::move(here)), OpenFile(process > 0 ? int(syscall(SYS_pidfd_open, process, 0)) : -1)};
  }

 private:
  [[noreturn]] static void Run(Channel channel) {
    std::vector<OpenFile> files;
    if (Confine({channel.Socket()}, MostMemory)) files = channel.ReceiveFiles();
    if (files.size() != 2) _exit(0);
    void* shared = mmap(nullptr, MediaSharedMemory, PROT_READ | PROT_WRITE, MAP_SHARED, files[1].Number(), 0);
    channel = Channel(std::move(files[0]));
    files.clear();
    if (shared != MAP_FAILED) Decoder(std::move(channel), static_cast<uint8_t*>(shared)).Run();
    _exit(0);
  }
};

}  // namespace
}  // namespace Engine

int main() {
  using namespace Engine;
  std::signal(SIGINT, SIG_IGN);  // Ctrl+C in a terminal is for the app, which may go on
  std::signal(SIGCHLD, [](int) {
    while (waitpid(-1, nullptr, WNOHANG) > 0) continue;
  });
  syscall(SYS_close_range, DecodingOrders + 1, ~0u, 0);
  av_log_set_level(AV_LOG_QUIET);  // failures are told to the app
  Channel orders{OpenFile(DecodingOrders)};
  while (true) {
    Reader reader = Reader::Start();  // ready before it is wanted
    std::vector<OpenFile> files = orders.ReceiveFiles();
    if (files.size() != 2) _exit(0);  // the app has ended
    if (reader.handle && reader.channel.SendFiles({files[0].Number(), files[1].Number()}))
      Channel(std::move(files[0])).SendFiles({reader.handle.Number()});
  }
}
