// EditorManager: the play modes.
#include "backend/analytics/Analytics.h"
#include "core/events/EventManager.h"
#include "core/state/GameStatic.h"
#include "viewer/loader/EditorManager.h"

namespace Mokura::Viewer {

// The screen is logged here and the work left to the base class. RunMachines comes this way too,
// since PlayGame is virtual.
void EditorManager::PlayGame() {
  Analytics::LogScreen("Creation Viewer Play Physics Mode");
  ScenePhysics::PlayGame();
}

void EditorManager::PlayAnimation(bool active) {
  // Cleared before Stop(), which raises PhysicsInactiveEvent: OnPlayEnded then finds no play to
  // report, and the PlayModeEvent below carries the new state.
  isPlaying_ = false;
  Stop();
  isPlaying_ = active;
  Raise(BuildModeEvents::PlayModeEvent(active));
  if (!active) return StopGame();
  Analytics::LogScreen("Creation Viewer Play Animation Mode");
  // With false, IEPlay adds no bodies or joints to the scene's objects, so it makes nothing fall.
  play_ = StartRoutine(IEPlay(false));
}

// Also when nobody has pressed the button: the view mode has changed.
void EditorManager::OnPlayEnded(const BuildModeEvents::PhysicsInactiveEvent&) {
  if (std::exchange(isPlaying_, false)) Raise(BuildModeEvents::PlayModeEvent(false));
}

void EditorManager::StopGame() {
  Analytics::LogLastScreen();
  // This has to come before EndPhysics, which clears onPlay.
  if (GameStatic::onPlay && !TheWorld->IsActive()) TheWorld->SetParent(nullptr);
  EndPhysics(true);
}

void EditorManager::DescribeOperations(OperationTable& table) {
  table.Add("PlayGame", &EditorManager::PlayGame);
  table.Add("PlayAnimation", &EditorManager::PlayAnimation);
  table.Add("StopGame", &EditorManager::StopGame);
  table.Add("ScreenShot", &EditorManager::ScreenShot);
  table.Add("ExitEditor", &EditorManager::ExitEditor);
  table.Add("CancelLoading", &EditorManager::CancelLoading);
}

}  // namespace Mokura::Viewer
