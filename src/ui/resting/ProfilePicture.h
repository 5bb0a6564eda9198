#pragma once
#include "core/Engine.h"
#include "engine/scene/Component.h"

namespace Mokura {

// Marks the element that shows the user's picture, for those who look it up.
class ProfilePicture final : public Component {};

}  // namespace Mokura
