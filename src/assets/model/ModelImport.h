#pragma once
#include <string>

#include "assets/package/MokRecords.h"
#include "engine/base/Result.h"
#include "engine/models/ModelData.h"
#include "engine/scene/SceneObject.h"

namespace Mokura {

struct ImportedModel {
  ModelData data;
  bool isGltf = false;             // comes as it is, with its own materials
  bool lostTextures = false;       // those in the file can't be read
  bool hasServerTextures = false;  // the server has the pictures of its materials
};

// Reads the model of an opened package and gives it its materials. Slow; any thread.
Result<ImportedModel> ImportModel(const LoadedMokData& package, int longestTextureEdge);

// Puts it into the scene: a root of that name, with the model as its first child.
SceneObject& CreateSceneObject(const std::string& objectName, const LoadedMokData& package,
                               const ImportedModel& model);

}  // namespace Mokura
