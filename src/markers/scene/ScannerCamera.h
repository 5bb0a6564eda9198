#pragma once
#include "core/Engine.h"
#include "engine/ar/ARCamera.h"
#include "engine/ar/ImageTracker.h"
#include "engine/scene/AppScene.h"

namespace Mokura::Markers {

// The device's camera in the scanner. Its Camera is bound under "ARCamera".
struct ScannerCamera {
  Camera& camera;
  SceneObject& origin;  // of the AR session; the targets move below it
  Engine::ImageTracker& tracker;
};
ScannerCamera BuildScannerCamera(AppScene& scene);

}  // namespace Mokura::Markers
