/*
 * Lets the app open a media file and read it piece by piece while another process decodes it. The
 * public ways to open turn memory, a local path or a web address into a MediaSource, and the
 * private Open starts the process with it and asks the first question. After that Next, Seek and
 * ToPicture each send a question and wait for the answer. Samples and pixels lie in shared memory
 * up to the next question, so they are copied out before a method returns.
 */
#include "engine/media/MediaFile.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cmath>
#include <cstring>
#include <filesystem>

#include "engine/base/LowerCase.h"
#include "engine/images/Photo.h"
#include "engine/media/DecodingProcess.h"
#include "engine/net/HttpFile.h"

namespace Engine {
namespace {

// How FFmpeg says it. Also for files by which the process was ended.
constexpr const char* Damaged = "can't open the media file: Invalid data found when processing input";

// The function holds a share of the file, so the bytes live as long as the source does. With 10
// bytes, place 8 and room for 4, begin is 8 and count is 2; from place 10 on the count is 0, which
// means the end.
MediaSource FromMemory(std::shared_ptr<const Bytes> file) {
  auto read = [file](int64_t place, std::span<uint8_t> to) {
    auto begin = std::min(size_t(place), file->size()), count = std::min(to.size(), file->size() - begin);
    std::copy_n(file->begin() + ptrdiff_t(begin), count, to.begin());
    return count;
  };
  return {read, int64_t(file->size())};
}

Result<MediaSource> FromDisk(std::string path) {
  if (path.starts_with("file:")) path.erase(0, 5);
  auto file = std::make_shared<OpenFile>(open(path.c_str(), O_RDONLY | O_CLOEXEC));
  if (!*file) return Failure{std::string("can't open the media file: ") + std::strerror(errno)};
  auto read = [file](int64_t place, std::span<uint8_t> to) {
    // pread gets its place with each call and leaves the file's own position alone. Its -1 for an
    // error becomes 0, so a failed read looks like the end of the file.
    return size_t(std::max<ssize_t>(pread(file->Number(), to.data(), to.size(), place), 0));
  };
  // The position after a jump to the end is the size. A file that can't jump gives -1, which also
  // stands for an unknown size.
  return MediaSource{read, lseek(file->Number(), 0, SEEK_END), true, std::filesystem::path(path).filename()};
}

Result<MediaSource> FromServer(const HttpRequest& request, const std::atomic<bool>& isCancelled) {
  auto opened = HttpFile::Open(request, isCancelled);
  if (!opened) return Failure{"can't open the media file: " + opened.Error()};
  std::shared_ptr<HttpFile> file = opened.Take();
  // A failed read counts as the end here too, since a source has no way to report errors.
  auto read = [file](int64_t place, std::span<uint8_t> to) { return file->Read(place, to).ValueOr(0); };
  return MediaSource{read, file->Size(), file->CanJump()};
}

// Whoever has taken the process over may say anything.
bool IsPossible(const MediaMessage& facts) {
  // Comparisons with NaN are false, so NaN fits no range and is refused as well.
  auto isIn = [](auto value, auto least, auto most) { return value >= least && value <= most; };
  constexpr int mostPixels = 1 << 16, mostSamples = 1 << 20;
  // The single ranges come first, so the product is made of numbers that are not negative and
  // stays within 64 bits. 8192 x 8192 pixels just fit. With channels the sample rate must be at
  // least 1, without them 0 will do.
  return isIn(facts.width, 0, mostPixels) && isIn(facts.height, 0, mostPixels) &&
         size_t(facts.width) * 4 * size_t(facts.height) <= LargestMediaPicture &&
         isIn(facts.quarterTurns, 0, 3) && isIn(facts.sampleRate, int(facts.channels > 0), mostSamples) &&
         isIn(facts.channels, 0, 2) && isIn(facts.length, 0.0, 1e9) && isIn(facts.frameRate, 0.0, 1e6);
}

// Times of a billion seconds or more, infinite ones and NaN become 0.
double Time(const MediaMessage& piece) { return std::abs(piece.time) < 1e9 ? piece.time : 0; }

}  // namespace

// Stands for a frame that stays in the process and is known by its number. It shares the process,
// which thus outlives the MediaFile while frames are left. The end of the last share sends Drop; a
// copy would send it twice for one number, so there are none.
struct MediaFrame::Content {
  Content(std::shared_ptr<DecodingProcess> process, int number, int quarterTurns)
      : process(std::move(process)), number(number), quarterTurns(quarterTurns) {}
  ~Content() { process->Tell({.kind = MediaMessage::Drop, .number = number}); }
  Content(const Content&) = delete;

