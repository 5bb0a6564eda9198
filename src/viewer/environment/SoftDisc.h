#pragma once
#include "core/Engine.h"
#include "engine/render/Mesh.h"

// A disc on the ground that melts into what lies behind it; `solid`: the part of its radius that doesn't.
MeshPtr MakeSoftDisc(float radius, float solid);
