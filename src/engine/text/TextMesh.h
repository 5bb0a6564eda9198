#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/text/TextLayout.h"

namespace Engine {

// Lengths are in units of the font's size: whoever shows the text scales it.
struct TextMeshStyle {
  std::string font;
  float depth = 0.25f;
  float bevel = 0;  // width of the slanted edge; thin letters get less
  float lineSpacing = 1;
  TextAlignment alignment = TextAlignment::Center;

  bool operator==(const TextMeshStyle&) const = default;
};

// Mesh and material are shared by all texts, not to be changed.
struct GlyphMesh {
  MeshPtr mesh;
  MaterialPtr picture;  // of a coloured emoji, which is flat; null: a solid letter, in any material
  Vec3 position;
};

// A text as solid letters. The front lies at z = 0 and looks towards -z, the back at z = depth. The alignment
// puts the lines' start, centre or end at x = 0; the whole block's middle is at y = 0. Emojis have their
// picture in front and behind.
std::vector<GlyphMesh> MakeGlyphMeshes(std::string_view text, const TextMeshStyle& style);
// All in one, without emojis. Sub-mesh 0 is the front and the back, sub-mesh 1 the sides with the bevel.
MeshPtr MakeTextMesh(std::string_view text, const TextMeshStyle& style);

}  // namespace Engine
