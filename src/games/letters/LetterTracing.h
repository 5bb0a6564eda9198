#pragma once
#include "core/Engine.h"
#include "engine/scene/AppScene.h"

namespace Mokura::Games {

// The app scene "LetterTracing": a child's desk, and the book on it whose page is the game.
void BuildLetterTracing(AppScene& scene);

}  // namespace Mokura::Games
