#pragma once
#include "core/Engine.h"
#include "engine/scene/AppScene.h"

namespace Mokura::Games {

// The app scenes "TreasureHunt" and "ARCollector".
void BuildTreasureHunt(AppScene& scene);
void BuildARCollector(AppScene& scene);

}  // namespace Mokura::Games
