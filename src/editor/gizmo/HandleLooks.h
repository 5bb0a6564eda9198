#pragma once
#include "core/Engine.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/ui/Icon.h"

// What the tools in the editor's 3D view are made of.
namespace Mokura::Editor {

inline constexpr Color axisColors[] = {{0.91f, 0.26f, 0.28f}, {0.26f, 0.69f, 0.31f}, {0.16f, 0.47f, 0.93f}};

MeshPtr HandleDisc();  // diameter 1, facing back
MeshPtr LiftArrow();   // of height 1.3, standing on the ground, shaded by its colours

// Shows through what hides it, in a faint form of its colour.
MaterialPtr HandleMaterial(Color color, TexturePtr texture = nullptr);
// A round button in the world; for a HandleDisc.
MaterialPtr ButtonMaterial(Icon icon, Color color);

}  // namespace Mokura::Editor
