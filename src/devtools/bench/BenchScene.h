#pragma once
#include "core/Engine.h"
#include "engine/scene/AppScene.h"

namespace Mokura::DevTools {

// The app scene "Assetbundle": a bright ground with some blocks, and the developers' tools in a list.
void BuildBenchScene(AppScene& scene);

}  // namespace Mokura::DevTools
