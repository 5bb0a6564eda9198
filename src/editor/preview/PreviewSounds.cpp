/*
 * Starts the project's music and the current scene's sounds when play mode begins, and stops all
 * audio when it ends. The handlers share isPlaying_: OnPlayMode sets it, and OnSceneSet ignores
 * scene changes while it is false. Both end in PlayScene, which asks for the current scene anew
 * and does nothing without one.
 */
#include "editor/preview/PreviewSounds.h"

#include "core/events/EventManager.h"
#include "scene_objects/media/AudioManager.h"

namespace Mokura::Editor {

void PreviewSounds::OnFirstFrame() {
  Listen(*this, &PreviewSounds::OnPlayMode);
  Listen(*this, &PreviewSounds::OnSceneSet);
}

// The event may repeat what is known.
void PreviewSounds::OnPlayMode(const BuildModeEvents::PlayModeEvent& event) {
  // The exchange stores the new state and returns the old one, so a repeated event leaves here and
  // does not start the music twice.
  if (std::exchange(isPlaying_, event.IsPlaying) == event.IsPlaying) return;
  auto& player = ExternalAudioPlayer::Instance();
  if (!isPlaying_) return player.StopAllAudio(false);
  auto project = dataManager_->GetProjectScene();
  auto music = project ? project->SceneSettings.BGM : nullptr;
  if (music && !music->path.empty()) player.DownloadAndPlay(*music);
  PlayScene();
}

void PreviewSounds::OnSceneSet(const CurrentSceneSetEvent&) {
  if (!isPlaying_) return;
  ExternalAudioPlayer::Instance().StopAllAudio(true);
  PlayScene();
}

void PreviewSounds::PlayScene() {
  auto project = dataManager_->GetProjectScene();
  auto scene = project ? project->CurrentScene() : nullptr;
  if (!scene) return;
  for (auto& record : scene->SceneData->audioData) {
    // The download comes before the check, so hidden records are fetched too, though they are not
    // begun here.
    AudioManager::Download(*record, project->ProjectId, {});
    if (!record->hidden) CreationInstanceAudio::Begin(*record, project->ProjectId);
  }
}

}  // namespace Mokura::Editor
