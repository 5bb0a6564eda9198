#pragma once
#include "core/Engine.h"
#include "engine/scene/Component.h"

namespace Mokura::Interactions {

// A mark on buttons; it does nothing.
class CheckAssetButton final : public Component {};

}  // namespace Mokura::Interactions
