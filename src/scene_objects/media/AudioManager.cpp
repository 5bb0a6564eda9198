/*
 * Loads a project's music and sound objects through the shared ExternalAudioPlayer and passes
 * scene and marker events on to it. LoadBGM hands the music over and returns a routine that waits
 * for the outcome. LoadData starts IELoadData, which asks for the sounds, waits for them up to a
 * deadline and only then has the objects made. Both share a flag or a counter with their
 * callbacks, since an answer can come before the wait begins or after it has ended.
 */
#include "scene_objects/media/AudioManager.h"

#include "backend/Callbacks.h"
#include "core/events/ProjectEvents.h"

namespace Mokura {

using ProjectEvents::PlacingObjectProgress;

void AudioManager::OnComponentCreated() {
  Listen(*this, &AudioManager::OnMarkerFound);
  Listen(*this, &AudioManager::OnMarkerLost);
  Listen(*this, &AudioManager::OnCurrentSceneSet);
}

// --- Music

namespace {

Routine WaitFor(std::shared_ptr<const bool> isDone) {
  std::function<bool()> condition = [isDone] { return *isDone; };
  co_await Until(condition);
}

}  // namespace

RoutineHandle AudioManager::LoadBGM(const BGM& music, const std::string& projectId) {
  Raise(PlacingObjectProgress(music.aliasName, 1, 1));
  // Both outcomes set the flag, so the wait also ends when the music can't be had.
  auto isDone = std::make_shared<bool>(false);
  ExternalAudioPlayer::Instance().DownloadAndPlayAudioWithProp(
      music.aliasName, music.path, {.loop = true, .volume = music.volume}, AudioContextType::BGM, projectId,
      {.onDownloaded = [isDone](auto&) { *isDone = true; }, .onError = [isDone](auto&) { *isDone = true; }});
  return StartRoutine(WaitFor(isDone));
}

void AudioManager::StopBGM(const std::string& alias) {
  ExternalAudioPlayer::Instance().StopAudio(alias, AudioContextType::BGM);
}

void AudioManager::OnMarkerFound(const MarkerScanEvents::MarkerFoundEvent& event) {
  ExternalAudioPlayer::Instance().SetAway(event.ProjectId, false);
}

void AudioManager::OnMarkerLost(const MarkerScanEvents::MarkerLostEvent& event) {
  ExternalAudioPlayer::Instance().SetAway(event.ProjectId, true);
}

// --- Audio objects

// Other projects may stand on other markers.
void AudioManager::OnCurrentSceneSet(const CurrentSceneSetEvent& event) {
  auto& player = ExternalAudioPlayer::Instance();
  // An empty id stops the sounds of every project, any other id only that project's; true spares
  // the music in both cases.
  event.ProjectId.empty() ? player.StopAllAudio(true) : player.StopAllAudio(event.ProjectId, true);
}

RoutineHandle AudioManager::LoadData(const Records& audioData, const std::string& projectId,
                                     bool loadUniqueData, std::function<void()> onFinished,
                                     SceneObject* audioHolder, const SceneInfoDataPtr& sceneInfoData) {
  // The caller's holder goes first, then the field, then this object. The records are copied below
  // because the routine goes on after this call has returned.
  SceneObject* holder = audioHolder ? audioHolder : this->audioHolder ? this->audioHolder.Get() : &Owner();
  return StartRoutine(IELoadData({audioData.begin(), audioData.end()}, projectId,
                                 {loadUniqueData, sceneInfoData, holder}, std::move(onFinished)));
}

void AudioManager::Download(const AudioObjectData& record, const std::string& projectId,
                            ExternalAudioPlayer::Callbacks callbacks) {
  constexpr int version = 0;
  // The address also serves as the nickname, so records with the same address share one entry. A
  // volume of 80 percent is passed on as 0.8.
  ExternalAudioPlayer::Instance().DownloadCachedAudio(projectId, record.audioURL, record.audioURL, version,
                                                      record.loop, record.volume / 100, record.autoPlay,
                                                      std::move(callbacks));
}

Routine AudioManager::IELoadData(std::vector<RecordPtr> records, std::string projectId, LoadSettings settings,
                                 std::function<void()> onFinished) {
  auto loaded = std::make_shared<int>(0);
  for (const RecordPtr& record : records) {
    if (FindLoaded(*record, settings)) {
      ++*loaded;
      continue;
    }
    // A failed sound counts as well, or it would use up the whole wait.
    Download(*record, projectId,
             {.onDownloaded = [loaded](auto&) { ++*loaded; }, .onError = [loaded](auto&) { ++*loaded; }});
  }
  constexpr double patience = 3;
  const Clock& time = GetApp().Time();
  // try_emplace keeps the first deadline: calls for one project at second 10 and second 12 both
  // wait until 13, and one at 20 doesn't wait.
  double end = soundsAwaited_.try_emplace(projectId, time.Now() + patience).first->second;
  int count = int(records.size());
  while (*loaded < count && time.Now() < end) {
    // With 2 of 5 there, this shows 3 of 5; the loop ends at 5, so it never shows 6.
    Raise(PlacingObjectProgress("Background music", *loaded + 1, count));
    std::function<bool()> hasChanged = [&time, end, loaded, before = *loaded] {
      return *loaded != before || time.Now() >= end;
    };
    co_await Until(hasChanged);
  }
  co_await IELoad(std::move(records), std::move(settings));
  Call(onFinished);
}

SceneObject* AudioManager::Build(AudioObjectData& record, SceneObject& parent, size_t) {
  return &CreateObject(record.aliasName, &parent);
}

}  // namespace Mokura
