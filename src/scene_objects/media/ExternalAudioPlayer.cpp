/*
 * Downloads sounds, remembers them by nickname and plays them through AudioSource objects. The
 * download calls lead to Start, which takes the clip from a known sound or has the Fetcher get it,
 * and then to Finish, which records the sound, plays it if play is set and calls back. Until then
 * a sound waits in downloads_, where PlayAudio can set play and the stopping methods can reset it.
 * What plays is kept in two maps, one for music and one for the rest; an entry pauses when all the
 * projects it plays for are away.
 */
#include "scene_objects/media/ExternalAudioPlayer.h"

#include <algorithm>
#include <filesystem>

#include "backend/Callbacks.h"
#include "backend/Locations.h"
#include "core/state/IPopupLayer.h"
#include "engine/base/Logger.h"
#include "engine/storage/Files.h"

namespace Mokura {

namespace {

Ref<ExternalAudioPlayer> instance;

constexpr uintmax_t mostKept = 1 << 30;  // bytes, of one project; as much as can be in memory

void Delete(const std::string& file) {
  if (Result<void> deleted = Files::Delete(file); !deleted) Logger::Warning(deleted.Error());
}

void DeleteOldest(const std::string& folder) {
  struct Kept {
    std::filesystem::file_time_type time;
    uintmax_t size;
    std::string path;
  };
  std::vector<Kept> files;
  for (const std::string& path : Files::List(folder)) {
    std::error_code isGone;
    files.push_back({last_write_time(std::filesystem::path(path), isGone), 0, path});
    files.back().size = std::filesystem::file_size(path, isGone);
    // A file may vanish between the listing and these calls; the error code keeps that from
    // throwing, and the file is left out.
    if (isGone) files.pop_back();
  }
  std::ranges::sort(files, std::greater(), &Kept::time);
  uintmax_t size = 0;
  // From the newest on, the sizes are added up and the sum is never lowered, so once the limit is
  // passed all older files go. With 600, 300 and 200 MiB the sums are 600, 900 and 1100: only the
  // last exceeds 1024, and that file is deleted.
  for (const Kept& file : files) {
    size += file.size;
    if (size > mostKept) Delete(file.path);
  }
}

// Their names differ only behind the last "_".
void DeleteOtherVersions(const std::string& path) {
  // For sounds/abc_3 the common part is sounds/abc_, so sounds/abc_2 is deleted and sounds/abd_2
  // stays.
  std::string_view name = std::string_view(path).substr(0, path.rfind('_') + 1);
  for (const std::string& file : Files::List(path.substr(0, path.rfind('/')))) {
    if (file != path && file.starts_with(name)) Delete(file);
  }
}

}  // namespace

ExternalAudioPlayer& ExternalAudioPlayer::Instance() {
  // The static reference can outlast the player it points to, so a destroyed one is replaced by a
  // newly created one.
  if (!instance || instance->IsDestroyed()) {
    instance = CreateObject("_ExternalAudioPlayer").AddComponent<ExternalAudioPlayer>();
  }
  return *instance;
}

void ExternalAudioPlayer::OfferBackgroundMusic(App& app) {
  app.Bindings().Bind<IBackgroundMusic>().From([]() -> IBackgroundMusic& { return Instance(); });
}

// --- Downloading

void ExternalAudioPlayer::DownloadAudio(const std::string& projectId, const std::string& nickname,
                                        const std::string& url, Callbacks callbacks) {
  // The empty braces mean no playing at all, where PlaySettings() would mean playing with the
  // defaults.
  Start({.url = url, .nickname = nickname, .projectId = projectId}, true, {}, std::move(callbacks));
}

void ExternalAudioPlayer::DownloadAndPlayAudio(const std::string& nickname, const std::string& url,
                                               const std::string& projectId) {
  auto isThisOne = [&url](auto& download) { return download->sound.url == url && download->play; };
  // Only downloads still under way and due to be played count. A sound that is already there goes
  // on to Start and can play again from its known clip.
  if (std::any_of(downloads_->begin(), downloads_->end(), isThisOne)) return;
  Start({.url = url, .nickname = nickname, .projectId = projectId}, true, PlaySettings(), {});
}

void ExternalAudioPlayer::DownloadAndPlayAudioWithProp(const std::string& nickname, const std::string& url,
                                                       PlaySettings how, AudioContextType type,
                                                       const std::string& projectId, Callbacks callbacks) {
  // isKept is false here, so the sound gets no path on the device. Without a project it is filed
  // under temp.
  Start({.url = url,
         .nickname = nickname,
         .projectId = projectId.empty() ? "temp" : projectId,
         .audioContextType = type},
        false, how, std::move(callbacks));
}

void ExternalAudioPlayer::DownloadCachedAudio(const std::string& projectId, const std::string& nickname,
                                              const std::string& url, int version, bool loop, float volume,
                                              bool autoPlay, Callbacks callbacks) {
  Start({.url = url,
         .nickname = nickname,
         .projectId = projectId,
         .fileVersion = version,
         .loop = loop,
         .volume = volume,
         .autoPlay = autoPlay},
        true, {}, std::move(callbacks));
}

void ExternalAudioPlayer::DownloadAndPlay(const PmokLoader::BGM& music) {
  DownloadAndPlayAudioWithProp(music.aliasName, music.path, {.loop = true, .volume = music.volume},
                               AudioContextType::BGM, "", {});
}

void ExternalAudioPlayer::Start(AudioContext sound, bool isKept, std::optional<PlaySettings> play,
                                Callbacks callbacks) {
  auto download =
      std::make_shared<Download>(Download{std::move(sound), std::move(callbacks), std::move(play), {}});
  downloads_->insert(download);
  const AudioContext& wanted = download->sound;
  // The address and version decide, not the nickname or the project: a sound known under another
  // name lends its clip without a new request. Finish, and with it the callback, then runs before
  // this call returns.
  for (auto& [name, known] : audioContexts) {
    if (known.url != wanted.url || known.fileVersion != wanted.fileVersion) continue;
    return Finish(download, AudioClipPtr(known.audioClip));
  }

  FetchSource source{"", {wanted.url}};
  if (isKept) {
    const Locations& places = Locations::Instance();
    auto path = places.Sound(Locations::WithoutQuery(wanted.projectId), wanted.url, wanted.fileVersion);
    if (!path) Logger::Warning("a sound isn't kept: " + path.Error());
    source.path = path.ValueOr("");
  }
  auto read = [name = wanted.nickname](Bytes file) { return DecodeAudio(std::move(file), name); };
  // The download belongs to this player alone, and the request ends with it.
  auto done = [this, download = std::weak_ptr(download),
               path = source.path](const Result<AudioClipPtr>& clip) {
    if (clip && !path.empty()) {
      // Other versions go first, so that they don't count towards the limit.
      DeleteOtherVersions(path);
      DeleteOldest(path.substr(0, path.rfind('/')));
    }
    if (auto finished = download.lock()) Finish(finished, clip);
  };
  Fetcher::OnProgress progress;
  if (download->callbacks.onProgress) {
    progress = [name = wanted.nickname, report = download->callbacks.onProgress](const FetchProgress& now) {
      report(name, float(now.received), float(now.total));
    };
  }
  download->request = GetApp().Service<Fetcher>().Fetch(std::move(source), read, done, progress);
}

void ExternalAudioPlayer::Finish(const std::shared_ptr<Download>& download,
                                 const Result<AudioClipPtr>& clip) {
  // This copy keeps the download alive to the end, as the set may hold the last other reference.
  // It leaves the set before its callbacks run, so a callback that plays or stops sounds doesn't
  // meet it there.
  std::shared_ptr<Download> finished = download;
  downloads_->erase(finished);
  AudioContext& sound = finished->sound;
  if (!clip) {
    Logger::Error("no sound from " + sound.url + ": " + clip.Error());
    if (clip.Is(Cause::TooLarge)) TellOfSilence(sound.projectId);
    return Call(finished->callbacks.onError, clip.Error());
  }
  sound.audioClip = *clip;
  // emplace changes nothing when the nickname is taken; Play below still gets the new clip.
  audioContexts.emplace(sound.nickname, sound);
  if (finished->play) Play(sound, *finished->play, sound.projectId);
  Call(finished->callbacks.onDownloaded, sound);
}

void ExternalAudioPlayer::TellOfSilence(const std::string& projectId) {
  auto* popups = GetApp().Bindings().Find<IPopupLayer>();
  // Without a popup layer the project isn't marked, so a later failure can still show the notice.
  // insert yields false for a project that is marked already, so each is told once.
  if (!popups || !silent_.insert(projectId).second) return;
  popups->ShowNotice(
      "Some sounds of this project stay silent: there is no room in memory for so many long ones.");
}

// --- Playing

void ExternalAudioPlayer::Play(const AudioContext& sound, const PlaySettings& how,
                               const std::string& projectId) {
  // A nickname has one entry within its type. Playing it again gives the existing source the new
  // clip and settings and starts it anew.
  Playing& playing = SourcesOf(sound.audioContextType)[sound.nickname];
  Ref<AudioSource>& source = playing.source;
  if (!source) {
    source = CreateObject(sound.url, &Owner()).AddComponent<AudioSource>();
    // The handler holds its own copy, as the reference leads into a map entry that may be removed.
    source->Finished.Subscribe(*source, [source = source] { source->Owner().SetActive(false); });
  }
  source->Owner().SetActive(true);
  source->SetClip(sound.audioClip);
  source->volume = how.volume / 100;
  source->loops = how.loop;
  source->PlayDelayed(how.delay);
  playing.projects.insert(projectId);
  // The source has just been started, so it counts as running; the next call pauses it at once if
  // all its projects are away.
  playing.isPaused = false;
  PauseOrGoOn(playing);
}

void ExternalAudioPlayer::PlayAudio(const std::string& nickname, bool loop, float volume,
                                    const std::string& projectId) {
  PlaySettings how{.loop = loop, .volume = volume};
  auto sound = audioContexts.find(nickname);
  if (sound != audioContexts.end()) {
    return Play(sound->second, how, projectId.empty() ? sound->second.projectId : projectId);
  }
  // Only one matching download gets the settings; Finish then plays it for the project it was
  // downloaded for.
  auto coming = std::ranges::find_if(*downloads_, [&](auto& download) {
    const AudioContext& wanted = download->sound;
    return wanted.nickname == nickname && (projectId.empty() || wanted.projectId == projectId);
  });
  if (coming == downloads_->end()) return Logger::Error("Audio " + nickname + " not yet downloaded");
  (*coming)->play = how;
}

void ExternalAudioPlayer::SetAway(const std::string& projectId, bool isAway) {
  isAway ? void(away_.insert(projectId)) : void(away_.erase(projectId));
  for (Sources* sources : {&audioSources, &bgmSources}) {
    for (auto& [name, playing] : *sources) PauseOrGoOn(playing);
  }
}

void ExternalAudioPlayer::PauseOrGoOn(Playing& playing) {
  // With projects A and B, losing A alone changes nothing; the sound pauses once both are away and
  // goes on when either returns.
  bool isAway =
      std::ranges::all_of(playing.projects, [this](auto& project) { return away_.contains(project); });
  // A sound that had already ended isn't marked as paused, so coming back doesn't start it again.
  bool isOver = !playing.source || (isAway && !playing.source->IsPlaying());
  if (isOver || isAway == playing.isPaused) return;
  playing.isPaused = isAway;
  isAway ? playing.source->Pause() : playing.source->Play();
}

bool ExternalAudioPlayer::Stop(const std::string& nickname, AudioContextType type) {
  bool isFound = false;
  for (auto& download : *downloads_) {
    const AudioContext& sound = download->sound;
    if (sound.nickname != nickname || sound.audioContextType != type || !download->play) continue;
    // The download itself goes on and its callbacks are still called; only the playing is dropped.
    download->play.reset();
    isFound = true;
  }
  auto source = SourcesOf(type).extract(nickname);
  if (source.empty()) return isFound;
  if (auto& playing = source.mapped().source) Destroy(playing->Owner());
  return true;
}

void ExternalAudioPlayer::StopAudio(const std::string& nickname, AudioContextType type) {
  if (Stop(nickname, type)) return;
  std::string message = "Audio " + nickname + " not found";
  type == AudioContextType::BGM ? Logger::Error(message) : Logger::Info(message);
}

void ExternalAudioPlayer::StopAllAudio(bool excludeBgm) {
  for (auto& download : *downloads_) {
    if (!excludeBgm || download->sound.audioContextType != AudioContextType::BGM) download->play.reset();
  }
  for (Sources* sources : {&audioSources, &bgmSources}) {
    if (excludeBgm && sources == &bgmSources) continue;
    for (auto& [name, playing] : *sources) {
      if (playing.source) Destroy(playing.source->Owner());
    }
    sources->clear();
  }
}

void ExternalAudioPlayer::StopAllAudio(const std::string& projectId, bool excludeBgm) {
  for (auto& download : *downloads_) {
    bool isMusic = download->sound.audioContextType == AudioContextType::BGM;
    if (download->sound.projectId == projectId && !(isMusic && excludeBgm)) download->play.reset();
  }
  for (Sources* sources : {&audioSources, &bgmSources}) {
    if (excludeBgm && sources == &bgmSources) continue;
    for (auto& [name, playing] : *sources) {
      // A sound of projects A and B loses A here and plays on; when B goes too, its source is
      // destroyed and the entry is removed below.
      playing.projects.erase(projectId);
      if (playing.projects.empty() && playing.source) Destroy(playing.source->Owner());
    }
    std::erase_if(*sources, [](auto& entry) { return entry.second.projects.empty(); });
  }
}

void ExternalAudioPlayer::ClearAudio() {
  audioContexts.clear();
  audioSources.clear();
}

}  // namespace Mokura
