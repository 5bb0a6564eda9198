#pragma once
#include "core/project/PmokLoader.h"

// Plays a project's music in a loop, as soon as it has been downloaded. Bound in the app's container by
// whoever plays sounds.
class IBackgroundMusic {
 public:
  virtual ~IBackgroundMusic() = default;
  virtual void DownloadAndPlay(const Mokura::SimpleBuildMode::ProjectFile::PmokLoader::BGM& music) = 0;
};
