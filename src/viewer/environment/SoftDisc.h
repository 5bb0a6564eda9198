#pragma once
#include "core/Engine.h"
#include "engine/render/Mesh.h"

namespace Mokura::Viewer {

// A disc on the ground that melts into what lies behind it; `solid`: the part of its radius that doesn't.
MeshPtr MakeSoftDisc(float radius, float solid);

}  // namespace Mokura::Viewer
