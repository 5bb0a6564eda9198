#pragma once
#include "core/Engine.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Interactions {

// Another object that is there whenever this one is.
class ActiveOtherSceneObject : public Component {
 public:
  Ref<SceneObject> gm;

  void OnComponentEnabled() override { SetOtherActive(true); }
  void OnComponentDisabled() override { SetOtherActive(false); }

 private:
  void SetOtherActive(bool active) {
    if (gm) gm->SetActive(active);
  }
};

}  // namespace Mokura::Interactions
