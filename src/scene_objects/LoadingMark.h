#pragma once
#include "core/Engine.h"
#include "engine/scene/SceneObject.h"

namespace Mokura {

// A ring of dots that turns while something is on its way. For templates.
class LoadingMark : public Component {
 public:
  // Hidden at first; `size` in metres.
  static SceneObject& AddTo(SceneObject& parent, float size);

  void OnUpdate() override;
};

}  // namespace Mokura
