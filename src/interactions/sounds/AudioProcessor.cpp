#include "interactions/sounds/AudioProcessor.h"

namespace Mokura::Interactions {

void AudioProcessor::OnUpdate() {
  if (!audioSource) return;
  audioSource->GetSpectrum(samples);
  UpdateBands();
}

// Each band is twice as wide as the one before. High tones are faint, so they count more.
void AudioProcessor::UpdateBands() {
  size_t next = 0, width = 2;
  for (float& band : freqBand) {
    float total = 0;
    for (size_t end = next + width; next < end; ++next) total += samples[next] * float(next + 1);
    band = total / float(next);
    width *= 2;
  }
}

}  // namespace Mokura::Interactions
