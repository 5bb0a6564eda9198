#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <set>
#include <string>

#include "backend/Fetcher.h"
#include "backend/loading/IBackgroundMusic.h"
#include "engine/audio/AudioSource.h"

namespace Mokura {

enum class AudioContextType {
  Default,  // of objects and scripts; ends with the scene
  BGM,      // a project's music
};

// A sound that has been downloaded.
struct AudioContext {
  std::string url;
  std::string nickname;  // it is played under this name
  std::string projectId;
  int fileVersion = 0;
  bool loop = false;
  float volume = 1;  // from 0 to 1
  bool autoPlay = false;
  AudioContextType audioContextType = AudioContextType::Default;
  AudioClipPtr audioClip = nullptr;
};

// Fetches sounds from the net and plays them under names that the callers choose. Each app scene has its own:
// its sounds end with it.
class ExternalAudioPlayer : public Component, public IBackgroundMusic {
 public:
  struct PlaySettings {
    bool loop = false;
    float volume = 100;  // percent
    float delay = 0;     // seconds
  };
  // Each may be absent. Exactly one of the first two is called, perhaps before the call returns.
  struct Callbacks {
    std::function<void(const AudioContext&)> onDownloaded = {};
    std::function<void(const std::string&)> onError = {};
    // In bytes. A length of 0: not known.
    std::function<void(const std::string& nickname, float downloaded, float length)> onProgress = {};
  };

  static ExternalAudioPlayer& Instance();      // made when first asked for
  static void OfferBackgroundMusic(App& app);  // while projects are downloaded; once, when the app starts

  // Keeps the sound on the device, with the project.
  void DownloadAudio(const std::string& projectId, const std::string& nickname, const std::string& url,
                     Callbacks callbacks);
  // Nothing when the address is being downloaded to be played already.
  void DownloadAndPlayAudio(const std::string& nickname, const std::string& url,
                            const std::string& projectId);
  void DownloadAndPlayAudioWithProp(const std::string& nickname, const std::string& url, PlaySettings how,
                                    AudioContextType type, const std::string& projectId, Callbacks callbacks);
  // The device's file, if it has that version. A new version takes the place of older ones.
  void DownloadCachedAudio(const std::string& projectId, const std::string& nickname, const std::string& url,
                           int version, bool loop, float volume, bool autoPlay, Callbacks callbacks);

  // The volume in percent. Without a project it plays for the one that has downloaded it. What is still being
  // downloaded plays when it has come.
  void PlayAudio(const std::string& nickname, bool loop, float volume, const std::string& projectId = "");
  // These also stop what is still to come.
  void StopAudio(const std::string& nickname, AudioContextType type);
  void StopAllAudio(const std::string& projectId, bool excludeBgm = false);
  void StopAllAudio(const char* projectId) { StopAllAudio(std::string(projectId)); }  // else it were a bool
  void StopAllAudio(bool excludeBgm);
  void ClearAudio();  // forgets what it has downloaded; what plays goes on

  // All that plays for a project pauses while the project is away, also what begins meanwhile.
  void SetAway(const std::string& projectId, bool isAway);

  void DownloadAndPlay(const PmokLoader::BGM& music) override;

 private:
  struct Download {
    AudioContext sound;
    Callbacks callbacks;
    std::optional<PlaySettings> play;  // afterwards
    Subscription request;
  };
  struct Playing {
    Ref<AudioSource> source;
    std::set<std::string> projects;  // for which it plays: several may have the same sounds
    bool isPaused = false;
  };
  using Sources = std::map<std::string, Playing>;  // by nickname

  void Start(AudioContext sound, bool isKept, std::optional<PlaySettings> play, Callbacks callbacks);
  void Finish(const std::shared_ptr<Download>& download, const Result<AudioClipPtr>& clip);
  void TellOfSilence(const std::string& projectId);
  void Play(const AudioContext& sound, const PlaySettings& how, const std::string& projectId);
  void PauseOrGoOn(Playing& playing);
  bool Stop(const std::string& nickname, AudioContextType type);
  Sources& SourcesOf(AudioContextType type) {
    return type == AudioContextType::BGM ? bgmSources : audioSources;
  }

  std::map<std::string, AudioContext> audioContexts;  // by nickname, which keeps its first sound
  Sources audioSources, bgmSources;
  std::set<std::string> away_;    // projects
  std::set<std::string> silent_;  // those whose user knows that not all can be heard
  PerLife<std::set<std::shared_ptr<Download>>> downloads_;
};

}  // namespace Mokura
