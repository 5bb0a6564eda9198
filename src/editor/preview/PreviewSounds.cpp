#include "editor/preview/PreviewSounds.h"

#include "core/events/EventManager.h"
#include "scene_objects/media/ExternalAudioPlayer.h"

namespace Mokura::Editor {

void PreviewSounds::OnFirstFrame() {
  Listen(*this, &PreviewSounds::OnPlayMode);
  Listen(*this, &PreviewSounds::OnSceneSet);
}

// The event may repeat what is known.
void PreviewSounds::OnPlayMode(const BuildModeEvents::PlayModeEvent& event) {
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
    if (!record->autoPlay || record->hidden) continue;
    auto play = [self = Ref(*this), scene, record](const AudioContext& sound) {
      auto project = self ? self->dataManager_->GetProjectScene() : nullptr;
      if (!project || !self->isPlaying_ || project->CurrentScene() != scene) return;
      ExternalAudioPlayer::Instance().PlayAudio(sound.nickname, record->loop, record->volume);
    };
    ExternalAudioPlayer::Instance().DownloadCachedAudio(
        project->ProjectId, record->audioURL, record->audioURL, 0, record->loop, record->volume / 100,
        record->autoPlay, {.onDownloaded = play});
  }
}

}  // namespace Mokura::Editor
