#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "core/events/UIEvents.h"
#include "engine/render/Camera.h"
#include "interactions/TapReactions.h"

namespace Mokura::Viewer {

// Hands taps on to the objects and annotations below them.
class ActionObjectDetector final : public Component {
 public:
  Wired<Camera> cam{"cam"};
  uint32_t ObjectLayer = Layer::Mask(Layer::Default), annotationLayer = Layer::Mask(Layer::Annotation);

  void OnFirstFrame() override;

 private:
  Interactions::TapReactions pressed_;
};

// Keeps objects out of photos and recordings.
class ShowHideObjectController final : public Component {
 public:
  std::vector<Ref<SceneObject>> Objects;

  void SetActive(bool isActive);
  void OnFirstFrame() override;

 private:
  template <bool isShown, class Event>
  void On(const Event&) {
    SetActive(isShown);
  }
};

// The first child that its object gets is drawn with what belongs to AR.
class BackgroundPlaneChangeLayer final : public Component {
 public:
  void OnUpdate() override;

 private:
  bool isDone_ = false;
};

// For a button: opens one project in AR.
class MarkerProjectLoader final : public Component {
 public:
  std::string TargetProject;

  void LoadProject();
  static void DescribeOperations(OperationTable& table) {
    table.Add("LoadProject", &MarkerProjectLoader::LoadProject);
  }
};

// Two groups of objects, for AR and for 3D, and a world that stands on a marker in AR.
class ARVRManager final : public Component {
 public:
  std::vector<Ref<SceneObject>> arObject, object3d;
  Wired<SceneObject> worldMokura{"worldMokura"}, markerParent{"markerParent"};

  void SwitchARMode();
  void Switch3DMode();
  static void activeSceneObject(const std::vector<Ref<SceneObject>>& gm, bool stat);
  static void DescribeOperations(OperationTable& table) {
    table.Add("SwitchARMode", &ARVRManager::SwitchARMode);
    table.Add("Switch3DMode", &ARVRManager::Switch3DMode);
  }
};

}  // namespace Mokura::Viewer
