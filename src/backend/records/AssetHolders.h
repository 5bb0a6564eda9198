#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/render/Material.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Button.h"

namespace Mokura {

// On the main object of a bundle: what the bundle brings.
class AssetBundleManager : public Component {
 public:
  std::vector<Ref<SceneObject>> component;
  std::vector<std::shared_ptr<Material>> material;
  std::vector<Ref<Button>> buttonComponent, buttonMaterial;
};

// On a built-in shape: the material that it was made with.
class AssetData : public Component {
 public:
  std::string MaterialName;
};

}  // namespace Mokura
