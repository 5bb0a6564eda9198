/*
 * Computes the sounds of the harbour from formulas and writes each to its own file. Every maker
 * follows the same path: it opens a Track of fixed length, adds tones as functions of the time
 * since their start, and writes the track. All but the surf call AddRoom in between, once their
 * tones are in. MakeSounds runs the makers in turn.
 */
#include "Sounds.h"

#include <cmath>
#include <random>
#include <sstream>
#include <vector>

#include "sounds/SoundTrack.h"

using namespace Engine;

namespace Mokura {

namespace {

// --- The waltz

struct Bar {
  const char* chord;   // the bass, then what is plucked on two and three
  const char* melody;  // eighths; "-" lets the last tone ring
};
// 24 bars of three beats. Each melody has six entries, two to a beat; a missing one would pull the
// rest of its bar forward.
const Bar waltz[] = {
    {"F2 A3 C4", "A4 - C5 - F5 -"},    {"D2 A3 F4", "E5 - D5 - A4 -"},   {"Bb2 D4 F4", "Bb4 - D5 - F5 -"},
    {"C3 E4 G4", "E5 - - - C5 -"},     {"F2 A3 C4", "A4 - C5 - A5 -"},   {"A2 C4 E4", "G5 - E5 - C5 -"},
    {"G2 Bb3 D4", "D5 - F5 - E5 -"},   {"F2 A3 C4", "F5 - - - - -"},     {"Bb2 D4 F4", "D5 F5 Bb5 - A5 -"},
    {"A2 C4 F4", "A5 - F5 - C5 -"},    {"G2 Bb3 D4", "D5 - G5 - F5 -"},  {"C3 E4 G4", "E5 - - - G5 -"},
    {"Bb2 D4 F4", "F5 - D5 - Bb4 -"},  {"A2 C4 E4", "C5 - E5 - A5 -"},   {"G2 Bb3 D4", "G5 - D5 - F5 -"},
    {"C3 E4 Bb4", "E5 - - - - -"},     {"F2 A3 C4", "A4 - C5 E5 F5 -"},  {"D2 A3 F4", "E5 - D5 - A4 -"},
    {"Bb2 D4 F4", "Bb4 C5 D5 - F5 -"}, {"C3 E4 G4", "E5 - D5 - C5 -"},   {"F2 A3 C4", "A4 - C5 - A5 -"},
    {"D2 F3 A3", "F5 - E5 - D5 -"},    {"G2 Bb3 E4", "Bb4 - D5 - E5 -"}, {"F2 A3 C4", "F5 - - - - -"},
};

Result<void> MakeMusic(const std::string& path) {
  constexpr float beat = 0.66f;
  // 24 * 3 * 0.66 = 47.52 seconds. The length follows the table, so bars can be added there alone.
  Track track(float(std::size(waltz)) * 3 * beat, true);
  std::mt19937 random(11);
  // Small differences in time, up to 12 milliseconds, and in loudness keep the plucked notes from
  // sounding mechanical. Both instruments draw from one generator, so a new note changes the draws
  // after it.
  std::uniform_real_distribution<float> late(0, 0.012f), touch(0.85f, 1.0f);
  auto musicBox = [&](float start, const std::string& note, float loudness, float side) {
    float pitch = Pitch(note);
    track.Add(start + late(random), 3, loudness * touch(random), side, [pitch](float t) {
      // The higher a partial, the faster it fades. The one at 4.07 is no whole multiple of the
      // pitch and is soon gone, which gives the stroke its metallic start.
      float ring = std::sin(turn * pitch * t) * std::exp(-1.9f * t) +
                   0.28f * std::sin(turn * pitch * 2.0f * t) * std::exp(-3.4f * t) +
                   0.10f * std::sin(turn * pitch * 4.07f * t) * std::exp(-9 * t);
      // Fades in over 1/400 of a second, since a sudden start would click.
      return ring * std::min(1.0f, t * 400);
    });
  };
  auto harp = [&](float start, const std::string& note, float loudness, float side) {
    float pitch = Pitch(note);
    track.Add(start + late(random), 2.4f, loudness * touch(random), side, [pitch](float t) {
      float ring = 0;
      for (int part = 1; part <= 5; ++part) {
        // Partial n has a loudness of 1 / n² and fades at the rate 1.2 + n, so the tone grows
        // duller as it rings.
        ring += std::sin(turn * pitch * part * t) / (part * part) * std::exp(-(1.2f + part) * t);
      }
      return ring * std::min(1.0f, t * 150);
    });
  };
  auto strings = [&](float start, const std::string& note, float side) {
    float pitch = Pitch(note);
    track.Add(start, 3 * beat + 0.9f, 0.035f, side, [pitch](float t) {
      // Swells from nothing and back over 2.88 seconds. A bar takes 1.98, so each chord fades out
      // while the next one fades in.
      float swell = std::sin(Pi * Clamp01(t / (3 * beat + 0.9f)));
      // Two tones slightly apart beat against each other: at 220 Hz the gap is 0.88 Hz, a slow
      // shimmer.
      return swell * (std::sin(turn * pitch * 1.002f * t) + std::sin(turn * pitch * 0.998f * t) +
                      0.3f * std::sin(turn * pitch * 2 * t));
    });
  };
  for (size_t i = 0; i < std::size(waltz); ++i) {
    float start = float(i) * 3 * beat;
    std::istringstream chord(waltz[i].chord), melody(waltz[i].melody);
    std::string note;
    for (int place = 0; chord >> note; ++place) {
      if (place == 0) harp(start, note, 0.2f, -0.1f);
      // The bass sounds once, on the first beat. Each of the other notes is plucked on both the
      // second and the third beat, and is held by the strings for the whole bar.
      if (place > 0) {
        harp(start + beat, note, 0.13f, -0.35f);
        harp(start + 2 * beat, note, 0.11f, 0.3f);
        strings(start, note, place == 1 ? -0.6f : 0.6f);
      }
    }
    for (int place = 0; melody >> note; ++place) {
      // A "-" starts no tone but still counts as a place. In "E5 - - - C5 -" the C5 has place 4
      // and starts 4 * 0.33 = 1.32 seconds into the bar.
      if (note != "-") musicBox(start + float(place) * beat / 2, note, 0.24f, 0.12f);
    }
  }
  track.AddRoom(0.11f);
  return track.Write(path, 0.7f);
}

// --- Sounds

Result<void> MakeSurf(const std::string& path) {
  constexpr float length = 14;
  Track track(length, true);
  for (int wave = 0; wave < 4; ++wave) {
    // Every second wave comes 0.6 late, so the starts are 0, 4.1, 7 and 11.1 and the rhythm is
    // less even. The last wave runs 3.1 seconds past the track's length.
    float start = float(wave) * length / 4 + (wave % 2 ? 0.6f : 0), side = wave % 2 ? 0.4f : -0.4f;
    // The power of 0.7 moves the peak forward to about 2.2 of the 6 seconds: the wave comes in
    // quickly and draws back slowly.
    auto wash = [](float t) { return std::pow(std::sin(Pi * std::pow(t / 6, 0.7f)), 2.0f); };
    track.Add(start, 6, wave % 2 ? 0.7f : 1, side,
              [wash, noise = Noise(wave + 5, [wash](float t) { return 0.03f + 0.16f * wash(t); })](
                  float t) mutable { return noise(t) * wash(t); });
  }
  return track.Write(path, 0.5f);
}

Result<void> MakeHorn(const std::string& path) {
  Track track(2.2f, false);
  for (float start : {0.0f, 0.62f}) {
    // A short blast and a long one. The second ends at 0.62 + 0.95 = 1.57, which leaves 0.63
    // seconds for the echo.
    float length = start > 0 ? 0.95f : 0.4f;
    for (float pitch : {Pitch("F3"), Pitch("A3")}) {
      track.Add(start, length, 0.3f, 0, [=](float t) {
        // Opens within 1/18 of a second and closes over the last 1/12, so the blast has no hard
        // edges.
        float tone = 0, held = Clamp01(t * 18) * Clamp01((length - t) * 12);
        for (int part = 1; part <= 9; ++part)
          tone += std::sin(turn * pitch * part * t) / std::pow(float(part), 1.3f);
        return tone * held;
      });
    }
  }
  track.AddRoom(0.12f);
  return track.Write(path, 0.6f);
}

Result<void> MakeSplash(const std::string& path) {
  Track track(3.2f, false);
  for (float start : {0.35f, 1.85f}) {  // out of the water, and in again
    // The leap out is less than half as loud as the fall back.
    float strength = start < 1 ? 0.45f : 1;
    auto fall = [](float t) { return Clamp01(t * 40) * std::exp(-4.5f * t); };
    track.Add(start, 1.3f, strength, 0, [fall, noise = Noise(9, [](float t) {
                                                 return 0.5f * std::exp(-3 * t) + 0.04f;
                                               })](float t) mutable { return noise(t) * fall(t); });
    for (int drop = 0; drop < 7; ++drop) {
      // 5 and 7 share no factor, so drop * 5 % 7 takes each value from 0 to 6 once, out of order:
      // 500, 1150, 890, 630 and so on.
      float pitch = 500 + 130 * float(drop * 5 % 7);
      track.Add(
          start + 0.25f + 0.09f * float(drop), 0.09f, 0.05f * strength, drop % 2 ? 0.5f : -0.5f,
          [pitch](float t) { return std::sin(turn * (pitch + 2600 * t) * t) * std::sin(Pi * t / 0.09f); });
    }
  }
  track.AddRoom(0.08f);
  return track.Write(path, 0.6f);
}

Result<void> MakeBell(const std::string& path) {
  Track track(3.5f, false);
  // For each partial: its multiple of 620 Hz, its loudness and how fast it fades. The multiples
  // are uneven, as in a real bell, and the higher ones die away sooner.
  const Vec3 parts[] = {
      {1, 1, 1.1f}, {2.02f, 0.6f, 1.6f}, {2.74f, 0.5f, 2.3f}, {4.1f, 0.25f, 4}, {5.43f, 0.2f, 6}};
  // Two strokes. The second ends at 3.45, just within the track.
  for (float start : {0.0f, 0.45f}) {
    for (Vec3 part : parts) {
      track.Add(start, 3, 0.2f * part.y, 0, [part](float t) {
        return std::sin(turn * 620 * part.x * t) * std::exp(-part.z * t) * Clamp01(t * 900);
      });
    }
  }
  track.AddRoom(0.08f);
  return track.Write(path, 0.5f);
}

}  // namespace

// Stops at the first sound that fails and returns its error; files written before that stay in the
// folder. The names matter beyond this function: the scenes ask for "music.ogg" and "surf.ogg".
Result<void> MakeSounds(const std::string& folder) {
  const std::pair<const char*, Result<void> (*)(const std::string&)> sounds[] = {
      {"music", &MakeMusic},   {"surf", &MakeSurf}, {"horn", &MakeHorn},
      {"splash", &MakeSplash}, {"bell", &MakeBell},
  };
  for (auto& [name, make] : sounds) {
    Result<void> made = make(folder + "/" + name + ".ogg");
    if (!made) return made;
  }
  return {};
}

}  // namespace Mokura
