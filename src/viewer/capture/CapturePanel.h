#pragma once
#include "core/Engine.h"
#include "engine/ui/Button.h"
#include "viewer/capture/RecordCaptureUIController.h"

namespace Mokura::Viewer {

// The way to photos: the panel with the shutter among the controls, the last photo over all of the safe area,
// and the app's mark in the pictures.
RecordCaptureUIController& AddPhotos(SceneObject& canvas, SceneObject& safeArea, SceneObject& controls);
Button& AddCameraButton(SceneObject& parent);  // opens the panel

}  // namespace Mokura::Viewer
