#include "engine/media/MediaFile.h"

#include <algorithm>
#include <cmath>
#include <mutex>
#include <thread>

#include "engine/base/LowerCase.h"
#include "engine/media/FFmpeg.h"
#include "engine/media/MediaFrameContent.h"
#include "engine/media/RemoteFile.h"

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

struct Memory {
  std::shared_ptr<const Bytes> bytes;
  int64_t at = 0;

  static int Read(void* self, uint8_t* to, int wanted) {
    Memory& memory = *static_cast<Memory*>(self);
    int64_t count = std::min<int64_t>(wanted, int64_t(memory.bytes->size()) - memory.at);
    if (count <= 0) return AVERROR_EOF;
    std::copy_n(memory.bytes->data() + memory.at, count, to);
    memory.at += count;
    return int(count);
  }

  static int64_t Seek(void* self, int64_t offset, int from) {
    Memory& memory = *static_cast<Memory*>(self);
    int64_t size = int64_t(memory.bytes->size());
    if (from & AVSEEK_SIZE) return size;
    int64_t start = from == SEEK_CUR ? memory.at : from == SEEK_END ? size : 0;
    if (start + offset < 0 || start + offset > size) return AVERROR(EINVAL);
    return memory.at = start + offset;
  }
};

// FFmpeg 5.1 writes outside its memory when an MP4 file tells wrongly how it is encrypted ("tenc"), also in a
// compressed part ("cmov"). Nobody could play such a file anyway: FFmpeg sees other names.
struct WithoutEncryption {
  AVIOContext* source;
  uint32_t last = 0;  // four letters

  static int Read(void* self, uint8_t* to, int wanted) {
    WithoutEncryption& file = *static_cast<WithoutEncryption*>(self);
    int count = avio_read_partial(file.source, to, wanted);
    for (int i = 0; i < count; ++i) {
      file.last = file.last << 8 | to[i];
      if (file.last == MKBETAG('t', 'e', 'n', 'c') || file.last == MKBETAG('c', 'm', 'o', 'v')) to[i] = '-';
    }
    return count == 0 ? AVERROR_EOF : count;
  }

  static int64_t Seek(void* self, int64_t offset, int from) {
    WithoutEncryption& file = *static_cast<WithoutEncryption*>(self);
    if (from & AVSEEK_SIZE) return avio_size(file.source);
    file.last = 0;
    return avio_seek(file.source, offset, from);
  }
};

int QuarterTurns(const AVStream& stream) {
  const uint8_t* matrix = av_stream_get_side_data(&stream, AV_PKT_DATA_DISPLAYMATRIX, nullptr);
  if (!matrix) return 0;
  double degrees = av_display_rotation_get(reinterpret_cast<const int32_t*>(matrix));
  return std::isnan(degrees) ? 0 : (int(std::lround(degrees / 90)) % 4 + 4) % 4;
}

// The width at which the pictures are meant to be shown: their pixels may be oblong.
int ShownWidth(AVFormatContext& format, AVStream& stream) {
  constexpr double mostOblong = 8;  // more is a mistake
  double width = av_q2d(av_guess_sample_aspect_ratio(&format, &stream, nullptr));
  bool isKnown = width >= 1 / mostOblong && width <= mostOblong;
  return int(std::lround(stream.codecpar->width * (isKnown ? width : 1)));
}

}  // namespace

struct SoundForm {
  AVSampleFormat format = AV_SAMPLE_FMT_NONE;
  int rate = 0, channels = 0;
  bool operator==(const SoundForm&) const = default;
};

