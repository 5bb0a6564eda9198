#pragma once
#include <functional>
#include <string>

#include "backend/records/ViewerConfigs.h"
#include "core/Engine.h"
#include "engine/render/Camera.h"

// What the oldest projects need on a marker, besides what the viewer does for them.
namespace Mokura::Markers {

// Their annotations turn to the camera, and what can play does while the marker is in view.
void FitOldObjects(SceneObject& content, Camera* camera);

// Only their record on the device says how they lie.
void ReadOldOrientation(const std::string& projectId, std::function<void(ViewerConfigs)> onFinished,
                        std::function<void(const std::string&)> onError);

}  // namespace Mokura::Markers
