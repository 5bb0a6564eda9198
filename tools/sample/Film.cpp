/*
 * Draws a short film of a whale leaping at night and writes it as a poster, a still and a video.
 * The constructor sets up the camera, sky, waves and texts once; Draw then places what moves from
 * the given time alone, so frames can be asked for in any order, and the poster is taken from
 * second 1 before the video starts. MakeFilm stops at the first file that cannot be written.
 */
#include "Film.h"

#include <cmath>
#include <random>

#include "MediaWriter.h"
#include "Paints.h"
#include "Studio.h"
#include "Toys.h"
#include "engine/storage/Files.h"

using namespace Engine;

namespace Mokura {

namespace {

constexpr int framesPerSecond = 15;
// In seconds. The leap is over at 7.1, before the end title comes at 8.2.
constexpr float leapAt = 3.2f, leapSeconds = 3.9f, endAt = 8.2f, length = 11;

ToyModel MakeNightSky() {
  ObjectBuilder sky("Sky");
  // A fixed seed, so that the stars stand in the same places on each run.
  std::mt19937 random(4);
  std::uniform_real_distribution<float> part(0, 1);
  sky.Use(Paints::Bright("Star", 0xFFFFFF));
  for (int i = 0; i < 60; ++i) {
    float size = 0.008f + 0.018f * part(random);
    sky.At({6 * part(random) - 3, 0.6f + 2.5f * part(random), 2.5f})
        .Lathe({{0, -size}, {size, 0}, {0, size}}, 4);
  }
  Vec3 moon(1.1f, 1.75f, 1.5f);
  sky.Use(Paints::Bright("Moon", 0xFFF3CF)).At(moon).Lathe(Ball(0.5f, 16), 36);
  sky.Use(Paints::Bright("Spot", 0xF0DDA8));
  for (Vec3 spot : {Vec3(-0.16f, 0.12f, 0.09f), Vec3(0.14f, -0.1f, 0.13f), Vec3(0.1f, 0.24f, 0.06f)}) {
    // The middle of a spot lies close to the moon's surface, so about half of each ball stands
    // out.
    sky.At(moon + Vec3(spot.x, spot.y, -0.46f)).Lathe(Ball(spot.z), 16);
  }
  ToyModel model("Sky", {TimeOfDay::Day});
  model.Add("Sky", sky);
  return model;
}

ToyModel MakeWave(int color) {
  ObjectBuilder wave("Wave");
  std::vector<Vec2> outline;
  for (int i = 0; i <= 60; ++i) outline.push_back({i * 0.15f - 4.5f, -1.2f});
  // Back along the top, which closes the outline. The absolute sine makes round crests with sharp
  // dips between them.
  for (int i = 60; i >= 0; --i) outline.push_back({i * 0.15f - 4.5f, 0.07f * std::abs(std::sin(i * 0.47f))});
  wave.Use(Paints::Bright("Water", color)).Slab(outline, 0.02f);
  ToyModel model("Wave", {TimeOfDay::Day});
  model.Add("Wave", wave);
  return model;
}

// The sea at night, a moon, and a whale.
class Film {
 public:
  explicit Film(const std::string& resources) : studio_(resources, 480, 270) {
    studio_.camera.Owner().SetPosition(FromFront({0, 1.1f, -5}));
    studio_.camera.fieldOfView = 33;
    studio_.camera.background = Rgb(0x27306B);
    studio_.Show(MakeNightSky());
    for (int color : {0x2D4E9A, 0x284389, 0x223978}) waves_.push_back(&studio_.Show(MakeWave(color)));
    whale_.SetEulerAngles({0, 270, 0});
    for (SceneObject* object : {&studio_.camera.Owner(), &title_, &end_}) object->SetEulerAngles({0, 180, 0});
    title_.SetPosition(FromFront({-0.9f, 1.85f, 0}));
    title_.SetLocalScale(Vec3(0.42f));
    end_.SetPosition(FromFront({-0.65f, 1.75f, 0}));
    end_.SetLocalScale(Vec3(0.6f));
  }

  Picture Draw(float time) {
    for (size_t row = 0; row < waves_.size(); ++row) {
      // Row 0 drifts once in the film, row 1 twice and row 2 three times, so all are back where
      // they began at its end.
      float drift = 0.2f * std::sin(2 * Pi * (time / length * float(row + 1) + float(row) * 0.3f));
      // Later rows are lower and nearer: z is 0.9, -0.25 and -1.4. The whale at 0.45 swims behind
      // the second, which can hide her when she dives.
      waves_[row]->SetPosition(FromFront({drift, 0.1f - 0.2f * float(row), 0.9f - 1.15f * float(row)}));
    }
    title_.SetActive(time < leapAt);
    end_.SetActive(time > endAt);
    float leap = (time - leapAt) / leapSeconds;
    bool isLeaping = leap > 0 && leap < 1;
    // The leap clip lasts 2.6 seconds and is stretched over leapSeconds, 1.5 times as slow. The
    // 2.6 must match the length given in MakeWhale.
    Studio::Pose(whale_, isLeaping ? "leap" : NameOf(TimeOfDay::Day), isLeaping ? leap * 2.6f : time);
    // The clamp keeps her at -1.5 before the leap and at 0.9 after it.
    whale_.SetPosition(FromFront({-1.5f + 2.4f * Clamp01(leap), 0.12f, 0.45f}));
    return studio_.Draw();
  }

 private:
  // Must stay the first member: those below are initialised in the order of their declaration and
  // call it. In the same way letters_ comes before the texts that use it.
  Studio studio_;
  std::vector<SceneObject*> waves_;
  SceneObject& whale_ = studio_.Show(MakeWhale(TimeOfDay::Day));
  MaterialPtr letters_ = Paints::Bright("Letters", 0xFFE7A8);
  SceneObject& title_ = studio_.ShowText("The Whale Who\nLoved the Moon", 0.1f, letters_);
  SceneObject& end_ = studio_.ShowText("The End", 0.1f, letters_);
};

}  // namespace

Result<void> MakeFilm(const std::string& resources, const std::string& folder) {
  Film film(resources);
  Picture poster = film.Draw(1);
  Result<void> kept = Files::Write(folder + "/poster.png", EncodePng(poster));
  if (kept) kept = Files::Write(folder + "/film.jpg", EncodeJpeg(poster));  // shown until the film is ready
  if (!kept) return kept;
  // 165 frames, the last at 10.93 seconds.
  return MediaWriter::WriteVideo(folder + "/film.mp4", int(length * framesPerSecond), framesPerSecond,
                                 [&](int frame) { return film.Draw(float(frame) / framesPerSecond); });
}

}  // namespace Mokura
