/*
 * Aims once at the camera's position brought to the object's own height, which keeps it from
 * tilting up or down.
 */
#include "devtools/bench/lookat.h"

#include "engine/render/Camera.h"
#include "engine/scene/App.h"

namespace Mokura::DevTools {

void lookat::OnFirstFrame() {
  const Camera* camera = Camera::Main(GetApp());
  if (!camera) return;
  Vec3 eye = camera->Owner().Position();
  Owner().LookAt({eye.x, Owner().Position().y, eye.z});
}

}  // namespace Mokura::DevTools
