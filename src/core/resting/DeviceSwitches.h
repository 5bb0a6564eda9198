#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/scene/Component.h"
#include "engine/scene/Operations.h"
#include "engine/scene/SceneObject.h"

namespace Mokura {

// Components that fit a screen to the device it runs on.

// For a part of a screen that only phones or only tablets have: elsewhere it goes, or the actions run
// instead.
class TabletBehaviour : public Component {
 public:
  enum class device { Tablet, Mobile };
  device deviceType = device::Tablet;
  bool destroyThisSceneObject = false;
  CallbackList customActionFunctionActions;

  void OnComponentCreated() override;
};

class HideSpecificPlatform : public Component {
 public:
  bool ios = false, android = false, editor = false;  // the platforms without the objects; editor: all others
  std::vector<Ref<SceneObject>> objectDisable;

  void OnFirstFrame() override;
};

}  // namespace Mokura
