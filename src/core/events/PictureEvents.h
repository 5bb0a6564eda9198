#pragma once

namespace Mokura {

// Around each picture that is taken of what a camera sees: what only helps to edit isn't on it.
namespace PictureEvents {

struct PictureBeginEvent {};
struct PictureEndEvent {};

}  // namespace PictureEvents

}  // namespace Mokura
