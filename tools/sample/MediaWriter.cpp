/*
 * Encodes sound and video into files through FFmpeg. Both writers make a File, fill in its public
 * codec, call Begin and then Add for each frame, with a final null that flushes the encoder and
 * completes the file. Inside, failures are exceptions, which Guarded turns into a Result with the
 * path. The data goes to a temporary name and is moved to its own only when complete, so a failed
 * run leaves no half file there.
 */
#include "MediaWriter.h"

extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
#include <libswscale/swscale.h>
}

#include <memory>
#include <stdexcept>

#include "engine/storage/Files.h"

using namespace Engine;

namespace Mokura {

namespace {

int Check(int result) {
  char text[AV_ERROR_MAX_STRING_SIZE] = {};
  // The comma lets av_strerror fill text before the message is made from it.
  if (result < 0) throw std::runtime_error((av_strerror(result, text, sizeof text), text));
  return result;
}

template <auto Free>
struct FreeByAddress {
  template <class T>
  void operator()(T* object) const {
    // FFmpeg's free functions want the address of a pointer, to set it to null; here that is the
    // parameter, a copy.
    Free(&object);
  }
};
using FramePointer = std::unique_ptr<AVFrame, FreeByAddress<av_frame_free>>;

// A file with one track.
class File {
 public:
  File(const std::string& path, std::initializer_list<const char*> encoders)
      : path_(path), arriving_(Files::TemporaryFor(path)) {
    av_log_set_level(AV_LOG_ERROR);
    Keep(Files::MakeFolder(path.substr(0, path.rfind('/'))));
    Check(avformat_alloc_output_context2(&file_, nullptr, nullptr, path.c_str()));
    const AVCodec* encoder = nullptr;
    for (const char* name : encoders) {
      // The first name found wins, so the list is in order of preference.
      if (!encoder) encoder = avcodec_find_encoder_by_name(name);
    }
    if (!encoder) throw std::runtime_error("FFmpeg has no encoder for " + path);
    codec = avcodec_alloc_context3(encoder);
    if (file_->oformat->flags & AVFMT_GLOBALHEADER) codec->flags |= AV_CODEC_FLAG_GLOBAL_HEADER;
    Check(avio_open(&file_->pb, arriving_.c_str(), AVIO_FLAG_WRITE));
  }
  ~File() {
    avcodec_free_context(&codec);
    // A pb that is still open means that the final null never got through, so the unfinished file
    // is removed.
    if (file_ && file_->pb) {
      avio_closep(&file_->pb);
      (void)Files::Delete(arriving_);
    }
    avformat_free_context(file_);
  }

  void Begin() {
    // The codec's settings must be complete here. Writing the header may give the track another
    // time base, hence the rescaling in Add.
    Check(avcodec_open2(codec, nullptr, nullptr));
    track_ = avformat_new_stream(file_, nullptr);
    track_->time_base = codec->time_base;
    Check(avcodec_parameters_from_context(track_->codecpar, codec));
    Check(avformat_write_header(file_, nullptr));
  }
  void Add(AVFrame* frame) {  // null: that was all
    Check(avcodec_send_frame(codec, frame));
    std::unique_ptr<AVPacket, FreeByAddress<av_packet_free>> packet(av_packet_alloc());
    // An encoder may hold frames back or give several packets at once; a negative result ends the
    // loop when it wants more input or has finished.
    while (avcodec_receive_packet(codec, packet.get()) >= 0) {
      if (packet->duration == 0) packet->duration = 1;
      av_packet_rescale_ts(packet.get(), codec->time_base, track_->time_base);
      Check(av_interleaved_write_frame(file_, packet.get()));
    }
    if (frame) return;
    Check(av_write_trailer(file_));
    Check(avio_closep(&file_->pb));
    Keep(Files::Move(arriving_, path_));
  }

  AVCodecContext* codec = nullptr;

 private:
  static void Keep(const Result<void>& done) {
    if (!done) throw std::runtime_error(done.Error());
  }

