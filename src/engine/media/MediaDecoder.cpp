/*
 * Decodes on one thread and hands pictures and sound to the player through two queues guarded by
 * one lock. Run opens the file, leaves its facts or the failure as the answer, then carries out
 * one task after another as WaitForTask chooses them. Decoded frames wait in the thread's own
 * queue and are converted only shortly before they are needed. Slow work on the file happens
 * without the lock, so a jump can come in meanwhile; each task therefore looks at jump_ before it
 * hands over results. The player's calls wake the thread when they make room, move the clock or
 * change what is wanted.
 */
#include "engine/media/MediaDecoder.h"

#include <algorithm>

namespace Engine {
namespace {

constexpr size_t PicturesAhead = 2, FramesAhead = 3;
constexpr double SoundAhead = 0.2;
constexpr double SmallestSoundGap = 0.02;
constexpr double LongestSoundGap = 1;   // a sound track this far behind the pictures has nothing there
constexpr double LongestFill = 10;      // wrong times in a file must not fill the memory
constexpr size_t MostSound = 64 << 20;  // samples that wait: nor must a file whose pictures never come
constexpr std::chrono::milliseconds LongestStill(250);  // where decoding can't keep up

}  // namespace

void MediaDecoder::Run() {
  auto opened = source_(isCancelled_);
  Result<MediaFacts> answer = opened.AsFailure();
  if (opened) {
    file_ = opened.Take();
    if (file_->FrameRate() > 0) frameLength_ = 1 / file_->FrameRate();
    facts_ = {file_->Width(), file_->Height(), file_->Length(), file_->SampleRate(), file_->Channels()};
    answer = facts_;
  }
  {
    std::lock_guard guard(lock_);
    answer_ = std::move(answer);
    // If opening failed, the end counts as reached at once, so nobody waits for sound or for the
    // length.
    isAtEnd_ = !file_;
  }
  while (file_) {
    switch (WaitForTask()) {
      case Task::Jump:
        Jump();
        break;
      case Task::Convert:
        Convert();
        break;
      case Task::Read:
        Read();
        break;
      case Task::Repeat:
        Repeat();
        break;
      case Task::Leave:
        frames_.clear();  // they keep its process, too
        file_ = nullptr;
        break;
    }
  }
}

// The order matters: a jump makes all other work out of date, and converting comes before reading
// because a picture may be due soon. Repeating is left for when nothing else is to be done.
MediaDecoder::Task MediaDecoder::WaitForTask() {
  std::unique_lock guard(lock_);
  while (!isCancelled_) {
    if (jump_) return Task::Jump;
    DropUnseen();
    if (pictures_.size() < PicturesAhead && IsFrameWanted()) return Task::Convert;
    if (!isAtEnd_ && IsReadingWanted()) return Task::Read;
    if (WillRepeat()) return Task::Repeat;
    changed_.wait(guard);
  }
  return Task::Leave;
}

// Frames whose successor will be due by the time they could be shown.
void MediaDecoder::DropUnseen() {
  // The next picture is shown no earlier than now or one step after the last converted one. With
  // the clock at 1.02, the last at 1.0 and a step of 0.1, that is 1.101: of frames due at 1.04,
  // 1.08 and 1.12, the first is dropped.
  double nextShown = std::max(clock_, lastConverted_ + step_) + 0.001;
  while (frames_.size() > 1 && frames_[1].due <= nextShown) frames_.pop_front();
}

bool MediaDecoder::IsFrameWanted() const {
  if (frames_.empty()) return false;
  double due = frames_.front().due;
  // A second frame still here after DropUnseen isn't due yet, and at the end none will follow, so
  // the front one is the right one to show. A lone frame will do if it is less than one frame
  // length late.
  if (frames_.size() > 1 || isAtEnd_ || due > clock_ - frameLength_) return true;
  // Late, and the next one may be late too. Now and then something has to move, but nothing from before a
  // jump.
  return due >= 0 && std::chrono::steady_clock::now() - lastConversion_ > LongestStill;
}

bool MediaDecoder::IsReadingWanted() const {
  bool needsFrames = facts_.width && frames_.size() < FramesAhead && sound_.size() < MostSound;
  // At 48000 Hz in stereo, this asks for more below 19200 samples. Without sound both sides are 0
  // and nothing is asked for.
  bool needsSound = double(sound_.size()) < SoundAhead * facts_.sampleRate * facts_.channels;
  return needsFrames || needsSound;
}

void MediaDecoder::Jump() {
  double target;
  {
    std::lock_guard guard(lock_);
    // Cleared before seeking, so that another jump during the seek is kept and comes next.
    target = *std::exchange(jump_, std::nullopt);
    // After a jump to 12, the frame at 12.5 in the file is due at 0.5; frames from before the
    // target get negative times.
    passStart_ = -target;
  }
  frames_.clear();
  lastConverted_ = -1;
  file_->Seek(target);
}

void MediaDecoder::Convert() {
  Waiting waiting = std::move(frames_.front());
  frames_.pop_front();
  lastConverted_ = waiting.due;
  lastConversion_ = std::chrono::steady_clock::now();
  Shown shown{waiting.frame.ToPicture(), waiting.due, waiting.frame.time};
  std::lock_guard guard(lock_);
  // A jump during the conversion has already emptied the queue, and this picture belongs to the
  // old place.
  if (!jump_ && !shown.picture.IsEmpty()) pictures_.push_back(std::move(shown));
}

void MediaDecoder::Read() {
  MediaFile::Piece piece = file_->Next();
  std::lock_guard guard(lock_);
  if (jump_) return;
  if (auto* sound = std::get_if<MediaSound>(&piece)) {
    AddSound(*sound);
  } else if (auto* frame = std::get_if<MediaFrame>(&piece)) {
    double due = frame->time + passStart_;
    frames_.push_back({std::move(*frame), due});
    readUntil_ = std::max(readUntil_, due + frameLength_);
    // With sound up to 3 and a frame due at 5, silence is added up to 4.
    if (facts_.channels && due - soundUntil_ > LongestSoundGap) AddSilence(due - LongestSoundGap);
  } else {
    isAtEnd_ = true;
  }
}

// Starts the file again where the last pass ended: after 10 seconds, its first frame is due at 10.
// A file that can't go back is not asked again and counts as ended. WillRepeat also demands that
// the pass brought something, or an empty one would repeat forever.
void MediaDecoder::Repeat() {
  bool isAtStart = file_->Seek(0);
  std::lock_guard guard(lock_);
  canRepeat_ = isAtStart;
  if (!isAtStart || jump_) return;
  passStart_ = readUntil_;
  isAtEnd_ = false;
}

// Keeps the sound at its place: what is missing becomes silence, what was there already is left out.
void MediaDecoder::AddSound(const MediaSound& sound) {
  double start = sound.time + passStart_;
  if (start - soundUntil_ > SmallestSoundGap) AddSilence(start);
  size_t skipped = 0;
  if (soundUntil_ - start > SmallestSoundGap) {
    // Cut to whole moments before multiplying by the channels, so that left and right don't swap.
    // With sound up to 1 and a piece from 0.75, 12000 moments or 24000 stereo samples are left out
    // at 48000 Hz.
    skipped = size_t((soundUntil_ - start) * facts_.sampleRate) * size_t(facts_.channels);
  }
  if (skipped >= sound.samples.size()) return;
  sound_.insert(sound_.end(), sound.samples.begin() + ptrdiff_t(skipped), sound.samples.end());
  // Counts the samples really queued, not the time the piece claims, so it matches what the player
  // will read.
  soundUntil_ += double((sound.samples.size() - skipped) / size_t(facts_.channels)) / facts_.sampleRate;
  readUntil_ = std::max(readUntil_, soundUntil_);
}

void MediaDecoder::AddSilence(double until) {
  double length = std::clamp(until - soundUntil_, 0.0, LongestFill);
  auto moments = size_t(length * facts_.sampleRate);
  sound_.insert(sound_.end(), moments * size_t(facts_.channels), int16_t(0));
  soundUntil_ += double(moments) / facts_.sampleRate;
}

void MediaDecoder::Cancel() {
  // Under the lock, the change can't fall between the thread's check and its wait, where the
  // wake-up would be lost.
  std::lock_guard guard(lock_);
  isCancelled_ = true;
  changed_.notify_all();
}

std::optional<Result<MediaFacts>> MediaDecoder::TakeAnswer() {
  std::lock_guard guard(lock_);
  return std::exchange(answer_, std::nullopt);
}

// Empties the queues at once, so the player gets nothing old while the thread still has to seek.
// Of several jumps before that, the last one counts.
void MediaDecoder::JumpTo(double seconds) {
  std::lock_guard guard(lock_);
  jump_ = seconds;
  isAtEnd_ = false;
  clock_ = readUntil_ = soundUntil_ = 0;
  pictures_.clear();
  sound_.clear();
  changed_.notify_all();
}

void MediaDecoder::SetLooping(bool loops) {
  std::lock_guard guard(lock_);
  if (std::exchange(loops_, loops) != loops) changed_.notify_all();
}

std::optional<MediaDecoder::Shown> MediaDecoder::TakePicture(double clock, double step) {
  std::lock_guard guard(lock_);
  std::optional<Shown> shown;
  // Of several due pictures only the newest is returned; the earlier ones are discarded.
  while (!pictures_.empty() && pictures_.front().due <= clock) {
    shown = std::move(pictures_.front());
    pictures_.pop_front();
  }
  step_ = step;
  // A paused player that calls with the same clock and gets no picture doesn't wake the thread.
  if (std::exchange(clock_, clock) != clock || shown) changed_.notify_all();
  return shown;
}

// May return fewer samples than asked for, even 0; the rest of the buffer is left untouched.
size_t MediaDecoder::ReadSound(std::span<int16_t> samples) {
  std::lock_guard guard(lock_);
  auto count = std::min(samples.size(), sound_.size());
  auto end = sound_.begin() + ptrdiff_t(count);
  std::copy(sound_.begin(), end, samples.begin());
  sound_.erase(sound_.begin(), end);
  if (count > 0) changed_.notify_all();
  return count;
}

bool MediaDecoder::HasSoundEnded() {
  std::lock_guard guard(lock_);
  return isAtEnd_ && !WillRepeat() && sound_.empty();
}

double MediaDecoder::ReadyUntil() {
  std::lock_guard guard(lock_);
  return readUntil_;
}

std::optional<double> MediaDecoder::End() {
  std::lock_guard guard(lock_);
  // While another pass is coming, the end would move on with it, so none is given.
  if (!isAtEnd_ || WillRepeat()) return {};
  return readUntil_;
}

}  // namespace Engine
