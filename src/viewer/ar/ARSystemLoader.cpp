/*
 * Registers a template for each way of showing AR and runs one of them at a time. Begin picks the
 * template and starts the session, GetStage tells whether the camera delivers pictures yet, Show
 * makes the objects from the template, and End removes them and stops the session's run. Show
 * relies on the template that Begin found, so it may only follow a Begin that didn't fail.
 */
#include "viewer/ar/ARSystemLoader.h"

#include "core/state/Resources.h"
#include "core/state/Settings.h"
#include "engine/ar/SimulatedRoom.h"
#include "engine/ar/StillCamera.h"
#include "engine/device/Device.h"
#include "engine/scene/App.h"
#include "engine/ui/Veil.h"
#include "viewer/ar/ARControl.h"
#include "viewer/ar/AnchorPictures.h"

namespace Mokura::Viewer {

void ARSystemLoader::Register(App& app) {
  if (std::string camera = Settings::Text("camera"); !camera.empty()) {
    app.Service<ARSession>().UseDevice(std::make_unique<StillCamera>(camera));
    // Without a gyroscope, ModeOf chooses userdefinetarget, the way that works on a still picture.
    app.Service<Device>().hasGyroscope = false;
  } else {
    auto room = std::make_unique<SimulatedRoom>(Resources::Path("Room/room.glb"));
    room->isResting = [&app] { return IsScreenVeiled(app); };
    app.Service<ARSession>().UseDevice(std::move(room));
  }
  RegisterTemplates(app, "", [](SceneObject& root, ModeAR mode) -> ARGestures& {
    auto& control = root.AddComponent<ARControl>();
    // Lifts more slowly here: a drag of 30 points makes one unit, where the 0.1 of ARGestures
    // would make three.
    if (mode == ModeAR::arSlam) control.unitsPerPoint = 1 / 30.0f;
    return control;
  });
}

void ARSystemLoader::RegisterTemplates(App& app, const std::string& folder, AddGestures addGestures) {
  for (ModeAR mode : {ModeAR::arkit, ModeAR::arSlam, ModeAR::groundplane, ModeAR::userdefinetarget}) {
    // Used without a null check, because the table has a row for all four modes. The reference
    // stays valid in the lambda below, as the table is constant.
    const ARSystemKind& kind = *FindARSystem(mode);
    app.RegisterTemplate(folder + kind.key, [&kind, addGestures](SceneObject& root) {
      ARSystem system = BuildARSystem(root, kind);
      ARGestures& gestures = addGestures(root, kind.mode);
      gestures.objectEdit = system.content;
      gestures.indicator = system.indicator;
      gestures.cam = system.camera;
      gestures.canScale = kind.mode != ModeAR::groundplane;
      gestures.canMove = kind.mode != ModeAR::userdefinetarget;
    });
  }
}

void ARSystemLoader::Begin(ModeAR mode) {
  End();
  const ARSystemKind* kind = FindARSystem(mode);
  template_ = kind ? GetApp().LoadTemplate(folder + kind->key) : nullptr;
  // No template means that the session isn't started, and GetStage answers Failed.
  if (!template_) return;
  PutAnchorPictureIntoRoom(GetApp());
  *running_ = GetApp().Service<ARSession>().Run();
}

IARSystem::Stage ARSystemLoader::GetStage() const {
  const auto& session = GetApp().Service<ARSession>();
  if (!template_ || session.State() == ARState::Unsupported || session.State() == ARState::NeedsInstall) {
    return Stage::Failed;
  }
  return session.Frame().picture ? Stage::Running : Stage::Beginning;
}

IARSystem::View ARSystemLoader::Show() {
  system_ = Instantiate(*template_);
  system_->SetName(template_->Name());
  auto* control = system_->GetComponent<ARGestures>();
  // What always faces the camera looks as large as in the 3D view, which sees 60 degrees.
  constexpr float sizeIn3D = 28, zoomIn3D = 1.732f;
  // The projection's [1][1] is 1 / tan(half the vertical angle), which is 1.732 at 60 degrees and
  // gives 28. A camera that sees 90 degrees has 1 there and gives about 16.2, which makes up for
  // its wider view.
  float billboardSize = sizeIn3D * control->cam->Projection()[1][1] / zoomIn3D;
  return {control->cam, billboardSize, system_->GetComponentInChildren<Light>(), control};
}

// Also called by Begin and on destruction, so it has to cope with nothing being shown.
void ARSystemLoader::End() {
  if (system_) GetApp().Destroy(*system_);
  system_ = template_ = nullptr;
  running_->End();
}

}  // namespace Mokura::Viewer
