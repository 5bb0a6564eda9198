#include "engine/decoding/MediaReader.h"

namespace Engine {
namespace {

using ScalerPtr = std::unique_ptr<SwsContext, decltype(&sws_freeContext)>;

// Files that don't name their colour space follow the habit of their size.
int ColorSpaceOf(const AVFrame& frame) {
  if (frame.colorspace != AVCOL_SPC_UNSPECIFIED) return frame.colorspace;
  return frame.height >= 720 ? SWS_CS_ITU709 : SWS_CS_ITU601;
}

}  // namespace

bool ToPixels(const AVFrame& frame, uint8_t* to) {
  if (MediaPictureRow(size_t(frame.width)) * size_t(frame.height) > LargestMediaPicture) return false;
  ScalerPtr scaler(sws_getContext(frame.width, frame.height, AVPixelFormat(frame.format), frame.width,
                                  frame.height, AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr),
                   sws_freeContext);
  if (!scaler) return false;
  const int* coefficients = sws_getCoefficients(ColorSpaceOf(frame));
  sws_setColorspaceDetails(scaler.get(), coefficients, frame.color_range == AVCOL_RANGE_JPEG, coefficients, 1,
                           0, 1 << 16, 1 << 16);
  // The scaler writes whole blocks, up to 64 bytes behind the end of a row.
  const int row = int(MediaPictureRow(size_t(frame.width)));
  return sws_scale(scaler.get(), frame.data, frame.linesize, 0, frame.height, &to, &row) == frame.height;
}

}  // namespace Engine
