#pragma once
#include <functional>
#include <string>
#include <vector>

#include "core/Engine.h"
#include "core/project/SceneProjectDataManager.h"
#include "core/project/ScriptedViewer.h"
#include "markers/targets/TrackerImageTargetController.h"

namespace Mokura::Markers {

// The scanner's heart: makes targets of lists of markers, and gives each its project.
class TrackerMarkerLoader final : public Component, public IProjectPlaces {
 public:
  void Construct(SceneProjectDataManager& dataManager) { dataManager_ = dataManager; }

  void GetMarkerData(const std::string& bundleName, std::function<void(const std::string* json)> onFinished);
  void LoadMarkerData(const std::string* json);  // null: there is none
  // In place of an older one of the same marker.
  void CreateMarkerTarget(MarkerDataPtr marker);
  void AttachLoaderToMarker(SceneObject& target, MarkerDataPtr marker, bool reload);
  void ReloadMarkerObject(SceneObject& target, MarkerDataPtr marker);
  // Where a project's content lives; null when no marker shows it.
  TrackerImageTargetController* GetProjectImageTargetController(const std::string& projectId);
  void StopAR();

  SceneObject* PlaceOf(const std::string& projectId) override;

 private:
  Ref<SceneProjectDataManager> dataManager_;
};

}  // namespace Mokura::Markers
