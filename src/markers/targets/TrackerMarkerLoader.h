#pragma once
#include <functional>
#include <string>
#include <vector>

#include "core/Engine.h"
#include "core/events/MarkerScanEvents.h"
#include "core/events/ScanAREvents.h"
#include "core/project/SceneProjectDataManager.h"
#include "core/project/ScriptedViewer.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "markers/targets/TrackerImageTargetController.h"

namespace Mokura::Markers {

class AssetLoaderQueue;

// The scanner's heart: makes targets of lists of markers, and gives each its project. The targets are below
// its object, which stands for the origin of the AR session.
class TrackerMarkerLoader final : public Component, public IProjectPlaces {
 public:
  using OnList = std::function<void(const std::string* json)>;  // null: there is none

  Wired<Engine::ImageTracker> tracker{"tracker"};
  Ref<AssetLoaderQueue> queue;
  // What shows the progress: of the first list, which covers the screen, and of later ones.
  Wired<SceneObject> loadingPanel{"loadingPanel"}, updatePanel{"updatePanel"};
  Wired<Label> initializeProgressText{"initializeProgressText"}, updateProgressText{"updateProgressText"};
  Wired<Image> initialProgressBar{"initialProgressBar"};

  bool markerInitilized = false;  // the first list is done
  std::vector<Ref<TrackerImageTargetController>> imageTargetControllers;

  void Construct(SceneProjectDataManager& dataManager) { dataManager_ = dataManager; }

  // Asks the servers; without an answer, the device's copy counts.
  void GetMarkerData(const std::string& bundleName, OnList onFinished);
  void LoadMarkerData(const std::string* json);
  // In place of an older one of the same marker.
  void CreateMarkerTarget(MarkerDataPtr marker);
  // A new loader takes the place of all that hangs below the target. It begins at once for a `reload`, else
  // when the marker is found.
  void AttachLoaderToMarker(SceneObject& target, MarkerDataPtr marker, bool reload);
  void ReloadMarkerObject(SceneObject& target, MarkerDataPtr marker);
  // Null when no marker shows the project.
  TrackerImageTargetController* GetProjectImageTargetController(const std::string& projectId);
  SceneObject* PlaceOf(const std::string& projectId) override;

  void StopAR();  // back to where the user came from
  void ClearCacheMarker();

  void OnComponentCreated() override;
  void OnFirstFrame() override;
  void OnAppQuit() override;
  static void DescribeOperations(OperationTable& table) { table.Add("StopAR", &TrackerMarkerLoader::StopAR); }

 private:
  Routine Begin();
  Routine ProcessList(std::string json);
  Routine FetchPicture(MarkerDataPtr marker);
  Routine BeginToLook();
  void FinishList();
  void ShowProgress(float fraction);

  void RequestBundle(const std::string& name);
  void RequestKnownBundles();
  Routine RequestNewBundle(std::string name);

  SceneObject* FindTarget(const std::string& markerId) const;
  void RemoveTarget(SceneObject& target);
  Routine TemporaryDisableMarker(Ref<SceneObject> target, float seconds);
  void LayPrintsInRoom();

  void OnReloadProjectQR(const MarkerScanEvents::ReloadProjectQREvent& event);
  void OnAdditionalMarker(const ScanAREvent::LoadAdditionalMarker& event);
  void OnReloadMarker(const ScanAREvent::ReloadMarker& event);
  void OnDeactivateMarker(const ScanAREvent::DeactivateMarkerEvent& event);
  void OnTemporaryDisable(const ScanAREvent::TemporaryDisableMarkerEvent& event);

  Ref<SceneProjectDataManager> dataManager_;
  std::vector<std::string> markerBundleLoaded_;  // asked for in this scan
  bool areKnownBundlesRequested_ = false;
  double startTime_ = 0;
  RoutineHandle layingPrints_;
  std::vector<std::string> prints_;  // that lie in the simulated room, by place
};

}  // namespace Mokura::Markers
