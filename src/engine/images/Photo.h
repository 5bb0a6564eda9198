#pragma once
#include "engine/images/Picture.h"

namespace Engine {

// DecodePicture for what people choose: photos stand upright, however the camera was held.
Result<Picture> DecodePhoto(ByteView file);

Picture Turned(const Picture& picture, int quarters);  // 0 to 3, against the clock

}  // namespace Engine
