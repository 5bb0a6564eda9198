/*
 * Makes standard materials from packed colours and keeps one shared set of them. The set is built
 * at the first call of Colors, and later calls hand out the same material pointers, so objects
 * that use one paint share one material.
 */
#pragma once
#include "engine/render/Material.h"

// The colours that all built-in objects share, so that they go together in one room.
inline Engine::MaterialPtr Paint(const char* name, int rgb, float smoothness, float metallic = 0) {
  auto material = std::make_shared<Engine::Material>("Standard", name);
  // Each channel is one byte, red highest: 0xC99A66 gives 201, 154 and 102, so about 0.79, 0.60
  // and 0.40, with alpha 1.
  material->SetColor({(rgb >> 16 & 255) / 255.0f, (rgb >> 8 & 255) / 255.0f, (rgb & 255) / 255.0f, 1});
  material->SetFloat("_Glossiness", smoothness);
  material->SetFloat("_Metallic", metallic);
  material->enableInstancing = true;
  return material;
}

struct Palette {
  Engine::MaterialPtr Oak = Paint("Oak", 0xC99A66, 0.35f);
  Engine::MaterialPtr Walnut = Paint("Walnut", 0x7A4E33, 0.4f);
  Engine::MaterialPtr Linen = Paint("Linen", 0xE9E1D3, 0.08f);
  Engine::MaterialPtr Teal = Paint("Teal", 0x2F6F73, 0.1f);
  Engine::MaterialPtr Mustard = Paint("Mustard", 0xDDA23A, 0.1f);
  Engine::MaterialPtr Terracotta = Paint("Terracotta", 0xC8694B, 0.2f);
  Engine::MaterialPtr Porcelain = Paint("Porcelain", 0xF6F4EF, 0.75f);
  Engine::MaterialPtr Brass = Paint("Brass", 0xD9A95B, 0.75f, 1);
  Engine::MaterialPtr Steel = Paint("Steel", 0xB9BEC4, 0.65f, 1);
  Engine::MaterialPtr Graphite = Paint("Graphite", 0x2B2E33, 0.45f);
  Engine::MaterialPtr Leaves = Paint("Leaves", 0x4E8B57, 0.35f);
  Engine::MaterialPtr Earth = Paint("Earth", 0x4A3528, 0.05f);
  Engine::MaterialPtr Stone = Paint("Stone", 0xD8D2C6, 0.2f);
  Engine::MaterialPtr Sky = Paint("Sky", 0x5B9BD5, 0.4f);
  Engine::MaterialPtr Coral = Paint("Coral", 0xEE7B6C, 0.4f);
  Engine::MaterialPtr Mint = Paint("Mint", 0x74C2A3, 0.4f);
  Engine::MaterialPtr Plum = Paint("Plum", 0x7D5A94, 0.4f);
};
// The palette is const but its materials aren't: a change to one shows on every object that wears
// it.
inline const Palette& Colors() {
  static const Palette palette;
  return palette;
}
