#pragma once
#include <string>

#include "engine/scene/SceneObject.h"

namespace Mokura {

// What the projects of the app's own markers stand on: round pieces of the harbour's sea. Each plays its part
// in the scanner.
namespace MarkerStands {

constexpr float height = 0.4f;  // of the sea

inline const char* const ids[] = {"14_markers_01_question", "14_markers_02_whale", "14_markers_03_gull",
                                  "14_markers_04_rock", "14_markers_05_key"};

// Null for an unknown id. Fonts must be known.
Engine::SceneObject* Make(const std::string& id);

}  // namespace MarkerStands

}  // namespace Mokura
