#pragma once
#include "engine/scene/Component.h"

namespace Engine {

// Marks what covers the screen while an answer is waited for.
class Veil final : public Component {};

bool IsScreenVeiled(App& app);

}  // namespace Engine
