/*
 * Makes a list of named materials: eight with a pattern of bricks, planks or tiles drawn pixel by
 * pixel, and three plain ones. MakeMaterials goes through the table of bonds, and Draw computes a
 * picture for each from the distance to the nearest joint and a repeatable random tone.
 */
#include "Materials.h"

#include <cmath>

#include "Palette.h"

using namespace Engine;

namespace {

// Rows of equal pieces with joints between them; every other row is shifted by half a piece.
struct Bond {
  // Columns are whole numbers, and shifted bonds have an even number of rows, so the pattern
  // continues without a break where the picture repeats.
  const char* name;
  int rgb, jointRgb;
  int columns, rows;  // in a metre
  bool isShifted;
  float joint;      // metres
  float variation;  // how much the pieces differ
  float smoothness;
};
const Bond bonds[] = {
    {"01_bricks_bricks-payne-grey", 0x536878, 0xB9BDC0, 4, 12, true, 0.010f, 0.18f, 0.15f},
    {"02_bricks_bricks-red", 0xA6523C, 0xCFC6B8, 4, 12, true, 0.010f, 0.22f, 0.15f},
    {"03_bricks_bricks-sand", 0xD0AE7D, 0xEDE4D2, 4, 12, true, 0.010f, 0.14f, 0.15f},
    {"04_bricks_bricks-white", 0xEDEBE6, 0xC9C7C1, 4, 12, true, 0.010f, 0.06f, 0.25f},
    {"05_woods_planks-oak", 0xC99A66, 0x74522F, 1, 8, true, 0.003f, 0.16f, 0.35f},
    {"06_woods_planks-walnut", 0x7A4E33, 0x3A2416, 1, 8, true, 0.003f, 0.20f, 0.4f},
    {"07_tiles_tiles-porcelain", 0xF3F1EC, 0xBEBBB4, 5, 5, false, 0.006f, 0.03f, 0.8f},
    {"08_tiles_tiles-teal", 0x2F6F73, 0xD9DCD8, 5, 5, false, 0.006f, 0.12f, 0.8f},
};

float Random(int x, int y) {
  // Depends on x and y alone, so the pictures come out the same on each run.
  float value = std::sin(float(x) * 127.1f + float(y) * 311.7f) * 43758.547f;
  return value - std::floor(value);
}

Color Rgb(int rgb, float brightness = 1) {
  auto part = [&](int shift) { return Clamp01(float(rgb >> shift & 255) / 255 * brightness); };
  return {part(16), part(8), part(0), 1};
}

Picture Draw(const Bond& bond) {
  constexpr int size = 512;
  Picture picture(size, size);
  for (int y = 0; y < size; ++y) {
    float v = float(y) / size * float(bond.rows);
    int row = int(v);
    for (int x = 0; x < size; ++x) {
      float u = float(x) / size * float(bond.columns) + (bond.isShifted && row % 2 ? 0.5f : 0);
      float acrossJoint = std::min({u - std::floor(u), std::ceil(u) - u}) / float(bond.columns);
      float alongJoint = std::min(v - float(row), float(row) + 1 - v) / float(bond.rows);
      // Fades from joint to piece over one and a half pixels. A joint of 0.010 is 5.12 pixels
      // wide, half of it on either side of the edge.
      float inside = Clamp01((std::min(acrossJoint, alongJoint) - bond.joint / 2) * size / 1.5f);
      // The remainder gives both halves of a piece cut by the picture's edge one tone: with four
      // columns, piece 4 counts as piece 0.
      float tone = 1 + bond.variation * (Random(int(u) % bond.columns, row) - 0.5f);
      tone += 0.25f * bond.variation * (Random(x / 3, y / 2) - 0.5f);
      picture.Set(x, y, Lerp(Rgb(bond.jointRgb), Rgb(bond.rgb, tone), inside));
    }
  }
  return picture;
}

}  // namespace

std::vector<MaterialPtr> MakeMaterials() {
  std::vector<MaterialPtr> materials;
  for (const Bond& bond : bonds) {
    materials.push_back(Paint(bond.name, 0xFFFFFF, bond.smoothness));
    materials.back()->SetMainTexture(std::make_shared<Texture>(Draw(bond), bond.name));
  }
  materials.push_back(Paint("09_metals_brass", 0xD9AB5B, 0.75f, 1));
  materials.push_back(Paint("10_metals_steel", 0xB9BEC4, 0.65f, 1));
  materials.push_back(Paint("11_plasters_plaster-white", 0xF2EFE8, 0.08f));
  return materials;
}
