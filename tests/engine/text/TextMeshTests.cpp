/*
 * Tests letters as solid meshes and the draw items that a TextRenderer makes from them. Most shape
 * checks rest on Volume, which visits the triangles through ForEachTriangle: a missing or reversed
 * face shifts the sum. Equal letters share one mesh, within a text and between texts, so the tests
 * compare mesh pointers as well as positions.
 */
#include "engine/text/TextMesh.h"

#include <gtest/gtest.h>

#include "engine/render/MeshLevels.h"
#include "engine/render/View.h"
#include "engine/scene/App.h"
#include "engine/text/Fonts.h"
#include "engine/text/TextRenderer.h"

using namespace Engine;

namespace {

class TextMeshTests : public testing::Test {
 protected:
  void SetUp() override { Fonts::AddFolder(MOKURA_RESOURCES "/fonts"); }
};

template <class Visit>
void ForEachTriangle(const Mesh& mesh, Visit visit) {
  for (const SubMesh& part : mesh.subMeshes) {
    for (size_t i = 0; i < part.indices.size(); i += 3) {
      visit(part.indices[i], part.indices[i + 1], part.indices[i + 2]);
    }
  }
}

// Right only for closed surfaces whose triangles all face outwards.
float Volume(const Mesh& mesh) {
  float sum = 0;
  ForEachTriangle(mesh, [&](uint32_t a, uint32_t b, uint32_t c) {
    // Each triangle adds the signed volume of the tetrahedron it forms with the origin, and the
    // parts outside the solid cancel out. In a cube from 0 to 1 only the three far faces count:
    // six triangles of 1/6 make 1.
    sum += glm::dot(mesh.positions[a], glm::cross(mesh.positions[b], mesh.positions[c])) / 6;
  });
  return sum;
}

}  // namespace

TEST_F(TextMeshTests, LettersAreClosedSolidsWithHoles) {
  TextMeshStyle style;
  for (const char* font : {"Bangers-Regular", "NunitoSans-Bold", "DejaVu Sans"}) {
    style.font = font;
    // The set covers letters without a hole, with one and with two, letters of several separate
    // parts, and one from another script.
    for (const char* letter : {"I", "O", "B", "i", "&", "%", "م"}) {
      SCOPED_TRACE(std::string(font) + " " + letter);
      style.depth = 0.25f;
      style.bevel = 0;
      MeshPtr plain = MakeTextMesh(letter, style);
      Bounds bounds = plain->GetBounds();
      EXPECT_FLOAT_EQ(bounds.min.z, 0);
      EXPECT_FLOAT_EQ(bounds.max.z, 0.25f);
      float boxVolume = bounds.Size().x * bounds.Size().y * 0.25f;
      EXPECT_GT(Volume(*plain), boxVolume * 0.15f);
      EXPECT_LT(Volume(*plain), boxVolume * 1.001f);
      style.depth = 0.5f;
      // Without a bevel the sides are straight, so twice the depth must give twice the volume.
      EXPECT_NEAR(Volume(*MakeTextMesh(letter, style)), Volume(*plain) * 2, 1e-4f);
      style.depth = 0.25f;
      style.bevel = 0.02f;
      MeshPtr bevelled = MakeTextMesh(letter, style);
      EXPECT_LT(Volume(*bevelled), Volume(*plain));
      EXPECT_GT(Volume(*bevelled), Volume(*plain) * 0.8f);
      // The bevel cuts into the letter and doesn't grow beyond its outline.
      EXPECT_NEAR(bevelled->GetBounds().Size().x, bounds.Size().x, 1e-4f);
    }
  }
}

TEST_F(TextMeshTests, NormalsFaceTheSideFromWhichTrianglesAreSeen) {
  TextMeshStyle style;
  style.bevel = 0.02f;
  MeshPtr mesh = MakeTextMesh("Mokura", style);
  ASSERT_EQ(mesh->normals.size(), mesh->positions.size());
  ASSERT_EQ(mesh->uvs.size(), mesh->positions.size());
  ForEachTriangle(*mesh, [&](uint32_t a, uint32_t b, uint32_t c) {
    Vec3 across =
        glm::cross(mesh->positions[b] - mesh->positions[a], mesh->positions[c] - mesh->positions[a]);
    // The length is twice the triangle's area; a sliver this thin has no reliable direction to
    // compare.
    if (glm::length(across) < 1e-7f) return;
    // A product above 0.5 means that the normal lies within 60 degrees of the triangle's own
    // direction.
    for (uint32_t corner : {a, b, c})
      ASSERT_GT(glm::dot(glm::normalize(across), mesh->normals[corner]), 0.5f);
  });
}

