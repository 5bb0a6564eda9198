#pragma once
#include "core/Engine.h"
#include "engine/scene/SceneObject.h"

namespace Mokura {

// A video object: a picture whose longer side is one metre, which stands upright and is seen from both sides.
void BuildVideoObject(SceneObject& root);

}  // namespace Mokura
