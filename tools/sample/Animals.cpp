/*
 * Models a whale and a gull in code and animates them. Builder functions turn rings, curves and
 * outlines into parts; MakeWhale and MakeGull join the parts to models and add motions, written as
 * functions of a clip's time from 0 to 1. Heads point to -z. The whale has two clips, swimming
 * under the name of the time of day and "leap", and each sets the scale of the spout and the
 * splash, so that neither shows when it should not.
 */
#include <cmath>

#include "Paints.h"
#include "Toys.h"

using namespace Engine;

namespace Mokura {

namespace {

// --- The whale

constexpr float whaleLength = 1.7f;

// The power of 0.62 moves the peak of the sine forward to about a third of the length. At the tail
// the sine can come out slightly below 0, and a broken power of that is not a number, hence the
// max.
float WhaleRadius(float part) {  // from the head to the tail
  return 0.33f * std::pow(std::max(std::sin(Pi * std::pow(part, 0.62f)), 0.0f), 0.7f) * (1 - 0.35f * part);
}

void AddWhaleSide(ObjectBuilder& whale, float from, float to) {  // degrees around the body, 0 on top
  std::vector<std::vector<Vec3>> rings;
  for (int i = 0; i <= 22; ++i) {
    // Crowds the rings at the head, where the radius grows fastest: the second lies at 0.005 of
    // the length instead of 0.045.
    float part = std::pow(i / 22.0f, 1.7f), radius = WhaleRadius(part);
    std::vector<Vec3>& ring = rings.emplace_back();
    for (int k = 0; k <= 10; ++k) {
      float angle = ToRadians(from + (to - from) * k / 10);
      // A little flatter than round, with the tail lifted by up to 0.12. The body reaches from z =
      // -0.765 to 0.935.
      ring.push_back({radius * std::sin(angle), radius * 0.88f * std::cos(angle) + 0.12f * part * part,
                      whaleLength * (part - 0.45f)});
    }
  }
  whale.Loft(rings);
}

ObjectBuilder Whale() {
  ObjectBuilder whale("Whale");
  whale.Use(Colours().Whale);
  AddWhaleSide(whale, -112, 112);
  whale.Use(Colours().White);
  // The white belly passes through 180, straight down. 248 is the same angle as -112, so both
  // seams meet the dark back.
  AddWhaleSide(whale, 112, 248);
  whale.Use(Colours().Whale);
  for (float side : {-1.0f, 1.0f}) {
    // z = 0.918, just inside the tail's tip, so the flukes join the body.
    float end = whaleLength * 0.54f;
    std::vector<Vec3> fluke = Curve(
        {{0, 0.13f, end - 0.04f}, {side * 0.2f, 0.14f, end + 0.08f}, {side * 0.42f, 0.17f, end + 0.24f}}, 4);
    whale.At(Zero).Leaf(fluke, 0.26f);
    std::vector<Vec3> fin =
        Curve({{side * 0.24f, -0.1f, -0.3f}, {side * 0.42f, -0.2f, -0.2f}, {side * 0.6f, -0.24f, -0.04f}}, 4);
    whale.Leaf(fin, 0.17f);
  }
  for (float side : {-1.0f, 1.0f}) {
    whale.Use(Colours().White).At({side * 0.235f, 0.09f, -0.5f}).Lathe(Ball(0.05f, 8), 14);
    // Smaller than the white ball, but set outward so that it stands out by 1 cm: 0.295 against
    // 0.285.
    whale.Use(Colours().DarkWood).At({side * 0.263f, 0.095f, -0.515f}).Lathe(Ball(0.032f, 6), 12);
  }
  return whale;
}

ObjectBuilder Spout() {
  ObjectBuilder spout("Spout");
  spout.Use(Colours().Foam);
  for (int i = 0; i < 7; ++i) {
    // The seventh jet has no reach and rises in the middle of the others.
    float turn = 2 * Pi * i / 7, reach = i == 6 ? 0 : 0.14f;
    Vec3 out(std::sin(turn) * reach, 0, std::cos(turn) * reach);
    spout.Tube(
        Curve({{0, 0, 0}, out * 0.3f + Up * 0.28f, out * 0.8f + Up * 0.36f, out * 1.3f + Up * 0.26f}, 3),
        0.02f, 5);
  }
  return spout;
}

ObjectBuilder Splash() {
  ObjectBuilder splash("Splash");
  splash.Use(Colours().Foam).Lathe({{0.42f, 0}, {0.46f, 0.035f}, {0.5f, 0}}, 28);
  for (int i = 0; i < 12; ++i) {
    float turn = 2 * Pi * i / 12, high = i % 2 ? 0.18f : 0.1f;
    splash.At({0.45f * std::sin(turn), 0, 0.45f * std::cos(turn)})
        .Lathe({{0.035f, 0}, {0.03f, high * 0.6f}, {0, high}}, 6);
  }
  return splash;
}

// From 0 to 1 and back within a part of the time.
float Rise(float time, float from, float to) {
  // Outside the span the clamp holds 0 or 1, where the sine is about 0, so several Rises can be
  // added or compared. Rise(0.48, 0.18, 0.78) is at its peak, 1.
  float part = Clamp01((time - from) / (to - from));
  return std::sin(Pi * part);
}

// --- The gull

ObjectBuilder GullBody() {
  ObjectBuilder gull("Gull");
  std::vector<std::vector<Vec3>> rings;
  for (int i = 0; i <= 10; ++i) {
    // The 0.004 keeps the end rings from shrinking to a point.
    float part = i / 10.0f, radius = 0.055f * std::sin(Pi * std::pow(part, 0.7f)) + 0.004f;
    std::vector<Vec3>& ring = rings.emplace_back();
    for (int k = 0; k <= 8; ++k) {
      float angle = 2 * Pi * k / 8;
      ring.push_back(
          {radius * std::sin(angle), radius * std::cos(angle) + 0.02f * (1 - part), 0.3f * part - 0.15f});
    }
  }
  gull.Use(Colours().White).Loft(rings);
  // Turned by -90 degrees about x, the lathe's upright axis points ahead to -z, where the head
  // ends.
  gull.Use(Colours().Marigold).At({0, 0.015f, -0.15f}, {-90, 0, 0}).Lathe({{0.014f, 0}, {0, 0.05f}}, 6);
  gull.Use(Colours().Slate).At(Zero).Leaf({{0, 0.005f, 0.12f}, {0, 0.005f, 0.17f}, {0, 0, 0.23f}}, 0.07f);
  return gull;
}

// Side is -1 or 1 and mirrors the wing. Its root lies at the origin, so that a rotation turns it
// about the shoulder.
ObjectBuilder GullWing(float side) {
  ObjectBuilder wing("Wing");
  wing.Use(Colours().White)
      .Leaf(Curve({{0, 0, 0}, {side * 0.14f, 0.03f, -0.02f}, {side * 0.3f, 0, 0.05f}}, 3), 0.11f);
  wing.Use(Colours().Slate)
      .Leaf({{side * 0.22f, 0.018f, 0.01f}, {side * 0.28f, 0.01f, 0.035f}, {side * 0.36f, -0.01f, 0.09f}},
            0.05f);
  return wing;
}

}  // namespace

ToyModel MakeWhale(TimeOfDay time) {
  ToyModel model("Whale", {time});
  model.Add("Body", Whale());
  model.AddBones("Body", {"Head", "Back", "Tail", "Fluke"}, {-0.55f, 0.0f, 0.45f, 0.85f});
  model.Add("Spout", Spout(), {0, 0.3f, -0.35f});
  model.Add("Splash", Splash());
  model.AddClip("leap", 2.6f);

  using Property = ToyModel::Property;
  const char* swim = NameOf(time);
  // The lag delays a bone against those before it. With swings growing from 5 to 22 degrees, a
  // wave runs down to the fluke. `times` must be whole for the clip to end where it began. The
  // inner function copies its values because it is handed on to the model.
  auto bend = [&](const char* bone, const char* clip, float degrees, float lag, float times) {
    model.Move(
        bone, Property::Rotation,
        [=](float part) { return Vec3(degrees * std::sin(2 * Pi * (part * times - lag)), 0, 0); }, clip);
  };
  for (auto [clip, times] : {std::pair(swim, 4.0f), std::pair("leap", 2.0f)}) {
    bend("Back", clip, 5, 0, times);
    bend("Tail", clip, 12, 0.15f, times);
    bend("Fluke", clip, 22, 0.3f, times);
  }
  model.Move(
      "Body", Property::Position,
      [](float part) {
        return Vec3(0, 0.02f + 0.05f * std::sin(4 * Pi * part), 0.08f * std::sin(2 * Pi * part));
      },
      swim);
  model.Move(
      "Body", Property::Rotation, [](float part) { return Vec3(3 * std::cos(4 * Pi * part), 0, 0); }, swim);
  // Two spouts in a clip, around 0.175 and 0.675. Between them a trace of scale is left, since a
  // scale of exactly 0 cannot be inverted.
  model.Move(
      "Spout", Property::Scale,
      [](float part) {
        return Vec3(0.001f) +
               Vec3(0.8f, 1, 0.8f) * std::max(Rise(part, 0.1f, 0.25f), Rise(part, 0.6f, 0.75f));
      },
      swim);
  // Held tiny through the whole clip; at its own size the splash would lie around the swimming
  // whale.
  model.Move(
      "Splash", Property::Scale, [](float) { return Vec3(0.001f); }, swim);

  // Down, up in an arc, and in again with a splash.
  model.Move(
      "Body", Property::Position,
      [](float part) {
        // The dives are deepest at 0.18 and 0.81, around the leap, whose top at 0.48 gives y =
        // 1.77. Along z she backs to 0.6, flies to -0.6 and returns; the last terms bring both
        // ends of the clip to 0, so it starts and ends in one place.
        float flight = Clamp01((part - 0.18f) / 0.6f), dive = Rise(part, 0, 0.36f) + Rise(part, 0.62f, 1);
        return Vec3(0, 0.02f + 1.75f * Rise(part, 0.18f, 0.78f) - 0.55f * dive,
                    0.6f - 1.2f * flight + Clamp01((part - 0.85f) / 0.15f) * 0.6f -
                        0.6f * (1 - Clamp01(part / 0.15f)));
      },
      "leap");
  model.Move(
      "Body", Property::Rotation,
      [](float part) {
        float flight = Clamp01((part - 0.12f) / 0.7f);
        // The cosine tips her one way on the way up and the other on the way down, level at the
        // middle. The Rise over the whole clip takes the tilt back to 0 at both ends.
        return Vec3(65 * std::cos(Pi * flight) * Rise(part, 0, 1), 0, 25 * Rise(part, 0.2f, 0.8f));
      },
      "leap");
  // The sea is not deep enough for her: below it she is small.
  model.Move(
      "Body", Property::Scale,
      [](float part) {
        // Smallest at 0.13 and 0.86, with a quarter of her size, and at full size in the air.
        float below = std::max(Rise(part, 0.02f, 0.24f), Rise(part, 0.74f, 0.98f));
        return Vec3(1 - 0.75f * below);
      },
      "leap");
  model.Move(
      "Spout", Property::Scale, [](float) { return Vec3(0.001f); }, "leap");
  model.Move(
      "Splash", Property::Scale,
      [](float part) {
        float out = Rise(part, 0.12f, 0.5f), in = Rise(part, 0.68f, 1);
        // The comparisons count as 0 or 1 and switch each splash's width on or off. The first
        // width drops at once at 0.5, but its height has sunk to nothing by then, so the jump does
        // not show.
        float wide = std::max(Clamp01((part - 0.12f) * 2.6f) * (part < 0.5f),
                              Clamp01((part - 0.68f) * 3) * (part > 0.68f));
        return Vec3(0.001f) + Vec3(1.5f * wide, 1.6f * std::max(out, in), 1.5f * wide);
      },
      "leap");
  return model;
}

ToyModel MakeGull() {
  ToyModel model("Gull", {TimeOfDay::Day, TimeOfDay::Dusk});
  model.Add("Finn", GullBody());  // the project's script lets him fly
  for (float side : {-1.0f, 1.0f}) {
    std::string name = side < 0 ? "Left wing" : "Right wing";
    model.Add(name, GullWing(side), {side * 0.03f, 0.03f, -0.02f}, "Finn");
    model.Move(name, ToyModel::Property::Rotation, [side](float part) {
      // A few strokes, then he glides.
      float stroke = std::sin(24 * Pi * part) * std::pow(std::sin(2 * Pi * part), 2.0f);
      return Vec3(0, 0, side * (8 + 32 * stroke));
    });
  }
  return model;
}

}  // namespace Mokura
