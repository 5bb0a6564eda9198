#include "scene_objects/instances/CreationInstanceAudio.h"

#if __has_include("scene_objects/media/ExternalAudioPlayer.h")
#include "scene_objects/media/ExternalAudioPlayer.h"

namespace Mokura::BuildMode {

// Nobody changes a sound while it is placed: only a new record needs to be told what it is.
void CreationInstanceAudio::WriteShared(AudioObjectData& record) {
  if (!AudioData || !record.audioURL.empty()) return;
  record.audioURL = AudioData->audioURL;
  record.autoPlay = AudioData->autoPlay;
  record.loop = AudioData->loop;
  record.volume = AudioData->volume;
  record.delay = AudioData->delay;
}

void CreationInstanceAudio::OnVisible(const AudioObjectData&, bool) {
  if (!AudioData || !AudioData->autoPlay) return;
  ExternalAudio::ExternalAudioPlayer::Instance().PlayAudio(AudioData->audioURL, AudioData->loop,
                                                           AudioData->volume);
}

}  // namespace Mokura::BuildMode
#endif
