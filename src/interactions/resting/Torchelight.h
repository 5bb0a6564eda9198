#pragma once
#include "core/Engine.h"
#include "engine/scene/Component.h"

namespace Mokura::Interactions {

// A mark on torches; it does nothing.
class Torchelight final : public Component {};

}  // namespace Mokura::Interactions