struct MediaFile::State {
  Memory memory;
  ReaderPtr reader;                    // for files in memory
  std::unique_ptr<RemoteFile> remote;  // for those on a server
  std::unique_ptr<AVIOContext, FreeByAddress<avio_closep>> local;
  WithoutEncryption harmless{};
  ReaderPtr harmlessReader;
  const std::atomic<bool>* isCancelled = nullptr;
  FormatPtr format;
  CodecPtr sound, pictures;
  int soundStream = -1, pictureStream = -1;
  int width = 0, height = 0;  // before they are turned
  int quarterTurns = 0;
  SoundForm soundForm;  // that the resampler takes
  ResamplerPtr resampler;
  int sampleRate = 0, channels = 0;  // that it gives
  PacketPtr packet{av_packet_alloc()};
  FramePtr frame{av_frame_alloc()};
  AVCodecContext* fed = nullptr;  // may have more to give from the last packet
  bool isDraining = false;

  Result<void> OpenStream(AVMediaType type, CodecPtr& codec, int& stream);
  Result<void> OpenResampler(const SoundForm& form);
  double TimeOf(const AVFrame& decoded, int stream) const;
  MediaSound TakeSound();
  Piece TakeFrom(AVCodecContext* codec);
  bool Feed();
};

Result<void> MediaFile::State::OpenStream(AVMediaType type, CodecPtr& codec, int& stream) {
  const AVCodec* decoder = nullptr;
  int found = av_find_best_stream(format.get(), type, -1, -1, &decoder, 0);
  if (found < 0) return {};
  codec.reset(avcodec_alloc_context3(decoder));
  codec->codec_whitelist = av_strdup(Decoders);
  avcodec_parameters_to_context(codec.get(), format->streams[found]->codecpar);
  codec->pkt_timebase = format->streams[found]->time_base;
  codec->thread_count = std::clamp(int(std::thread::hardware_concurrency()), 1, 4);
  if (int error = avcodec_open2(codec.get(), decoder, nullptr); error < 0) {
    codec.reset();
    return Failure{"can't decode it: " + MediaError(error)};
  }
  stream = found;
  return {};
}

// Also when the sound changes its form in the middle of the file: what comes out keeps the first form.
Result<void> MediaFile::State::OpenResampler(const SoundForm& form) {
  if (form.channels <= 0 || form.rate <= 0) return Failure{"its sound has no known format"};
  if (channels == 0) {
    channels = std::min(form.channels, 2);
    sampleRate = form.rate;
  }
  AVChannelLayout from, to;
  av_channel_layout_default(&from, form.channels);
  av_channel_layout_default(&to, channels);
  SwrContext* made = nullptr;
  int error = swr_alloc_set_opts2(&made, &to, AV_SAMPLE_FMT_S16, sampleRate, &from, form.format, form.rate, 0,
                                  nullptr);
  resampler.reset(made);
  if (error >= 0) error = swr_init(made);
  if (error < 0) return Failure{"can't convert its sound: " + MediaError(error)};
  soundForm = form;
  return {};
}

MediaFile::MediaFile(std::unique_ptr<State> state) : state_(std::move(state)) {}
MediaFile::~MediaFile() = default;

Result<std::unique_ptr<MediaFile>> MediaFile::Open(std::shared_ptr<const Bytes> file, int parts) {
  auto state = std::make_unique<State>();
  state->memory.bytes = std::move(file);
  auto* buffer = static_cast<uint8_t*>(av_malloc(BufferSize));
  state->reader.reset(
      avio_alloc_context(buffer, BufferSize, 0, &state->memory, Memory::Read, nullptr, Memory::Seek));
  return Finish(std::move(state), "", parts);
}

Result<std::unique_ptr<MediaFile>> MediaFile::Open(const std::string& address, int parts,
                                                   const std::atomic<bool>& isCancelled) {
  auto state = std::make_unique<State>();
  state->isCancelled = &isCancelled;
  std::string scheme = LowerCase(address.substr(0, address.find("://")));
  if (scheme == "http" || scheme == "https") {
    auto remote = RemoteFile::Open(scheme + address.substr(scheme.size()), isCancelled);
    if (!remote) return remote.AsFailure();
    state->remote = remote.Take();
    return Finish(std::move(state), "", parts);
  }
  return Finish(std::move(state), address, parts);
}

