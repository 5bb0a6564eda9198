#pragma once
#include "engine/scene/AppScene.h"
#include "markers/content/AssetLoaderQueue.h"
#include "markers/targets/TrackerMarkerLoader.h"

namespace Mokura::Markers {

// All that lies over the camera's picture.
void AddScannerScreen(AppScene& scene, TrackerMarkerLoader& loader, AssetLoaderQueue& queue);

}  // namespace Mokura::Markers
