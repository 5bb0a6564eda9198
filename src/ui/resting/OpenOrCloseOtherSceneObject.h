#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/scene/SceneObject.h"

namespace Mokura {

// Shows and hides other objects together with its own.
class OpenOrCloseOtherSceneObject final : public Component {
 public:
  using Objects = std::vector<Ref<SceneObject>>;
  Objects openSceneObjectOnEnable, closeSceneObjectOnEnable;
  Objects OpenSceneObjectOnDisable, closeSceneObjectOnDisable;

  void OnComponentEnabled() override;
  void OnComponentDisabled() override;
};

}  // namespace Mokura