TEST_F(TextMeshTests, LettersAreSharedAndLinesStandBelowEachOther) {
  TextMeshStyle style;
  style.alignment = TextAlignment::Left;
  auto glyphs = MakeGlyphMeshes("a a\nxa", style);
  // The space has no mesh, so index 2 is the x that starts the second line.
  ASSERT_EQ(glyphs.size(), 4u);
  EXPECT_EQ(glyphs[0].mesh, glyphs[1].mesh);
  EXPECT_GT(glyphs[1].position.x, 0.5f);
  EXPECT_FLOAT_EQ(glyphs[2].position.x, 0);
  EXPECT_LT(glyphs[2].position.y, glyphs[0].position.y - 1);
}

TEST_F(TextMeshTests, LettersAreSimplerFromAfar) {
  for (const GlyphMesh& letter : MakeGlyphMeshes("oB8", {.bevel = 0.02f})) {
    Mesh seen = *letter.mesh;
    float volume = Volume(seen);
    for (auto& level : MeshLevels::Of(*letter.mesh)) {
      size_t before = seen.TriangleCount();
      // A level replaces only the triangles and uses the positions of the full mesh, so Volume
      // works on it too. Each level is compared with the one before.
      seen.subMeshes = {{level.subMeshes.at(0)}};
      EXPECT_LT(seen.TriangleCount(), before * 0.6f);
      EXPECT_NEAR(Volume(seen), volume, volume * 0.2f);
    }
    // At a factor of just 0.6 two levels would leave 36% and three 22%, so it takes several levels
    // or stronger steps.
    EXPECT_LT(seen.TriangleCount(), letter.mesh->TriangleCount() / 4);
  }
}

TEST_F(TextMeshTests, AnEmojiShowsItsPictureBetweenTheLetters) {
  App app;
  auto& text = app.CreateObject("text").AddComponent<TextRenderer>();
  text.SetMaterial(std::make_shared<Material>());
  text.GetMaterial()->SetColor(Color::Red.WithAlpha(0.5f));
  text.Show("a 😀b", {});
  std::vector<DrawItem> items;
  text.Collect({}, items);
  ASSERT_EQ(items.size(), 3u);
  const DrawItem &emoji = items[1], &next = items[2];
  // The emoji takes the material's alpha but not its red, which would tint the picture.
  EXPECT_EQ(*emoji.color, Color::White.WithAlpha(0.5f));
  EXPECT_GT(emoji.bounds.Size().x, 0.8f);
  EXPECT_LT(emoji.bounds.Center().x, next.bounds.Center().x);
  EXPECT_EQ(next.material, text.GetMaterial());

  auto& mesh = *emoji.mesh;
  Picture page = emoji.material->MainTexture()->Pixels();
  Vec2 middle = (mesh.uvs[0] + mesh.uvs[2]) * 0.5f * Vec2(page.width, page.height);
  EXPECT_EQ(page.At(int(middle.x), int(middle.y)).a, 1);
  ForEachTriangle(mesh, [&](uint32_t a, uint32_t b, uint32_t c) {
    Vec3 face = glm::cross(mesh.positions[b] - mesh.positions[a], mesh.positions[c] - mesh.positions[a]);
    // The triangle and its normal must point to the same side along z, otherwise the picture would
    // be lit or culled from the wrong one.
    EXPECT_GT(face.z * mesh.normals[a].z, 0);
  });
}

TEST_F(TextMeshTests, TextsInTheWorldShareTheirLetters) {
  App app;
  std::vector<DrawItem> items;
  for (const char* text : {"aba", "b"}) {
    auto& shown = app.CreateObject(text).AddComponent<TextRenderer>();
    shown.Show(text, {});
    EXPECT_GT(shown.WorldBounds().Size().y, 0.3f);
    shown.Collect({}, items);
  }
  // In order a, b, a from the first text and b from the second, so the last comparison of meshes
  // spans two renderers.
  ASSERT_EQ(items.size(), 4u);
  EXPECT_EQ(items[0].mesh, items[2].mesh);
  EXPECT_EQ(items[1].mesh, items[3].mesh);
  EXPECT_GT(items[2].bounds.Center().x, items[0].bounds.Center().x + 0.5f);
}
