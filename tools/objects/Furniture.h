#pragma once
#include <vector>

#include "engine/scene/SceneObject.h"

// Things for a room, named by their ids.
std::vector<Engine::SceneObject*> MakeFurniture();
