/*
 * Gives FFmpeg's objects owning smart pointers and turns its error codes into text.
 */
#pragma once
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/cpu.h>
#include <libavutil/display.h>
#include <libavutil/opt.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <memory>
#include <string>

namespace Engine {

// FFmpeg's free functions want the address of a pointer and set it to null. They get that of the
// local parameter here.
template <auto Free>
struct FreeByAddress {
  template <class T>
  void operator()(T* object) const {
    Free(&object);
  }
};
struct FreeReader {
  void operator()(AVIOContext* reader) const {
    // avio_context_free leaves the buffer alone. It is taken from the context because FFmpeg may
    // have replaced the one it was given.
    av_freep(&reader->buffer);
    avio_context_free(&reader);
  }
};

using FramePtr = std::unique_ptr<AVFrame, FreeByAddress<av_frame_free>>;
using PacketPtr = std::unique_ptr<AVPacket, FreeByAddress<av_packet_free>>;
using CodecPtr = std::unique_ptr<AVCodecContext, FreeByAddress<avcodec_free_context>>;
using FormatPtr = std::unique_ptr<AVFormatContext, FreeByAddress<avformat_close_input>>;
using ReaderPtr = std::unique_ptr<AVIOContext, FreeReader>;
using ResamplerPtr = std::unique_ptr<SwrContext, FreeByAddress<swr_free>>;

inline std::string MediaError(int code) {
  char text[AV_ERROR_MAX_STRING_SIZE] = {};
  av_strerror(code, text, sizeof text);
  return text;
}

}  // namespace Engine