Result<std::unique_ptr<MediaFile>> MediaFile::Finish(std::unique_ptr<State> state, const std::string& address,
                                                     int parts) {
  static std::once_flag isQuiet;
  std::call_once(isQuiet, [] { av_log_set_level(AV_LOG_FATAL); });  // failures are returned
  AVFormatContext* format = avformat_alloc_context();
  if (state->isCancelled) {
    format->interrupt_callback = {
        [](void* flag) { return int(static_cast<const std::atomic<bool>*>(flag)->load()); },
        const_cast<std::atomic<bool>*>(state->isCancelled)};
  }
  AVDictionary* options = nullptr;
  av_dict_set(&options, "format_whitelist", Formats, 0);
  av_dict_set(&options, "codec_whitelist", Decoders, 0);  // also for its first look into the file
  av_dict_set(&options, "protocol_whitelist", "file", 0);
  int error = 0;
  if (!address.empty()) {
    AVIOContext* file = nullptr;
    error = avio_open(&file, (address.starts_with("file:") ? address : "file:" + address).c_str(),
                      AVIO_FLAG_READ);
    state->local.reset(file);
  }
  if (error >= 0) {
    AVIOContext* source = state->reader   ? state->reader.get()
                          : state->remote ? state->remote->Reader()
                                          : state->local.get();
    state->harmless.source = source;
    state->harmlessReader.reset(avio_alloc_context(static_cast<uint8_t*>(av_malloc(BufferSize)), BufferSize,
                                                   0, &state->harmless, WithoutEncryption::Read, nullptr,
                                                   WithoutEncryption::Seek));
    state->harmlessReader->seekable = source->seekable;
    format->pb = state->harmlessReader.get();
    error =
        avformat_open_input(&format, address.c_str(), nullptr, &options);  // frees the format when it fails
  } else {
    avformat_free_context(format);
  }
  av_dict_free(&options);
  if (error < 0) return Failure{"can't open the media file: " + MediaError(error)};
  state->format.reset(format);
  if (error = avformat_find_stream_info(format, nullptr); error < 0) {
    return Failure{"can't read the media file: " + MediaError(error)};
  }
  if (state->remote) {
    state->remote->AllowJumps();
    format->pb->seekable = state->remote->Reader()->seekable;
  }

  Result<void> opened;
  if (parts & Sound) opened = state->OpenStream(AVMEDIA_TYPE_AUDIO, state->sound, state->soundStream);
  if (opened && state->sound) {
    opened = state->OpenResampler(
        {state->sound->sample_fmt, state->sound->sample_rate, state->sound->ch_layout.nb_channels});
  }
  if (opened && (parts & Pictures)) {
    opened = state->OpenStream(AVMEDIA_TYPE_VIDEO, state->pictures, state->pictureStream);
  }
  if (!opened) return opened.AsFailure();
  if (!state->sound && !state->pictures) return Failure{"the media file has nothing to play"};
  if (state->pictures) {
    AVStream& stream = *format->streams[state->pictureStream];
    state->width = ShownWidth(*format, stream);
    state->height = state->pictures->height;
    state->quarterTurns = QuarterTurns(stream);
  }
  for (unsigned i = 0; i < format->nb_streams; ++i) {
    bool isUsed = int(i) == state->soundStream || int(i) == state->pictureStream;
    if (!isUsed) format->streams[i]->discard = AVDISCARD_ALL;
  }
  return std::unique_ptr<MediaFile>(new MediaFile(std::move(state)));
}

bool MediaFile::HasSound() const { return state_->sound != nullptr; }
int MediaFile::SampleRate() const { return state_->sampleRate; }
int MediaFile::Channels() const { return state_->channels; }

int MediaFile::Width() const { return state_->quarterTurns % 2 ? state_->height : state_->width; }
int MediaFile::Height() const { return state_->quarterTurns % 2 ? state_->width : state_->height; }

double MediaFile::FrameRate() const {
  if (!state_->pictures) return 0;
  AVStream* stream = state_->format->streams[state_->pictureStream];
  return av_q2d(av_guess_frame_rate(state_->format.get(), stream, nullptr));
}

