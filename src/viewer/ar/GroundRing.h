#pragma once
#include "core/Engine.h"
#include "engine/ar/ARDevice.h"
#include "engine/render/MeshRenderer.h"

namespace Mokura::Viewer {

// A ring that lies on the ground, of radius 1; whole or in pieces. Nobody can pick it.
MeshRenderer& AddGroundRing(SceneObject& parent, const char* name, Color color, bool isWhole);

// Lies where something would be placed.
struct PlacementMark {
  static constexpr Color color{0.1f, 0.62f, 1, 0.95f};

  SceneObject& object;
  SceneObject &searching, &found;  // one of them is shown
};
PlacementMark AddPlacementMark(SceneObject& parent, float unitsPerMetre);
// Its place while there is none: in the air before the camera, leaning towards it.
ARPose PlaceBefore(const SceneObject& camera);

}  // namespace Mokura::Viewer
