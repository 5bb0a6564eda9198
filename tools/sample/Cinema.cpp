/*
 * Builds a floating cinema as one rigid object without motion: a raft with two poles, a screen
 * between them, seats and a string of lights. The audience looks from -z towards the screen at z =
 * 0.2.
 */
#include <cmath>

#include "Paints.h"
#include "Toys.h"

using namespace Engine;

namespace Mokura {

namespace {

ObjectBuilder Raft() {
  ObjectBuilder raft("Raft");
  raft.Use(Colours().Wood);
  // Boards 0.23 wide every 0.26 leave gaps of 3 cm.
  for (int i = 0; i < 7; ++i) raft.At({-0.78f + 0.26f * i, 0.05f, 0}).Box({0.23f, 0.06f, 0.7f}, 0.01f);
  raft.Use(Colours().DarkWood);
  for (float z : {-0.22f, 0.22f}) raft.At({0, 0.01f, z}).Box({1.8f, 0.05f, 0.08f}, 0.01f);
  for (float x : {-0.82f, 0.82f}) {
    raft.At({x, 0, 0.2f}).Lathe({{0.03f, 0}, {0.025f, 1.32f}, {0, 1.33f}}, 8);
  }
  raft.Use(Colours().White).At({0, 0.74f, 0.2f}).Box({1.56f, 0.92f, 0.03f}, 0.01f);
  // Larger than the screen by 3 cm on each side and set behind its front, so it shows as a dark
  // frame.
  raft.Use(Colours().Navy).At({0, 0.74f, 0.222f}).Box({1.62f, 0.98f, 0.02f}, 0.01f);
  // Three seats in front, for those who come early.
  raft.Use(Colours().Coral);
  for (float x : {-0.5f, 0.0f, 0.5f}) {
    raft.At({x, 0.13f, -0.16f}).Box({0.18f, 0.04f, 0.14f}, 0.01f);
  }
  // Lights on a string between the poles.
  std::vector<Vec3> string;
  for (int i = 0; i <= 16; ++i) {
    // A parabola, 0 at both poles and 1 in the middle, where the string sags by 6 cm.
    float part = i / 16.0f, swing = 4 * part * (1 - part);
    string.push_back({-0.82f + 1.64f * part, 1.32f - 0.06f * swing, 0.17f});
  }
  raft.At(Zero).Use(Colours().DarkWood).Tube(string, 0.005f, 3);
  raft.Use(Colours().Bulb);
  // Every second point gets a bulb, eight in all, and the ends at the poles stay free.
  for (int i = 1; i < 16; i += 2) {
    raft.At(string[i] - Up * 0.03f).Lathe({{0, -0.03f}, {0.024f, 0}, {0, 0.025f}}, 6);
  }
  return raft;
}

}  // namespace

ToyModel MakeCinema() {
  ToyModel model("Cinema");
  model.Add("Raft", Raft());
  return model;
}

}  // namespace Mokura
