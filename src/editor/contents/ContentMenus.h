#pragma once
#include "core/Engine.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Editor {

// The sheets for what texts, pictures, videos and notes hold.
void AddTextMenu(SceneObject& parent);
void AddImageMenu(SceneObject& parent);
void AddVideoMenu(SceneObject& parent);
void AddAnnotationMenu(SceneObject& parent);

}  // namespace Mokura::Editor
