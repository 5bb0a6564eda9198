#pragma once
#include <vector>

#include "core/Engine.h"
#include "core/utilities/HideObjects.h"

namespace Mokura::Viewer {
class LandscapeManager;
}

namespace Mokura::Editor {

class TransformTool;

// What is there only for editing: handles, grid and the like. Whoever shows the project as its viewers will
// see it hides them.
class EditorObjects final : public Component {
 public:
  std::vector<Ref<SceneObject>> objects;

  void Constructor(TransformTool& transformTool, Ref<Viewer::LandscapeManager> landscape);
  // Until it ends. A grid that the user has switched off stays so.
  Subscription Hide() const { return HideObjects(objects); }
};

}  // namespace Mokura::Editor
