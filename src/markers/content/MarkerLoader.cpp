/*
 * Fetches the project of one marker, builds it far aside and shows it while the marker is in view.
 * OnFirstFrame enters the loader in the AssetLoaderQueue, which calls FetchProject; an OpenProject
 * event with the project's id then starts LoadData, which reads, checks, builds and finishes it.
 * isLoading_, finishedLoadingObject and _isLoadDataFailed hold the progress, from which HasEnded
 * answers the queue. The content is seen only when isMarkerFound and _contentLoadingEnabled are
 * both true.
 */
#include "markers/content/MarkerLoader.h"

#include "backend/Answer.h"
#include "backend/Backend.h"
#include "backend/analytics/Analytics.h"
#include "backend/projects/StoredProject.h"
#include "core/events/BuildModeEvents.h"
#include "core/events/EventManager.h"
#include "engine/base/HasAny.h"
#include "engine/base/Logger.h"
#include "engine/base/LowerCase.h"
#include "engine/scene/App.h"
#include "engine/tasks/Background.h"
#include "engine/text/RichText.h"
#include "loading/ProjectDownloader.h"
#include "markers/content/AssetLoaderQueue.h"
#include "markers/content/OldMarkerProject.h"
#include "scene_objects/annotations/Billboard.h"
#include "ui/popups/WidgetProxy.h"
#include "viewer/loader/OldProjects.h"
#include "viewer/touch/TouchTurning.h"

