#pragma once
#include <cstdint>
#include <variant>
#include <vector>

#include "engine/base/Result.h"
#include "engine/decoding/FFmpeg.h"
#include "engine/media/MediaMessage.h"
#include "engine/media/MediaSource.h"

namespace Engine {

// A sound or video file that FFmpeg reads and decodes piece by piece; its kind is told by its content.
class MediaReader {
 public:
  explicit MediaReader(MediaSource source);
  MediaReader(const MediaReader&) = delete;

  // What the app learns of it.
  Result<MediaMessage> Open(bool withSound, bool withPictures);

  struct End {};
  struct Samples {  // all channels of one moment after each other
    double time = 0;
    std::vector<int16_t> values;
  };
  struct Frame {
    double time = 0;
    FramePtr picture;
  };
  using Piece = std::variant<End, Samples, Frame>;
  // The next one in the order of the file. Damaged ones are left out.
  Piece Next();
  bool Seek(double seconds);

 private:
  struct SoundForm {
    AVSampleFormat format = AV_SAMPLE_FMT_NONE;
    int rate = 0, channels = 0;
    bool operator==(const SoundForm&) const = default;
  };
  static int Read(void* self, uint8_t* to, int wanted);
  static int64_t Jump(void* self, int64_t offset, int from);
  Result<void> OpenStream(AVMediaType type, CodecPtr& codec, int& stream);
  Result<void> OpenResampler(const SoundForm& form);
  MediaMessage Facts() const;
  double TimeOf(const AVFrame& decoded, int stream) const;
  Samples TakeSound();
  Piece TakeFrom(AVCodecContext* codec);
  bool Feed();

  MediaSource source_;
  int64_t place_ = 0;  // in the file
  ReaderPtr reader_;
  FormatPtr format_;
  CodecPtr sound_, pictures_;
  int soundStream_ = -1, pictureStream_ = -1;
  SoundForm soundForm_;  // that the resampler takes
  ResamplerPtr resampler_;
  int sampleRate_ = 0, channels_ = 0;  // that it gives
  PacketPtr packet_{av_packet_alloc()};
  FramePtr frame_{av_frame_alloc()};
  AVCodecContext* fed_ = nullptr;  // may have more to give from the last packet
  bool isDraining_ = false;
};

// Writes the frame's pixels as the app takes them. False: it can't be converted, or has too many.
bool ToPixels(const AVFrame& frame, uint8_t* to);

}  // namespace Engine
