#pragma once
#include <string>

#include "engine/models/ModelFiles.h"

namespace Engine {

// Reads the many model formats that the Assimp library knows, and gives the model as a GLB file. Throws. The
// library is not safe with malicious files: run this isolated.
Bytes ConvertToGlb(ByteView file, const std::string& fileType, bool withTextures);

}  // namespace Engine
