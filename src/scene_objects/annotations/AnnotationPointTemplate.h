#pragma once
#include "core/Engine.h"
#include "engine/scene/SceneObject.h"

namespace Mokura {

// A numbered point, always seen from the front and at the same size.
void BuildAnnotationPoint(SceneObject& root);
// What a point shows in its place when it is a line annotation.
void BuildLineAnnotation(SceneObject& root);

}  // namespace Mokura
