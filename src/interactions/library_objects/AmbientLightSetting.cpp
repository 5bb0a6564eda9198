/*
 * Waits for the end of the frame, then overwrites the intensity in the shared Environment and
 * gives all three directions the same colour.
 */
#include "interactions/library_objects/AmbientLightSetting.h"

#include "engine/render/Environment.h"
#include "engine/scene/App.h"

namespace Mokura::Interactions {

Routine AmbientLightSetting::Apply() {
  co_await EndOfFrame();
  AmbientLight& light = GetApp().Service<Environment>().ambient;
  light.intensity = ambientIntensity;
  light.above = light.around = light.below = ambientColor;
}

}  // namespace Mokura::Interactions
