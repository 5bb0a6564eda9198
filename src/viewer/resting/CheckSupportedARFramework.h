#pragma once
#include "core/Engine.h"
#include "engine/scene/Component.h"

namespace Mokura::Viewer {

// Shows one object where there is AR, another one where there is none.
class CheckSupportedARFramework final : public Component {
 public:
  Ref<SceneObject> notSupportedObject;
  Ref<SceneObject> tempCamera;  // until the AR system is there

  void OnFirstFrame() override { StartRoutine(Check()); }

 private:
  Routine Check();
};

}  // namespace Mokura::Viewer
