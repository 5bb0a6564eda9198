#pragma once
#include "core/Engine.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Games {

// A cartoon hand whose fingertip is at the parent's place. It comes from below, on the right.
SceneObject& AddPointingHand(SceneObject& parent);

}  // namespace Mokura::Games
