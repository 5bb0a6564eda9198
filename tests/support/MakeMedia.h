/*
 * Encodes generated sine tones and pictures with FFmpeg and muxes them into one file, whose
 * container FFmpeg guesses from the path. Make() builds a MediaMaker: its constructor opens an
 * encoder and a stream for each codec that the recipe names and writes the header, then Run()
 * fills and encodes frame after frame and ends with the trailer. Both streams count their place in
 * `next`, in ticks of the codec's time base: samples for sound, frames for pictures. Negative
 * results given to Check() become exceptions.
 */
#pragma once
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
}

#include <array>
#include <cmath>
#include <functional>
#include <memory>
#include <numbers>
#include <stdexcept>
#include <string>
#include <vector>

// Writes small sound and video files for tests. Link PkgConfig::FFMPEG.
struct MediaRecipe {
  // A picture is made while its start lies before this: 0.25 at 10 pictures a second gives three,
  // at 0, 0.1 and 0.2.
  double seconds = 1;
  // Sound: a sine wave of this frequency on each channel; none without a codec.
  AVCodecID soundCodec = AV_CODEC_ID_NONE;
  // Their number is also the number of channels: {441, 882} makes stereo.
  std::vector<double> tones{441};
  int sampleRate = 44100;
  // Pictures of one colour each (red, green, blue); none without a codec.
  AVCodecID pictureCodec = AV_CODEC_ID_NONE;
  // Use even sizes: 48 rows of luma go with 24 rows in each chroma plane.
  int width = 64, height = 48, frameRate = 10;
  int pixelWidth = 1;  // compared to their height
  std::function<std::array<uint8_t, 3>(int frame)> color;
  // It gets a frame with buffers and time already set, and has to fill all three planes itself.
  std::function<void(AVFrame& picture, int frame)> paint;  // in place of one colour: YUV 4:2:0
  std::function<void(AVCodecContext& codec)> adjust;       // what encodes the pictures, if need be
};

class MediaMaker {
 public:
  static void Make(const std::string& path, const MediaRecipe& recipe) { MediaMaker(path, recipe).Run(); }

 private:
  struct Stream {
    // Belongs to `file_` and is freed with it, unlike the codec and the frame.
    AVStream* stream = nullptr;
    AVCodecContext* codec = nullptr;
    AVFrame* frame = av_frame_alloc();
    int64_t next = 0;
    ~Stream() {
      avcodec_free_context(&codec);
      av_frame_free(&frame);
    }
    double Seconds() const { return double(next) * av_q2d(codec->time_base); }
  };

  MediaMaker(const std::string& path, const MediaRecipe& recipe) : recipe_(recipe) {
    av_log_set_level(AV_LOG_ERROR);
    Check(avformat_alloc_output_context2(&file_, nullptr, nullptr, path.c_str()));
    if (recipe.soundCodec != AV_CODEC_ID_NONE) Open(sound_, recipe.soundCodec);
    if (recipe.pictureCodec != AV_CODEC_ID_NONE) Open(pictures_, recipe.pictureCodec);
    Check(avio_open(&file_->pb, path.c_str(), AVIO_FLAG_WRITE));
    Check(avformat_write_header(file_, nullptr));
  }
  ~MediaMaker() {
    avio_closep(&file_->pb);
    avformat_free_context(file_);
  }

  static void Check(int result) {
    char text[AV_ERROR_MAX_STRING_SIZE] = {};
    // The comma runs av_strerror() first, which fills `text`, and then yields `text`.
    if (result < 0)
      throw std::runtime_error(std::string("MakeMedia: ") + (av_strerror(result, text, sizeof text), text));
  }

  void Open(Stream& made, AVCodecID id) {
    const AVCodec* encoder = avcodec_find_encoder(id);
    if (!encoder) throw std::runtime_error("MakeMedia: no such encoder");
    made.codec = avcodec_alloc_context3(encoder);
    AVCodecContext& codec = *made.codec;
    if (encoder->type == AVMEDIA_TYPE_AUDIO) {
      // The encoder's first choice; FillSound() writes float, 32-bit and 16-bit samples, planar or
      // packed.
      codec.sample_fmt = encoder->sample_fmts[0];
      codec.sample_rate = recipe_.sampleRate;
      av_channel_layout_default(&codec.ch_layout, int(recipe_.tones.size()));
      codec.time_base = {1, recipe_.sampleRate};
      codec.bit_rate = 128000;
    } else {
      codec.pix_fmt = AV_PIX_FMT_YUV420P;
      codec.width = recipe_.width;
      codec.height = recipe_.height;
      codec.sample_aspect_ratio = {recipe_.pixelWidth, 1};
      codec.time_base = {1, recipe_.frameRate};
      codec.framerate = {recipe_.frameRate, 1};
      codec.gop_size = 5;
      codec.colorspace = AVCOL_SPC_BT709;
      // After the defaults, so that it can replace them, and before avcodec_open2(), which reads
      // them.
      if (recipe_.adjust) recipe_.adjust(codec);
    }
    // Containers such as MP4 keep the codec's headers once for the whole file, and the encoder
    // must know this before it is opened.
    if (file_->oformat->flags & AVFMT_GLOBALHEADER) codec.flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
    Check(avcodec_open2(&codec, encoder, nullptr));
    made.stream = avformat_new_stream(file_, nullptr);
    // Only a wish: avformat_write_header() may choose another, which is why Encode() rescales
    // every packet.
    made.stream->time_base = codec.time_base;
    made.stream->sample_aspect_ratio = codec.sample_aspect_ratio;
    Check(avcodec_parameters_from_context(made.stream->codecpar, &codec));
  }

