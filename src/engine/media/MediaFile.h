#pragma once
#include <atomic>
#include <cstdint>
#include <memory>
#include <string>
#include <variant>
#include <vector>

#include "engine/base/Bytes.h"
#include "engine/base/Result.h"
#include "engine/images/Picture.h"
#include "engine/net/Http.h"

namespace Engine {

struct MediaSource;

// A piece of decoded sound.
struct MediaSound {
  double time = 0;               // in seconds, from the start of the file
  std::vector<int16_t> samples;  // all channels of one moment after each other
};

// A decoded picture of a video. It is turned into pixels only when asked for them.
class MediaFrame {
 public:
  struct Content;
  explicit MediaFrame(std::shared_ptr<const Content> content, double time)
      : time(time), content_(std::move(content)) {}

  double time;  // when it is to be shown
  Picture ToPicture() const;

 private:
  std::shared_ptr<const Content> content_;
};

struct MediaEnd {};

// A sound or video file that is read and decoded piece by piece; its kind is told by its content. Made and
// used on any thread, with its frames, by one at a time. Another process does it: what is wrong with a file
// harms nobody.
class MediaFile {
 public:
  enum Parts { Sound = 1, Pictures = 2 };

  static void Prepare();  // else the first file waits until that process can begin
  static Result<std::unique_ptr<MediaFile>> Open(std::shared_ptr<const Bytes> file, int parts);
  // A local path or an http address. Reading stops soon after `isCancelled` becomes true.
  static Result<std::unique_ptr<MediaFile>> Open(const HttpRequest& file, int parts,
                                                 const std::atomic<bool>& isCancelled);
  ~MediaFile();
  MediaFile(const MediaFile&) = delete;

  bool HasSound() const;
  int SampleRate() const;
  int Channels() const;  // 1 or 2: more are mixed down
  int Width() const;     // at which the pictures are to be shown; they may have fewer or more pixels
  int Height() const;
  double FrameRate() const;
  double Length() const;  // in seconds; 0 when the file doesn't tell

  // The next piece in the order of the file. Damaged pieces are left out.
  using Piece = std::variant<MediaEnd, MediaSound, MediaFrame>;
  Piece Next();
  // Goes on from the last key picture before that time: the first pieces may be earlier.
  bool Seek(double seconds);

 private:
  struct State;
  explicit MediaFile(std::unique_ptr<State> state);
  static Result<std::unique_ptr<MediaFile>> Open(MediaSource source, int parts,
                                                 const std::atomic<bool>* isCancelled);
  std::unique_ptr<State> state_;
};

}  // namespace Engine
