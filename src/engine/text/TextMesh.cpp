/*
 * Turns text into solid letters. ForEachGlyph lays the text out at a fixed size and hands each
 * glyph with its place, scaled to units of the font's size, to one of two users. MakeGlyphMeshes
 * takes letters from a store shared by all texts and only adds the position, while MakeTextMesh
 * builds every letter anew and copies it into one mesh. Both get their shapes from SolidOf, which
 * reads a glyph's outline and lets Solid give it depth. A glyph without an outline ends up as a
 * picture, or as nothing.
 */
#include "engine/text/TextMesh.h"

#include <algorithm>
#include <map>
#include <set>
#include <tuple>

#include "engine/render/MeshLevels.h"
#include "engine/render/ShaderTable.h"
#include "engine/text/GlyphAtlas.h"
#include "engine/text/GlyphOutline.h"
#include "engine/text/TextContent.h"

namespace Engine {
namespace {

// Layout positions are divided by this again, so a glyph placed at 50 stands at 0.5 of the font's
// size.
constexpr float LayoutSize = 100;
// At this number the whole store is emptied. Texts on show keep their meshes, as they share
// ownership of them.
constexpr size_t MaxKeptMeshes = 2000;
constexpr float MaxBevel = 0.03f;
constexpr float SmoothEdge = 0.8f;  // cosine: below it, two sides meet in a sharp edge

// Builds one letter: flat faces in front and behind, and bands along its edge between them.
class Solid {
 public:
  Solid(const Outline& outline, float depth, float bevel)
      : mesh_(std::make_shared<Mesh>()), outline_(outline) {
    // Both must exist before the faces and bands are added, which write to them by number.
    mesh_->subMeshes.resize(2);
    // Half the depth is the most that fits, or the slants from front and back would cross. With
    // depth 0.04 and bevel 0.05 it becomes 0.02, and the straight band between them shrinks to
    // nothing.
    bevel = std::clamp(bevel, 0.0f, std::min(MaxBevel, depth / 2));
    Outline inner = bevel > 0 ? Inset(bevel) : outline;
    AddFace(inner, 0, -1);
    AddFace(inner, depth, 1);
    for (size_t i = 0; i < outline.size(); ++i) {
      // A slant goes as far inwards as it goes deep, so it leans by 45 degrees, which is what a
      // slant of -1 or 1 means for the normals. Without a bevel the straight band alone reaches
      // from 0 to the full depth.
      if (bevel > 0) AddBand(outline[i], inner[i], outline[i], 0, bevel, -1);
      AddBand(outline[i], outline[i], outline[i], bevel, depth - bevel, 0);
      if (bevel > 0) AddBand(outline[i], outline[i], inner[i], depth - bevel, depth, 1);
    }
    mesh_->MarkChanged();
  }

  MeshPtr Take() { return std::move(mesh_); }

 private:
  // Away from the letter, across the side that starts at a corner.
  static Vec2 Outward(const std::vector<Vec2>& contour, size_t corner) {
    // A side along (1, 0) gives (0, -1), its right, so contours must have the letter on their
    // left: outer ones run counterclockwise, holes clockwise. Two equal neighbouring points would
    // leave a side without a direction.
    Vec2 along = glm::normalize(contour[(corner + 1) % contour.size()] - contour[corner]);
    return {along.y, -along.x};
  }

  Outline Inset(float width) const {
    Outline inner = outline_;
    for (size_t i = 0; i < inner.size(); ++i) {
      // Read from the untouched outline, as a corner already moved would falsify the direction of
      // its neighbour's sides.
      const auto& contour = outline_[i];
      for (size_t corner = 0; corner < contour.size(); ++corner) {
        Vec2 before = Outward(contour, (corner + contour.size() - 1) % contour.size());
        Vec2 after = Outward(contour, corner);
        // Moves both sides by exactly `width`: on a straight run the sum is two normals divided by
        // 2, at a right angle it is (1, -1) or the like divided by 1. In a sharp tip the divisor
        // would near 0 and throw the corner far away, so it stays at 0.5 or above.
        inner[i][corner] -= (before + after) * (width / std::max(1 + glm::dot(before, after), 0.5f));
      }
    }
    return inner;
  }

  void AddFace(const Outline& outline, float z, float side) {
    FlatTriangles flat = Filled(outline);
    auto first = uint32_t(mesh_->positions.size());
    // From behind, x runs the other way; u is turned with it so that a texture is not mirrored on
    // one of the faces.
    for (Vec2 point : flat.points) AddVertex(Vec3(point, z), {0, 0, side}, {point.x * -side, point.y});
    auto& indices = mesh_->subMeshes[0].indices;
    for (size_t i = 0; i + 2 < flat.indices.size(); i += 3) {
      uint32_t a = first + flat.indices[i], b = first + flat.indices[i + 1], c = first + flat.indices[i + 2];
      // The front looks the opposite way to the back, so its triangles need the opposite winding.
      if (side < 0) std::swap(b, c);
      indices.insert(indices.end(), {a, b, c});
    }
  }

