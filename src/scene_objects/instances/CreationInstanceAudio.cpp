/*
 * Places a sound object by its record when a scene shows it and, if the record asks for autoplay,
 * starts the sound in the shared player.
 */
#include "scene_objects/instances/CreationInstanceAudio.h"

#include "scene_objects/media/ExternalAudioPlayer.h"

namespace Mokura {

void CreationInstanceAudio::OnVisible(const AudioObjectData& record, bool isImmediate) {
  Place(record, isImmediate);
  Begin(record, ProjectId);
}

void CreationInstanceAudio::Begin(const AudioObjectData& record, const std::string& projectId) {
  if (!record.autoPlay) return;
  ExternalAudioPlayer::Instance().PlayAudio(record.audioURL, record.loop, record.volume, projectId);
}

}  // namespace Mokura
