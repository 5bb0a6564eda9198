#pragma once
#include <vector>

#include "engine/scene/SceneObject.h"

// Basic shapes and parts of buildings, named by their ids.
std::vector<Engine::SceneObject*> MakeArchitecture();
