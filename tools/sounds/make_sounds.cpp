// make_sounds RESOURCES: makes the app's own sounds, "Sounds/SFX" and "Sounds/BGM" among the resources.
#include <iostream>
#include <sstream>

#include "engine/storage/Files.h"
#include "sounds/SoundTrack.h"

using namespace Engine;

namespace Mokura {

namespace {

using Wave = std::function<float(float)>;

// A tone with overtones that fade faster the higher they are.
Wave Bell(float pitch, float fade) {
  // Three partials at 1, 2.01 and 4.1 times the pitch; the uneven ratios keep them from fusing
  // into one harmonic tone. With a fade of 3 they die away at rates 3, 5.4 and 12, so soon only
  // the lowest is left.
  return [=](float t) {
    float ring = std::sin(turn * pitch * t) * std::exp(-fade * t) +
                 0.3f * std::sin(turn * pitch * 2.01f * t) * std::exp(-1.8f * fade * t) +
                 0.12f * std::sin(turn * pitch * 4.1f * t) * std::exp(-4 * fade * t);
    // The ramp reaches full level after 1/500 s, which softens the strike.
    return ring * std::min(1.0f, t * 500);
  };
}

// Six partials at whole multiples of the pitch, so it sounds like a string where Bell sounds like
// metal. Partial n starts at 1 / n^1.5 (the fourth at 1/8) and fades n times as fast.
Wave Pluck(float pitch, float fade) {
  return [=](float t) {
    float tone = 0;
    for (int part = 1; part <= 6; ++part) {
      tone +=
          std::sin(turn * pitch * part * t) / (part * std::sqrt(float(part))) * std::exp(-fade * part * t);
    }
    return tone * std::min(1.0f, t * 300);
  };
}

// A tone that glides from one pitch to another.
Wave Glide(float from, float to, float length) {
  return [=](float t) {
    // The phase is the sum of a frequency that moves evenly from one pitch to the other;
    // multiplying the current pitch by t would overshoot. Gliding from 320 to 900 in 0.09 s makes
    // 610 * 0.09 = 54.9 turns.
    float phase = from * t + (to - from) * t * t / (2 * length);
    // The envelope is zero at both ends and highest at a quarter of the length, where the root is
    // 1/2.
    return std::sin(turn * phase) * std::sin(Pi * std::sqrt(Clamp01(t / length)));
  };
}

// The brightness falls along with the loudness, so a crackle gets duller as it dies. A fixed seed
// gives the same crackle on every run.
Wave Crackle(unsigned seed, float brightness, float fade) {
  // The noise moves on one step per call and uses t only for its brightness, so it has to be
  // called once per sample, in order, as Track::Add does. Copies of the returned wave share this
  // one state.
  auto noise = std::make_shared<Wave>(Noise(seed, [=](float t) { return brightness * std::exp(-fade * t); }));
  return [=](float t) { return (*noise)(t)*std::exp(-fade * t) * Clamp01(t * 600); };
}

// --- Effects

void Pop(Track& track) { track.Add(0, 0.09f, 1, 0, Glide(320, 900, 0.09f)); }

void Click(Track& track) {
  track.Add(0, 0.05f, 0.8f, 0, Crackle(3, 0.9f, 90));
  track.Add(0.01f, 0.08f, 0.5f, 0, Pluck(880, 40));
}

void Chime(Track& track) {
  const char* const notes[] = {"C5", "E5", "G5", "C6"};
  // The notes move from side -0.4 to 0.2. The last ends at 0.27 + 1.4 = 1.67 s, which leaves the
  // echoes a third of a second of the track.
  for (int i = 0; i < 4; ++i)
    track.Add(0.09f * float(i), 1.4f, 0.4f, float(i - 2) * 0.2f, Bell(Pitch(notes[i]), 3));
  track.AddRoom(0.1f);
}

void Cheer(Track& track) {
  // Notes and starts are read by the same index, so both need seven entries.
  const char* const notes[] = {"G4", "C5", "E5", "G5", "E5", "G5", "C6"};
  const float starts[] = {0, 0.13f, 0.26f, 0.39f, 0.58f, 0.7f, 0.84f};
  for (int i = 0; i < 7; ++i) {
    track.Add(starts[i], 1.3f, 0.35f, 0.3f * std::sin(float(i)), Bell(Pitch(notes[i]), 3));
    // Half the pitch is an octave lower: a short pluck gives each bell a body.
    track.Add(starts[i], 0.5f, 0.25f, 0, Pluck(Pitch(notes[i]) / 2, 5));
  }
  // Nine crackles burst from alternating sides, beginning with the last note. Each has its own
  // seed, so that they don't repeat the same noise.
  for (unsigned i = 0; i < 9; ++i)
    track.Add(0.84f + 0.05f * float(i), 0.3f, 0.06f, i % 2 ? 0.5f : -0.5f, Crackle(i + 1, 0.9f, 22));
  track.AddRoom(0.12f);
}

void Oops(Track& track) {
  // The second glide takes up the pitch where the first stops, and starts 0.03 s before its end,
  // so that no gap is heard.
  track.Add(0, 0.2f, 0.5f, 0, Glide(420, 330, 0.2f));
  track.Add(0.17f, 0.3f, 0.5f, 0, Glide(330, 220, 0.3f));
}

void Boing(Track& track) {
  track.Add(0, 0.7f, 0.7f, 0, [](float t) {
    float pitch = 180 + 240 * t;
    // The inner sine swings the phase by 5 radians 17 times a second, which makes the wobble.
    return std::sin(turn * pitch * t + 5 * std::sin(turn * 17 * t)) * std::exp(-6 * t) * Clamp01(t * 300);
  });
}

void Boom(Track& track) {
  track.Add(0, 1.4f, 1, 0, Crackle(7, 0.5f, 5));
  // The phase is 90t - 60t², so the heard frequency is 90 - 120t: it sinks to 6 Hz at 0.7 s and
  // would turn back upwards past 0.75 s. Keep this in mind before making the tone longer.
  track.Add(0, 0.7f, 1, 0, [](float t) { return std::sin(turn * (90 - 60 * t) * t) * std::exp(-5 * t); });
  for (unsigned i = 0; i < 8; ++i) {
    // i * 3 % 7 gives 0, 3, 6, 2, 5, 1, 4, 0, so the pitches jump about between 1200 and 3060 Hz
    // instead of climbing.
    track.Add(0.12f + 0.06f * float(i), 0.5f, 0.1f, i % 2 ? 0.6f : -0.6f,
              Bell(1200 + 310 * float(i * 3 % 7), 9));
  }
  track.AddRoom(0.12f);
}

void Magic(Track& track) {
  const char* const notes[] = {"A5", "C6", "E6", "G6", "A6", "C7"};
  for (int i = 0; i < 6; ++i)
    track.Add(0.055f * float(i), 0.9f, 0.25f, float(i - 3) * 0.2f, Bell(Pitch(notes[i]), 5));
  track.AddRoom(0.14f);
}

// --- Music

// Notes of equal length one after the other; "-" is a rest.
template <class MakeWave>
void Play(Track& track, const std::string& notes, float beat, float loudness, float side, MakeWave wave) {
  std::istringstream list(notes);
  std::string note;
  for (int i = 0; list >> note; ++i) {
    // A note rings for 2 s whatever the beat, over those that follow. A rest adds nothing, but
    // still moves i on and so takes up its beat.
    if (note != "-") track.Add(float(i) * beat, 2, loudness, side, wave(Pitch(note)));
  }
}

// For a loudspeaker: from a deep drum to a bright rattle, so that every bar of a display has its part.
void Workshop(Track& track) {
  // The loop's length in the table of sounds is 64 of these beats, 17.28 s. Change both together,
  // and keep each part at 64 entries, or the seam is heard. The last notes start at 16.2 s and
  // ring on into the beginning.
  constexpr float beat = 0.27f;  // an eighth
  auto pluck = [](float fade) { return [fade](float pitch) { return Pluck(pitch, fade); }; };
  auto bell = [](float pitch) { return Bell(pitch, 4); };
  Play(track,
       "C2 - G2 - C2 - G2 - A1 - E2 - A1 - E2 - F2 - C2 - F2 - C2 - G2 - D2 - G2 - B1 - "
       "C2 - G2 - C2 - G2 - A1 - E2 - A1 - E2 - F2 - C2 - G2 - D2 - C2 - G2 - C2 - - -",
       beat, 0.5f, 0, pluck(2.5f));
  // Each line holds 32 entries and is played twice. The space at its end matters: without it the
  // joined text would contain "--", which Play would take for a note.
  const char* const chords[] = {"- - E4 - - - E4 - - - C4 - - - C4 - - - A3 - - - A3 - - - B3 - - - D4 - ",
                                "- - G4 - - - G4 - - - E4 - - - E4 - - - C4 - - - C4 - - - D4 - - - G4 - "};
  for (int voice : {0, 1}) {
    Play(track, std::string(chords[voice]) + chords[voice], beat, 0.2f, voice ? 0.5f : -0.5f, pluck(4));
  }
  Play(track,
       "E5 - G5 E5 C5 - D5 E5 A5 - G5 E5 C5 - - - F5 - A5 F5 C5 - D5 F5 G5 - F5 D5 B4 - - - "
       "E5 - G5 E5 C5 - D5 E5 A5 - C6 A5 E5 - - - F5 - A5 - G5 - B4 D5 C5 - E5 G5 C6 - - -",
       beat, 0.22f, 0.1f, bell);
  for (unsigned i = 0; i < 64; ++i) {
    float start = float(i) * beat;
    // Drum on every fourth eighth, snare halfway between, and a rattle on each one, louder on the
    // even ones.
    if (i % 4 == 0) {
      track.Add(start, 0.3f, 0.9f, 0,
                [](float t) { return std::sin(turn * (95 - 130 * t) * t) * std::exp(-13 * t); });
    }
    if (i % 4 == 2) track.Add(start, 0.2f, 0.55f, 0.1f, Crackle(i, 0.8f, 22));
    // Adding 99 keeps these seeds apart from the snare's, which stay below 64.
    track.Add(start, 0.07f, i % 2 ? 0.16f : 0.3f, -0.3f, Crackle(i + 99, 1, 60));
  }
  track.AddRoom(0.05f);
}

void MusicBox(Track& track) {
  auto tine = [](float pitch) { return Bell(pitch, 1.7f); };
  // Both hands have 48 entries, 11.52 s. The last note of the upper one ends at 12.8 s, just
  // inside the 13 s of the track.
  Play(track,
       "G5 E5 C5 E5 G5 C6 B5 G5 D5 G5 B5 - A5 F5 D5 F5 A5 D6 C6 A5 E5 A5 C6 - "
       "F5 A5 C6 A5 F5 D5 E5 G5 C6 G5 E5 C5 D5 F5 A5 G5 F5 D5 C5 E5 G5 C6 - -",
       0.24f, 0.3f, 0.1f, tine);
  Play(track,
       "C4 - - G4 - - G3 - - D4 - - D4 - - A4 - - A3 - - E4 - - F3 - - C4 - - C4 - - G4 - - G3 - - D4 - - C4 "
       "- - - - -",
       0.24f, 0.22f, -0.3f, tine);
  track.AddRoom(0.12f);
}

// The name is the path below the sounds folder, without its ending. The seconds must also hold the
// echoes, since a track that doesn't loop drops what goes past its end.
struct Sound {
  const char* name;
  float seconds;
  bool loops;
  void (*make)(Track& track);
};
const Sound sounds[] = {
    {"SFX/pop", 0.12f, false, &Pop},        {"SFX/click", 0.15f, false, &Click},
    {"SFX/chime", 2, false, &Chime},        {"SFX/cheer", 2.6f, false, &Cheer},
    {"SFX/oops", 0.5f, false, &Oops},       {"SFX/boing", 0.8f, false, &Boing},
    {"SFX/boom", 2.2f, false, &Boom},       {"SFX/magic", 1.6f, false, &Magic},
    {"SFX/musicbox", 13, false, &MusicBox}, {"BGM/workshop", 64 * 0.27f, true, &Workshop}};

}  // namespace

// The folder has to end in a slash, as names are simply appended. Track::Write brings each sound
// to the same peak of 0.6, so the loudnesses above only weigh the parts within one sound. The
// first failure ends the work; files already written stay.
Result<void> MakeAppSounds(const std::string& folder) {
  for (const Sound& sound : sounds) {
    Track track(sound.seconds, sound.loops);
    sound.make(track);
    if (Result<void> made = track.Write(folder + sound.name + ".ogg", 0.6f); !made) return made;
  }
  return {};
}

}  // namespace Mokura

int main(int count, char** arguments) {
  if (count != 2) {
    std::cerr << "make_sounds: say where the resources are\n";
    return 1;
  }
  Engine::Result<void> made = Mokura::MakeAppSounds(std::string(arguments[1]) + "/Sounds/");
  if (!made) std::cerr << "make_sounds: " << made.Error() << "\n";
  return made ? 0 : 1;
}
