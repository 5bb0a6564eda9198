#pragma once
#include "core/Engine.h"
#include "engine/scene/SceneObject.h"
#include "games/letters/LetterShapes.h"

namespace Mokura::Games {

// The letter as the TracingHandler needs it: its picture, its strokes and checkpoints, and what the finger
// may touch.
SceneObject& AddLetter(SceneObject& page, const LetterShape& shape);
// What lies below the finger beside the letter.
void AddPageBackground(SceneObject& page);
// For the lines that the finger draws; inactive.
SceneObject& AddRoundDot(SceneObject& parent, const char* name, float size, Color color);

}  // namespace Mokura::Games
