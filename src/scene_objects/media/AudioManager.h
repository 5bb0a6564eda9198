#pragma once
#include <functional>
#include <string>

#include "core/events/MarkerScanEvents.h"
#include "scene_objects/instances/CreationComponentManager.h"
#include "scene_objects/instances/CreationInstanceAudio.h"
#include "scene_objects/media/ExternalAudioPlayer.h"

namespace Mokura {

// Makes the audio objects, which have no body, and plays the projects' music. When the scene changes, sounds
// end and music goes on; those of a project on a marker rest while the marker is out of view.
class AudioManager : public CreationManagerOf<CreationInstanceAudio, AudioObjectData> {
 public:
  using BGM = PmokLoader::BGM;

  Ref<SceneObject> audioHolder;  // their parent; none: this object

  // The handles end when what was asked for is there or can't be had.
  RoutineHandle LoadBGM(const BGM& music, const std::string& projectId);
  void StopBGM(const std::string& alias);
  // Downloads the sounds, then makes the objects and calls `onFinished`. A project is held up by its sounds
  // for a few seconds at most: later ones play when they have come.
  RoutineHandle LoadData(const Records& audioData, const std::string& projectId, bool loadUniqueData,
                         std::function<void()> onFinished, SceneObject* audioHolder,
                         const SceneInfoDataPtr& sceneInfoData);

  static void Download(const AudioObjectData& record, const std::string& projectId,
                       ExternalAudioPlayer::Callbacks callbacks);

  void OnComponentCreated() override;
  AudioManager() { progressShare = 0; }

 private:
  void AnnounceLoaded(SceneObject&) override {}
  SceneObject* Build(AudioObjectData& record, SceneObject& parent, size_t index) override;
  Routine IELoadData(std::vector<RecordPtr> records, std::string projectId, LoadSettings settings,
                     std::function<void()> onFinished);

  void OnMarkerFound(const MarkerScanEvents::MarkerFoundEvent& event);
  void OnMarkerLost(const MarkerScanEvents::MarkerLostEvent& event);
  void OnCurrentSceneSet(const CurrentSceneSetEvent& event);

  std::map<std::string, double> soundsAwaited_;  // until when, by project
};

}  // namespace Mokura
