#pragma once
#include "engine/models/ModelData.h"
#include "engine/scene/SceneObject.h"

namespace Engine {

// Makes the model's objects below a new root, named like the model: mesh renderers, and a clip player on the
// root when there are clips. Meshes, materials and clips are shared with the data and with everything built
// from it.
SceneObject& BuildModel(const ModelData& model, SceneObject* parent = nullptr);
// The same with an object that is there already as the root.
void BuildModelInto(const ModelData& model, SceneObject& root);

// The way back: an object with all below it as a model, for files. Takes what BuildModel makes; other
// components and inactive objects are left out.
ModelData CaptureModel(const SceneObject& root);

}  // namespace Engine
