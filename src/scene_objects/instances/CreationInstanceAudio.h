#pragma once
#include "scene_objects/instances/CreationInstance.h"

namespace Mokura {

// A sound without a body. The audio manager downloads it before the object is made.
class CreationInstanceAudio : public CreationInstanceOf<AudioObjectData> {
 protected:
  void OnVisible(const AudioObjectData& record, bool isImmediate) override;
};

}  // namespace Mokura
