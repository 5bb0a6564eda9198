/*
 * Lets FFmpeg read a media file through the callbacks of a MediaSource and turns it into timed
 * pieces of 16-bit sound and decoded pictures. Open must succeed before Next or Seek is called, as
 * it sets up the demuxer, the decoders and the resampler. Next empties the decoder that was fed
 * last, then lets Feed give out another packet, and at the file's end drains both decoders. Seek
 * moves the demuxer and clears what the decoders still hold, so that Next can go on from there,
 * even after the end.
 */
#include "engine/decoding/MediaReader.h"

#include <algorithm>
#include <cmath>

namespace Engine {
namespace {

// Only formats that hold their media themselves: play lists could name any local file.
constexpr const char* Formats = "wav,ogg,mp3,flac,aac,aiff,mov,mp4,matroska,webm,avi,mpegts,mpeg";
// What people's files hold. FFmpeg knows hundreds more, rarely used, and some of them write outside their
// memory.
constexpr const char* Decoders =
    "h264,hevc,vp8,vp9,libdav1d,mpeg4,msmpeg4,mpeg1video,mpeg2video,h263,theora,mjpeg,png,prores,qtrle,"
    "aac,aac_latm,mp3float,mp2,ac3,eac3,vorbis,opus,speex,flac,alac,amrnb,adpcm_ms,adpcm_ima_wav,"
    "pcm_u8,pcm_s8,pcm_s16le,pcm_s16be,pcm_s24le,pcm_s24be,pcm_s32le,pcm_s32be,pcm_f32le,pcm_f32be,"
    "pcm_f64le,pcm_alaw,pcm_mulaw";
constexpr int BufferSize = 64 * 1024;

int QuarterTurns(const AVStream& stream) {
  const uint8_t* matrix = av_stream_get_side_data(&stream, AV_PKT_DATA_DISPLAYMATRIX, nullptr);
  if (!matrix) return 0;
  double degrees = av_display_rotation_get(reinterpret_cast<const int32_t*>(matrix));
  // Turns any angle into 0 to 3 counterclockwise quarter turns. For -90 degrees, lround gives -1,
  // the remainder stays -1, and adding 4 makes it 3. A matrix without a usable angle gives NaN and
  // counts as not turned.
  return std::isnan(degrees) ? 0 : (int(std::lround(degrees / 90)) % 4 + 4) % 4;
}

// The width at which the pictures are meant to be shown: their pixels may be oblong.
int ShownWidth(AVFormatContext& format, AVStream& stream) {
  constexpr double mostOblong = 8;  // more is a mistake
  double width = av_q2d(av_guess_sample_aspect_ratio(&format, &stream, nullptr));
  // An unknown ratio comes as 0 and falls out here, so the width stays as it is. A known one of
  // 16:15 makes 768 out of 720.
  bool isKnown = width >= 1 / mostOblong && width <= mostOblong;
  return int(std::lround(stream.codecpar->width * (isKnown ? width : 1)));
}

}  // namespace

MediaReader::MediaReader(MediaSource source) : source_(std::move(source)) {
  // Must come from av_malloc, because FFmpeg may free it and put another in its place.
  auto* buffer = static_cast<uint8_t*>(av_malloc(BufferSize));
  // FFmpeg keeps this pointer for its callbacks, so the reader must stay at its address.
  reader_.reset(avio_alloc_context(buffer, BufferSize, 0, this, Read, nullptr, Jump));
  reader_->seekable = source_.canJump ? AVIO_SEEKABLE_NORMAL : 0;
}

int MediaReader::Read(void* self, uint8_t* to, int wanted) {
  auto& reader = *static_cast<MediaReader*>(self);
  const auto count = int(reader.source_.read(reader.place_, {to, size_t(wanted)}));
  reader.place_ += count;
  // FFmpeg wants AVERROR_EOF at the end, not 0.
  return count > 0 ? count : AVERROR_EOF;
}

int64_t MediaReader::Jump(void* self, int64_t offset, int from) {
  auto& reader = *static_cast<MediaReader*>(self);
  const int64_t size = reader.source_.size;
  // With AVSEEK_SIZE, FFmpeg only asks for the size, and the place must not move. A negative size
  // means that it isn't known.
  if (from & AVSEEK_SIZE) return size < 0 ? AVERROR(ENOSYS) : size;
  if (from == SEEK_END && size < 0) return AVERROR(ENOSYS);
  // With SEEK_END, a size of 1000 and an offset of -128 lead to 872. A place behind the end is
  // accepted, and what is there is left to the source's read.
  int64_t place = offset + (from == SEEK_CUR ? reader.place_ : from == SEEK_END ? size : 0);
  if (place < 0) return AVERROR(EINVAL);
  return reader.place_ = place;
}

Result<void> MediaReader::OpenStream(AVMediaType type, CodecPtr& codec, int& stream) {
  const AVCodec* decoder = nullptr;
  int found = av_find_best_stream(format_.get(), type, -1, -1, &decoder, 0);
  // No stream of this kind, or none with a decoder, is not an error: codec stays null, and Open
  // fails only when both are missing.
  if (found < 0) return {};
  codec.reset(avcodec_alloc_context3(decoder));
  // A copy, because the codec context frees this string itself.
  codec->codec_whitelist = av_strdup(Decoders);
  avcodec_parameters_to_context(codec.get(), format_->streams[found]->codecpar);
  codec->pkt_timebase = format_->streams[found]->time_base;
  codec->thread_count = std::clamp(av_cpu_count(), 1, 4);
  if (int error = avcodec_open2(codec.get(), decoder, nullptr); error < 0) {
    // An empty pointer is how the other methods see that there is no such decoder.
    codec.reset();
    return Failure{"can't decode it: " + MediaError(error)};
  }
  stream = found;
  return {};
}

// Also when the sound changes its form in the middle of the file: what comes out keeps the first form.
Result<void> MediaReader::OpenResampler(const SoundForm& form) {
  if (form.channels <= 0 || form.rate <= 0) return Failure{"its sound has no known format"};
  // Only the first form decides what comes out. Sound with 6 channels at 48000 comes out as 2
  // channels at 48000, and if mono at 44100 follows, it is converted to that as well.
  if (channels_ == 0) {
    channels_ = std::min(form.channels, 2);
    sampleRate_ = form.rate;
  }
  AVChannelLayout from, to;
  av_channel_layout_default(&from, form.channels);
  av_channel_layout_default(&to, channels_);
  SwrContext* made = nullptr;
  int error = swr_alloc_set_opts2(&made, &to, AV_SAMPLE_FMT_S16, sampleRate_, &from, form.format, form.rate,
                                  0, nullptr);
  resampler_.reset(made);
  if (error >= 0) error = swr_init(made);
  if (error < 0) return Failure{"can't convert its sound: " + MediaError(error)};
  soundForm_ = form;
  return {};
}

Result<MediaMessage> MediaReader::Open(bool withSound, bool withPictures) {
  AVFormatContext* format = avformat_alloc_context();
  // FFmpeg doesn't free a reader that was set from outside. reader_ is declared before format_ and
  // so outlives it.
  format->pb = reader_.get();
  AVDictionary* options = nullptr;
  av_dict_set(&options, "format_whitelist", Formats, 0);
  av_dict_set(&options, "codec_whitelist", Decoders, 0);  // also for its first look into the file
  av_dict_set(&options, "protocol_whitelist", "", 0);
  int error =
      avformat_open_input(&format, source_.name.c_str(), nullptr, &options);  // frees it when it fails
  av_dict_free(&options);
  if (error < 0) return Failure{"can't open the media file: " + MediaError(error)};
  // Taken over only now, since a failed opening has already freed it.
  format_.reset(format);
  if (error = avformat_find_stream_info(format, nullptr); error < 0) {
    return Failure{"can't read the media file: " + MediaError(error)};
  }
  // Until here, a source that can't jump was read without jumps. From now on they are allowed for
  // all sources, as Seek needs them.
  reader_->seekable = AVIO_SEEKABLE_NORMAL;

  Result<void> opened;
  if (withSound) opened = OpenStream(AVMEDIA_TYPE_AUDIO, sound_, soundStream_);
  // Each step runs only if those before it succeeded, so the first failure is the one reported.
  if (opened && sound_) {
    opened = OpenResampler({sound_->sample_fmt, sound_->sample_rate, sound_->ch_layout.nb_channels});
  }
  if (opened && withPictures) opened = OpenStream(AVMEDIA_TYPE_VIDEO, pictures_, pictureStream_);
  if (!opened) return opened.AsFailure();
  if (!sound_ && !pictures_) return Failure{"the media file has nothing to play"};
  for (unsigned i = 0; i < format->nb_streams; ++i) {
    bool isUsed = int(i) == soundStream_ || int(i) == pictureStream_;
    // The demuxer can then skip these streams instead of giving out packets that Feed would drop.
    if (!isUsed) format->streams[i]->discard = AVDISCARD_ALL;
  }
  return Facts();
}

MediaMessage MediaReader::Facts() const {
  MediaMessage facts{MediaMessage::Opened};
  facts.sampleRate = sampleRate_;
  facts.channels = channels_;
  // An unknown duration is a negative number, so length keeps its default.
  if (format_->duration > 0) facts.length = double(format_->duration) / AV_TIME_BASE;
  if (!pictures_) return facts;
  AVStream& stream = *format_->streams[pictureStream_];
  // Width and height are those before the quarter turns, which are told separately.
  facts.width = ShownWidth(*format_, stream);
  facts.height = pictures_->height;
  facts.quarterTurns = QuarterTurns(stream);
  facts.frameRate = av_q2d(av_guess_frame_rate(format_.get(), &stream, nullptr));
  return facts;
}

double MediaReader::TimeOf(const AVFrame& decoded, int stream) const {
  if (decoded.best_effort_timestamp == AV_NOPTS_VALUE) return 0;
  double start = format_->start_time == AV_NOPTS_VALUE ? 0 : double(format_->start_time) / AV_TIME_BASE;
  // Counts from the file's own start, which needn't be 0. With a time base of 1/90000, timestamp
  // 270000 is 3 s; if the file starts at 1.4 s, the result is 1.6.
  return double(decoded.best_effort_timestamp) * av_q2d(format_->streams[stream]->time_base) - start;
}

MediaReader::Samples MediaReader::TakeSound() {
  Samples piece{TimeOf(*frame_, soundStream_)};
  SoundForm form{AVSampleFormat(frame_->format), frame_->sample_rate, frame_->ch_layout.nb_channels};
  // Sound that can't be converted gives a piece without values. It isn't End, so it doesn't stop
  // Next's caller.
  if (form != soundForm_ && !OpenResampler(form)) return piece;
  // This is an upper bound that includes samples the resampler still holds; the real count cuts it
  // down below.
  piece.values.resize(size_t(swr_get_out_samples(resampler_.get(), frame_->nb_samples)) * channels_);
  auto* to = reinterpret_cast<uint8_t*>(piece.values.data());
  int count = swr_convert(resampler_.get(), &to, int(piece.values.size()) / channels_,
                          const_cast<const uint8_t**>(frame_->extended_data), frame_->nb_samples);
  piece.values.resize(size_t(std::max(count, 0)) * channels_);
  return piece;
}

MediaReader::Piece MediaReader::TakeFrom(AVCodecContext* codec) {
  // A negative result can mean that the decoder wants more input, is drained, or met damaged data.
  // Here End just says that it has nothing to give now.
  if (avcodec_receive_frame(codec, frame_.get()) < 0) return End{};
  if (codec == sound_.get()) return TakeSound();
  double time = TimeOf(*frame_, pictureStream_);
  // The picture goes to the caller, so a new empty frame must take its place for the next
  // decoding.
  return Frame{time, std::exchange(frame_, FramePtr(av_frame_alloc()))};
}

// Gives the next packet to its decoder. False at the end of the file.
bool MediaReader::Feed() {
  while (av_read_frame(format_.get(), packet_.get()) >= 0) {
    int stream = packet_->stream_index;
    fed_ = stream == soundStream_ ? sound_.get() : stream == pictureStream_ ? pictures_.get() : nullptr;
    // The decoder has room, because Next has emptied it first. A packet that it refuses is skipped
    // and the loop goes on to the next.
    bool isTaken = fed_ && avcodec_send_packet(fed_, packet_.get()) >= 0;
    // Needed for packets that nobody takes too. The decoder keeps its own reference to those it
    // accepted.
    av_packet_unref(packet_.get());
    if (isTaken) return true;
  }
  return false;
}

MediaReader::Piece MediaReader::Next() {
  while (!isDraining_) {
    if (fed_) {
      Piece piece = TakeFrom(fed_);
      if (!std::holds_alternative<End>(piece)) return piece;
    }
    if (Feed()) continue;
    // The decoders may hold some last pieces back.
    isDraining_ = true;
    // An empty packet tells a decoder that no more will come, so it gives out what it held back.
    // isDraining_ makes sure this happens once.
    for (auto* codec : {sound_.get(), pictures_.get()}) {
      if (codec) avcodec_send_packet(codec, nullptr);
    }
  }
  // Sound comes first here, whatever the times of the last pictures. Once both are empty, further
  // calls give End again until Seek.
  for (auto* codec : {sound_.get(), pictures_.get()}) {
    if (!codec) continue;
    Piece piece = TakeFrom(codec);
    if (!std::holds_alternative<End>(piece)) return piece;
  }
  return End{};
}

bool MediaReader::Seek(double seconds) {
  AVFormatContext* format = format_.get();
  int64_t start = format->start_time == AV_NOPTS_VALUE ? 0 : format->start_time;
  // Adds the start that TimeOf subtracts: 3 s in a file that starts at 1.4 s becomes 4'400'000
  // microseconds. Times below 0 count as 0.
  auto time = int64_t(std::max(seconds, 0.0) * AV_TIME_BASE) + start;
  // The wanted time is also the latest one allowed, so it lands there or earlier, and Next may
  // first give pieces from before it. The fallback goes to the file's first byte.
  bool isDone = avformat_seek_file(format, -1, INT64_MIN, time, time, 0) >= 0 ||
                av_seek_frame(format, -1, 0, AVSEEK_FLAG_BYTE) >= 0;  // to the start
  if (!isDone) return false;
  for (auto* codec : {sound_.get(), pictures_.get()}) {
    // Drops what was decoded for the old place and ends the draining, after which a decoder would
    // take no more packets.
    if (codec) avcodec_flush_buffers(codec);
  }
  fed_ = nullptr;
  isDraining_ = false;
  return true;
}

}  // namespace Engine
