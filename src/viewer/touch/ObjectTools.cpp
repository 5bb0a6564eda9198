#include "viewer/touch/ObjectTools.h"

#include "core/events/EventManager.h"
#include "core/state/AppScenes.h"
#include "core/state/GameStatic.h"
#include "core/state/RequestProject.h"
#include "engine/base/Logger.h"
#include "engine/bundles/BundleComponents.h"
#include "engine/input/GestureHost.h"
#include "engine/scene/App.h"
#include "project/MokInterface.h"
#include "viewer/gestures/TapObjects.h"
#include "viewer/touch/TouchTurning.h"

namespace Mokura::Viewer {

void ActionObjectDetector::OnFirstFrame() {
  auto tap = GetApp().Service<GestureHost>().Add<TapGesture>(*this);
  tap->RunWithAll();
  tap->Updated.Subscribe(*this, [this](GestureRecognizer& gesture) {
    if (gesture.State() != GestureState::Ended || !Owner().IsActive()) return;
    TapObjects(cam->ScreenRay(gesture.StartFocus()), ObjectLayer, annotationLayer);
  });
}

void ShowHideObjectController::SetActive(bool isActive) {
  for (auto& object : Objects) {
    if (object) object->SetActive(isActive);
  }
}

void ShowHideObjectController::OnFirstFrame() {
  using Self = ShowHideObjectController;
  Listen(*this, &Self::On<false, UIEvents::ScreenRecordStartEvent>);
  Listen(*this, &Self::On<false, UIEvents::ScreenCaptureStartEvent>);
  Listen(*this, &Self::On<true, UIEvents::ScreenRecordFinishEvent>);
  Listen(*this, &Self::On<true, UIEvents::ScreenCaptureFinishEvent>);
}

void BackgroundPlaneChangeLayer::OnUpdate() {
  if (isDone_ || !Owner().Child(0)) return;
  Owner().Child(0)->SetLayer(Layer::FromName("ARObject"));
  isDone_ = true;
}

void ConvertNegativeScale::OnFirstFrame() {
  constexpr Vec3 turns[] = {{0, 180, 0}, {180, 0, 0}, {180, 180, 180}};
  for (int axis = 0; axis < 3; ++axis) {
    Vec3 scale = Owner().LocalScale();
    if (scale[axis] >= 0) continue;
    scale[axis] = -scale[axis];
    Owner().SetLocalScale(scale);
    Owner().Rotate(turns[axis]);
  }
}

void MarkerProjectLoader::LoadProject() {
  RequestProject({.mode = ProjectRequest::Mode::AR, .previousScene = AppScenes::Scanner});
  MokInterface::ViewProject(TargetProject, true);
  Logger::Info("Load " + TargetProject);
}

void ARVRManager::activeSceneObject(const std::vector<Ref<SceneObject>>& gm, bool stat) {
  for (auto& object : gm) {
    if (object) object->SetActive(stat);
  }
}

void ARVRManager::SwitchARMode() {
  activeSceneObject(arObject, true);
  activeSceneObject(object3d, false);
  worldMokura->SetParent(markerParent.Get(), false);
  worldMokura->ResetLocalPlacement();
  worldMokura->SetLocalScale(Vec3(20));
}

void ARVRManager::Switch3DMode() {
  activeSceneObject(arObject, false);
  activeSceneObject(object3d, true);
  worldMokura->SetParent(nullptr);
  worldMokura->ResetLocalPlacement();
}

void RegisterTouchComponents() {
  RegisterBundleComponent<RotateScaleObject>(
      "RotateScaleObject", [](RotateScaleObject& object, const Json& json) {
        object.rotateObject = json["rotateObject"].AsBool(object.rotateObject);
        object.scaleObject = json["scaleObject"].AsBool(object.scaleObject);
        object.baseRotation = json["baseRotation"].AsInt(object.baseRotation);
        object.minsize = json["minsize"].AsFloat(object.minsize);
        object.maxsize = json["maxsize"].AsFloat(object.maxsize);
        SceneObject& root = object.Owner().Root();
        object.OrbitTarget = root.FindChild(json["OrbitTarget"].AsText());
        object.Orbiter = root.FindChild(json["Orbiter"].AsText());
      });
  RegisterBundleComponent<ConvertNegativeScale>("ConvertNegativeScale", [](auto&, const Json&) {});
}

}  // namespace Mokura::Viewer
