#pragma once
#include "core/events/Event.h"
#include "engine/math/Math.h"

namespace Engine {
class SceneObject;
}

// AR scanning, placement and AR gesture settings.
namespace AREvents {

struct ARFinishScanEvent : Qvx::Events::Event {};
struct ARGestureEvent : Qvx::Events::Event {
  bool panGesture;
  bool scaleGesture;
  bool rotateGesture;
  bool tapGesture;

  explicit ARGestureEvent(bool panGesture = true, bool scaleGesture = true, bool rotateGesture = true,
                          bool tapGesture = true)
      : panGesture(panGesture),
        scaleGesture(scaleGesture),
        rotateGesture(rotateGesture),
        tapGesture(tapGesture) {}
};

struct ARGestureSettingEvent : Qvx::Events::Event {
  bool ShowTutorialSetting;

  explicit ARGestureSettingEvent(bool ShowTutorialSetting) : ShowTutorialSetting(ShowTutorialSetting) {}
};

struct ARGestureTutorialEvent : Qvx::Events::Event {
  bool ShowTutorial;

  explicit ARGestureTutorialEvent(bool ShowTutorial) : ShowTutorial(ShowTutorial) {}
};

struct ARObjectFoundEvent : Qvx::Events::Event {
  bool Found;

  explicit ARObjectFoundEvent(bool Found) : Found(Found) {}
};

struct ARPlaceObjectEvent : Qvx::Events::Event {
  Engine::SceneObject* arParent;
  Engine::Vec3 differentPosition;

  ARPlaceObjectEvent(Engine::SceneObject* arParent, Engine::Vec3 differentPosition)
      : arParent(arParent), differentPosition(differentPosition) {}
};

struct ARStartScanEvent : Qvx::Events::Event {};
struct DetectSurfaceSize : Qvx::Events::Event {
  bool enable;

  explicit DetectSurfaceSize(bool enable) : enable(enable) {}
};

struct SetARContentParent : Qvx::Events::Event {
  Engine::SceneObject* objectAR;

  explicit SetARContentParent(Engine::SceneObject* objectAR) : objectAR(objectAR) {}
};

struct SurfaceSizeChanged : Qvx::Events::Event {
  float size;

  explicit SurfaceSizeChanged(float size) : size(size) {}
};

struct UpdateSimultaneousNumberTracker : Qvx::Events::Event {
  bool multi_marker;

  explicit UpdateSimultaneousNumberTracker(bool multi_marker) : multi_marker(multi_marker) {}
};

struct VRARSlamStart : Qvx::Events::Event {
  bool enable;

  explicit VRARSlamStart(bool enable) : enable(enable) {}
};

}  // namespace AREvents
