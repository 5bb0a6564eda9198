#pragma once
#include <map>
#include <string>

#include "core/Engine.h"
#include "engine/audio/AudioClip.h"

namespace Engine {
class App;
}

namespace Mokura::Interactions {

// The sounds that come with the app, each loaded once. An app service.
class SoundLibrary {
 public:
  explicit SoundLibrary(App&) {}

  // "Sounds/SFX/pop": its name among the resources, without the extension. Null when there is none.
  AudioClipPtr Load(const std::string& name);

 private:
  std::map<std::string, AudioClipPtr> clips_;
};

}  // namespace Mokura::Interactions