namespace Mokura::Markers {

namespace {

constexpr float farAside = 1000;  // where nobody sees what is being built

// The project isn't known before a code was read.
bool IsPlaceholder(const std::string& projectId) {
  std::string id = LowerCase(projectId);
  return id == "markerqr" || AwaitsCode(id);
}

void Show(const Ref<SceneObject>& panel, bool isShown) {
  if (panel) panel->SetActive(isShown);
}

}  // namespace

void MarkerLoader::Construct(ViewerProjectLoader& projects,
                             Ref<Interactions::InteractionMachine> interactionMachine,
                             Named<Camera, "ARCamera"> camera) {
  projects_ = projects;
  interactionMachine_ = interactionMachine;
  ARCamera_ = camera.value;
}

void MarkerLoader::OnFirstFrame() {
  for (auto& panel : {downloadingPanel, loaderPanel, errorPanel}) Show(panel, false);
  Listen(*this, &MarkerLoader::OnLayout);
  Listen(*this, &MarkerLoader::OnReset);
  Listen(*this, &MarkerLoader::OnMenuOpen);
  Listen(*this, &MarkerLoader::OnOpenProject);
  Listen(*this, &MarkerLoader::OnProgress);
  Listen(*this, &MarkerLoader::OnMarkerLost);
  Listen(*this, &MarkerLoader::OnDeactivateMarker);
  // A marker that still awaits its code has nothing to fetch and stays out of the queue.
  if (IsPlaceholder(_markerData->project_id)) return Show(waitingPanel, false);
  Raise(MarkerScanEvents::LoadProjectInQueue{this});
}

void MarkerLoader::OnComponentEnabled() {
  // A marker that is switched off for a while stops what was under way.
  if (isLoading_ && !loading_.IsRunning()) loading_ = StartRoutine(LoadData());
  // Takes over the queue's present layout, which may have changed while this was switched off.
  ReLayoutViewMarker();
}

void MarkerLoader::OnComponentDestroyed() {
  // StartLoadData has counted this project. Left in totalMarker, it would keep the status line
  // waiting for a project that never comes.
  if (isLoading_ && assetLoaderQueue) assetLoaderQueue->totalMarker = assetLoaderQueue->totalMarker - 1;
  if (program_.empty() || !interactionMachine_) return;
  // The program belongs to the project, not to the marker: it goes on while another loader has the
  // same one.
  for (auto* other : GetApp().FindComponents<MarkerLoader>(true)) {
    if (other != this && other->program_ == program_) return;
  }
  interactionMachine_->StopProgram(program_, true);
}

// --- Coming and going

void MarkerLoader::SetContentActive(bool active) {
  isMarkerFound = active;
  ShowContent();
}

void MarkerLoader::SetContentLoadingEnabled(bool enabled) {
  _contentLoadingEnabled = enabled;
  Show(progressPanel, enabled);
  ShowContent();
}

// What is still being built stays active, far aside.
void MarkerLoader::ShowContent() {
  // Before the project is finished this can switch the content on but not off. Finish calls it
  // again, and from then on both flags count fully.
  bool isShown = isMarkerFound && _contentLoadingEnabled;
  if (isShown || finishedLoadingObject) AssetDataParent->SetActive(isShown);
}

// --- Fetching

void MarkerLoader::FetchProject() {
  if (finishedLoadingObject || isLoading_) return;  // another marker has the same project, and had its turn
  Vec3 place = AssetDataParent->LocalPosition();
  // Only x is moved. For build mode "1" the content goes to (1000, 0.05, 0) in
  // SetupMarkerTransform and to (0, 0.05, 0) in Finish.
  AssetDataParent->SetLocalPosition({farAside, place.y, place.z});
  // Its marker may be older than the publishing, which has given the project another id.
  _markerData->project_id = StoredProject::Find(_markerData->project_id).Id();
  // The id must be replaced before this, since OnOpenProject compares it with the event's.
  GetComponent<ProjectDownloader>()->LoadProject(_markerData->project_id);
}

bool MarkerLoader::HasEnded() {
  // A failed download is recognised by its traces: the error panel is up while nothing is loading
  // or finished. Without an errorPanel the queue waits until its patience ends. Asking also
  // changes the state, as the failure is recorded here.
  bool hasDownloadFailed = !isLoading_ && !finishedLoadingObject && errorPanel && errorPanel->IsActiveSelf();
  if (hasDownloadFailed && !_isLoadDataFailed) OnErrorLoadData();
  return finishedLoadingObject || _isLoadDataFailed;
}

void MarkerLoader::OnOpenProject(const ProjectEvents::OpenProject& event) {
  // Several markers may have this project, and one event starts all their loaders. Those that are
  // loading or finished must ignore it, or they would build twice.
  if (event.projectID == _markerData->project_id && !finishedLoadingObject && !isLoading_) StartLoadData();
}

// The user has read that the project can't be opened. A marker with a code stays for the next one.
void MarkerLoader::OnDeactivateMarker(const ScanAREvent::DeactivateMarkerEvent& event) {
  if (event.markerId == _markerData->marker_id) OnErrorLoadData();
}

void MarkerLoader::OnProgress(const ProjectEvents::PlacingObjectARProgress& event) {
  if (progressBar) progressBar->fillAmount = event.progress;
  if (downloadObject) downloadObject->text = "Downloading " + WithoutTags(event.objectName);
}

void MarkerLoader::OnErrorLoadData() {
  _isLoadDataFailed = true;
  for (auto& panel : {waitingPanel, downloadingPanel, loaderPanel}) Show(panel, false);
  Show(errorPanel, true);
}

void MarkerLoader::UpdateProject() { Raise(ScanAREvent::ReloadMarker{Owner().Parent(), _markerData, true}); }

// --- Building

void MarkerLoader::StartLoadData() {
  _isLoadDataFailed = false;
  // Set before the routine starts, so that OnComponentEnabled can start LoadData again if it was
  // stopped. It calls LoadData directly, and the project isn't counted twice.
  isLoading_ = true;
  for (auto& panel : {waitingPanel, downloadingPanel, errorPanel}) Show(panel, false);
  Show(loaderPanel, true);
  // Each count added here is met once: by progressMarkerDownload in Finish, or by a subtraction in
  // Fail or OnComponentDestroyed.
  assetLoaderQueue->totalMarker = assetLoaderQueue->totalMarker + 1;
  loading_ = StartRoutine(LoadData());
}

void MarkerLoader::Fail(const std::string& reason) {
  Logger::Error("The project " + _markerData->project_id + " on its marker: " + reason);
  // Cleared along with the count, or OnComponentDestroyed would subtract the project a second
  // time.
  isLoading_ = false;
  assetLoaderQueue->totalMarker = assetLoaderQueue->totalMarker - 1;
  OnErrorLoadData();
}

Routine MarkerLoader::LoadData() {
  // The marker data is shared and may get another project while this routine waits; the copy keeps
  // reading and logging on one id.
  std::string id = _markerData->project_id;
  auto project = co_await InBackground([place = StoredProject(id)] { return place.Read(); });
  if (!project) {
    Fail(project.Error());
    co_return;
  }
  Analytics::LogScreen(id, "view_marker");
  if (auto version = (*project)->CheckVersion(); !version) {
    WidgetProxy::Root().ShowNotice(version.Error());
    Fail(version.Error());
    co_return;
  }
  auto& scenes = (*project)->sceneList.scenes;
  // Build uses the first scene's data unchecked, so this test must come before it.
  if (scenes.empty() || !scenes[0]->data) {
    Fail("error panel active: it has no scene");
    co_return;
  }
  bool isPlaced = false;
  co_await Build(*project, &isPlaced);
  if (!isPlaced) {
    Fail("its objects can't be made");
    co_return;
  }
  co_await Finish((*project)->pmokversion == 0);
}

LoadGameSettings MarkerLoader::Places() const {
  // The viewer's other settings still apply; only the holders and the camera are replaced by this
  // marker's.
  LoadGameSettings settings = projects_->GetLoadGameSettings();
  settings.creationHolder = settings.object3DHolder = assetHolder;
  settings.videoHolder = videoHolder;
  settings.imageHolder = imageHolder;
  settings.annotationHolder = AnnotationParent;
  settings.textHolder = textHolder;
  settings.audioHolder = audioHolder;
  settings.targetCamera = ARCamera_;
  return settings;
}

Routine MarkerLoader::Build(PmokLoader::PMOKDataPtr project, bool* isPlaced) {
  co_await Until(std::function<bool()>([queue = assetLoaderQueue] { return !queue->IsBuilding(); }));
  // Never read: holding it is what keeps other loaders from building. It covers the furnishing of
  // old projects too, and is dropped when this routine ends or is stopped.
  AssetLoaderQueue::Turn turn = assetLoaderQueue->BeginBuilding();
  for (SceneObject* holder : AssetDataParent->Children()) {
    for (SceneObject* object : holder->Children()) Destroy(*object);  // of a beginning that was stopped
  }
  SetupMarkerTransform(project->sceneList.scenes[0]->data->BuildMode);
  // Null unless the project has an old scene. Such a scene is prepared before its objects are made
  // and furnished after them.
  GameSaveManagerPtr oldScene = Viewer::OldProjects::SceneOf(*project);
  if (oldScene) Viewer::OldProjects::Prepare(*oldScene);

  // Shared with the callback, which could otherwise write to a variable of a routine that has
  // already gone.
  auto isDone = std::make_shared<bool>(false);
  std::string id = _markerData->project_id;
  RoutineHandle building = projects_->LoadData(id, false, Places(), project, [isDone] { *isDone = true; });
  // Without this loader the objects would have no place.
  Subscription end([isDone, building]() mutable {
    if (!*isDone) building.Stop();
  });
  // A building that stops without calling back leaves isDone false, and LoadData then reports the
  // failure.
  co_await Until(std::function<bool()>([isDone, building] { return *isDone || !building.IsRunning(); }));
  if (*isDone && oldScene) {
    co_await Viewer::OldProjects::Furnish(oldScene, id);
    FitOldObjects(*AssetDataParent, ARCamera_.Get());
  }
  *isPlaced = *isDone;
}

void MarkerLoader::SetupMarkerTransform(const std::string& buildMode) {
  bool isLifted = buildMode == "1";
  SceneObject& content = *AssetDataParent;
  // x is kept, for it holds the content far aside; y and z are set anew.
  content.SetLocalPosition({content.LocalPosition().x, isLifted ? 0.05f : 0.0f, 0});
  content.SetLocalScale(Vec3(isLifted ? 0.177433893f : 0.1f));
  content.SetLocalEulerAngles({0, 180, 0});
}

Routine MarkerLoader::Finish(bool isOldProject) {
  auto& turning = AssetDataParent->GetOrAddComponent<Viewer::ARMarkerController>();
  std::string axis = LowerCase(_markerData->base_rotation);
  // "x", "y" and "Y" give 1, and any other text such as "z" gives 2. An empty one, as from a list
  // that is too short, leaves the component's own value.
  if (!axis.empty()) turning.baseRotation = axis == "x" || axis == "y" ? 1 : 2;
  fixedLayout = _markerData->fixed_layout;

  Answer<ViewerConfigs> answer;
  if (isOldProject) {
    ReadOldOrientation(_markerData->project_id, answer.OnFinished(), answer.OnError());
  } else {
    Backend::Instance().GetViewerConfigs(_markerData->project_id, answer.OnFinished(), answer.OnError());
  }
  // The project is ready to be shown: a silent server doesn't hold it up for long.
  double end = GetApp().Time().Now() + 5;
  co_await Until(std::function<bool()>([this, end, isAnswered = answer.Wait().condition] {
    return isAnswered() || GetApp().Time().Now() > end;
  }));
  if (!*answer) Logger::Info("viewer_configs " + (*answer).Error());
  // After an error this is empty, so the marker's own axis and the present layout stay.
  std::string orientation = *answer ? (*answer)->viewer_configs.marker_orientation : "";
  if (!orientation.empty()) {
    turning.baseRotation = 1;
    // Stored as well as announced, because ReLayoutViewMarker reads it from the queue at the end
    // of this method.
    assetLoaderQueue->VerticalLayoutMarker = HasAny(orientation, {"vertical"});
    Raise(MarkerScanEvents::SetupLayoutMarkerEvent{assetLoaderQueue->VerticalLayoutMarker});
  }

  // All is in its place, and its program has begun, before it is seen.
  if (isOldProject) {
    // program_ stays empty for an old project, so OnComponentDestroyed stops no program for it.
    projects_->SetCurrentSceneProject(_markerData->project_id);
  } else {
    StartInteractions(_markerData->project_id);
  }
  if (progressPanel) Destroy(*progressPanel);
  isLoading_ = false;
  // Must be set before ShowContent, which couldn't otherwise hide the content of a marker that has
  // left the view meanwhile, and before ReLayoutViewMarker, which does nothing without it.
  finishedLoadingObject = true;
  Vec3 place = AssetDataParent->LocalPosition();
  AssetDataParent->SetLocalPosition({0, place.y, place.z});
  ShowContent();
  for (auto* billboard : AssetDataParent->GetComponentsInChildren<Billboard>())
    billboard->Snap();  // it was far away
  assetLoaderQueue->progressMarkerDownload = assetLoaderQueue->progressMarkerDownload + 1;
  // Not raised for a fixed layout. The value is true when the configurations named no orientation.
  if (!fixedLayout) Raise(MarkerScanEvents::MarkerLoadedEvent{orientation.empty()});
  ReLayoutViewMarker();
}

// --- The program

void MarkerLoader::StartInteractions(const std::string& projectId) {
  program_ = projectId;
  if (interactionMachine_) {
    // Another marker with the same project may have the program running already, so it is stopped
    // and loaded afresh. The project becomes the current scene before the program starts.
    interactionMachine_->StopProgram(projectId, true);
    interactionMachine_->LoadProgram(projectId);
  }
  projects_->SetCurrentSceneProject(projectId);
  if (interactionMachine_) interactionMachine_->StartProgram(projectId);
  Raise(ProjectEvents::PlacingObjectFinished{1});
  Raise(BuildModeEvents::ObjectReadyToShow{});
}

// Each marker's loader does it, whichever marker was lost.
void MarkerLoader::OnMarkerLost(const MarkerScanEvents::MarkerLostEvent& event) {
  if (!interactionMachine_ || !interactionMachine_->FindRunner(event.ProjectId)) return;
  // Loading it again between stop and start lets the program begin anew instead of going on where
  // the marker was lost.
  interactionMachine_->StopProgram(event.ProjectId, true);
  interactionMachine_->LoadProgram(event.ProjectId);
  interactionMachine_->StartProgram(event.ProjectId);
}

// --- Layout

void MarkerLoader::OnLayout(const MarkerScanEvents::SetupLayoutMarkerEvent& event) {
  // An unfinished project must not be laid out: SetLayoutMarker puts it at zero, which would bring
  // it into sight while it is being built.
  if (!fixedLayout && finishedLoadingObject) SetLayoutMarker(event.vertically);
}

void MarkerLoader::ReLayoutViewMarker() {
  if (!fixedLayout && finishedLoadingObject) SetLayoutMarker(assetLoaderQueue->VerticalLayoutMarker);
}

void MarkerLoader::SetLayoutMarker(bool vertically) {
  // This also takes away the 0.05 lift of build mode "1", which therefore lasts only with a fixed
  // layout.
  AssetDataParent->SetLocalPosition(Zero);
  AssetDataParent->SetLocalEulerAngles({vertically ? 270.0f : 0.0f, 180, 0});
  LogMarkerEvent("marker_content_orientation",
                 {{"content_orientation", vertically ? "vertical" : "horizontal"}});
}

// --- Reports

void MarkerLoader::LogMarkerEvent(const std::string& name, EventData values) const {
  values["open_scanner_id"] = Analytics::ViewerSessionID;
  values["marker_id"] = _markerData->marker_id;
  values["project_id"] = _markerData->project_id;
  Analytics::LogEvent(name, values);
}

bool MarkerLoader::IsInView() const {
  // Events reach the loaders of all markers. This test keeps those out of view from reporting a
  // reset or a capture.
  auto& markers = assetLoaderQueue->MarkerActive.Items();
  return std::find(markers.begin(), markers.end(), _markerData->marker_id) != markers.end();
}

void MarkerLoader::OnReset(const MarkerScanEvents::ResetAREvent&) {
  if (IsInView()) LogMarkerEvent("marker_content_reset");
}

void MarkerLoader::OnMenuOpen(const MenuEvents::MenuOpenEvent& event) {
  if (event.MenuId == "RecordCaptureMenu" && IsInView()) LogMarkerEvent("marker_camera");
}

}  // namespace Mokura::Markers
