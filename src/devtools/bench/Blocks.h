#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/render/Mesh.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::DevTools {

// Things to try tools on. Each has a mesh and a collider on its own object.
enum class BlockShape { Box, Wedge, Prism, Ball };
SceneObject& AddBlock(SceneObject& parent, const std::string& name, BlockShape shape, Color color,
                      Vec3 position, Vec3 scale = One);
void AddBlocks(SceneObject& parent);  // a few of each, side by side

}  // namespace Mokura::DevTools
