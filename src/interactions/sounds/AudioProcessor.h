#pragma once
#include <array>

#include "core/Engine.h"
#include "engine/audio/AudioSource.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Interactions {

// How strong the sound of the source beside it is in each of eight bands, from low to high; anew each frame.
class AudioProcessor final : public Component {
 public:
  Ref<AudioSource> audioSource;
  std::array<float, 512> samples{};  // the spectrum
  std::array<float, 8> freqBand{};

  void OnFirstFrame() override { audioSource = GetComponent<AudioSource>(); }
  void OnUpdate() override;

  void UpdateBands();  // from the spectrum
};

}  // namespace Mokura::Interactions
