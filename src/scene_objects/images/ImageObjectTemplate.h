#pragma once
#include "core/Engine.h"
#include "engine/scene/SceneObject.h"

namespace Mokura {

// An image object: a picture of one square metre at most, which stands upright and is seen from both sides.
void BuildImageObject(SceneObject& root);

}  // namespace Mokura
