#pragma once
#include "core/Engine.h"

namespace Mokura {

// Marks the element that shows the user's picture. For pages that look it up; no screen has one yet.
class ProfilePicture final : public Component {};

}  // namespace Mokura
