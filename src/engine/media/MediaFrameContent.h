#pragma once
#include "engine/media/FFmpeg.h"
#include "engine/media/MediaFile.h"

namespace Engine {

struct MediaFrame::Content {
  FramePtr frame;
  int quarterTurns;  // counter-clockwise, to stand upright
};

}  // namespace Engine
