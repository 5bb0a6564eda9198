/*
 * Plays one piece of music and a number of effects at a time, each on its own AudioSource. Music
 * reuses a single source, while an effect takes the first silent source in SFXAudioSources or adds
 * a new one. Muting sets volumes to 0 and lets the sources play on, so the wanted volumes are
 * stored apart. SoundPlayer only forwards names to the one Instance.
 */
#include "interactions/sounds/SoundManager.h"

#include <algorithm>

#include "engine/scene/App.h"
#include "interactions/sounds/SoundLibrary.h"

namespace Mokura::Interactions {

void SoundManager::OnComponentCreated() {
  // The whole object goes, not just this component, and Instance stays with the first one.
  if (Instance) return Destroy(Owner());
  Instance = *this;
  GetApp().KeepAcrossScenes(Owner());
}

AudioSource& SoundManager::AddSource() {
  return GetApp().CreateObject("Sound", &Owner()).AddComponent<AudioSource>();
}

// --- Music

void SoundManager::PlayBGM(const std::string& clipname, float volume) {
  if (!BGMAudioSource) {
    BGMAudioSource = AddSource();
    BGMAudioSource->loops = true;
  }
  BGMAudioSource->Owner().SetName("BGM " + clipname);
  BGMAudioSource->SetClip(GetApp().Service<SoundLibrary>().Load(SOUND_BGM_PATH + clipname));
  // Stored even while the music is muted, so that unmuting brings the new clip in at this volume.
  DefaultBGMVolume = volume;
  BGMAudioSource->volume = IsBGMMuted ? 0 : volume;
  BGMAudioSource->Play();
}

void SoundManager::StopBGM() {
  if (BGMAudioSource) BGMAudioSource->Stop();
}

void SoundManager::SetMuteBGM(bool value) {
  // A second mute in a row must not get past this line: it would store the 0 as the volume to
  // return to. Without a music source the call changes nothing, not even IsBGMMuted.
  if (value == IsBGMMuted || !BGMAudioSource) return;
  IsBGMMuted = value;
  // Music at 0.6 stores 0.6 and drops to 0; unmuting then puts 0.6 back.
  if (value) DefaultBGMVolume = BGMAudioSource->volume;
  BGMAudioSource->volume = value ? 0 : DefaultBGMVolume;
}

// --- Effects

void SoundManager::PlaySFX(const std::string& clipname, float volume, bool isloop) {
  if (clipname.empty()) return;
  int place = SearchAvilableSFXAudioSource();
  if (place < 0) place = CreateNewSFX(clipname, volume, isloop);
  // Taken only after CreateNewSFX, since its push_back may move the entries and leave an earlier
  // reference dangling.
  ClipData& effect = SFXAudioSources[size_t(place)];
  effect.Volume = volume;
  effect.Audio->Owner().SetName("SFX " + clipname);
  effect.Audio->SetClip(GetApp().Service<SoundLibrary>().Load(SOUND_SFX_PATH + clipname));
  effect.Audio->loops = isloop;
  effect.Audio->Play();
}

int SoundManager::SearchAvilableSFXAudioSource() const {
  auto silent = std::find_if(SFXAudioSources.begin(), SFXAudioSources.end(), [](const ClipData& effect) {
    // An entry whose source is gone is passed over, so the place found can be used without another
    // check.
    return effect.Audio && !effect.Audio->IsPlaying();
  });
  return silent == SFXAudioSources.end() ? -1 : int(silent - SFXAudioSources.begin());
}

int SoundManager::CreateNewSFX(const std::string& clipname, float volume, bool isLoop) {
  AudioSource& source = AddSource();
  source.SetClip(GetApp().Service<SoundLibrary>().Load(SOUND_SFX_PATH + clipname));
  source.loops = isLoop;
  source.volume = volume;
  SFXAudioSources.push_back({source, volume});
  return int(SFXAudioSources.size()) - 1;
}

void SoundManager::StopSFXByClipName(const std::string& clipname) {
  for (ClipData& effect : SFXAudioSources) {
    if (effect.Audio && effect.Audio->Clip() && effect.Audio->Clip()->name == clipname) effect.Audio->Stop();
  }
}

void SoundManager::SetMuteSFX(bool value) {
  if (value == IsSFXMuted || SFXAudioSources.empty()) return;
  IsSFXMuted = value;
  for (ClipData& effect : SFXAudioSources) {
    // Each effect returns to its own stored volume, not to a common one.
    if (effect.Audio) effect.Audio->volume = value ? 0 : effect.Volume;
  }
}

void SoundManager::DescribeOperations(OperationTable& table) {
  using Self = SoundManager;
  table.Add("StopBGM", &Self::StopBGM);
  // PlaySFX is overloaded; the template arguments pick the version that takes just a name, plays
  // at DefaultSFXVolume and doesn't loop.
  table.Add<Self, void, const std::string&>("PlaySFX", &Self::PlaySFX);
  table.Add("StopSFXByClipName", &Self::StopSFXByClipName);
  table.Add("SetMuteBGM", &Self::SetMuteBGM);
  table.Add("SetMuteSFX", &Self::SetMuteSFX);
}

void SoundPlayer::PlaySFX(const std::string& name) {
  // Without a SoundManager the sound is simply left out.
  if (SoundManager::Instance) SoundManager::Instance->PlaySFX(name);
}

void SoundPlayer::StopSFX(const std::string& name) {
  if (SoundManager::Instance) SoundManager::Instance->StopSFXByClipName(name);
}

}  // namespace Mokura::Interactions
