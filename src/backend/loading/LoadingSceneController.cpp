/*
 * Runs the loading scene from its first frame to its end. It waits for the remote configuration,
 * raises LoadProject for the downloader, and loads GameStatic::NextScene when OpenProject comes
 * back. The back button leads to "WebInterface" instead.
 */
#include "backend/loading/LoadingSceneController.h"

#include "backend/Backend.h"
#include "core/events/EventManager.h"
#include "core/state/GameStatic.h"
#include "engine/scene/App.h"

using Qvx::Events::EventManager;

void LoadingSceneController::OnFirstFrame() {
  EventManager::Instance().AddListener(*this, &LoadingSceneController::ShowBackButton);
  if (_closeButton) {
    _closeButton->Owner().SetActive(false);
    _closeButton->Clicked.Subscribe(*this, [this] { BackButton(); });
  }
  // The answer may come when this scene has been left.
  auto openProject = [self = Ref(*this)] {
    if (!self) return;
    // Listens before LoadProject is raised, so that the answer to it can't be missed.
    EventManager::Instance().AddListener(*self, &LoadingSceneController::OpenProjectTriggered);
    // With an empty id the downloader takes the project of the current room.
    EventManager::Instance().Raise(ProjectEvents::LoadProject(""));
  };
  After(0.3, [this, openProject] { StartRoutine(Backend::Instance().GetRemoteConfigData(openProject)); });
}

void LoadingSceneController::ShowBackButton(const ProjectEvents::ShowCloseButton&) {
  if (_closeButton) _closeButton->Owner().SetActive(true);
}

void LoadingSceneController::BackButton() { GetApp().LoadScene("WebInterface"); }

void LoadingSceneController::OpenProjectTriggered(const ProjectEvents::OpenProject&) {
  Logger::Info("LoadAsyncScene " + GameStatic::NextScene);
  GetApp().LoadSceneAsync(GameStatic::NextScene);
}