  // Directions and u come from `contour`, not from the edges drawn, so the bands of one contour
  // agree where they meet. Each side has four vertices of its own, since normals may differ at a
  // corner and u jumps back to 0 where the contour closes.
  void AddBand(const std::vector<Vec2>& contour, const std::vector<Vec2>& front,
               const std::vector<Vec2>& back, float frontZ, float backZ, float slant) {
    size_t count = contour.size();
    auto& indices = mesh_->subMeshes[1].indices;
    float along = 0;
    for (size_t i = 0; i < count; ++i) {
      size_t next = (i + 1) % count;
      Vec2 own = Outward(contour, i);
      auto normalWith = [&](Vec2 neighbour) {
        // A turn of 30 degrees (cosine 0.87) is shaded as a curve, one of 45 (0.71) stays an edge.
        Vec2 flat = glm::dot(own, neighbour) > SmoothEdge ? glm::normalize(own + neighbour) : own;
        return glm::normalize(Vec3(flat, slant));
      };
      Vec3 startNormal = normalWith(Outward(contour, (i + count - 1) % count));
      Vec3 endNormal = normalWith(Outward(contour, next));
      float end = along + glm::distance(contour[i], contour[next]);
      auto first = uint32_t(mesh_->positions.size());
      AddVertex(Vec3(front[i], frontZ), startNormal, {along, frontZ});
      AddVertex(Vec3(front[next], frontZ), endNormal, {end, frontZ});
      AddVertex(Vec3(back[next], backZ), endNormal, {end, backZ});
      AddVertex(Vec3(back[i], backZ), startNormal, {along, backZ});
      for (uint32_t corner : {0, 1, 2, 0, 2, 3}) indices.push_back(first + corner);
      along = end;
    }
  }

  void AddVertex(Vec3 position, Vec3 normal, Vec2 uv) {
    mesh_->positions.push_back(position);
    mesh_->normals.push_back(normal);
    mesh_->uvs.push_back(uv);
  }

  MeshPtr mesh_;
  const Outline& outline_;
};

// A glyph's picture in front and, as if seen through it, behind. Without a mesh when it has none.
GlyphMesh PictureOf(PangoFont* font, uint32_t glyph, float depth) {
  constexpr float pixels = 128;  // for the font's size; as large as the pictures in most fonts
  GlyphAtlas& atlas = GlyphAtlas::ForWorld();
  // The font was laid out at LayoutSize, so this asks for 1.28 pixels per unit.
  GlyphAtlas::Font& drawn = atlas.FontAt(font, pixels / LayoutSize);
  if (!drawn.hasColors) return {};
  const AtlasPicture& picture = atlas.Glyph(drawn, glyph, 0);
  if (!picture.texture) return {};

  GlyphMesh made{std::make_shared<Mesh>(), std::make_shared<Material>("Mokura/GlbUnlit", "Emoji"), Zero};
  for (float z : {0.0f, depth}) {
    for (Vec2 corner : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)}) {
      made.mesh->positions.emplace_back((picture.area.Min() + corner * picture.area.Size()) / pixels, z);
      made.mesh->normals.emplace_back(0, 0, z > 0 ? 1 : -1);
      made.mesh->uvs.push_back(picture.uv.Min() + corner * picture.uv.Size());
    }
  }
  // The second four vertices repeat the first at the back, and their triangles are wound the other
  // way to be seen from there.
  made.mesh->subMeshes = {{{0, 1, 2, 0, 2, 3, 4, 6, 5, 4, 7, 6}}};
  made.mesh->MarkChanged();
  made.picture->SetMainTexture(picture.texture);
  // Blended by alpha and without writing depth, so that the clear parts of the picture do not hide
  // what is drawn behind them.
  made.picture->SetFloat("_SrcBlend", float(BlendFactor::SourceAlpha));
  made.picture->SetFloat("_DstBlend", float(BlendFactor::OneMinusSourceAlpha));
  made.picture->SetFloat("_ZWrite", 0);
  made.picture->SetRenderQueue(Queue::Transparent);
  return made;
}

// Returns the number of the first one.
uint32_t AddVertices(Mesh& all, const Mesh& part, Vec3 offset) {
  auto first = uint32_t(all.positions.size());
  for (Vec3 position : part.positions) all.positions.push_back(position + offset);
  all.normals.insert(all.normals.end(), part.normals.begin(), part.normals.end());
  all.uvs.insert(all.uvs.end(), part.uvs.begin(), part.uvs.end());
  return first;
}

void AddIndices(std::vector<uint32_t>& all, const SubMesh& part, uint32_t first) {
  for (uint32_t index : part.indices) all.push_back(first + index);
}

// Null for a glyph without an outline, such as a space. A tolerance of 0 keeps every point that
// was read.
MeshPtr SolidOf(PangoFont* font, uint32_t glyph, float depth, float bevel, float tolerance = 0) {
  Outline outline = ReadOutline(pango_font_get_hb_font(font), glyph);
  outline = Cleaned(tolerance > 0 ? Simplified(outline, tolerance) : outline);
  return outline.empty() ? nullptr : Solid(outline, depth, bevel).Take();
}

