#pragma once
#include "assets/package/MokRecords.h"
#include "engine/models/ModelData.h"

namespace Mokura {

void ChangeRenderMode(Material& material, int blendMode);  // a BlendMode; nothing for others

// Gives a model the materials that its package describes, in place of those with the same names. Pictures are
// made smaller until no edge is longer than `longestEdge`. Slow; any thread.
void SetMaterial(ModelData& model, const MaterialListData& records, int longestEdge);

}  // namespace Mokura
