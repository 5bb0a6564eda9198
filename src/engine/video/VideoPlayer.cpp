/*
 * Plays a video by asking its decoder anew in each frame. Prepare starts the decoder; a later
 * OnUpdate takes its answer, and from then on moves the clock, shows the picture that is due and
 * looks for the end. The time in the file is the sum of `clock`, counted from the last jump, and
 * `toFileTime`. Jumps go through JumpTo, which drops the sound stream; MoveClock then makes a new
 * one.
 */
#include "engine/video/VideoPlayer.h"

#include <algorithm>

#include "engine/base/Logger.h"
#include "engine/media/MediaThreads.h"

namespace Engine {
namespace {

// Lets an AudioSource read the decoder's sound. It shares the decoder, which so lives as long as
// an output still holds the stream.
struct VideoSound : AudioStream {
  VideoSound(std::shared_ptr<MediaDecoder> decoder, const MediaFacts& facts)
      : decoder(decoder), facts(facts) {}
  int SampleRate() const override { return facts.sampleRate; }
  int Channels() const override { return facts.channels; }
  size_t Read(std::span<int16_t> to) override { return decoder->ReadSound(to); }
  bool HasEnded() const override { return decoder->HasSoundEnded(); }

  std::shared_ptr<MediaDecoder> decoder;
  MediaFacts facts;
};

}  // namespace

void VideoPlayer::DescribeOperations(OperationTable& table) {
  table.Add("Prepare", &VideoPlayer::Prepare);
  table.Add("Play", &VideoPlayer::Play);
  table.Add("Pause", &VideoPlayer::Pause);
  table.Add("Stop", &VideoPlayer::Stop);
}

void VideoPlayer::OnComponentEnabled() {
  if (playsWhenEnabled) Play();
}

void VideoPlayer::OnComponentDisabled() { Pause(); }

void VideoPlayer::SetAddress(HttpRequest file) {
  if (IsHeard()) output->Stop();
  *state_ = State();
  file_ = std::move(file);
}

void VideoPlayer::Prepare() {
  if (state_->decoder || Address().empty()) return;
  state_->decoder = GetApp().Service<MediaThreads>().Start([file = file_](auto& isCancelled) {
    return MediaFile::Open(file, MediaFile::Sound | MediaFile::Pictures, isCancelled);
  });
}

void VideoPlayer::TakeAnswer() {
  auto answer = state_->decoder->TakeAnswer();
  if (!answer) return;
  // Cleared on failure as well, or a Play that waited for a broken file would carry over to a
  // later Prepare.
  bool playsNext = std::exchange(state_->playsNext, false);
  if (!*answer) {
    state_->decoder = nullptr;
    std::string error = answer->Error();
    Logger::Error("Video " + Address() + ": " + error);
    Failed.Raise(error);
    return;
  }
  State& state = *state_;
  state.facts = **answer;
  state.isPrepared = true;
  if (Width() > 0) {
    state.texture = std::make_shared<Texture>(Picture(Width(), Height(), Color::Black), "Video");
    state.texture->wrap = TextureWrap::Clamp;
    state.texture->hasMipmaps = false;
  }
  Prepared.Raise(*this);
  if (playsNext) Play();
}

void VideoPlayer::Play() {
  State& state = *state_;
  if (!state.isPrepared) {
    state.playsNext = true;
    Prepare();
    return;
  }
  if (state.isPlaying || !IsActiveAndEnabled()) return;
  auto end = state.decoder->End();
  if (end && state.clock >= *end) JumpTo(0);
  // The output was switched off in between, or plays something else now.
  if (state.sound && !IsHeard()) JumpTo(Time());
  state.isPlaying = state.isOnTarget = true;
  if (IsHeard()) output->Play();
}

void VideoPlayer::Pause() {
  // Also takes back a Play that still waits for the file.
  state_->isPlaying = state_->playsNext = false;
  if (IsHeard()) output->Pause();
}

void VideoPlayer::Stop() {
  Pause();
  // Before the file is prepared both are 0, so JumpTo isn't called without a decoder.
  if (state_->clock > 0 || state_->toFileTime > 0) JumpTo(0);
}

double VideoPlayer::Time() const {
  double time = std::max(0.0, state_->clock + state_->toFileTime);
  return Length() > 0 ? std::min(time, Length()) : time;
}

void VideoPlayer::SetTime(double seconds) {
  if (state_->isPrepared) JumpTo(std::clamp(seconds, 0.0, Length() > 0 ? Length() : seconds));
}

// The output stops first, while `sound` still tells that the stream is ours. After a jump to 30
// the clock is 0 and `toFileTime` 30, so Time gives 30 at once.
void VideoPlayer::JumpTo(double seconds) {
  State& state = *state_;
  if (IsHeard()) output->Stop();
  state.sound = nullptr;
  state.clock = 0;
  state.toFileTime = seconds;
  state.decoder->JumpTo(seconds);
}

bool VideoPlayer::IsHeard() const { return state_->sound && output && output->Stream() == state_->sound; }

AudioSource& VideoPlayer::FindOutput() {
  if (!output) output = Owner().GetComponentInChildren<AudioSource>(true);
  if (!output) output = Owner().AddComponent<AudioSource>();
  return *output;
}

void VideoPlayer::OnUpdate() {
  if (!state_->decoder) return;
  if (!state_->isPrepared) TakeAnswer();
  if (!state_->isPrepared) return;
  state_->decoder->SetLooping(loops);
  if (state_->isPlaying) MoveClock();
  ShowPicture();
  if (!state_->isPlaying) return;
  auto end = state_->decoder->End();
  if (!end || state_->clock < *end - 0.001) return;
  // Stays exactly on the end, by which the next Play knows that it has to start over. The pause
  // comes before the signal, so a handler may call Play.
  state_->clock = *end;
  Pause();
  Finished.Raise();
}

// The sound leads. Where there is none, the app's clock does, but it waits for the decoder.
void VideoPlayer::MoveClock() {
  State& state = *state_;
  if (state.facts.channels > 0 && !state.sound) {
    state.sound = std::make_shared<VideoSound>(state.decoder, state.facts);
    FindOutput().PlayStream(state.sound);
  } else if (IsHeard()) {
    state.clock = std::max(state.clock, output->Time());
  } else {
    // With the clock at 4.00, a frame of 0.03 and a decoder ready until 4.02, the clock goes to
    // 4.02. `ready` is never less than the clock, so time doesn't run back.
    double ready = std::max(state.clock, state.decoder->ReadyUntil());
    state.clock = std::min(state.clock + GetApp().Time().RealDelta(), ready);
  }
}

void VideoPlayer::ShowPicture() {
  State& state = *state_;
  auto shown = state.decoder->TakePicture(state.clock, GetApp().Time().RealDelta());
  if (!shown) return;
  state.texture->SetPixels(std::move(shown->picture));
  if (state.isOnTarget && target) target->OwnMaterial().SetMainTexture(state.texture);
  // In a loop of 10 seconds the picture due at 10 has the file time 0. So `toFileTime` falls from
  // 0 to -10, Time begins at 0 again, and the drop counts as a finished round.
  double toFileTime = shown->fileTime - shown->due;
  bool hasStartedOver = toFileTime < state.toFileTime - 0.001;
  state.toFileTime = toFileTime;
  if (hasStartedOver) Finished.Raise();
}

}  // namespace Engine
