#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/scene/SceneObject.h"

namespace Mokura {

// Remembers the GLB models of an app scene. They come with textures of every size; once a project has been
// loaded, the storage server's copies take their place.
class GltfManager : public Component {
 public:
  static GltfManager& Instance();  // of this app scene; made when first asked for

  void Add(SceneObject& root) { listObjectGltf_.push_back(root); }  // named like its object's id
  void UpdateTextureSize();

 private:
  std::vector<Ref<SceneObject>> listObjectGltf_;
};

}  // namespace Mokura
