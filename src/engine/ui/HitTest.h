#pragma once
#include <vector>

#include "engine/math/Math.h"

namespace Engine {

class Canvas;
class SceneObject;

// The elements at a point of the screen that catch touches, the topmost first.
std::vector<SceneObject*> FindElementsAt(const std::vector<Canvas*>& canvases, Vec2 screenPoint);

}  // namespace Engine
