#pragma once
#include <functional>

#include "engine/data/Json.h"
#include "engine/render/Material.h"

namespace Engine {

// The values of a material's "_Mode".
enum class RenderMode { Opaque = 0, Cutout = 1, Fade = 2, Transparent = 3 };
// Sets "_Mode" and what follows from it: blending, depth writing, keywords and queue.
void SetRenderMode(Material& material, RenderMode mode);

// A material as JSON: its shader and each property that differs from the shader's default. Textures are
// stored by what `nameOf` returns for them; null leaves the texture out.
Json ToMaterialRecord(const Material& material, const std::function<Json(const TexturePtr&)>& nameOf);
MaterialPtr FromMaterialRecord(const Json& record, const std::function<TexturePtr(const Json&)>& textureOf);

}  // namespace Engine