double MediaFile::Length() const {
  return state_->format->duration > 0 ? double(state_->format->duration) / AV_TIME_BASE : 0;
}

double MediaFile::State::TimeOf(const AVFrame& decoded, int stream) const {
  if (decoded.best_effort_timestamp == AV_NOPTS_VALUE) return 0;
  double start = format->start_time == AV_NOPTS_VALUE ? 0 : double(format->start_time) / AV_TIME_BASE;
  return double(decoded.best_effort_timestamp) * av_q2d(format->streams[stream]->time_base) - start;
}

MediaSound MediaFile::State::TakeSound() {
  MediaSound piece;
  piece.time = TimeOf(*frame, soundStream);
  SoundForm form{AVSampleFormat(frame->format), frame->sample_rate, frame->ch_layout.nb_channels};
  if (form != soundForm && !OpenResampler(form)) return piece;
  piece.samples.resize(size_t(swr_get_out_samples(resampler.get(), frame->nb_samples)) * channels);
  auto* to = reinterpret_cast<uint8_t*>(piece.samples.data());
  int count = swr_convert(resampler.get(), &to, int(piece.samples.size()) / channels,
                          const_cast<const uint8_t**>(frame->extended_data), frame->nb_samples);
  piece.samples.resize(size_t(std::max(count, 0)) * channels);
  return piece;
}

MediaFile::Piece MediaFile::State::TakeFrom(AVCodecContext* codec) {
  if (avcodec_receive_frame(codec, frame.get()) < 0) return MediaEnd{};
  if (codec == sound.get()) return TakeSound();
  auto content = std::make_shared<MediaFrame::Content>();
  content->quarterTurns = quarterTurns;
  content->frame = std::exchange(frame, FramePtr(av_frame_alloc()));
  double time = TimeOf(*content->frame, pictureStream);
  return MediaFrame(std::move(content), time);
}

// Gives the next packet to its decoder. False at the end of the file.
bool MediaFile::State::Feed() {
  while (av_read_frame(format.get(), packet.get()) >= 0) {
    int stream = packet->stream_index;
    fed = stream == soundStream ? sound.get() : stream == pictureStream ? pictures.get() : nullptr;
    bool isTaken = fed && avcodec_send_packet(fed, packet.get()) >= 0;
    av_packet_unref(packet.get());
    if (isTaken) return true;
  }
  return false;
}

MediaFile::Piece MediaFile::Next() {
  State& state = *state_;
  while (!state.isDraining) {
    if (state.fed) {
      Piece piece = state.TakeFrom(state.fed);
      if (!std::holds_alternative<MediaEnd>(piece)) return piece;
    }
    if (state.Feed()) continue;
    // The decoders may hold some last pieces back.
    state.isDraining = true;
    for (auto* codec : {state.sound.get(), state.pictures.get()}) {
      if (codec) avcodec_send_packet(codec, nullptr);
    }
  }
  for (auto* codec : {state.sound.get(), state.pictures.get()}) {
    if (!codec) continue;
    Piece piece = state.TakeFrom(codec);
    if (!std::holds_alternative<MediaEnd>(piece)) return piece;
  }
  return MediaEnd{};
}

bool MediaFile::Seek(double seconds) {
  State& state = *state_;
  int64_t start = state.format->start_time == AV_NOPTS_VALUE ? 0 : state.format->start_time;
  auto time = int64_t(std::max(seconds, 0.0) * AV_TIME_BASE) + start;
  AVFormatContext* format = state.format.get();
  bool isDone = avformat_seek_file(format, -1, INT64_MIN, time, time, 0) >= 0 ||
                av_seek_frame(format, -1, 0, AVSEEK_FLAG_BYTE) >= 0;  // to the start
  if (!isDone) return false;
  for (auto* codec : {state.sound.get(), state.pictures.get()}) {
    if (codec) avcodec_flush_buffers(codec);
  }
  state.fed = nullptr;
  state.isDraining = false;
  return true;
}

}  // namespace Engine
