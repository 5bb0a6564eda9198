/*
 * Builds eight pieces for a room out of boxes, lathed profiles, tubes and leaves. Each function
 * fills its own ObjectBuilder and returns what Finish gives; Use and At hold until the next call,
 * and several shapes rely on the place set before them. AddFourLegs, built on AddLeg, carries the
 * armchair, sofa, table and chair. The lamp alone has a moving part, with clips and touch actions
 * added after Finish. The bookshelf fills itself from a number sequence with a fixed start.
 */
#include "Furniture.h"

#include <cmath>

#include "ObjectBuilder.h"
#include "Palette.h"

using namespace Engine;

namespace {

// A round leg that stands on the floor, thinner towards its foot and turned outwards.
void AddLeg(ObjectBuilder& object, Vec3 top, Vec3 lean, float thickness = 0.02f) {
  // The origin is the top of the leg, so leaning swings the foot and leaves the joint in place.
  // For the armchair the profile goes from -0.2, with a radius of 0.0121, up to the full 0.022
  // just below the top.
  object.At(top, lean).Lathe(
      {{0, -top.y}, {thickness * 0.55f, -top.y}, {thickness, -0.02f}, {thickness, 0}, {0, 0}}, 16);
}

// Mirrors one corner to four; the signs in the lean send each foot away from the middle on both
// axes. For the table, a lean of 7 degrees over a height of 0.72 moves the foot out by about 0.09,
// from 0.64 to 0.73, still under the top, which reaches 0.8.
void AddFourLegs(ObjectBuilder& object, Vec3 corner, float lean, float thickness) {
  for (float x : {-1.0f, 1.0f}) {
    for (float z : {-1.0f, 1.0f}) {
      AddLeg(object, {corner.x * x, corner.y, corner.z * z}, {-lean * z, 0, lean * x}, thickness);
    }
  }
}

SceneObject& Armchair() {
  ObjectBuilder chair("11_furnitures_01_armchair-01");
  chair.Use(Colors().Walnut);
  AddFourLegs(chair, {0.3f, 0.2f, 0.28f}, 8, 0.022f);
  chair.Use(Colors().Teal);
  chair.At({0, 0.25f, 0}).Box({0.78f, 0.13f, 0.76f}, 0.05f);
  chair.At({0, 0.56f, 0.32f}, {-10, 0, 0}).Box({0.78f, 0.62f, 0.15f}, 0.07f);
  for (float x : {-0.35f, 0.35f}) chair.At({x, 0.42f, -0.02f}).Box({0.12f, 0.32f, 0.7f}, 0.055f);
  chair.At({0, 0.37f, -0.04f}).Box({0.57f, 0.13f, 0.62f}, 0.05f, 0.025f);
  chair.Use(Colors().Mustard)
      .At({0.05f, 0.56f, 0.16f}, {-22, 12, 8})
      .Box({0.38f, 0.38f, 0.04f}, 0.02f, 0.05f);
  return chair.Finish();
}

SceneObject& Sofa() {
  ObjectBuilder sofa("11_furnitures_02_sofa-01");
  sofa.Use(Colors().Walnut);
  AddFourLegs(sofa, {0.92f, 0.16f, 0.32f}, 6, 0.024f);
  sofa.Use(Colors().Linen);
  sofa.At({0, 0.22f, 0}).Box({2.1f, 0.14f, 0.88f}, 0.05f);
  sofa.At({0, 0.53f, 0.36f}, {-7, 0, 0}).Box({2.1f, 0.56f, 0.16f}, 0.07f);
  for (float x : {-0.97f, 0.97f}) sofa.At({x, 0.41f, -0.01f}).Box({0.17f, 0.34f, 0.86f}, 0.07f);
  // Each cushion runs from 0.01 to 0.88 off the middle. That leaves a seam of 0.02 between the two
  // and stops just short of the armrests, whose inner sides are at 0.885.
  for (float x : {-0.445f, 0.445f}) {
    sofa.At({x, 0.37f, -0.05f}).Box({0.87f, 0.16f, 0.74f}, 0.05f, 0.025f);
    sofa.At({x, 0.6f, 0.23f}, {-12, 0, 0}).Box({0.85f, 0.4f, 0.14f}, 0.06f, 0.03f);
  }
  sofa.Use(Colors().Terracotta)
      .At({-0.66f, 0.6f, 0.05f}, {-20, -16, 5})
      .Box({0.42f, 0.42f, 0.04f}, 0.02f, 0.055f);
  sofa.Use(Colors().Teal).At({0.62f, 0.58f, 0.06f}, {-22, 14, -7}).Box({0.38f, 0.38f, 0.04f}, 0.02f, 0.05f);
  return sofa.Finish();
}

SceneObject& Table() {
  ObjectBuilder table("11_furnitures_03_table-01");
  table.Use(Colors().Oak);
  table.At({0, 0.735f, 0}).Box({1.6f, 0.035f, 0.85f}, 0.014f);
  for (float z : {-0.3f, 0.3f}) table.At({0, 0.68f, z}).Box({1.2f, 0.07f, 0.025f}, 0.005f);
  for (float x : {-0.6f, 0.6f}) table.At({x, 0.68f, 0}).Box({0.025f, 0.07f, 0.6f}, 0.005f);
  AddFourLegs(table, {0.64f, 0.72f, 0.31f}, 7, 0.032f);
  return table.Finish();
}

SceneObject& Chair() {
  ObjectBuilder chair("11_furnitures_04_chair-01");
  chair.Use(Colors().Oak);
  AddFourLegs(chair, {0.17f, 0.44f, 0.16f}, 7, 0.017f);
  chair.At({0, 0.455f, 0}).Box({0.44f, 0.03f, 0.43f}, 0.014f);
  for (float x : {-0.13f, 0.0f, 0.13f}) {
    // The outer rods end at x = 0.156, between the rail's points at 0.12 and 0.22, so their depth
    // lies between 0.252 and 0.2. Moving the rail means changing these two numbers as well.
    float back = x == 0 ? 0.265f : 0.238f;  // where the rail above runs
    chair.Tube(Curve({{x, 0, 0.18f}, {x * 1.1f, 0.16f, 0.21f}, {x * 1.2f, 0.355f, back}}), 0.009f);
  }
  // The seat's At still holds, so heights count from 0.455: a rail point at 0.36 is 0.815 above
  // the floor.
  std::vector<Vec3> rail = Curve({{-0.22f, 0.35f, 0.2f},
                                  {-0.12f, 0.36f, 0.252f},
                                  {0, 0.362f, 0.265f},
                                  {0.12f, 0.36f, 0.252f},
                                  {0.22f, 0.35f, 0.2f}});
  for (float height : {0.0f, 0.018f, 0.036f}) {
    std::vector<Vec3> raised = rail;
    for (Vec3& point : raised) point.y += height;
    chair.Tube(raised, 0.014f, 12);
  }
  chair.Use(Colors().Mustard).At({0, 0.482f, -0.005f}).Box({0.38f, 0.03f, 0.37f}, 0.015f, 0.012f);
  return chair.Finish();
}

SceneObject& Lamp() {
  ObjectBuilder lamp("11_furnitures_05_lamp-01");
  lamp.Use(Colors().Graphite)
      .Lathe({{0, 0},
              {0.15f, 0},
              {0.155f, 0.006f},
              {0.155f, 0.016f},
              {0.145f, 0.024f},
              {0.03f, 0.03f},
              {0.012f, 0.045f},
              {0, 0.045f}},
             40);
  lamp.Use(Colors().Brass)
      .Tube(Curve({{0, 0.03f, 0},
                   {0, 0.7f, 0},
                   {0, 1.3f, 0},
                   {0.08f, 1.52f, 0},
                   {0.26f, 1.6f, 0},
                   {0.42f, 1.52f, 0},
                   {0.45f, 1.44f, 0}},
                  8),
            0.008f);
  const std::vector<Vec2> shade{{0.17f, 0},     {0.165f, 0.04f}, {0.14f, 0.1f},   {0.095f, 0.155f},
                                {0.04f, 0.19f}, {0.014f, 0.2f},  {0.014f, 0.22f}, {0, 0.22f}};
  // Runs the other way from shade, from the axis down to the rim, and ends at (0.17, 0), where
  // shade starts, so that the two meet without a gap.
  const std::vector<Vec2> inside{{0, 0.185f},    {0.04f, 0.18f}, {0.09f, 0.15f}, {0.135f, 0.095f},
                                 {0.16f, 0.04f}, {0.165f, 0},    {0.17f, 0}};
  const std::vector<Vec2> bulb{{0, -0.045f},    {0.03f, -0.034f}, {0.045f, 0}, {0.036f, 0.03f},
                               {0.018f, 0.06f}, {0.016f, 0.1f},   {0, 0.1f}};
  const Vec3 shadePlace(0.45f, 1.24f, 0), bulbPlace(0.45f, 1.28f, 0);
  lamp.Use(Colors().Porcelain).At(shadePlace);
  lamp.Lathe(shade, 40);
  lamp.Lathe(inside, 40);
  lamp.At(bulbPlace).Lathe(bulb, 20);

  // The light lies over bulb and shade. While the lamp is off, it is hidden inside the bulb.
  auto grown = [](std::vector<Vec2> profile, float factor) {
    for (Vec2& point : profile) point *= factor;
    return profile;
  };
  MaterialPtr light = Paint("Light", 0xFFE9C4, 0.2f);
  light->SetColor("_EmissionColor", {0.75f, 0.58f, 0.25f, 1});
  lamp.MovingPart("Light", bulbPlace).Use(light).At(shadePlace);
  // Each factor moves the light to the visible side of what it covers: outwards over the shade and
  // the bulb, inwards under the shade's lining. With a factor of exactly 1 the surfaces would
  // coincide and flicker.
  lamp.Lathe(grown(shade, 1.015f), 40);
  lamp.Lathe(grown(inside, 0.98f), 40);
  lamp.At(bulbPlace).Lathe(grown(bulb, 1.03f), 20);
  SceneObject& object = lamp.Finish();

  const Vec4 shining(1), hidden(0.1f);
  // Scaling works about bulbPlace, the point given to MovingPart. At 0.1 the light's rim, 0.173
  // wide, shrinks to 0.017, well within the bulb's 0.045. FindChild needs the path from the
  // object, while AddClip takes the part's bare name.
  object.FindChild("Model/Light")->SetLocalScale(Vec3(hidden));
  AddClip(object, "On", ClipTrack::Property::Scale, "Light", hidden, shining, 0.12f);
  AddClip(object, "Off", ClipTrack::Property::Scale, "Light", shining, hidden, 0.12f);
  // The first state has no clip, so neither On nor Off plays by itself at the start. There are no
  // transitions: the touch actions ask for the states by name.
  AddComponents(object, R"([
    {"kind": "Animator",
     "states": [{"name": "Unused"}, {"name": "On", "clip": "On"}, {"name": "Off", "clip": "Off"}]},
    {"kind": "ActionTouch", "actions": [[{"component": "Animator", "operation": "Play", "argument": "On"}],
                                        [{"component": "Animator", "operation": "Play", "argument": "Off"}]]}])");
  return object;
}

