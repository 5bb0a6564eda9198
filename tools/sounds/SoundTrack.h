#pragma once
#include <cmath>
#include <functional>
#include <random>
#include <string>
#include <vector>

#include "engine/math/Math.h"
#include "sample/MediaWriter.h"

namespace Mokura {

// What sounds are put together from.

inline constexpr float turn = 2 * Engine::Pi;

// Both channels of a sound. What rings on after the end of a loop is heard at its beginning.
class Track {
 public:
  Track(float seconds, bool loops) : samples_(size_t(seconds * MediaWriter::sampleRate) * 2), loops_(loops) {}

  // `wave` takes the seconds since the start of the tone. `side`: -1 left to 1 right.
  template <class Wave>
  void Add(float start, float length, float loudness, float side, Wave wave) {
    size_t first = size_t(start * MediaWriter::sampleRate), count = size_t(length * MediaWriter::sampleRate),
           moments = samples_.size() / 2;
    float right = std::sqrt(0.5f * (1 + side)), left = std::sqrt(0.5f * (1 - side));
    for (size_t i = 0; i < count; ++i) {
      size_t at = first + i;
      if (at >= moments && !loops_) return;
      float value = wave(float(i) / MediaWriter::sampleRate) * loudness;
      samples_[at % moments * 2] += value * left;
      samples_[at % moments * 2 + 1] += value * right;
    }
  }

  // A room around it: echoes that grow softer and duller.
  void AddRoom(float strength) {
    const float delays[] = {0.0297f, 0.0371f, 0.0411f, 0.0437f, 0.0713f, 0.0893f};
    std::vector<float> dry = samples_;
    size_t moments = samples_.size() / 2;
    for (size_t tap = 0; tap < std::size(delays); ++tap) {
      size_t delay = size_t(delays[tap] * MediaWriter::sampleRate), side = tap % 2;
      std::vector<float> line(delay, 0.0f);
      float soft = 0;
      // A loop is played twice: the first time fills the room.
      for (size_t i = loops_ ? 0 : moments; i < 2 * moments; ++i) {
        float& echo = line[i % delay];
        soft += (echo - soft) * 0.35f;
        float in = (dry[i % moments * 2] + dry[i % moments * 2 + 1]) * 0.5f;
        if (i >= moments) samples_[i % moments * 2 + side] += echo * strength;
        echo = in + soft * 0.8f;
      }
    }
  }

  Engine::Result<void> Write(const std::string& path, float loudest) {
    float most = 1e-6f;
    for (float sample : samples_) most = std::max(most, std::abs(sample));
    for (float& sample : samples_) sample *= loudest / most;
    return MediaWriter::WriteSound(path, samples_);
  }

 private:
  std::vector<float> samples_;
  bool loops_;
};

// "A4" is 440 Hz; "Bb" is B flat.
inline float Pitch(const std::string& note) {
  static const std::string names = "C.D.EF.G.A.B";
  int step = int(names.find(note[0])) - (note[1] == 'b' ? 1 : 0), octave = note.back() - '0';
  return 440 * std::pow(2.0f, (step - 9 + 12 * (octave - 4)) / 12.0f);
}

// Noise that goes through a filter, from dull (0) to bright (1).
inline auto Noise(unsigned seed, std::function<float(float)> brightness) {
  return [random = std::minstd_rand(seed), low = 0.0f, lower = 0.0f, brightness](float t) mutable {
    float white = float(random()) / float(std::minstd_rand::max()) * 2 - 1, share = brightness(t);
    low += (white - low) * share;
    lower += (low - lower) * share;
    return lower;
  };
}

}  // namespace Mokura
