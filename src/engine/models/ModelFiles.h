#pragma once
#include <map>
#include <string>

#include "engine/base/Bytes.h"
#include "engine/base/Result.h"
#include "engine/models/ModelData.h"

namespace Engine {

enum class TextureUse {
  Required,    // one that can't be decoded fails the reading, with `Cause::Missing`
  IfReadable,  // it is left out, with a line in the log
  None         // textures are not looked at
};

// Reads a model: GLB by its content, everything else (FBX, OBJ, ...) by its file type, with or without the
// dot. Slow for large models; meant for a worker thread. The file can come from anywhere: a damaged or
// malicious one gives a failure, and other files that it names are never opened.
Result<ModelData> ReadModel(ByteView file, const std::string& fileType = "glb",
                            TextureUse textures = TextureUse::Required);
Result<ModelData> ReadModelFile(const std::string& path, TextureUse textures = TextureUse::Required);

// Textures that were never decoded, as the file that holds them.
using EncodedPictures = std::map<const Texture*, Bytes>;
// Any GLB reader takes the result. Reading it here gives the same model again, materials included, but
// without its shapes.
Bytes WriteGlb(const ModelData& model, const EncodedPictures& encoded = {});

}  // namespace Engine