SceneObject& Plant() {
  ObjectBuilder plant("11_furnitures_06_plant-01");
  plant.Use(Colors().Terracotta)
      .Lathe({{0, 0},
              {0.105f, 0},
              {0.115f, 0.01f},
              {0.15f, 0.2f},
              {0.165f, 0.2f},
              {0.17f, 0.21f},
              {0.172f, 0.25f},
              {0.165f, 0.258f},
              {0.15f, 0.255f},
              {0.147f, 0.22f}},
             36);
  plant.Use(Colors().Earth).Lathe({{0.149f, 0.225f}, {0.08f, 0.235f}, {0, 0.238f}}, 24);
  for (int i = 0; i < 15; ++i) {
    float turn = 137.5f * i, rise = 1 - i / 15.0f;  // as leaves grow: the young ones upright in the middle
    // The oldest leaf, with rise 1, ends 0.525 out and 0.26 up; the youngest, with rise 0.07, ends
    // 0.175 out and 0.74 up. Both heights count from the earth in the pot.
    float reach = 0.12f + 0.3f * rise, height = 0.75f - 0.4f * rise * rise;
    std::vector<Vec3> path = Curve({{0, 0, 0},
                                    {reach * 0.3f, height * 0.55f, 0},
                                    {reach * 0.75f, height * 0.95f, 0},
                                    {reach * 1.25f, height * (1.0f - 0.25f * rise), 0}},
                                   4);
    plant.Use(Colors().Leaves).At({0, 0.23f, 0}, {0, turn, 0});
    // The stalk takes the first seven points and the leaf begins at the fifth, so they overlap and
    // no gap shows. The path must keep at least seven points.
    plant.Tube({path.begin(), path.begin() + 7}, 0.006f, 6);
    plant.Leaf({path.begin() + 4, path.end()}, 0.11f + 0.04f * rise);
  }
  return plant.Finish();
}

