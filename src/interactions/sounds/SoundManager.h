#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Interactions {

// Plays the app's own music and effects, by name. One for the whole app: the first one stays, also when the
// app scene changes, and later ones remove themselves.
class SoundManager final : public Component {
 public:
  inline static Ref<SoundManager> Instance;

  static constexpr char SOUND_BGM_PATH[] = "Sounds/BGM/";
  static constexpr char SOUND_SFX_PATH[] = "Sounds/SFX/";

  struct ClipData {
    Ref<AudioSource> Audio;
    float Volume;  // while effects aren't muted
  };

  Ref<AudioSource> BGMAudioSource;        // made when it is first needed, as the next ones
  std::vector<ClipData> SFXAudioSources;  // used again when they are silent
  bool IsBGMMuted = false, IsSFXMuted = false;
  float DefaultBGMVolume = 1, DefaultSFXVolume = 1;

  void PlayBGM(const std::string& clipname, float volume);  // over and over
  void StopBGM();
  void PlaySFX(const std::string& clipname) { PlaySFX(clipname, DefaultSFXVolume); }
  void PlaySFX(const std::string& clipname, float volume, bool isloop = false);
  int SearchAvilableSFXAudioSource() const;  // the first silent one; -1 when there is none
  int CreateNewSFX(const std::string& clipname, float volume, bool isLoop);
  void StopSFXByClipName(const std::string& clipname);
  void SetMuteBGM(bool value);
  void SetMuteSFX(bool value);  // what plays by now; without any effect so far it is forgotten

  void OnComponentCreated() override;
  static void DescribeOperations(OperationTable& table);

 private:
  AudioSource& AddSource();
};

// For controls and library objects that make a sound.
class SoundPlayer final : public Component {
 public:
  void PlaySFX(const std::string& name);
  void StopSFX(const std::string& name);

  static void DescribeOperations(OperationTable& table) {
    table.Add("PlaySFX", &SoundPlayer::PlaySFX);
    table.Add("StopSFX", &SoundPlayer::StopSFX);
  }
};

}  // namespace Mokura::Interactions
