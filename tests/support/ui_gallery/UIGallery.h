#pragma once
#include <string>
#include <vector>

#include "engine/ui/Widgets.h"

namespace Engine {

// Fills the canvas with every widget, in as many columns as it has room for. Large texts and short code: it
// also shows how screens are built.
void BuildGallery(Canvas& canvas);

// Its parts: as many columns as the canvas has room for, to be filled in turn, and what stands in them.
std::vector<VerticalLayout*> AddGalleryColumns(Canvas& canvas);
VerticalLayout& AddGallerySection(Parent column, const std::string& title);

// One sheet of it, for showing over something else.
void BuildGallerySheet(SceneObject& parent);

}  // namespace Engine
