#pragma once
#include "core/Engine.h"
#include "engine/scene/SceneObject.h"

namespace Mokura {

// What several screens of an app scene use.
class UIReuseableAssets final : public Component {
 public:
  inline static Ref<UIReuseableAssets> current;
  Ref<SceneObject> selectedIndicator;
  void OnFirstFrame() override;
};

}  // namespace Mokura
