#pragma once
#include <vector>

#include "core/Engine.h"
#include "core/project/ScriptedViewer.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Interactions {

// Further controls of an app scene that scripts may hide.
class CustomInteractionUIVisibility final : public Component, public IHideableControls {
 public:
  std::vector<Ref<SceneObject>> targetObjects;  // those with a CanvasGroup count

  void SetUIVisible(bool visible) override;
};

}  // namespace Mokura::Interactions
