#pragma once
#include "core/Engine.h"
#include "engine/scene/SceneObject.h"

namespace Mokura {

// A text object with the letters "Text", one metre to the line.
void BuildTextObject(SceneObject& root);
// Fills the space around thin things, so that they can be tapped between their parts; not to be seen.
void BuildTransparentCube(SceneObject& root);

}  // namespace Mokura
