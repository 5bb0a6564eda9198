/*
 * Plain messages about AR scanning, placing and gestures; scene objects are passed as bare
 * pointers that own nothing.
 */
#pragma once
#include "engine/math/Math.h"

namespace Engine {
class SceneObject;
}

namespace Mokura {

// AR scanning, placement and AR gesture settings.
namespace AREvents {

struct ARFinishScanEvent {};
// Made without values, it leaves all three gestures on; the flags in the two structs below have no
// such default.
struct ARGestureEvent {
  bool panGesture = true;
  bool scaleGesture = true;
  bool rotateGesture = true;
};

struct ARGestureSettingEvent {
  bool ShowTutorialSetting;
};

struct ARGestureTutorialEvent {
  bool ShowTutorial;
};

struct ARPlaceObjectEvent {
  Engine::SceneObject* arParent;
  Engine::Vec3 differentPosition;
};

struct ARStartScanEvent {};
struct SetARContentParent {
  Engine::SceneObject* objectAR;
};

struct SurfaceSizeChanged {
  float size;
};

}  // namespace AREvents

}  // namespace Mokura
