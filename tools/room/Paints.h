#pragma once
#include "engine/math/Color.h"

// Colours of surfaces, by metres from a corner.
Engine::Color Planks(Engine::Vec2 at);
Engine::Color Wood(Engine::Vec2 at);
Engine::Color Rug(Engine::Vec2 at, Engine::Vec2 size);
Engine::Color Garden(Engine::Vec2 at, Engine::Vec2 size);
Engine::Color Landscape(Engine::Vec2 at, Engine::Vec2 size);
