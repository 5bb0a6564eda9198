/*
 * Starts the loading of a project when the viewer's scene opens, and keeps the camera marked as
 * covered until it is done. IEStart raises loadingData on the editor manager, hands over the
 * project or asks for the current one, and waits until the flag is lowered, which happens on
 * success and on failure alike. The other public methods lead out of the viewer or report its use,
 * and can be called by name through the operation table.
 */
#include "viewer/loader/CreationViewerManager.h"

#include "backend/analytics/Analytics.h"
#include "backend/projects/CurrentProject.h"
#include "core/events/EventManager.h"
#include "core/state/AppScenes.h"
#include "core/state/GameStatic.h"
#include "core/state/NativeBridge.h"
#include "engine/render/Camera.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "viewer/menus/AnnotationViewerMenuController.h"

namespace Mokura::Viewer {

void CreationViewerManager::OnFirstFrame() {
  Listen(*this, &CreationViewerManager::OnLoaderProgress);
  if (LoadingAnimator && LoadingAnimator->Owner().IsActive()) LoadingAnimator->Play(GameStatic::LoadingType);
  // Must be found before IEStart runs, which uses it without a test for null.
  editorManager_ = GetApp().FindComponent<EditorManager>();
  GameStatic::onPlay = false;
  StartRoutine(IEStart());
}

Routine CreationViewerManager::IEStart() {
  Ref<Camera> camera = Camera::Main(GetApp());
  if (camera) camera->isCovered = true;  // by the panel that tells of the loading
  // Raised before the loading is started: a project that fails at once may lower it straight away,
  // and raising it afterwards would make the wait below endless.
  editorManager_->loadingData = true;
  if (project) {
    editorManager_->OnLoadData(CurrentProject().ID, project);
  } else {
    editorManager_->LoadCreationViewer();
  }
  co_await Until([this] { return !editorManager_->loadingData; });
  if (camera) camera->isCovered = false;
  HidePanel();
  co_await Seconds(1);
  startTime_ = GetApp().Time().RealNow();
}

void CreationViewerManager::OnLoaderProgress(const UIEvents::ShowHideLoaderPanel& event) {
  // Only the wish to hide is followed; the panel is not brought back by this event.
  if (!event.show) HidePanel();
}

void CreationViewerManager::HidePanel() {
  if (loadingPanel) loadingPanel->SetActive(false);
}

float CreationViewerManager::SecondsInUse() const { return float(GetApp().Time().RealNow() - startTime_); }

void CreationViewerManager::GoBack() {
  auto* text = GetApp().FindComponent<AnnotationViewerMenuController>();
  // An open annotation takes the first step back for itself; the next one leaves the viewer.
  if (text && text->AnnotationPanelView->panel->IsShow()) return text->HideViewPanel();
  editorManager_->ExitEditor();
}

void CreationViewerManager::SetBackToEditor() { GetApp().Service<Preferences>().SetInt("BackToEditor", 1); }

void CreationViewerManager::ChangeScene(std::string scene) {
  // Other scene names are ignored.
  if (scene == AppScenes::Home) NativeBridge::BackToNativeBridge();
}

void CreationViewerManager::BackToPreviousScene() {
  editorManager_->creationHolder->SetActive(false);
  GameStatic::NextScene = GameStatic::GetPreviousMenu();
  GetApp().LoadScene(AppScenes::Menus);
}

void CreationViewerManager::CreationViewerAnalytics() {
  Analytics::LogEvent("open_creation_viewer",
                      {{"project_id", CurrentProject().ID}, {"open_scanner_id", Analytics::ViewerSessionID}});
}

void CreationViewerManager::OnAppQuit() {
  Analytics::LogEvent("simple_editor", {{"duration", SecondsInUse()}});
  Analytics::LogEvent("simple_editor", {{"action", "application_quit"}});
}

void CreationViewerManager::DescribeOperations(OperationTable& table) {
  table.Add("GoBack", &CreationViewerManager::GoBack);
  table.Add("SetBackToEditor", &CreationViewerManager::SetBackToEditor);
  table.Add("ChangeScene", &CreationViewerManager::ChangeScene);
  table.Add("BackToPreviousScene", &CreationViewerManager::BackToPreviousScene);
  table.Add("CreationViewerAnalytics", &CreationViewerManager::CreationViewerAnalytics);
}

}  // namespace Mokura::Viewer
