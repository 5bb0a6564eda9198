#pragma once
#include <string>
#include <vector>

#include "assets/package/MokRecords.h"
#include "engine/scene/SceneObject.h"

// What a new package says of a model that stands in the scene.
namespace Mokura {

struct MaterialProperty {
  std::string propertyId, displayId;
};
// The properties of materials that packages keep.
struct MaterialParsingOptions {
  std::vector<MaterialProperty> materialTexIds, materialFloatIds, materialColorIds;
};
inline const std::vector<MaterialProperty> colorProperties{{"_Color", "Color"}};
inline const std::vector<MaterialProperty> materialProperties{{"_MainTex", "Main Texture"},
                                                              {"_BumpMap", "Normal Map"},
                                                              {"_MetallicGlossMap", "Metallic Map"},
                                                              {"_OcclusionMap", "Occlusion Map"},
                                                              {"_ParallaxMap", "Height Map"}};
inline const std::vector<MaterialProperty> floatProperties{
    {"_Glossiness", "Smoothness"}, {"_Metallic", "Metallic"}, {"_Parallax", "Height Scale"}};

// The materials of everything below the root.
MaterialListData SetMaterialImages(const SceneObject& root,
                                   const MaterialParsingOptions& options = {
                                       materialProperties, floatProperties, colorProperties});
// The placement of the root's first child, which must exist, and the first box below the root.
void SetObject(MokuraMetadata& metadata, const SceneObject& root);

int CountVertex(const SceneObject* root);  // without skinned meshes
int CountTris(const SceneObject* root);
// False when two objects below the root have the same path: a package has no room for both.
bool CheckObjectChildNamesUnique(const SceneObject& root);

}  // namespace Mokura
