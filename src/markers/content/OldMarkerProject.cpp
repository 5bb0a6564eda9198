/*
 * Prepares the content of old projects for use on a marker and translates their stored orientation
 * into a ViewerConfigs, so that callers can treat it like any other configuration.
 */
#include "markers/content/OldMarkerProject.h"

#include "backend/Backend.h"
#include "engine/base/HasAny.h"
#include "engine/base/LowerCase.h"
#include "engine/data/Json.h"
#include "interactions/library_objects/ActionAssetData.h"
#include "markers/content/AutoPlayMarker.h"
#include "scene_objects/annotations/Billboard.h"

namespace Mokura::Markers {

void FitOldObjects(SceneObject& content, Camera* camera) {
  for (auto* billboard : content.GetComponentsInChildren<Billboard>(true)) {
    billboard->SetARMarkerScene();
    billboard->SetActiveCamera(camera);
  }
  for (auto* action : content.GetComponentsInChildren<Interactions::ActionAssetData>(true)) {
    // An action that already has the component keeps it, so fitting the same content twice adds no
    // second one.
    action->Owner().GetOrAddComponent<AutoPlayMarker>();
  }
}

void ReadOldOrientation(const std::string& projectId, std::function<void(ViewerConfigs)> onFinished,
                        std::function<void(const std::string&)> onError) {
  auto read = [onFinished, onError](const RoomDBPtr& record) {
    // No stored configuration is not an error: the caller gets a default one. Text that can't be
    // parsed goes to onError instead.
    if (record->ViewerConfig.empty()) return onFinished({});
    auto configuration = Json::Parse(record->ViewerConfig);
    if (!configuration) return onError(configuration.Error());
    std::string text = LowerCase((*configuration)["marker_orientation"].ToText());
    bool isHorizontal = HasAny(text, {"horizontal"}), isVertical = HasAny(text, {"vertical"});
    ViewerConfigs configs;
    // Horizontal wins if both words occur, and with neither the orientation stays empty.
    configs.viewer_configs.marker_orientation = isHorizontal ? "horizontal" : isVertical ? "vertical" : "";
    onFinished(configs);
  };
  Backend::Instance().GetLocalDBroomsData(projectId, read, onError);
}

}  // namespace Mokura::Markers
