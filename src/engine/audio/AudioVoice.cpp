/*
 * Plays one sound through one OpenAL source. A clip is attached as a single whole buffer, while a
 * stream is cut into short pieces that Feed queues, and removes again once they were heard.
 * `pieces_` mirrors OpenAL's queue in the same order, which is what lets Feed, Time and ReadAhead
 * match OpenAL's counts with samples. Feed has to be called regularly, or a stream falls silent
 * when its queue runs dry.
 */
#include "engine/audio/AudioVoice.h"

#include <AL/alext.h>

#include <algorithm>
#include <cmath>

#include "engine/base/Logger.h"

namespace Engine {
namespace {

// Ten pieces of 0.05 s make a queue of at most half a second, which is the longest gap between two
// calls of Feed that a stream can bridge.
constexpr size_t PiecesAhead = 10;
constexpr double PieceLength = 0.05;  // seconds

}  // namespace

AudioVoice::AudioVoice(std::shared_ptr<AudioDevice> device, AudioClipPtr clip, bool isOneChannel,
                       double startTime)
    : device_(std::move(device)), clip_(std::move(clip)), isOneChannel_(isOneChannel) {
  alGenSources(1, &source_);
  if (alGetError() != AL_NO_ERROR) Logger::Warning("Audio: too many sounds at once");
  // Positions count from the listener, as SetPlace gets them, so OpenAL's own listener needn't be
  // moved.
  alSourcei(source_, AL_SOURCE_RELATIVE, AL_TRUE);
  alSourcei(source_, AL_BUFFER, ALint(device_->BufferFor(*clip_, isOneChannel)));
  SetTime(startTime);
}

AudioVoice::AudioVoice(std::shared_ptr<AudioDevice> device, std::shared_ptr<AudioStream> stream,
                       bool isOneChannel)
    : device_(std::move(device)), stream_(std::move(stream)), isOneChannel_(isOneChannel) {
  alGenSources(1, &source_);
  alSourcei(source_, AL_SOURCE_RELATIVE, AL_TRUE);
}

AudioVoice::~AudioVoice() {
  // OpenAL takes the buffers off only a source that isn't playing or paused, and deletes only
  // buffers that no source uses; hence this order. A clip's buffer came from the device and isn't
  // deleted here.
  alSourceStop(source_);
  alSourcei(source_, AL_BUFFER, 0);
  alDeleteSources(1, &source_);
  for (Piece& piece : pieces_) alDeleteBuffers(1, &piece.buffer);
}

ALint AudioVoice::Get(ALenum property) const {
  ALint value = 0;
  alGetSourcei(source_, property, &value);
  return value;
}

void AudioVoice::SetRunning(bool running) {
  // Playing a source that already plays would start it from the beginning, and AudioSource calls
  // this again and again.
  if (isRunning_ == running) return;
  isRunning_ = running;
  if (running)
    alSourcePlay(source_);
  else
    alSourcePause(source_);
}

void AudioVoice::SetLooping(bool loops) {
  // OpenAL would repeat only the pieces that are queued just now, so a stream has to start over by
  // itself.
  if (clip_)
    alSourcei(source_, AL_LOOPING, loops);
  else
    stream_->SetLooping(loops);
}

void AudioVoice::SetLoudness(float loudness) { alSourcef(source_, AL_GAIN, std::max(loudness, 0.0f)); }

// The direction has length 1 or is zero; distance is part of the loudness instead. A blend of 1
// gives a radius of 0, a point; 0.5 gives 1, which reaches the listener. The first check also
// keeps the division below from zero.
void AudioVoice::SetPlace(Vec3 direction, float blend) {
  if (blend <= 0 || direction == Vec3(0)) {
    alSource3f(source_, AL_POSITION, 0, 0, 0);
    return;
  }
  // A source as wide as the world comes from everywhere. OpenAL looks along -z.
  alSourcef(source_, AL_SOURCE_RADIUS, (1 - blend) / blend);
  alSource3f(source_, AL_POSITION, direction.x, direction.y, -direction.z);
}

void AudioVoice::Feed() {
  if (!stream_) return;
  ALuint done[PiecesAhead];
  // While it rests nothing is heard, though OpenAL says so of one that had run dry before.
  ALsizei doneCount = isRunning_ ? std::min(Get(AL_BUFFERS_PROCESSED), ALint(PiecesAhead)) : 0;
  if (doneCount > 0) alSourceUnqueueBuffers(source_, doneCount, done);
  for (ALsizei i = 0; i < doneCount; ++i) {
    // Unqueueing lowers OpenAL's offset by the length of the piece, and this adds it again, so
    // Time doesn't jump back: 2500 becomes 2400 + 100.
    heardMoments_ += pieces_.front().samples.size() / size_t(Channels());
    alDeleteBuffers(1, &pieces_.front().buffer);
    pieces_.pop_front();
  }
  while (pieces_.size() < PiecesAhead) {
    std::vector<int16_t> samples(size_t(SampleRate() * PieceLength) * size_t(Channels()));
    samples.resize(stream_->Read(samples));
    // Nothing there now needn't be the end; the next Feed asks again.
    if (samples.empty()) break;
    fedMoments_ += samples.size() / size_t(Channels());
    Piece& piece = pieces_.emplace_back(Piece{0, std::move(samples)});
    alGenBuffers(1, &piece.buffer);
    AudioDevice::Fill(piece.buffer, piece.samples, Channels(), isOneChannel_, SampleRate());
    alSourceQueueBuffers(source_, 1, &piece.buffer);
  }
  // It stops by itself when samples came too late.
  if (isRunning_ && !pieces_.empty() && Get(AL_SOURCE_STATE) != AL_PLAYING) alSourcePlay(source_);
}

bool AudioVoice::HasEnded() const {
  if (stream_) return pieces_.empty() && stream_->HasEnded();
  // Sources may also stop because their device is gone. That must not pass for the end, as the
  // sound is to go on with another device.
  return isRunning_ && Get(AL_SOURCE_STATE) == AL_STOPPED && !device_->IsLost();
}

double AudioVoice::Time() const {
  return double(heardMoments_ + size_t(std::max(Get(AL_SAMPLE_OFFSET), 0))) / SampleRate();
}

void AudioVoice::SetTime(double seconds) {
  if (!clip_) return;
  auto moment = int64_t(std::max(seconds, 0.0) * clip_->sampleRate);
  // OpenAL refuses offsets outside the buffer. At 44100 Hz, 5 s in a clip of 2 s is moment 220500
  // and becomes 88199, the last one.
  alSourcei(source_, AL_SAMPLE_OFFSET, ALint(std::min(moment, int64_t(clip_->MomentCount()) - 1)));
}

void AudioVoice::ReadAhead(std::span<float> samples) const {
  size_t channels = size_t(Channels()), moment = size_t(std::max(Get(AL_SAMPLE_OFFSET), 0)), filled = 0;
  auto take = [&](const std::vector<int16_t>& from) {
    for (; filled < samples.size() && moment * channels < from.size(); ++moment) {
      samples[filled++] = float(from[moment * channels]) / 32768;
    }
    // The offset applies to the clip or the first piece only; later pieces are read from their
    // start.
    moment = 0;
  };
  if (clip_) take(clip_->samples);
  for (const Piece& piece : pieces_) take(piece.samples);
  std::fill(samples.begin() + ptrdiff_t(filled), samples.end(), 0.0f);
}

}  // namespace Engine
