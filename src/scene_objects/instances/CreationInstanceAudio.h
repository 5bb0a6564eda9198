#pragma once
#include "scene_objects/instances/CreationInstance.h"

namespace Mokura::BuildMode {

// A sound. It has no body: it is heard where its record says so.
class CreationInstanceAudio : public CreationInstanceOf<AudioObjectData> {
 public:
  std::shared_ptr<AudioObjectData> AudioData;  // what plays; given by the audio manager

 protected:
  void WriteShared(AudioObjectData& record) override;
  void OnVisible(const AudioObjectData& record, bool isImmediate) override;
};

}  // namespace Mokura::BuildMode
