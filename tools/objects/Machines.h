#pragma once
#include <vector>

#include "engine/scene/SceneObject.h"

// What moves blocks about, in the order of the object library.
std::vector<Engine::SceneObject*> MakeMachines();
