// make_letters FILE: makes what lies on the desk of the letters game, as one bundle. Metres.
#include <cmath>

#include "objects/GameModelsFile.h"
#include "objects/ObjectBuilder.h"
#include "objects/Palette.h"

using namespace Engine;

namespace {

SceneObject& Desk() {
  ObjectBuilder desk("Desk");
  desk.Use(Colors().Oak).Box({1.7f, 0.04f, 1.24f}, 0.015f);  // goes on below an upright screen
  // The desk's top is at y = 0.02. The mat reaches from 0.019 to 0.025, sunk in slightly so that
  // no two faces share a plane.
  desk.Use(Colors().Mint).At({0, 0.022f, 0.12f}).Box({0.86f, 0.006f, 0.56f}, 0.003f);
  return desk.Finish();
}

SceneObject& Book() {
  ObjectBuilder book("Book");
  MaterialPtr paper = Paint("Paper", 0xFFFBF0, 0.1f);
  // The layers are stacked by height: lower cover up to 0.004, paper up to 0.036, upper cover up
  // to 0.044. The spine spans all of it, from -0.004 to 0.044, so a change to one thickness has to
  // move the others.
  book.Use(Colors().Coral).Box({0.44f, 0.008f, 0.56f / 2}, 0.004f);
  book.Use(paper).At({0, 0.02f, 0}).Box({0.425f, 0.032f, 0.265f}, 0.006f);
  book.Use(Colors().Coral).At({0, 0.04f, 0}).Box({0.44f, 0.008f, 0.28f}, 0.004f);
  book.At({-0.218f, 0.02f, 0}).Box({0.012f, 0.048f, 0.28f}, 0.005f);
  // An "A" on its cover.
  book.Use(Colors().Porcelain).At({0.01f, 0.046f, 0}).Box({0.2f, 0.003f, 0.2f}, 0.0015f);
  book.Use(Colors().Sky);
  // The letter is drawn flat as seen from above: the second coordinate becomes z, and its top
  // points towards +z.
  auto stroke = [&](Vec2 from, Vec2 to) {
    book.At(Zero).Tube({{from.x, 0.048f, from.y}, {to.x, 0.048f, to.y}}, 0.009f, 12);
  };
  stroke({-0.045f, -0.07f}, {0.01f, 0.07f});
  stroke({0.065f, -0.07f}, {0.01f, 0.07f});
  // The bar ends about 0.003 short of the middle of either leg, inside the strokes' thickness, so
  // nothing pokes out.
  stroke({-0.022f, -0.02f}, {0.042f, -0.02f});
  return book.Finish();
}

SceneObject& Pencils() {
  ObjectBuilder cup("Pencils");
  // The profile goes up the outside and down the inside, which makes a real hollow with a wall of
  // 0.004 and a floor of 0.01.
  cup.Use(Colors().Sky)
      .Lathe(
          {{0, 0}, {0.04f, 0}, {0.045f, 0.005f}, {0.045f, 0.1f}, {0.041f, 0.1f}, {0.041f, 0.01f}, {0, 0.01f}},
          28);
  const MaterialPtr colours[] = {Colors().Coral, Colors().Mustard, Colors().Mint, Colors().Plum};
  for (int i = 0; i < 4; ++i) {
    // A lean of 9 degrees, turned by a further 90 for each pencil, spreads them around the cup.
    // The placement stays in force for the three parts that follow, whose heights continue each
    // other: 0.15, 0.166, 0.172.
    cup.At({0, 0.02f, 0}, {0, 90.0f * i + 20, 9}).Use(colours[i]);
    // Six segments give the shaft the six flat sides of a pencil.
    cup.Lathe({{0, 0}, {0.006f, 0}, {0.006f, 0.15f}, {0, 0.15f}}, 6);
    cup.Use(Colors().Linen).Lathe({{0.006f, 0.15f}, {0.002f, 0.166f}}, 8);
    cup.Use(colours[i]).Lathe({{0.002f, 0.166f}, {0, 0.172f}}, 8);
  }
  return cup.Finish();
}

SceneObject& Blocks() {
  ObjectBuilder blocks("Blocks");
  // A block is placed by its centre, so half an edge puts it on the ground, and edge + half =
  // 0.135 puts one on top of another.
  constexpr float edge = 0.09f, half = edge / 2;
  blocks.Use(Colors().Coral).At({-0.1f, half, 0}, {0, 8, 0}).Box(Vec3(edge), 0.008f);
  blocks.Use(Colors().Sky).At({0.02f, half, 0.01f}, {0, -6, 0}).Box(Vec3(edge), 0.008f);
  blocks.Use(Colors().Mustard).At({-0.04f, edge + half, 0}, {0, 14, 0}).Box(Vec3(edge), 0.008f);
  blocks.Use(Colors().Plum)
      .At({0.13f, half, 0.02f})
      .Lathe({{0, -half},
              {half - 0.006f, -half},
              {half, -half + 0.006f},
              {half, half - 0.006f},
              {half - 0.006f, half},
              {0, half}},
             32);
  // The roof has the position and turn of the yellow block below it and starts at that block's
  // top, 0.18. Move the two together.
  blocks.Use(Colors().Mint)
      .At({-0.04f, 2 * edge, 0}, {0, 14, 0})
      .Slab({{-half, 0}, {half, 0}, {0, half * 1.2f}}, edge);
  return blocks.Finish();
}

SceneObject& Present(bool isOpen) {
  ObjectBuilder box(isOpen ? "OpenPresent" : "Present");
  box.Use(Colors().Sky).At({0, 0.3f, 0}).Box({0.8f, 0.6f, 0.8f}, 0.04f);
  // The ribbon is slightly larger than the box, by 0.005 at the top and 0.01 at the front, so it
  // shows on the surface.
  box.Use(Colors().Mustard).At({0, 0.3f, 0}).Box({0.16f, 0.61f, 0.82f}, 0.02f);
  box.Use(Colors().Sky);
  if (isOpen) {
    // The lid leans against the side of the open box. Returning here leaves out the bow and the
    // lid's ribbon.
    box.At({0.62f, 0.36f, 0}, {0, 0, -72}).Box({0.9f, 0.16f, 0.9f}, 0.04f);
    return box.Finish();
  }
  // The lid spans 0.56 to 0.72 and so reaches 0.04 down over the box, whose top is at 0.6.
  box.At({0, 0.64f, 0}).Box({0.9f, 0.16f, 0.9f}, 0.04f);
  box.Use(Colors().Mustard).At({0, 0.64f, 0}).Box({0.16f, 0.17f, 0.92f}, 0.02f);
  for (float side : {-1.0f, 1.0f}) {
    box.At({0.14f * side, 0.82f, 0}, {0, 0, 28 * side}).Lathe(Ball(0.15f, 0.55f), 24);
  }
  return box.Finish();
}

SceneObject& Duck() {
  ObjectBuilder duck("Duck");
  MaterialPtr yellow = Paint("Duck", 0xFFCB3D, 0.6f);
  // The duck looks along -z: beak and eyes are there, the tail at +z. The yellow stays in use for
  // tail and head.
  duck.Use(yellow).At({0, 0.3f, 0.05f}).Lathe(Ball(0.42f, 0.68f), 32);
  duck.At({0, 0.42f, 0.42f}, {-40, 0, 0}).Lathe(Ball(0.14f, 1.3f), 20);  // the tail
  duck.At({0, 0.74f, -0.2f}).Lathe(Ball(0.27f), 28);
  for (float side : {-1.0f, 1.0f}) {
    // Yellow is chosen again here because the eye of the previous side left Graphite in use.
    duck.Use(yellow).At({0.36f * side, 0.34f, 0.1f}, {20, 0, 12 * side}).Lathe(Ball(0.17f, 0.8f), 20);
    duck.Use(Colors().Graphite).At({0.13f * side, 0.82f, -0.4f}).Lathe(Ball(0.035f), 12);
  }
  duck.Use(Colors().Coral).At({0, 0.7f, -0.49f}).Lathe(Ball(0.11f, 0.45f), 20);
  return duck.Finish();
}

}  // namespace

int main(int count, char** arguments) {
  return WriteGameModels(count, arguments, []() -> std::vector<SceneObject*> {
    return {&Desk(), &Book(), &Pencils(), &Blocks(), &Present(false), &Present(true), &Duck()};
  });
}
