/*
 * Loads .ogg resources by name and keeps each result for later calls.
 */
#include "interactions/sounds/SoundLibrary.h"

#include "core/state/Resources.h"
#include "engine/base/Logger.h"

namespace Mokura::Interactions {

AudioClipPtr SoundLibrary::Load(const std::string& name) {
  // The entry goes in before loading, so a missing sound stays known as null and is neither tried
  // nor warned about again.
  auto [known, isNew] = clips_.try_emplace(name);
  if (!isNew) return known->second;
  Result<AudioClipPtr> clip = LoadAudio(Resources::Path(name + ".ogg"));
  if (clip) {
    known->second = *clip;
  } else {
    Logger::Warning("the sound \"" + name + "\" is missing: " + clip.Error());
  }
  return known->second;
}

}  // namespace Mokura::Interactions
