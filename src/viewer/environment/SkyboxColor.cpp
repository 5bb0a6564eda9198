/*
 * Passes a Sky to the Environment service and switches the clear mode of those listed cameras that
 * still exist.
 */
#include "viewer/environment/SkyboxColor.h"

#include "engine/scene/App.h"

namespace Mokura::Viewer {

void SkyboxColor::OnFirstFrame() { GetApp().Service<Environment>().sky = androidSkyboxMaterial; }

void SkyBackdrop::Show(ClearMode mode) const {
  for (auto& camera : cameras) {
    if (camera) camera->clearMode = mode;
  }
}

}  // namespace Mokura::Viewer
