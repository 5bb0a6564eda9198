#pragma once
#include <string>

#include "engine/base/Bytes.h"
#include "engine/base/Result.h"
#include "engine/data/Json.h"

namespace Engine {

// Makes a bundle from a description, without a line of code:
//
//   {"materials": [{"name": "Wood", "shader": "Standard", "vectors": {"_Color": [0.6, 0.4, 0.2, 1]},
//                   "textures": {"_MainTex": {"texture": "wood.png"}}}],
//    "objects": [{"name": "Table", "tag": "basic", "components": [{"kind": "BoxCollider", "size": [2, 1,
//    1]}],
//                 "parts": [{"name": "Top", "shape": "cube", "material": "Wood", "position": [0, 0.5, 0],
//                            "rotation": [0, 0, 0], "scale": [2, 0.1, 1]}]}],
//    "textures": {"icon": "icon.png"}, "texts": {"version": "1"}}
//
// Objects and parts can have a shape, components and parts of their own, an object can have a "model" file
// instead of parts, and materials are those of the description. Files are looked for in `folder`.
Result<Bytes> MakeBundle(const Json& description, const std::string& folder);

}  // namespace Engine