  const std::shared_ptr<DecodingProcess> process;
  const int number, quarterTurns;
};

// The size comes from the answer to Convert, not from the facts of the file, and is checked anew
// before shared memory is read. A failure gives an empty picture.
Picture MediaFrame::ToPicture() const {
  DecodingProcess& process = *content_->process;
  auto answer = process.Ask({.kind = MediaMessage::Convert, .number = content_->number});
  if (!answer || answer->kind != MediaMessage::Done || answer->width <= 0 || answer->height <= 0) return {};
  const auto width = size_t(answer->width), height = size_t(answer->height), row = MediaPictureRow(width);
  // Dividing instead of multiplying keeps a huge size from overflowing. height is above 0 by now.
  if (row > LargestMediaPicture / height) return {};
  Picture picture(answer->width, answer->height);
  // Rows are padded to multiples of 64 bytes: at a width of 100 they begin 448 bytes apart and 400
  // of these are copied. The top row comes first in shared memory but goes to the last row of the
  // Picture.
  for (size_t y = 0; y < height; ++y)
    std::copy_n(process.Shared() + y * row, width * 4, picture.Row(int(height - 1 - y)));
  if (content_->quarterTurns == 0) return picture;  // without a copy
  return Turned(picture, content_->quarterTurns);
}

struct MediaFile::State {
  std::shared_ptr<DecodingProcess> process;
  MediaMessage facts;
};

MediaFile::MediaFile(std::unique_ptr<State> state) : state_(std::move(state)) {}
// Has to stand where State is complete, because unique_ptr deletes it here.
MediaFile::~MediaFile() = default;

void MediaFile::Prepare() { DecodingProcess::Prepare(); }

Result<std::unique_ptr<MediaFile>> MediaFile::Open(std::shared_ptr<const Bytes> file, int parts) {
  return Open(FromMemory(std::move(file)), parts, nullptr);
}

Result<std::unique_ptr<MediaFile>> MediaFile::Open(const HttpRequest& file, int parts,
                                                   const std::atomic<bool>& isCancelled) {
  std::string scheme = LowerCase(file.address.substr(0, file.address.find("://")));
  bool isOnServer = scheme == "http" || scheme == "https";
  auto source = isOnServer ? FromServer(file, isCancelled) : FromDisk(file.address);
  if (!source) return source.AsFailure();
  return Open(source.Take(), parts, &isCancelled);
}

Result<std::unique_ptr<MediaFile>> MediaFile::Open(MediaSource source, int parts,
                                                   const std::atomic<bool>* isCancelled) {
  MediaMessage question{.kind = MediaMessage::Open,
                        .size = source.size,
                        .withSound = (parts & Sound) != 0,
                        .withPictures = (parts & Pictures) != 0,
                        .canJump = source.canJump};
  // Copied before the source is moved away, as the question needs the name after the process has
  // started.
  const std::string name = source.name;
  auto process = DecodingProcess::Start(std::move(source), isCancelled);
  if (!process) return process.AsFailure();
  auto answer = (*process)->Ask(question, AsBytes(name));
  if (answer && answer->kind == MediaMessage::Failed) return Failure{std::string(AsText((*process)->More()))};
  // No answer, an answer of another kind and impossible facts all end in the same message.
  if (!answer || answer->kind != MediaMessage::Opened || !IsPossible(*answer)) return Failure{Damaged};
  return std::unique_ptr<MediaFile>(new MediaFile(std::make_unique<State>(State{process.Take(), *answer})));
}

bool MediaFile::HasSound() const { return state_->facts.channels > 0; }
int MediaFile::SampleRate() const { return state_->facts.sampleRate; }
int MediaFile::Channels() const { return state_->facts.channels; }

// An odd number of quarter turns swaps the sides: 1920 x 1080 with one turn is shown 1080 wide.
int MediaFile::Width() const {
  return state_->facts.quarterTurns % 2 ? state_->facts.height : state_->facts.width;
}
int MediaFile::Height() const {
  return state_->facts.quarterTurns % 2 ? state_->facts.width : state_->facts.height;
}

double MediaFile::FrameRate() const { return state_->facts.frameRate; }
double MediaFile::Length() const { return state_->facts.length; }

MediaFile::Piece MediaFile::Next() {
  auto answer = state_->process->Ask({MediaMessage::Next});
  if (answer && answer->kind == MediaMessage::Frame) {
    return MediaFrame(
        std::make_shared<MediaFrame::Content>(state_->process, answer->number, state_->facts.quarterTurns),
        Time(*answer));
  }
  // Whatever is neither a frame nor a sound ends the file for the caller, also a process that no
  // longer answers. The test for channels keeps the division below from dividing by 0.
  if (!answer || answer->kind != MediaMessage::Sound || Channels() == 0) return MediaEnd{};
  const auto* samples = reinterpret_cast<const int16_t*>(state_->process->Shared());
  const auto size = size_t(std::clamp<int64_t>(answer->size, 0, MediaSharedMemory));
  // Rounds down to whole moments: 4098 bytes of stereo are 2049 numbers, so 1024 moments and 2048
  // samples are copied.
  const size_t moments = size / sizeof(int16_t) / size_t(Channels());
  return MediaSound{Time(*answer), {samples, samples + moments * size_t(Channels())}};
}

bool MediaFile::Seek(double seconds) {
  auto answer = state_->process->Ask({.kind = MediaMessage::Seek, .time = seconds});
  return answer && answer->kind == MediaMessage::Done;
}

}  // namespace Engine
