#pragma once
#include <vector>

#include "engine/render/Material.h"

// The materials that projects know by name, as "01_bricks_bricks-payne-grey". Their patterns are one metre
// wide.
std::vector<Engine::MaterialPtr> MakeMaterials();