SceneObject& Bookshelf() {
  ObjectBuilder shelf("11_furnitures_07_bookshelf-01");
  const float width = 0.9f, depth = 0.3f, height = 1.7f, board = 0.024f;
  shelf.Use(Colors().Oak);
  for (float x : {-width / 2, width / 2}) shelf.At({x, height / 2, 0}).Box({board, height, depth}, 0.004f);
  for (int i = 0; i < 5; ++i) shelf.At({0, 0.08f + i * 0.4f, 0}).Box({width, board, depth - 0.01f}, 0.004f);
  shelf.Use(Colors().Linen)
      .At({0, height / 2 + 0.03f, depth / 2 - 0.008f})
      .Box({width, height - 0.1f, 0.008f}, 0.002f);

  const MaterialPtr covers[] = {Colors().Teal,    Colors().Linen, Colors().Terracotta, Colors().Graphite,
                                Colors().Mustard, Colors().Mint,  Colors().Plum};
  // A fixed start gives the same books on every run. The multiplication wraps at 32 bits, which is
  // well defined for unsigned numbers, and the upper 24 bits become a fraction below 1. Each call
  // moves the seed on, so an added or reordered call changes the books after it.
  uint32_t seed = 7;
  auto next = [&](float from, float to) {
    seed = seed * 1664525u + 1013904223u;
    return from + (to - from) * float(seed >> 8) / float(1 << 24);
  };
  for (int row = 0; row < 4; ++row) {
    float floor = 0.08f + row * 0.4f + board / 2;
    // Rows 1 and 3 stop early to leave room for the vase and the ball. A book may start just
    // before end and reach up to 0.05 past it, to 0.17, while both ornaments begin at about 0.2.
    float end = row % 2 ? 0.12f : 0.3f;
    for (float x = -width / 2 + board; x < end;) {
      float thickness = next(0.022f, 0.05f), tall = next(0.2f, 0.3f);
      // An upper end of 6.99 keeps the index between 0 and 6, one for each of the seven covers.
      shelf.Use(covers[size_t(next(0, 6.99f))]);
      shelf.At({x + thickness / 2, floor + tall / 2, next(-0.02f, 0)})
          .Box({thickness - 0.002f, tall, 0.2f}, 0.005f);
      x += thickness;
    }
  }
  shelf.Use(Colors().Porcelain).At({0.28f, 0.48f + board / 2, 0});
  shelf.Lathe({{0, 0},
               {0.04f, 0},
               {0.07f, 0.04f},
               {0.08f, 0.09f},
               {0.065f, 0.14f},
               {0.03f, 0.18f},
               {0.025f, 0.21f},
               {0.033f, 0.23f},
               {0.027f, 0.228f},
               {0.018f, 0.2f}},
              32);
  // The profile is centred on the ball, so its radius of 0.07 is added to stand it on the board.
  shelf.Use(Colors().Brass)
      .At({0.27f, 1.28f + board / 2 + 0.07f, 0})
      .Lathe({{0, -0.07f},
              {0.027f, -0.065f},
              {0.05f, -0.05f},
              {0.066f, -0.025f},
              {0.07f, 0},
              {0.066f, 0.025f},
              {0.05f, 0.05f},
              {0.027f, 0.065f},
              {0, 0.07f}},
             32);
  return shelf.Finish();
}

