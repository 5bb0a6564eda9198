#pragma once
#include <string_view>

#include "engine/images/Picture.h"

namespace Engine {

// DecodePicture for what people choose: photos stand upright, however the camera was held. Of a picture with
// too many pixels the error begins with `TooLarge`.
Result<Picture> DecodePhoto(ByteView file);
inline constexpr std::string_view TooLarge = "the picture is too large";

Picture Turned(const Picture& picture, int quarters);  // 0 to 3, against the clock

}  // namespace Engine
