#pragma once
#include "core/Engine.h"
#include "engine/scene/SceneObject.h"

namespace Mokura {

// The root under which a project's objects live.
class MokuraWorld : public Component {
 public:
  Wired<SceneObject> CreationHolder{"CreationHolder"};  // the parent of the placed objects

  void SetRendererActive(bool active);  // of all below it, also of what is inactive now
};

}  // namespace Mokura
