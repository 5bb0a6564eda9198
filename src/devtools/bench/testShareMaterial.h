#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/render/Material.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::DevTools {

// Shows that copies can share one material: each press of S loads a shape anew and puts a copy at the end of
// the row, with the material that the first one of that name has.
class testShareMaterial final : public Component {
 public:
  std::vector<MaterialPtr> materialUsed, mat;  // one for each name; of the last load
  Ref<SceneObject> objData;
  int ii = 0;  // loads so far: where the next copy stands
  int materialPos = 0;
  MaterialPtr matt;                   // the last one used
  Wired<SceneObject> parrr{"parrr"};  // gets the copies

  static void RegisterBundleContent();
  void OnUpdate() override;

 private:
  Routine loadAsset();
  void updateMaterialUsed(SceneObject& object, const MaterialPtr& material);
};

}  // namespace Mokura::DevTools
