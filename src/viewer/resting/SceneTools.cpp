#include "viewer/resting/SceneTools.h"

#include "core/events/EventManager.h"
#include "core/state/AppScenes.h"
#include "core/state/RequestProject.h"
#include "engine/base/Logger.h"
#include "engine/input/GestureHost.h"
#include "engine/scene/App.h"
#include "project/MokInterface.h"
#include "viewer/gestures/TapObjects.h"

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

}  // namespace Mokura::Viewer
