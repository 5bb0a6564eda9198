#pragma once
#include "core/Engine.h"
#include "engine/render/MeshRenderer.h"

namespace Mokura::Viewer {

// A ring that lies on the ground, of radius 1; whole or in pieces. Nobody can pick it.
MeshRenderer& AddGroundRing(SceneObject& parent, const char* name, Color color, bool isWhole);

}  // namespace Mokura::Viewer