SceneObject& Laptop() {
  ObjectBuilder laptop("11_furnitures_17_laptop-01");
  laptop.Use(Colors().Steel).Box({0.32f, 0.014f, 0.22f}, 0.006f);
  laptop.At({0, 0.108f, 0.145f}, {-72, 0, 0}).Box({0.32f, 0.007f, 0.215f}, 0.003f);
  laptop.Use(Colors().Graphite);
  for (int row = 0; row < 5; ++row) {
    for (int column = 0; column < 13; ++column) {
      // Six steps of 0.0216 make 0.1296, which centres the 13 keys; each is 0.0028 narrower than
      // its step, and that shows as the gap.
      laptop.At({-0.1296f + column * 0.0216f, 0.0078f, 0.072f - row * 0.0196f})
          .Box({0.0188f, 0.003f, 0.0168f}, 0.001f);
    }
  }
  laptop.At({0, 0.0072f, -0.066f}).Box({0.1f, 0.001f, 0.06f}, 0.0004f);
  // Moved 0.0046 out of the lid's middle, straight along the way the lid faces, so that the dark
  // frame stands just clear of a lid 0.0035 thick on that side. The screen goes out to about
  // 0.0052 for the same reason; a new tilt needs both places worked out again.
  laptop.At({0, 0.1094f, 0.1406f}, {-72, 0, 0}).Box({0.31f, 0.001f, 0.203f}, 0.0004f);
  MaterialPtr screen = Paint("Screen", 0x16324F, 0.8f);
  screen->SetColor("_EmissionColor", {0.16f, 0.42f, 0.62f, 1});
  laptop.Use(screen).At({0, 0.1096f, 0.14f}, {-72, 0, 0}).Box({0.296f, 0.001f, 0.186f}, 0.0004f);
  return laptop.Finish();
}

}  // namespace

std::vector<SceneObject*> MakeFurniture() {
  return {&Armchair(), &Sofa(), &Table(), &Chair(), &Lamp(), &Plant(), &Bookshelf(), &Laptop()};
}
