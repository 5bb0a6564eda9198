#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/audio/AudioClip.h"
#include "engine/data/Json.h"

namespace Mokura::Interactions {

// Part of RegisterLibraryObjectComponents: sound sources and what moves with them. Bundles name sounds as the
// app's resources have them: "Sounds/SFX/pop".
void RegisterSounds();
std::vector<AudioClipPtr> LoadClips(const Json& names);

}  // namespace Mokura::Interactions
