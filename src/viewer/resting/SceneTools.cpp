/*
 * Small components for the viewing scene that share no state with one another. Each works on the
 * objects wired to it and starts from a different trigger: a tap gesture, capture and recording
 * events, the frame update, or an operation such as one bound to a button. The AR and 3D switch
 * moves a single world between two parents and turns two groups of objects on and off against each
 * other.
 */
#include "viewer/resting/SceneTools.h"

#include "core/events/EventManager.h"
#include "core/state/AppScenes.h"
#include "core/state/RequestProject.h"
#include "engine/base/Logger.h"
#include "engine/input/GestureHost.h"
#include "engine/scene/App.h"
#include "interactions/ObjectTap.h"
#include "project/MokInterface.h"

namespace Mokura::Viewer {

void ActionObjectDetector::OnFirstFrame() {
  auto tap = GetApp().Service<GestureHost>().Add<Interactions::ObjectTap>(*this);
  tap->Updated.Subscribe(*this, [this](GestureRecognizer& gesture) {
    Ray ray = cam->ScreenRay(gesture.StartFocus());
    // The target is looked up once, when the gesture begins, and kept in pressed_. The end of the
    // gesture then runs what was first touched, even if the camera has moved since.
    if (gesture.State() == GestureState::Began)
      pressed_ = Interactions::TapReactions::At(ray, ObjectLayer, annotationLayer);
    if (gesture.State() == GestureState::Ended && Owner().IsActive()) pressed_.Run();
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
  // The child may come later than this component, so the test repeats each frame until there is
  // one. After that isDone_ leaves the layer alone.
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
  // Reset after the change of parent, so that the world stands at the marker's own origin and
  // keeps no offset from 3D.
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
