#pragma once
#include "core/Engine.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Viewer {

// Turns its object with one finger and scales it with two, wherever they are on the screen.
class TouchTurning : public Component {
 public:
  float scallingSpeed = 2;
  float minsize = 0.01f, maxsize = 30;
  bool touchOverUI = false;  // also with fingers on the interface
  // Back to where it stood at its first frame, whenever it is enabled again.
  bool resetPositionWhenEnabled = false, resetRotationWhenEnabled = false, resetScaleWhenEnabled = false;

  void OnFirstFrame() override;
  void OnComponentEnabled() override;
  void OnUpdate() override;

 protected:
  enum class Way { AboutX, AboutY, AboutZ, Orbit, None };
  virtual Way GetWay() const = 0;
  virtual bool DoesScale() const { return true; }
  virtual void Orbit(Vec2 /*points*/) {}

 private:
  void Turn(Vec2 pixels);
  void Scale(const Touch& first, const Touch& second);

  bool isKnown_ = false;  // where it stood
  bool wereTwo_ = false;  // fingers, since the last time without any
  float size_ = 1;
  Vec3 position_{0}, rotation_{0}, scale_{1};
};

// For objects of the library.
class RotateScaleObject final : public TouchTurning {
 public:
  bool rotateObject = true, scaleObject = true;
  int baseRotation = 3;  // 0: about y, 1: x, 2: z, 3: the orbiter moves around the target
  Ref<SceneObject> OrbitTarget, Orbiter;
  float OrbitXSpeed = -30, OrbitYSpeed = -30;        // degrees for each point and second
  float OrbitXMaxDegrees = 0, OrbitYMaxDegrees = 0;  // 0: all around
  float xDegrees = 0, yDegrees = 0;                  // so far

 private:
  Way GetWay() const override;
  bool DoesScale() const override { return scaleObject; }
  void Orbit(Vec2 points) override;
};

// For what stands on a marker.
class ARMarkerController final : public TouchTurning {
 public:
  int baseRotation = 1;  // 0: about x, 1: y, else z

 private:
  Way GetWay() const override {
    return baseRotation == 0 ? Way::AboutX : baseRotation == 1 ? Way::AboutY : Way::AboutZ;
  }
};

}  // namespace Mokura::Viewer
