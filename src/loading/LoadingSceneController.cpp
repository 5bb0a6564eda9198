/*
 * Starts the opening of the current project and leaves the loading screen when it is ready. The
 * first frame subscribes to the events before it raises LoadProject, so no answer is missed;
 * OpenProject then leads to GameStatic::NextScene, and the back button to the home scene.
 */
#include "loading/LoadingSceneController.h"

#include "backend/Backend.h"
#include "core/events/EventManager.h"
#include "core/state/AppScenes.h"
#include "core/state/GameStatic.h"
#include "engine/device/Device.h"
#include "engine/scene/App.h"

namespace Mokura {

void LoadingSceneController::OnFirstFrame() {
  Listen(*this, &LoadingSceneController::ShowBackButton);
  if (_closeButton) _closeButton->Clicked.Subscribe(*this, [this] { BackButton(); });
  Listen(*this, &LoadingSceneController::OpenProjectTriggered);
  // The addresses known from the last time serve until new ones arrive.
  Backend& backend = Backend::Instance();
  backend.StartRoutine(backend.GetRemoteConfigData({}));
  bool isAndroid = GetApp().Service<Device>().platform == Platform::Android;
  // The empty id stands for the current project. The routine above isn't awaited, so the opening
  // may begin before it has ended.
  After(isAndroid ? 0.3 : 0, [] { Raise(ProjectEvents::LoadProject("")); });
}

void LoadingSceneController::ShowBackButton(const ProjectEvents::ShowCloseButton&) {
  if (_closeButton) _closeButton->Owner().SetActive(true);
}

void LoadingSceneController::BackButton() { GetApp().LoadScene(AppScenes::Home); }

void LoadingSceneController::OpenProjectTriggered(const ProjectEvents::OpenProject&) {
  Logger::Info("LoadAsyncScene " + GameStatic::NextScene);
  GetApp().LoadSceneAsync(GameStatic::NextScene);
}

}  // namespace Mokura
