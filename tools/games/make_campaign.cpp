// make_campaign FILE: makes the pieces of the campaigns' games, as one bundle. Metres.
#include <cmath>

#include "objects/GameModelsFile.h"
#include "objects/ObjectBuilder.h"
#include "objects/Palette.h"

using namespace Engine;

namespace {

// A sheet with a wavy hem.
std::vector<std::vector<Vec3>> Sheet() {
  // The profile gives radius and height from the hem up to the crown. Rings hold 48 points without
  // repeating the first, so the loft has to close them.
  constexpr int points = 48, waves = 7;
  constexpr Vec2 profile[] = {{0.215f, -0.25f}, {0.2f, -0.2f},    {0.185f, -0.1f},  {0.175f, 0},
                              {0.17f, 0.08f},   {0.166f, 0.12f},  {0.157f, 0.155f}, {0.142f, 0.187f},
                              {0.121f, 0.214f}, {0.095f, 0.235f}, {0.065f, 0.249f}, {0.033f, 0.256f},
                              {0.004f, 0.258f}};
  std::vector<std::vector<Vec3>> rings;
  for (Vec2 at : profile) {
    // 1 at the hem (y = -0.25), about 0.35 at y = -0.1 and 0 from y = -0.02 upwards, so the head
    // stays round.
    float wave = std::max(0.0f, -at.y - 0.02f) / 0.23f;  // fades upwards
    auto& ring = rings.emplace_back();
    for (int i = 0; i < points; ++i) {
      float angle = 2 * Pi * float(i) / points, swing = std::cos(angle * waves) * wave;
      // Where a fold swings out, the hem's radius grows from 0.215 to about 0.239 and the next
      // line lifts it by 0.025; between folds both go the other way.
      float radius = at.x * (1 + 0.11f * swing);
      ring.emplace_back(radius * std::cos(angle), at.y + 0.025f * swing, radius * std::sin(angle));
    }
  }
  return rings;
}

// The face looks along -z. Paired parts are built once for each side, with x and the sideways
// turns multiplied by side to mirror them.
SceneObject& Ghost(const char* name, MaterialPtr sheet, bool isAsleep) {
  ObjectBuilder ghost(name);
  ghost.Use(sheet).Loft(Sheet());
  for (float side : {-1.0f, 1.0f}) {
    ghost.Use(sheet).At({0.19f * side, -0.02f, -0.05f}, {30, 0, 38 * side}).Lathe(Ball(0.045f, 1.6f), 20);
    Vec3 eye(0.062f * side, 0.085f, -0.158f);
    ghost.Use(Colors().Graphite);
    if (isAsleep) {
      // A closed eye is a thin line that sags by 0.014 in its middle.
      ghost.At(eye + Vec3(0, 0, -0.006f), {0, -22 * side, 0})
          .Tube(Curve({{-0.026f, 0, 0.004f}, {0, -0.014f, -0.006f}, {0.026f, 0, 0.004f}}), 0.005f);
    } else {
      ghost.At(eye, {-8, 0, 0}).Lathe(Ball(0.026f, 1.5f), 20);
      // The glint's offset isn't mirrored, so both eyes seem lit from the same direction.
      ghost.Use(Colors().Porcelain).At(eye + Vec3(0.008f, 0.014f, -0.022f)).Lathe(Ball(0.008f), 12);
    }
    ghost.Use(Colors().Coral)
        .At({0.108f * side, 0.03f, -0.13f}, {0, -38 * side, 0})
        .Box({0.05f, 0.026f, 0.02f}, 0.01f);
  }
  ghost.Use(Colors().Graphite).At({0, 0.018f, -0.172f}).Lathe(Ball(isAsleep ? 0.012f : 0.024f, 1.2f), 20);
  return ghost.Finish();
}

std::vector<Vec2> Star(float radius) {
  std::vector<Vec2> outline;
  for (int i = 0; i < 10; ++i) {
    // Ten corners alternate between the full radius and 0.45 of it, which gives five tips.
    // Starting at a quarter turn puts the first tip at the top.
    float angle = Pi / 2 + 2 * Pi * float(i) / 10, length = i % 2 ? radius * 0.45f : radius;
    outline.emplace_back(length * std::cos(angle), length * std::sin(angle));
  }
  return outline;
}

SceneObject& Coin() {
  ObjectBuilder coin("Coin");
  MaterialPtr gold = Paint("Gold", 0xFFC83D, 0.7f, 0.6f);
  constexpr float radius = 0.11f, half = 0.014f;
  // The quarter turn about x stands the coin upright, with its faces along z. The faces lie at
  // 0.0084 from the middle and the rim at 0.014, which leaves a shallow dish on both sides.
  coin.Use(gold)
      .At(Zero, {90, 0, 0})
      .Lathe({{0, -half * 0.6f},
              {radius * 0.8f, -half * 0.6f},
              {radius * 0.84f, -half},
              {radius * 0.97f, -half},
              {radius, -half * 0.6f},
              {radius, half * 0.6f},
              {radius * 0.97f, half},
              {radius * 0.84f, half},
              {radius * 0.8f, half * 0.6f},
              {0, half * 0.6f}},
             48);
  // The slab is 0.0266 thick and centred, so it reaches 0.0133 to either side: above the faces but
  // just below the rim.
  coin.Use(Paint("Star", 0xFFF0B8, 0.5f, 0.2f)).At(Zero).Slab(Star(0.062f), half * 1.9f);
  return coin.Finish();
}

SceneObject& Treasure() {
  ObjectBuilder chest("Treasure");
  constexpr float width = 0.3f, depth = 0.2f, height = 0.12f;
  auto outline = [](float grown) {  // from the side: a box with a round lid
    float half = depth / 2 + grown;
    std::vector<Vec2> points{{-half, -height - grown}, {half, -height - grown}};
    // Both ends are included, so the arc runs from the front corner to the back one and meets the
    // straight sides at y = 0.
    for (int i = 0; i <= 16; ++i) {
      float angle = Pi * float(i) / 16;
      points.emplace_back(half * std::cos(angle), half * 0.85f * std::sin(angle));
    }
    return points;
  };
  MaterialPtr brass = Paint("Bands", 0xF0B840, 0.65f, 0.5f);
  // An outline is drawn in x and y and given thickness along z, so it is turned by 90 degrees to
  // make the thickness the chest's width.
  chest.Use(Paint("Wood", 0x9A5B34, 0.3f)).At(Zero, {0, 90, 0}).Slab(outline(0), width);
  for (float x : {-0.125f, 0.0f, 0.125f})
    chest.Use(brass).At({x, 0, 0}, {0, 90, 0}).Slab(outline(0.006f), 0.026f);
  // The seam sticks out by 0.002 and the bands by 0.006, so the bands run over it without
  // flickering surfaces.
  chest.Use(Colors().Graphite).At({0, -0.002f, 0}).Box({width + 0.004f, 0.008f, depth + 0.004f}, 0.002f);
  chest.Use(brass).At({0, -0.02f, -depth / 2 - 0.008f}).Box({0.055f, 0.065f, 0.02f}, 0.008f);
  chest.Use(Colors().Graphite).At({0, -0.018f, -depth / 2 - 0.018f}, {90, 0, 0}).Lathe(Ball(0.011f), 16);
  return chest.Finish();
}

}  // namespace

int main(int count, char** arguments) {
  return WriteGameModels(count, arguments, []() -> std::vector<SceneObject*> {
    MaterialPtr white = Paint("Sheet", 0xF4F2FF, 0.25f), violet = Paint("DarkSheet", 0xB9A7E8, 0.25f);
    // Both white ghosts share one material, and the names given here are what tells the models
    // apart.
    return {&Ghost("Ghost", white, false), &Ghost("VioletGhost", violet, false),
            &Ghost("SleepingGhost", white, true), &Coin(), &Treasure()};
  });
}
