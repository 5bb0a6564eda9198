#pragma once
#include <vector>

#include "engine/scene/SceneObject.h"

// Things that sound, open or explain themselves, and what they stand on.
std::vector<Engine::SceneObject*> MakeToys();
std::vector<Engine::SceneObject*> MakeGardenToys();

// Others stand on its floor, which lies so far below its upper side; they stay there while machines run.
void MakeFloor(Engine::SceneObject& object, float below);
