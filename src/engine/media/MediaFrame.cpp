/*
 * Turns a decoded FFmpeg frame into an upright RGBA picture. A scaler changes the pixel format at
 * the same size and writes into a padded frame; from there the rows are copied without their
 * padding, bottom row first, and the result is turned. Without a scaler or a buffer the picture is
 * empty.
 */
#include <algorithm>

#include "engine/images/Photo.h"
#include "engine/media/FFmpeg.h"
#include "engine/media/MediaFrameContent.h"

namespace Engine {
namespace {

using ScalerPtr = std::unique_ptr<SwsContext, decltype(&sws_freeContext)>;

// Files that don't name their colour space follow the habit of their size.
int ColorSpaceOf(const AVFrame& frame) {
  if (frame.colorspace != AVCOL_SPC_UNSPECIFIED) return frame.colorspace;
  // The SWS_CS numbers agree with those of AVColorSpace, so one int can carry either. 1280 x 720
  // gets ITU709, 640 x 480 gets ITU601.
  return frame.height >= 720 ? SWS_CS_ITU709 : SWS_CS_ITU601;
}

}  // namespace

Picture MediaFrame::ToPicture() const {
  const AVFrame& frame = *content_->frame;
  ScalerPtr scaler(sws_getContext(frame.width, frame.height, AVPixelFormat(frame.format), frame.width,
                                  frame.height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr),
                   sws_freeContext);
  if (!scaler) return {};
  const int* coefficients = sws_getCoefficients(ColorSpaceOf(frame));
  // The source has the full range only if marked as JPEG; the result always has it. Brightness 0
  // and 1 << 16, which is 1.0 in fixed point, for contrast and saturation change nothing.
  sws_setColorspaceDetails(scaler.get(), coefficients, frame.color_range == AVCOL_RANGE_JPEG, coefficients, 1,
                           0, 1 << 16, 1 << 16);
  // The scaler writes whole blocks, up to 64 bytes behind the end of a row.
  FramePtr padded(av_frame_alloc());
  padded->format = AV_PIX_FMT_RGBA;
  padded->width = frame.width;
  padded->height = frame.height;
  if (av_frame_get_buffer(padded.get(), 64) < 0) return {};
  sws_scale(scaler.get(), frame.data, frame.linesize, 0, frame.height, padded->data, padded->linesize);
  Picture picture(frame.width, frame.height);
  for (int y = 0; y < frame.height; ++y) {
    // linesize may be larger than width * 4, so rows can't be copied in one go.
    const uint8_t* row = padded->data[0] + ptrdiff_t(y) * padded->linesize[0];
    std::copy_n(row, size_t(frame.width) * 4, picture.Row(frame.height - 1 - y));
  }
  return Turned(picture, content_->quarterTurns);
}

}  // namespace Engine
