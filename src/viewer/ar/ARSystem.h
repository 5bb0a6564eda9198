#pragma once
#include "core/Engine.h"
#include "engine/ar/ARCamera.h"
#include "engine/render/Light.h"
#include "viewer/ar/ARSupport.h"

namespace Mokura::Viewer {

// The ways in which a device can show a project in AR. Each has a template of its own under its key.
struct ARSystemKind {
  ModeAR mode;
  const char* key;
  float unitsPerMetre;  // so that a project's objects keep the size for which physics and shadows are made
};
const ARSystemKind* FindARSystem(ModeAR mode);  // null when this app has none for it

// What shows a project in AR: the device's camera, what the project stands on, and what finds a place for it.
struct ARSystem {
  SceneObject& root;
  Camera& camera;
  Light& light;
  SceneObject& place;      // what the project stands on; moves with what was found for it
  SceneObject& content;    // the project's parent; half a turn from the place that the user chose
  SceneObject& indicator;  // a ring on the ground where the content stands; hidden
};
// Builds a template of it. Whoever shows projects in AR adds what gestures do.
ARSystem BuildARSystem(SceneObject& root, const ARSystemKind& kind);

// In AR, the camera moves so many times as far as the device.
inline constexpr float unitsPerMetreInAR = 20;
// The app scene's main camera, which shows and follows the device's. The session's scale is that of its
// moves.
Camera& AddARCamera(SceneObject& session);

// Physics and drags find the ground below the content on this layer.
int BaseMoveLayer();

}  // namespace Mokura::Viewer
