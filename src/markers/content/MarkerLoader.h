#pragma once
#include <string>

#include "backend/analytics/IAnalyticsEngine.h"
#include "core/Engine.h"
#include "core/events/MarkerScanEvents.h"
#include "core/events/MenuEvents.h"
#include "core/events/ProjectEvents.h"
#include "core/events/ScanAREvents.h"
#include "core/project/PmokLoader.h"
#include "engine/render/Camera.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "interactions/InteractionMachine.h"
#include "markers/MarkerData.h"
#include "project/ViewerProjectLoader.h"

namespace Mokura::Markers {

class AssetLoaderQueue;

// Brings a marker's project onto it: has the queue fetch it, builds it and starts its program. Below its
// object, in `AssetDataParent`, stands what the project shows; it comes and goes with the marker.
class MarkerLoader final : public Component {
 public:
  // The template "ARMode/MarkerLoader"; its root sleeps until the marker is found.
  static void Register(App& app);

  MarkerDataPtr _markerData;
  Ref<AssetLoaderQueue> assetLoaderQueue;
  Wired<SceneObject> AssetDataParent{"AssetDataParent"};
  // Below it, by kind.
  Wired<SceneObject> assetHolder{"assetHolder"}, AnnotationParent{"AnnotationParent"};
  Wired<SceneObject> imageHolder{"imageHolder"}, videoHolder{"videoHolder"};
  Wired<SceneObject> textHolder{"textHolder"}, audioHolder{"audioHolder"};

  // What lies on the print until the project stands there. All goes with `progressPanel`.
  Ref<SceneObject> progressPanel;
  Ref<SceneObject> waitingPanel, downloadingPanel, loaderPanel, errorPanel;
  Ref<Image> progressBar;
  Ref<Label> downloadObject;

  bool _isLoadDataFailed = false;
  bool finishedLoadingObject = false;
  bool isMarkerFound = false;
  bool fixedLayout = false;

  void Construct(ViewerProjectLoader& projects, Ref<Interactions::InteractionMachine> interactionMachine,
                 Named<Camera, "ARCamera"> camera);

  void SetContentActive(bool active);  // with the marker's coming and going
  bool ContentLoadingEnabled() const { return _contentLoadingEnabled; }
  void SetContentLoadingEnabled(bool enabled);
  void UpdateProject();  // tries anew
  void OnErrorLoadData();

  // For the queue.
  void FetchProject();  // its turn has come
  bool HasEnded();      // the project stands there, or can't be had

  void OnFirstFrame() override;
  void OnComponentEnabled() override;
  void OnComponentDestroyed() override;
  static void DescribeOperations(OperationTable& table) {
    table.Add("UpdateProject", &MarkerLoader::UpdateProject);
  }

 private:
  void ShowContent();

  void StartLoadData();
  Routine LoadData();
  Routine Build(PmokLoader::PMOKDataPtr project, bool* isPlaced);
  Routine Finish(bool isOldProject);
  void StartInteractions(const std::string& projectId);
  void Fail(const std::string& reason);
  LoadGameSettings Places() const;  // for what the project holds

  void SetupMarkerTransform(const std::string& buildMode);
  void SetLayoutMarker(bool vertically);
  void ReLayoutViewMarker();
  void LogMarkerEvent(const std::string& name, EventData values = {}) const;
  bool IsInView() const;

  void OnLayout(const MarkerScanEvents::SetupLayoutMarkerEvent& event);
  void OnReset(const MarkerScanEvents::ResetAREvent& event);
  void OnMenuOpen(const MenuEvents::MenuOpenEvent& event);
  void OnOpenProject(const ProjectEvents::OpenProject& event);
  void OnProgress(const ProjectEvents::PlacingObjectARProgress& event);
  void OnMarkerLost(const MarkerScanEvents::MarkerLostEvent& event);
  void OnDeactivateMarker(const ScanAREvent::DeactivateMarkerEvent& event);

  Ref<ViewerProjectLoader> projects_;
  Ref<Interactions::InteractionMachine> interactionMachine_;
  Ref<Camera> ARCamera_;
  bool _contentLoadingEnabled = true;
  bool isLoading_ = false;
  std::string program_;  // the project whose program it has started
  RoutineHandle loading_;
};

}  // namespace Mokura::Markers
