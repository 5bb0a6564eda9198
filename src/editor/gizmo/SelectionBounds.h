#pragma once
#include "core/Engine.h"
#include "engine/math/Geometry.h"

namespace Engine {
class SceneObject;
}

namespace Mokura::Editor {

class CreationManager;

// What a placed object takes up in the world: its box colliders, else what is seen of it, else its place.
Bounds BoundsOf(const SceneObject& object);
// All that is selected; empty without a selection.
Bounds SelectionBounds(const CreationManager& creationManager);

}  // namespace Mokura::Editor