  std::string path_, arriving_;
  AVFormatContext* file_ = nullptr;
  AVStream* track_ = nullptr;
};

template <class Write>
Result<void> Guarded(const std::string& path, Write write) {
  try {
    write();
    return {};
  } catch (const std::exception& failure) {
    return Failure{path + ": " + failure.what()};
  }
}

}  // namespace

Result<void> MediaWriter::WriteSound(const std::string& path, const std::vector<float>& samples) {
  return Guarded(path, [&] {
    File file(path, {"libvorbis"});
    AVCodecContext& codec = *file.codec;
    codec.sample_fmt = AV_SAMPLE_FMT_FLTP;
    codec.sample_rate = sampleRate;
    codec.bit_rate = 112000;
    codec.time_base = {1, sampleRate};
    av_channel_layout_default(&codec.ch_layout, 2);
    file.Begin();
    // The encoder sets frame_size when Begin opens it, and 0 means that it takes other sizes too.
    // 2500 pairs in steps of 1024 make frames of 1024, 1024 and 452.
    int count = int(samples.size() / 2), step = codec.frame_size > 0 ? codec.frame_size : 1024;
    for (int start = 0; start < count; start += step) {
      FramePointer frame(av_frame_alloc());
      frame->nb_samples = std::min(step, count - start);
      frame->format = codec.sample_fmt;
      frame->pts = start;
      av_channel_layout_copy(&frame->ch_layout, &codec.ch_layout);
      Check(av_frame_get_buffer(frame.get(), 0));
      for (int i = 0; i < frame->nb_samples; ++i) {
        for (int side : {0, 1}) {
          // The samples come as pairs, left and right, and go into one plane per side: pair 3 is
          // at 6 and 7.
          reinterpret_cast<float*>(frame->data[side])[i] = samples[size_t(start + i) * 2 + side];
        }
      }
      file.Add(frame.get());
    }
    file.Add(nullptr);
  });
}

Result<void> MediaWriter::WriteVideo(const std::string& path, int frameCount, int framesPerSecond,
                                     const std::function<Picture(int frame)>& draw) {
  return Guarded(path, [&] {
    File file(path, {"libx264", "mpeg4"});
    AVCodecContext& codec = *file.codec;
    // Drawn before Begin because its size becomes that of the film; later pictures must have the
    // same size. The loop uses it as frame 0 and doesn't draw it again.
    Picture picture = draw(0);
    codec.width = picture.width;
    codec.height = picture.height;
    codec.pix_fmt = AV_PIX_FMT_YUV420P;
    codec.time_base = {1, framesPerSecond};
    codec.framerate = {framesPerSecond, 1};
    codec.bit_rate = 600000;
    codec.gop_size = framesPerSecond;
    codec.colorspace = AVCOL_SPC_BT470BG;
    // The result is not checked, as mpeg4 has no such option.
    av_opt_set(codec.priv_data, "preset", "veryfast", 0);
    file.Begin();
    auto convert = std::unique_ptr<SwsContext, decltype(&sws_freeContext)>(
        sws_getContext(codec.width, codec.height, AV_PIX_FMT_RGBA, codec.width, codec.height, codec.pix_fmt,
                       SWS_BILINEAR, nullptr, nullptr, nullptr),
        &sws_freeContext);
    for (int i = 0; i < frameCount; ++i) {
      if (i > 0) picture = draw(i);
      FramePointer frame(av_frame_alloc());
      frame->width = codec.width;
      frame->height = codec.height;
      frame->format = codec.pix_fmt;
      frame->pts = i;
      Check(av_frame_get_buffer(frame.get(), 0));
      // The rows lie from the bottom up, so reading starts at the last and steps back: with a
      // height of 4, rows 3, 2, 1, 0.
      const uint8_t* rows[] = {picture.Row(picture.height - 1)};  // from the top down
      int strides[] = {-picture.width * 4};
      sws_scale(convert.get(), rows, strides, 0, picture.height, frame->data, frame->linesize);
      file.Add(frame.get());
    }
    file.Add(nullptr);
  });
}

}  // namespace Mokura
