/*
 * Holds a colour constant, written as 8-bit channel values divided by 255.
 */
#pragma once
#include "core/Engine.h"
#include "engine/math/Color.h"

namespace Mokura {

namespace MokuraColor {
inline constexpr Color deepBlue{5 / 255.0f, 25 / 255.0f, 62 / 255.0f, 1};
}  // namespace MokuraColor

}  // namespace Mokura
