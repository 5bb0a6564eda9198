#pragma once
#include "scene_objects/instances/CreationInstance.h"

namespace Mokura {

// A sound without a body. The audio manager downloads it before the object is made.
class CreationInstanceAudio : public CreationInstanceOf<AudioObjectData> {
 public:
  // What begins by itself as soon as a scene shows it. The sound must have been asked for.
  static void Begin(const AudioObjectData& record, const std::string& projectId);

 protected:
  void OnVisible(const AudioObjectData& record, bool isImmediate) override;
};

}  // namespace Mokura
