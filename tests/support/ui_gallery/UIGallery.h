#pragma once
#include "engine/ui/Canvas.h"

namespace Engine {

// Fills the canvas with every widget, in as many columns as it has room for. Large texts and short code: it
// also shows how screens are built.
void BuildGallery(Canvas& canvas);

// One sheet of it, for showing over something else.
void BuildGallerySheet(SceneObject& parent);

}  // namespace Engine
