#pragma once
#include <atomic>
#include <chrono>
#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <optional>
#include <span>
#include <string>

#include "engine/base/Result.h"
#include "engine/images/Picture.h"
#include "engine/media/MediaFacts.h"
#include "engine/media/MediaFile.h"

namespace Engine {

// Reads a video or a long sound a little ahead of its player and turns into pixels only what will be shown.
// `Run` is the function of its thread; all other calls come from the main thread.
//
// Times are those of the player's clock: seconds since the last jump, going on through all repetitions.
class MediaDecoder {
 public:
  struct Shown {
    Picture picture;
    double due = 0;
    double fileTime = 0;
  };

  // Opens the file, on the thread; stops soon after `isCancelled` becomes true.
  using Source = std::function<Result<std::unique_ptr<MediaFile>>(const std::atomic<bool>& isCancelled)>;

  explicit MediaDecoder(Source source) : source_(std::move(source)) {}
  void Run();
  void Cancel();  // Run returns soon

  std::optional<Result<MediaFacts>> TakeAnswer();  // once, when the file has been opened
  void JumpTo(double seconds);
  void SetLooping(bool loops);
  // The newest picture that is due, if that is another one than before. `step`: until the next call.
  std::optional<Shown> TakePicture(double clock, double step);
  size_t ReadSound(std::span<int16_t> samples);
  bool HasSoundEnded();
  double ReadyUntil();
  std::optional<double> End();  // known once the whole file has been read, unless it repeats

 private:
  enum class Task { Leave, Jump, Convert, Read, Repeat };
  struct Waiting {
    MediaFrame frame;
    double due;
  };

  // On the thread:
  Task WaitForTask();
  void Jump();
  void Convert();
  void Read();
  void Repeat();
  // These need the lock:
  void DropUnseen();
  bool IsFrameWanted() const;
  bool IsReadingWanted() const;
  bool WillRepeat() const { return isAtEnd_ && loops_ && canRepeat_ && readUntil_ > passStart_; }
  void AddSound(const MediaSound& sound);
  void AddSilence(double until);

  const Source source_;
  std::atomic<bool> isCancelled_ = false;
  MediaFacts facts_;

  std::mutex lock_;  // for what follows
  std::condition_variable changed_;
  std::optional<Result<MediaFacts>> answer_;
  std::optional<double> jump_;  // asked for and not yet done; until then, what the thread has is old
  bool loops_ = false;
  bool isAtEnd_ = false;
  bool canRepeat_ = true;
  double clock_ = 0, step_ = 0;
  double passStart_ = 0;  // clock time when the file's time was 0, in the running repetition
  double readUntil_ = 0, soundUntil_ = 0;
  std::deque<Shown> pictures_;
  std::deque<int16_t> sound_;

  // The thread's own:
  std::unique_ptr<MediaFile> file_;
  double frameLength_ = 1.0 / 30;
  double lastConverted_ = -1;
  std::chrono::steady_clock::time_point lastConversion_;
  std::deque<Waiting> frames_;
};

}  // namespace Engine
