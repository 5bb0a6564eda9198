/*
 * Sets what a camera clears its picture with, from the scene's record or from sky events. It
 * listens only while enabled, and both the scene's colour and a new sky colour end in
 * SetCameraBackgroudColor.
 */
#include "viewer/resting/CameraBackgroundController.h"

#include "core/events/EventManager.h"
#include "core/project/SceneInfoData.h"
#include "engine/base/Logger.h"
#include "engine/scene/SceneObject.h"
#include "viewer/environment/SceneSky.h"

namespace Mokura::Viewer {

void CameraBackgroundController::OnComponentCreated() {
  // A camera assigned beforehand is kept.
  if (!cam) cam = GetComponent<Camera>();
}

void CameraBackgroundController::OnComponentEnabled() {
  Listen(*this, &CameraBackgroundController::OnCurrentSceneSet);
  Listen(*this, &CameraBackgroundController::OnSkyGradient);
  Listen(*this, &CameraBackgroundController::OnSkyColor);
}

void CameraBackgroundController::OnComponentDisabled() {
  StopListening(*this, &CameraBackgroundController::OnCurrentSceneSet);
  StopListening(*this, &CameraBackgroundController::OnSkyGradient);
  StopListening(*this, &CameraBackgroundController::OnSkyColor);
}

void CameraBackgroundController::SetCameraBackgroudColor(Color color) {
  if (!cam) return;
  // An unset colour clears depth alone, and the camera's last background value stays untouched.
  cam->clearMode = IsUnset(color) ? ClearMode::DepthOnly : ClearMode::Color;
  if (!IsUnset(color)) cam->background = color;
}

void CameraBackgroundController::OnSkyGradient(const BuildModeEvents::SetSkyGradientEvent&) {
  // A gradient is only logged; the background stays as it was.
  Logger::Info("sky gradient");
}

void CameraBackgroundController::OnCurrentSceneSet(const CurrentSceneSetEvent& event) {
  if (!event.SceneInfoData || !event.SceneInfoData->SceneData) return;
  const GameSaveManager& record = *event.SceneInfoData->SceneData;
  // In this build mode a sky dome takes the place of the colour, so the camera is left alone.
  if (record.BuildMode == "0" && record.skyDome) return;
  SetCameraBackgroudColor(record.cameraBackgroudColor);
}

}  // namespace Mokura::Viewer
