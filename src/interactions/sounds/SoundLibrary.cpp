#include "interactions/sounds/SoundLibrary.h"

#include "core/state/GameStatic.h"
#include "core/state/Resources.h"

namespace Mokura::Interactions {

AudioClipPtr SoundLibrary::Load(const std::string& name) {
  auto [known, isNew] = clips_.try_emplace(name);
  if (!isNew) return known->second;
  Result<AudioClipPtr> clip = LoadAudio(Resources::Path(name + ".ogg"));
  if (clip) {
    known->second = *clip;
  } else {
    GameStatic::Logger::Warning("the sound \"" + name + "\" is missing: " + clip.Error());
  }
  return known->second;
}

}  // namespace Mokura::Interactions
