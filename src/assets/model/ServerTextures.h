#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/render/Material.h"

namespace Mokura {

// The storage server keeps the textures of 3D objects as pictures of their own, in sizes that suit each
// device.
namespace ServerTextures {

// "<material>-map", "<material>-_BumpMap", ...: what the server calls the texture.
std::string NameOf(const Material& material, const std::string& property);
bool IsMain(const std::string& property);

// Asks for the server's copy of each texture that the materials have, and shows it when it arrives. A texture
// that the server can't give stays as it is. Goes on when the app scene changes.
void Renew(std::vector<MaterialPtr> materials, const std::string& objectId);

}  // namespace ServerTextures

}  // namespace Mokura
