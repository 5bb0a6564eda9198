#pragma once
#include "core/Engine.h"
#include "engine/math/Color.h"
#include "engine/scene/Component.h"

namespace Mokura::Interactions {

// The light that an object wants around it. It is set once, when the first frame is over, so that it holds
// over what others set there, and it stays.
class AmbientLightSetting : public Component {
 public:
  float ambientIntensity = 0.8f;
  Color ambientColor{1.179795f, 1.148748f, 1.319508f, 1};

  void OnFirstFrame() override { StartRoutine(Apply()); }

 private:
  Routine Apply();
};

}  // namespace Mokura::Interactions
