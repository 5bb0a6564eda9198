#pragma once
#include "core/project/PmokLoader.h"

namespace Mokura {

// Plays a project's music in a loop, as soon as it has been downloaded. Bound in the app's container by
// whoever plays sounds.
class IBackgroundMusic {
 public:
  virtual ~IBackgroundMusic() = default;
  virtual void DownloadAndPlay(const PmokLoader::BGM& music) = 0;
};

}  // namespace Mokura
