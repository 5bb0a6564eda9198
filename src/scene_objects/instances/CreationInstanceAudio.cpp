#include "scene_objects/instances/CreationInstanceAudio.h"

#include "scene_objects/media/ExternalAudioPlayer.h"

namespace Mokura::BuildMode {

void CreationInstanceAudio::OnVisible(const AudioObjectData& record, bool isImmediate) {
  Place(record, isImmediate);
  if (!record.autoPlay) return;
  ExternalAudio::ExternalAudioPlayer::Instance().PlayAudio(record.audioURL, record.loop, record.volume);
}

}  // namespace Mokura::BuildMode
