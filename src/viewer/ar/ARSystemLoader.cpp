#include "viewer/ar/ARSystemLoader.h"

#include "core/state/Resources.h"
#include "engine/ar/SimulatedRoom.h"
#include "engine/scene/App.h"
#include "viewer/ar/ARSystem.h"
#include "viewer/ar/AnchorPictures.h"

namespace Mokura::Viewer {

namespace {

void BuildViewerSystem(SceneObject& root, const ARSystemKind& kind) {
  ARSystem system = BuildARSystem(root, kind);
  auto& control = root.AddComponent<ARControl>();
  control.objectEdit = system.content;
  control.indicator = system.indicator;
  control.cam = system.camera;
  if (kind.mode == ModeAR::arSlam) control.unitsPerPixel = 1 / 30.0f;
}

}  // namespace

void ARSystemLoader::Register(App& app) {
  app.Service<ARSession>().UseDevice(std::make_unique<SimulatedRoom>(Resources::Path("Room/room.glb")));
  for (ModeAR mode : {ModeAR::arkit, ModeAR::arSlam, ModeAR::groundplane}) {
    const ARSystemKind& kind = *FindARSystem(mode);
    app.RegisterTemplate(kind.key, [&kind](SceneObject& root) { BuildViewerSystem(root, kind); });
  }
}

void ARSystemLoader::Begin(ModeAR mode) {
  End();
  const ARSystemKind* kind = FindARSystem(mode);
  SceneObject* original = kind ? GetApp().LoadTemplate(kind->key) : nullptr;
  if (!original) return;
  PutAnchorPictureIntoRoom(GetApp());
  SceneObject& system = Instantiate(*original);
  system.SetName(kind->key);
  system_ = system;
}

IARSystem::Stage ARSystemLoader::GetStage() const {
  const auto& session = GetApp().Service<ARSession>();
  if (!system_ || session.State() == ARState::Unsupported || session.State() == ARState::NeedsInstall) {
    return Stage::Failed;
  }
  return session.Frame().picture ? Stage::Running : Stage::Beginning;
}

IARSystem::View ARSystemLoader::GetView() const {
  auto* control = system_->GetComponent<ARControl>();
  // What always faces the camera looks as large as in the 3D view, which sees 60 degrees.
  constexpr float sizeIn3D = 28, zoomIn3D = 1.732f;
  float billboardSize = sizeIn3D * control->cam->Projection()[1][1] / zoomIn3D;
  return {control->cam, billboardSize, system_->GetComponentInChildren<Light>(), control};
}

void ARSystemLoader::End() {
  if (system_) GetApp().Destroy(*system_);
  system_ = nullptr;
}

}  // namespace Mokura::Viewer
