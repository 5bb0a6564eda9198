/*
 * Makes the materials for the harbour from packed colour numbers such as 0xA5E3D2. Colours()
 * builds a single Paints on its first call, which runs the member initialisers below, and hands
 * out that same set from then on, so models share these materials. Lamp and Bright differ from it
 * in that they make a new material at every call.
 */
#pragma once
#include "objects/Palette.h"

namespace Mokura {

// Reads the colour back from a short-lived material, so a plain colour is converted in the same
// way as a painted one.
inline Engine::Color Rgb(int rgb) { return Paint("", rgb, 0)->GetColor(); }

// The colours of the harbour.
struct Paints {
  Engine::MaterialPtr Shallow = Paint("Shallow", 0xA5E3D2, 0.8f);
  Engine::MaterialPtr Lagoon = Paint("Lagoon", 0x67C9BF, 0.8f);
  Engine::MaterialPtr Sea = Paint("Sea", 0x379FA6, 0.8f);
  Engine::MaterialPtr Deep = Paint("Deep", 0x217C8C, 0.8f);
  Engine::MaterialPtr Foam = Paint("Foam", 0xF2FBFA, 0.3f);
  Engine::MaterialPtr Sand = Paint("Sand", 0xF3DFB4, 0.1f);
  Engine::MaterialPtr Grass = Paint("Grass", 0xA3CB6E, 0.1f);
  Engine::MaterialPtr Meadow = Paint("Meadow", 0x86B85E, 0.1f);
  Engine::MaterialPtr Rock = Paint("Rock", 0xB7AEA6, 0.1f);
  Engine::MaterialPtr Stone = Paint("Stone", 0xDDD3C4, 0.2f);
  Engine::MaterialPtr Pine = Paint("Pine", 0x4C8F6B, 0.1f);
  Engine::MaterialPtr Leaf = Paint("Leaf", 0x74AE5A, 0.1f);
  Engine::MaterialPtr Wood = Paint("Wood", 0xB98559, 0.3f);
  Engine::MaterialPtr DarkWood = Paint("DarkWood", 0x7C5640, 0.3f);
  Engine::MaterialPtr White = Paint("White", 0xFAF6EE, 0.3f);
  Engine::MaterialPtr Red = Paint("Red", 0xE0523F, 0.3f);
  Engine::MaterialPtr Coral = Paint("Coral", 0xF0907A, 0.2f);
  Engine::MaterialPtr Yellow = Paint("Yellow", 0xF7C765, 0.2f);
  Engine::MaterialPtr Mint = Paint("Mint", 0x96CFC0, 0.2f);
  Engine::MaterialPtr Blue = Paint("Blue", 0x9DB6E4, 0.2f);
  Engine::MaterialPtr Roof = Paint("Roof", 0xC8604C, 0.2f);
  Engine::MaterialPtr Slate = Paint("Slate", 0x54708C, 0.2f);
  Engine::MaterialPtr Navy = Paint("Navy", 0x2F4A6D, 0.7f);
  Engine::MaterialPtr Marigold = Paint("Marigold", 0xF59A2F, 0.6f);
  Engine::MaterialPtr Gold = Paint("Gold", 0xE0B45C, 0.8f);
  Engine::MaterialPtr Whale = Paint("Whale", 0x4A7FB0, 0.6f);
  Engine::MaterialPtr Window = Lamp("Window", 0x4E6C80, 0xFFCF7A);
  Engine::MaterialPtr Bulb = Lamp("Bulb", 0xF7EBCB, 0xFFE3A3);

  // A lamp has two colours: rgb for the surface, and light for the emission, which goes through
  // Rgb as well.
  static Engine::MaterialPtr Lamp(const char* name, int rgb, int light) {
    Engine::MaterialPtr material = Paint(name, rgb, 0.8f);
    material->SetColor("_EmissionColor", Rgb(light));
    return material;
  }
  // Looks the same in any light.
  static Engine::MaterialPtr Bright(const char* name, int rgb, float alpha = 1) {
    // The alpha comes from the argument, as the packed number has none.
    auto material = std::make_shared<Engine::Material>("Mokura/GlbUnlit", name);
    material->SetColor(Rgb(rgb).WithAlpha(alpha));
    return material;
  }
};
// Only the struct is const. The materials behind its pointers can still be changed, and a change
// would show on everything painted with them.
inline const Paints& Colours() {
  static const Paints paints;
  return paints;
}

}  // namespace Mokura
