/*
 * Checks, without drawing anything, the data that decides how things are drawn. Materials are
 * asked for the properties, defaults and queues of their shaders and for what survives a copy or a
 * change of shader. Ready-made shapes are checked for the side their triangles face. A DrawPlan
 * turns a view's items into grouped, ordered draws, and MeshLevels supplies the coarser versions
 * of a mesh that such a plan may pick.
 */
#include <gtest/gtest.h>

#include "engine/base/Logger.h"
#include "engine/render/DrawPlan.h"
#include "engine/render/MeshLevels.h"

namespace Engine {

TEST(Material, KnowsItsShadersPropertiesAndDefaults) {
  struct {
    const char* shader;
    int queue;
    std::vector<std::string> textures;
    bool hasColor;
  } cases[] = {
      {"Standard",
       2000,
       {"_BumpMap", "_EmissionMap", "_MainTex", "_MetallicGlossMap", "_OcclusionMap", "_ParallaxMap"},
       true},
      {"Mokura/Glb",
       2000,
       {"normalTexture", "emissiveTexture", "baseColorTexture", "occlusionTexture",
        "metallicRoughnessTexture"},
       true},
      {"Unlit/Texture", 2000, {"_MainTex"}, false},
      {"Unlit/Color", 2000, {}, true},
      {"Mokura/AlphaMask", 3000, {"_Alpha", "_MainTex"}, true},
      {"StandardCustom/Transparent2",
       3000,
       {"_BumpMap", "_EmissionMap", "_MainTex", "_MetallicGlossMap", "_OcclusionMap", "_ParallaxMap"},
       true},
  };
  for (auto& expected : cases) {
    SCOPED_TRACE(expected.shader);
    Material material(expected.shader);
    EXPECT_EQ(material.RenderQueue(), expected.queue);
    // Vectors are compared element by element, so the order of the names counts as well as the
    // names.
    EXPECT_EQ(material.TextureProperties(), expected.textures);
    EXPECT_EQ(material.HasProperty("_Color"), expected.hasColor);
  }
}

TEST(Material, GlbTextureNamesAndStandardOnesMeanTheSame) {
  auto texture = std::make_shared<Texture>(Picture(1, 1));
  Material model("Mokura/Glb");
  // The name from the glb shader and the main texture are one slot, so the texture is found again
  // through MainTexture and, after the copy below, as _MainTex in another shader.
  model.SetTexture("baseColorTexture", texture);
  EXPECT_EQ(model.MainTexture(), texture);
  EXPECT_TRUE(model.HasProperty("baseColorTexture"));
  // Whether a property exists goes by the material's shader: the standard one doesn't answer to
  // the glb name.
  EXPECT_FALSE(Material("Standard").HasProperty("baseColorTexture"));

  Material highlight("Mokura/Highlight");
  highlight.CopyPropertiesFrom(model);
  EXPECT_EQ(highlight.GetTexture("_MainTex"), texture);
}

TEST(Material, AHighlightKeepsHowAnythingLooks) {
  struct {
    const char* shader;
    float source, cull;
    bool isCut;
  } cases[] = {{"StandardCustom/Transparent", 1, 2, false},
               {"Unlit/Transparent", 5, 0, false},
               {"Legacy Shaders/Transparent/Cutout/Soft Edge Unlit", 1, 0, true}};
  for (auto& expected : cases) {
    SCOPED_TRACE(expected.shader);
    Material highlight("Mokura/Highlight"), original(expected.shader);
    // The highlight stands in for the original, so it must take over blending, culling, the
    // cut-out keyword and the queue, not just colours and textures.
    highlight.CopyPropertiesFrom(original);
    EXPECT_EQ(highlight.GetFloat("_SrcBlend"), expected.source);
    EXPECT_EQ(highlight.GetFloat("_Cull"), expected.cull);
    EXPECT_EQ(highlight.IsKeywordEnabled("_ALPHATEST_ON"), expected.isCut);
    EXPECT_EQ(highlight.RenderQueue(), original.RenderQueue());
  }
  EXPECT_TRUE(Material("Mokura/Highlight").HasProperty("metallicRoughnessTexture"));
}

TEST(Material, KeepsItsValuesWhileAnotherShaderIsInUse) {
  Material material("StandardCustom/Transparent2");
  material.SetFloat("_Cutoff", 0.6f);
  material.SetRenderQueue(3000);
  // This shader is put in between the two uses of the other. The value set before must be kept
  // meanwhile and be back afterwards.
  material.SetShader("Unlit/Texture");
  material.SetShader("StandardCustom/Transparent2");
  EXPECT_FLOAT_EQ(material.GetFloat("_Cutoff"), 0.6f);
  // -1 takes back the material's own queue, and the shader's default counts again, which is 3000
  // for this one.
  material.SetRenderQueue(-1);
  EXPECT_EQ(material.RenderQueue(), 3000);

  // Has to exist before the material is made, since the complaint about the name is logged during
  // construction.
  LogCapture log;
  Material unknown("No/Such Shader");
  EXPECT_TRUE(log.Contains("No/Such Shader"));
  EXPECT_EQ(unknown.GetColor(), Color::White);
}

TEST(Shapes, ShowTheirFrontOutside) {
  for (const MeshPtr& mesh : {Shapes::Cube(), Shapes::Sphere(), Shapes::Cylinder(), Shapes::Capsule(),
                              Shapes::Plane(), Shapes::Quad(), Shapes::Cone(), Shapes::Torus(1, 0.5f)}) {
    SCOPED_TRACE(mesh->name);
    const auto& indices = mesh->subMeshes[0].indices;
    for (size_t i = 0; i < indices.size(); i += 3) {
      Vec3 a = mesh->positions[indices[i]], b = mesh->positions[indices[i + 1]],
           c = mesh->positions[indices[i + 2]];
      // The order of the corners decides the front. For a = (0, 0, 0), b = (0, 1, 0), c = (1, 0,
      // 0) the product is (0, 0, -1), so the normals must point to -z as well. The comparison is
      // strict, so a triangle without area, whose product is zero, fails too.
      Vec3 front = glm::cross(b - a, c - a);
      ASSERT_GT(glm::dot(front, mesh->normals[indices[i]] + mesh->normals[indices[i + 1]]), 0);
    }
  }
  EXPECT_EQ(Shapes::Sphere()->TriangleCount(), 1536u);
}

// Holds a view of 100 by 100 seen from z = -10, so that a smaller z means nearer in the tests
// below. Items are added first and a DrawPlan is made from them afterwards.
class DrawPlanTest : public testing::Test {
 protected:
  DrawPlanTest() {
    view.area = {0, 0, 100, 100};
    view.from.position = {0, 0, -10};
  }
  void Add(const Material& material, float z, const Mesh& mesh = *Shapes::Cube(), float scale = 1) {
    Matrix4 toWorld = Compose({0, 0, z}, Identity, Vec3(scale));
    // The item keeps bare pointers, so mesh and material must live until the plan has been made.
    // The bounds are moved and scaled together with the mesh, or the plan would judge the thing by
    // the wrong place and size.
    view.items.push_back({.mesh = &mesh,
                          .subMesh = 0,
                          .material = &material,
                          .toWorld = toWorld,
                          .bounds = mesh.GetBounds().Transformed(toWorld),
                          .color = {}});
  }
  View view;
  Looks looks;
};

TEST_F(DrawPlanTest, DrawsCopiesThatDifferInPlaceAndColourTogether) {
  Material red, blue, shiny;
  red.SetColor(Color::Red);
  blue.SetColor(Color::Blue);
  shiny.SetFloat("_Glossiness", 1);
  Add(red, 2);
  Add(shiny, 1);
  Add(blue, 0);
  // Red and blue differ only in colour and share one draw; the glossier material needs a second.
  // Blue at z = 0 is nearest, so its group comes first and it leads within the group. For shadows
  // neither colour nor gloss matters, and all three go into one draw.
  DrawPlan plan(view, looks, {.isNeeded = true, .near = {.texel = 0.01f}});
  ASSERT_EQ(plan.solid.size(), 2u);
  EXPECT_EQ(plan.solid[0].count, 2u);  // with the nearest thing
  EXPECT_EQ(plan.instances[plan.solid[0].firstInstance].color, Color::Blue.AsVec4());
  ASSERT_EQ(plan.shadows.size(), 1u);
  EXPECT_EQ(plan.shadows[0].count, 3u);
}

TEST_F(DrawPlanTest, LeavesOutWhatHasShrunkToNothing) {
  Material material;
  Add(material, 0, *Shapes::Cube(), 0.0001f);
  DrawPlan plan(view, looks, {.isNeeded = true, .near = {.texel = 0.01f}});
  EXPECT_TRUE(plan.solid.empty() && plan.shadows.empty());
}

TEST_F(DrawPlanTest, DrawsCrowdsWithFewerTriangles) {
  Material material;
  // A copy with its levels cleared starts afresh and leaves the sphere that others use as it was.
  Mesh sphere = *Shapes::Sphere();
  sphere.levels = nullptr;
  for (int i = 0; i < 4; ++i) MeshLevels::Of(sphere);
  view.from.zoom = 4;
  uint32_t levels[2];
  // The first plan sees one sphere, the second 5000 of the same size in the same place. Only their
  // number can explain a coarser level, and a higher number means coarser.
  for (int i = 0; i < 2; ++i) {
    while (view.items.size() < (i == 0 ? 1 : 5000)) Add(material, 0, sphere);
    levels[i] = DrawPlan(view, looks, {}).solid.at(0).level;
  }
  EXPECT_LT(levels[0], levels[1]);
}

TEST_F(DrawPlanTest, DrawsSeeThroughThingsFromFarToNearUnlessTheirOrderSaysOtherwise) {
  Material near("Mokura/Line"), far("Mokura/Line"), last("Mokura/Line");
  near.SetColor(Color::Red);
  far.SetColor(Color::Green);
  last.SetColor(Color::Blue);
  Add(last, 9);
  // By distance alone this one, at z = 9, would be drawn first. Its higher order puts it after the
  // others, which go from far to near: green at 5, then red at 0.
  view.items.back().order = 1;
  Add(near, 0);
  Add(far, 5);
  DrawPlan plan(view, looks, {.near = {.texel = 0.01f}});
  // The order is kept inside a single draw: the three instances differ only in place and colour
  // and lie in the buffer in the order they are painted.
  ASSERT_EQ(plan.transparent.size(), 1u);
  ASSERT_EQ(plan.instances.size(), 3u);
  EXPECT_EQ(plan.instances[0].color, Color::Green.AsVec4());
  EXPECT_EQ(plan.instances[1].color, Color::Red.AsVec4());
  EXPECT_EQ(plan.instances[2].color, Color::Blue.AsVec4());
}

TEST(MeshLevels, ServeSmallThingsWithFewTriangles) {
  Mesh sphere = *Shapes::Sphere();
  sphere.levels = nullptr;
  for (int i = 0; i < 4; ++i) MeshLevels::Of(sphere);
  // 0 stands for the mesh itself and n for entry n - 1 of its levels, hence the subtraction below.
  EXPECT_EQ(MeshLevels::Choose(sphere, 0.0001f, 0.0001f), 0u);
  uint32_t coarse = MeshLevels::Choose(sphere, 0.03f, 0.03f);
  ASSERT_GT(coarse, 0u);
  const auto& level = MeshLevels::Of(sphere)[coarse - 1];
  // The full sphere has 1536 triangles and so 4608 indices; the coarse one must have fewer than
  // 1536 indices, which is 512 triangles.
  EXPECT_LT(level.subMeshes[0].size(), sphere.subMeshes[0].indices.size() / 3);
  // Levels index the positions of the original mesh, so each corner must still lie on the sphere
  // of radius 0.5.
  for (uint32_t index : level.subMeshes[0]) EXPECT_NEAR(glm::length(sphere.positions[index]), 0.5f, 1e-4f);
}

TEST(MeshLevels, KeepFlatSidesFlatBesideRoundEdges) {
  // A long board, 2 wide, whose edges are rounded by 0.02.
  Mesh board;
  board.subMeshes.resize(1);
  constexpr uint32_t rows = 20, columns = 10;
  for (uint32_t row = 0; row <= rows; ++row) {
    for (uint32_t i = 0; i < columns; ++i) {
      // Five columns round off each edge. On the left the angle falls from 90 degrees at i = 0 to
      // 0 at i = 4, on the right it rises from 0 at i = 5 to 90 at i = 9. The flat top is the wide
      // strip between columns 4 and 5.
      float side = i < columns / 2 ? -1 : 1, angle = Pi / 2 * (i < columns / 2 ? 4 - i : i - 5) / 4;
      Vec3 normal(side * std::sin(angle), std::cos(angle), 0);
      board.positions.push_back(Vec3(side, 0, row * 0.3f) + normal * 0.02f);
      board.normals.push_back(normal);
      // The last row and the last column have no neighbour to form a quad with.
      if (row == rows || i + 1 == columns) continue;
      // a and b are the same column in this row and the next. The first quad becomes the triangles
      // 0, 10, 11 and 0, 11, 1.
      uint32_t a = row * columns + i, b = a + columns;
      auto& indices = board.subMeshes[0].indices;
      indices.insert(indices.end(), {a, b, b + 1, a, b + 1, a + 1});
    }
  }
  board.MarkChanged();
  for (int i = 0; i < 4; ++i) MeshLevels::Of(board);
  uint32_t chosen = MeshLevels::Choose(board, 0.05f, 0.05f);
  // When no level is chosen the check runs on the full mesh.
  const auto& indices = chosen ? MeshLevels::Of(board)[chosen - 1].subMeshes[0] : board.subMeshes[0].indices;
  for (size_t i = 0; i < indices.size(); i += 3) {
    float left = 1, right = -1;
    for (int k = 0; k < 3; ++k) {
      left = std::min(left, board.positions[indices[i + k]].x);
      right = std::max(right, board.positions[indices[i + k]].x);
    }
    // Only triangles that cross the flat top are at least 1 wide; those of a rounded edge span
    // 0.02 at most.
    if (right - left < 1) continue;
    // A corner taken from the rounding would shade the flat top as if it were bent. Already the
    // next column, at 22.5 degrees, has a normal with y = 0.92 and fails.
    for (int k = 0; k < 3; ++k) EXPECT_GT(board.normals[indices[i + k]].y, 0.99f);
  }
}

}  // namespace Engine
