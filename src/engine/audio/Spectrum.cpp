/*
 * Measures how strong each frequency band is in a stretch of samples, by a window and FFmpeg's
 * Fourier transform. Window, buffers and context are kept in one static Transform, rebuilt when
 * the size changes, so calls must not overlap.
 */
#include "engine/audio/Spectrum.h"

extern "C" {
#include <libavutil/tx.h>
}

#include <cassert>
#include <cmath>
#include <memory>
#include <numbers>
#include <vector>

namespace Engine {
namespace {

// What depends on the size only.
struct Transform {
  explicit Transform(size_t size) : window(size), input(size), output(size) {
    float scale = 1;
    // The vectors promise no special alignment, which the last flag tells the transform.
    av_tx_init(&context, &function, AV_TX_FLOAT_FFT, 0, int(size), &scale, AV_TX_UNALIGNED);
    double step = 2 * std::numbers::pi / double(size - 1);
    for (size_t i = 0; i < size; ++i) {
      window[i] = float(0.42 - 0.5 * std::cos(step * double(i)) + 0.08 * std::cos(2 * step * double(i)));
      windowSum += window[i];
    }
  }
  ~Transform() { av_tx_uninit(&context); }

  AVTXContext* context = nullptr;
  av_tx_fn function = nullptr;
  std::vector<float> window;
  float windowSum = 0;
  std::vector<AVComplexFloat> input, output;
};

}  // namespace

void ReadSpectrum(std::span<const float> samples, std::span<float> values) {
  assert(samples.size() == values.size() * 2);
  static std::unique_ptr<Transform> transform;
  if (!transform || transform->window.size() != samples.size())
    transform = std::make_unique<Transform>(samples.size());
  // The samples are real, so the imaginary part is zero and the upper half of the output only
  // mirrors the lower.
  for (size_t i = 0; i < samples.size(); ++i) transform->input[i] = {samples[i] * transform->window[i], 0};
  transform->function(transform->context, transform->output.data(), transform->input.data(),
                      sizeof(AVComplexFloat));
  for (size_t i = 0; i < values.size(); ++i) {
    // A sine's strength is split between two mirrored bands and scaled by the window's sum; this
    // undoes both, so amplitude 0.5 gives 0.5.
    values[i] = std::hypot(transform->output[i].re, transform->output[i].im) * 2 / transform->windowSum;
  }
}

}  // namespace Engine
