/*
 * Show builds the letters and their common bounds together, and Collect then offers each letter
 * for drawing by itself, so a long text may be drawn in part.
 */
#include "engine/text/TextRenderer.h"

#include <glm/gtc/matrix_transform.hpp>

#include "engine/render/View.h"

namespace Engine {

void TextRenderer::Show(std::string_view text, const TextMeshStyle& style) {
  letters_ = MakeGlyphMeshes(text, style);
  bounds_ = {};
  for (const GlyphMesh& letter : letters_) {
    // Each letter has a mesh, since MakeGlyphMeshes leaves out blanks.
    const Bounds& own = letter.mesh->GetBounds();
    bounds_.Add(Bounds{own.min + letter.position, own.max + letter.position});
  }
}

void TextRenderer::Collect(const ViewPoint& from, std::vector<DrawItem>& items) {
  constexpr float shadowReach = 50;  // metres: from there a letter's shadow may fall into the picture
  for (const GlyphMesh& letter : letters_) {
    // The position is applied first, in the object's space, so it turns and scales with the
    // object.
    Matrix4 toWorld = glm::translate(Owner().LocalToWorld(), letter.position);
    Bounds bounds = letter.mesh->GetBounds().Transformed(toWorld);
    bool isNear = glm::distance(bounds.Center(), from.position) < shadowReach;
    if (!isNear && !from.Sees(bounds)) continue;
    // Marks where this letter's items begin, so the ones collected before keep their colours.
    size_t first = items.size();
    CollectMesh(*letter.mesh, toWorld, bounds, items);
    for (size_t i = first; letter.picture && i < items.size(); ++i) {
      // Emojis keep their colours and fade with the letters.
      float opacity = items[i].color ? items[i].color->a : items[i].material->GetColor().a;
      items[i].color = Color::White.WithAlpha(opacity);
      items[i].material = letter.picture.get();
    }
  }
}

}  // namespace Engine