  void Run() {
    while (true) {
      // The stream that is furthest behind goes next, and sound wins a tie. With 1024 samples a
      // frame at 44100 Hz and 10 pictures a second: one sound frame, picture 0, four more sound
      // frames (to 0.116 s), picture 1.
      Stream* behind = nullptr;
      for (Stream* stream : {&sound_, &pictures_}) {
        if (stream->codec && stream->Seconds() < recipe_.seconds &&
            (!behind || stream->Seconds() < behind->Seconds())) {
          behind = stream;
        }
      }
      if (!behind) break;
      behind == &sound_ ? FillSound() : FillPicture();
      Encode(*behind, behind->frame);
    }
    // A null frame makes the encoder hand out what it still holds back; this has to come before
    // the trailer.
    for (Stream* stream : {&sound_, &pictures_}) {
      if (stream->codec) Encode(*stream, nullptr);
    }
    Check(av_write_trailer(file_));
  }

  void FillSound() {
    AVCodecContext& codec = *sound_.codec;
    AVFrame& frame = *sound_.frame;
    // The encoder may still hold the last buffers, so each frame gets new ones. This clears the
    // format and layout too, which are therefore set again.
    av_frame_unref(&frame);
    frame.nb_samples = codec.frame_size > 0 ? codec.frame_size : 1024;
    auto end = int64_t(recipe_.seconds * codec.sample_rate);
    // The last frame is cut short: one second at 44100 Hz is 43 frames of 1024 and one of 68.
    frame.nb_samples = int(std::min<int64_t>(frame.nb_samples, end - sound_.next));
    frame.format = codec.sample_fmt;
    av_channel_layout_copy(&frame.ch_layout, &codec.ch_layout);
    Check(av_frame_get_buffer(&frame, 0));
    frame.pts = sound_.next;
    bool isPlanar = av_sample_fmt_is_planar(codec.sample_fmt);
    AVSampleFormat format = av_get_packed_sample_fmt(codec.sample_fmt);
    int channels = codec.ch_layout.nb_channels;
    for (int i = 0; i < frame.nb_samples; ++i, ++sound_.next) {
      for (int channel = 0; channel < channels; ++channel) {
        // Counted from the start of the file, not of the frame, so the wave runs on without a jump
        // between frames.
        double turn =
            2 * std::numbers::pi * recipe_.tones[size_t(channel)] * double(sound_.next) / codec.sample_rate;
        double value = 0.5 * std::sin(turn);
        uint8_t* plane = frame.extended_data[isPlanar ? channel : 0];
        // Sample 5 of the second of two channels is at 5 in plane 1 if planar, at 11 in plane 0 if
        // packed.
        int place = isPlanar ? i : i * channels + channel;
        if (format == AV_SAMPLE_FMT_FLT) reinterpret_cast<float*>(plane)[place] = float(value);
        if (format == AV_SAMPLE_FMT_S32)
          reinterpret_cast<int32_t*>(plane)[place] = int32_t(value * INT32_MAX);
        if (format == AV_SAMPLE_FMT_S16)
          reinterpret_cast<int16_t*>(plane)[place] = int16_t(value * INT16_MAX);
      }
    }
  }

  void FillPicture() {
    AVFrame& frame = *pictures_.frame;
    av_frame_unref(&frame);
    frame.width = recipe_.width;
    frame.height = recipe_.height;
    frame.format = AV_PIX_FMT_YUV420P;
    Check(av_frame_get_buffer(&frame, 0));
    frame.pts = pictures_.next;
    if (recipe_.paint) return recipe_.paint(frame, int(pictures_.next++));
    auto [r, g, b] = recipe_.color(int(pictures_.next++));
    // BT.709 in limited range, as Open() declares it. Pure red (255, 0, 0) has a luma of 54.2 and
    // becomes Y 63, Cb 102, Cr 240.
    double luma = 0.2126 * r + 0.7152 * g + 0.0722 * b;
    const double parts[] = {16 + luma * 219 / 255, 128 + (b - luma) / 1.8556 * 224 / 255,
                            128 + (r - luma) / 1.5748 * 224 / 255};
    for (int plane = 0; plane < 3; ++plane) {
      int rows = plane ? frame.height / 2 : frame.height;
      std::fill_n(frame.data[plane], rows * frame.linesize[plane], uint8_t(std::lround(parts[plane])));
    }
  }

  void Encode(Stream& stream, AVFrame* frame) {
    Check(avcodec_send_frame(stream.codec, frame));
    AVPacket* packet = av_packet_alloc();
    // One frame can yield no packet or several.
    while (avcodec_receive_packet(stream.codec, packet) >= 0) {
      av_packet_rescale_ts(packet, stream.codec->time_base, stream.stream->time_base);
      if (packet->duration == 0 && &stream == &pictures_) {
        packet->duration = av_rescale_q(1, stream.codec->time_base, stream.stream->time_base);
      }
      packet->stream_index = stream.stream->index;
      // This takes over the packet's data and leaves it blank, so the same packet can receive the
      // next.
      Check(av_interleaved_write_frame(file_, packet));
    }
    av_packet_free(&packet);
  }

  MediaRecipe recipe_;
  AVFormatContext* file_ = nullptr;
  Stream sound_, pictures_;
};