// With its simpler forms: from afar nobody sees a bevel, nor that a curve has corners.
MeshPtr LetterOf(PangoFont* font, uint32_t glyph, float depth, float bevel) {
  auto letter = std::make_shared<Mesh>();
  std::vector<MeshLevels::Level> levels;
  // The form without error becomes the letter itself, the others its levels. All keep their
  // vertices in the one mesh and differ in their indices.
  const struct {
    float error, tolerance, bevel;
  } forms[] = {{0, 0, bevel}, {0.01f, 0.01f, 0}, {0.05f, 0.05f, 0}};
  for (auto& form : forms) {
    MeshPtr solid = SolidOf(font, glyph, depth, form.bevel, form.tolerance);
    // When the first form is missing there is no letter at all; when a simpler one is, the levels
    // end with the one before.
    if (!solid) break;
    uint32_t first = AddVertices(*letter, *solid, Zero);
    std::vector<uint32_t> indices;
    for (const SubMesh& part : solid->subMeshes) AddIndices(indices, part, first);
    if (form.error > 0) {
      levels.push_back({form.error, form.error, {std::move(indices)}});
    } else {
      letter->subMeshes = {{std::move(indices)}};
    }
  }
  if (letter->subMeshes.empty()) return nullptr;
  letter->MarkChanged();
  MeshLevels::Set(*letter, std::move(levels));
  return letter;
}

// Without a mesh for blanks.
const GlyphMesh& MeshOf(PangoFont* font, uint32_t glyph, float depth, float bevel) {
  static auto& kept = *new std::map<std::tuple<PangoFont*, uint32_t, float, float>, GlyphMesh>;
  // Emptied before the new entry goes in, so the reference returned holds until a later call.
  // Callers copy what they need at once.
  if (kept.size() >= MaxKeptMeshes) kept.clear();
  auto [place, isNew] = kept.try_emplace({font, glyph, depth, bevel});
  // Blanks are stored too, with a null mesh, so they are not tried again each time.
  if (isNew) {
    static auto& fonts = *new std::set<PangoFont*>;
    // One reference per font, kept even when the store is emptied. If a font were freed, another
    // could get its address and would be given the wrong letters.
    if (fonts.insert(font).second) g_object_ref(font);  // keys must stay what they are
    MeshPtr letter = LetterOf(font, glyph, depth, bevel);
    place->second = letter ? GlyphMesh{letter, nullptr, Zero} : PictureOf(font, glyph, depth);
  }
  return place->second;
}

// `use` gets font, glyph and position.
template <class Use>
void ForEachGlyph(std::string_view text, const TextMeshStyle& style, Use use) {
  TextStyle flat;
  flat.font = style.font;
  flat.size = LayoutSize;
  flat.lineSpacing = style.lineSpacing;
  flat.alignment = style.alignment;
  flat.isRich = false;
  // Without a box nothing wraps; lines end only where the text breaks them.
  auto layout = TextLayout::Of(text, flat);
  Vec2 size = layout->Size();
  float anchor = style.alignment == TextAlignment::Center  ? 0.5f
                 : style.alignment == TextAlignment::Right ? 1
                                                           : 0;
  // The layout lies below y = 0, hence the minus. For a centred text of 300 by 100 the origin is
  // (150, -50), and a glyph at (0, -80) comes to (-1.5, -0.3).
  Vec2 origin{size.x * anchor, -size.y / 2};

  for (const GlyphRun& run : layout->GetContent().runs) {
    for (const PlacedGlyph& placed : run.glyphs) {
      if (run.font) use(run.font, placed.glyph, Vec3((placed.position - origin) / LayoutSize, 0));
    }
  }
}

}  // namespace

std::vector<GlyphMesh> MakeGlyphMeshes(std::string_view text, const TextMeshStyle& style) {
  std::vector<GlyphMesh> meshes;
  ForEachGlyph(text, style, [&](PangoFont* font, uint32_t glyph, Vec3 position) {
    // A copy, because the position belongs to this text while the stored entry serves all.
    GlyphMesh made = MeshOf(font, glyph, style.depth, style.bevel);
    made.position = position;
    if (made.mesh) meshes.push_back(std::move(made));
  });
  return meshes;
}

MeshPtr MakeTextMesh(std::string_view text, const TextMeshStyle& style) {
  auto all = std::make_shared<Mesh>();
  all->name = text;
  all->subMeshes.resize(2);
  ForEachGlyph(text, style, [&](PangoFont* font, uint32_t glyph, Vec3 position) {
    // Not from the store: its letters have faces and sides merged into one sub-mesh, which must
    // stay apart here.
    MeshPtr solid = SolidOf(font, glyph, style.depth, style.bevel);
    if (!solid) return;
    uint32_t first = AddVertices(*all, *solid, position);
    for (size_t i = 0; i < 2; ++i) AddIndices(all->subMeshes[i].indices, solid->subMeshes[i], first);
  });
  all->MarkChanged();
  return all;
}

}  // namespace Engine
