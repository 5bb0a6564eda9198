#pragma once
#include <initializer_list>
#include <vector>

#include "engine/scene/SceneObject.h"

// The body of main() of a tool "make_<game> FILE": makes the game's models and writes them as one bundle.
int WriteGameModels(int count, char** arguments, std::vector<Engine::SceneObject*> (*make)());

// For ObjectBuilder::Lathe. Flatness 1: as high as it is wide.
std::vector<Engine::Vec2> Ball(float radius, float flatness = 1);
