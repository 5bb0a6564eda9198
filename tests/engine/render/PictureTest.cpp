/*
 * Renders small scenes into a picture of 200 by 200 pixels and looks at single pixels, or compares
 * the brightness of a few. The fixture sets up a stage with a camera and a known background; a
 * test adds things, calls Draw, and then the checks read the picture that Draw stored. After a
 * change to the scene Draw has to be called again, or the checks see the old picture. Where exact
 * colours can't be foretold, as with light and shadow, places in the same picture are compared
 * with each other.
 */
#include <gtest/gtest.h>

#include <cstdlib>
#include <fstream>

#include "engine/render/Stage.h"

// Pictures drawn without a display, looked at in a few places. With MOKURA_PICTURES=folder they are kept
// there.
namespace Engine {
namespace {

// Joined by the compiler, so the build must define MOKURA_RESOURCES as a string literal.
const std::string shaders = MOKURA_RESOURCES "/shaders";

class PictureTest : public testing::Test {
 protected:
  PictureTest() : stage(200, 200, shaders) {
    stage.camera->clearMode = ClearMode::Color;
    stage.camera->background = {0.2f, 0.4f, 0.6f};
    stage.camera->fieldOfView = 40;
    // From 4 away with an angle of 40 degrees, half the picture shows 4 * tan(20) = 1.46 units at
    // z = 0, so one unit is about 69 pixels. A quad at x = -0.7 has its middle near pixel 100 - 48
    // = 52. Pixels count upwards, so y = 0.7 is near 148.
    stage.Look({0, 0, -4}, Zero);
  }
  // Replaces the stored picture and returns a reference to it; whoever wants to compare two
  // drawings must copy the first. A kept file is named after the test, so with several drawings
  // the last one remains.
  const Picture& Draw() {
    picture = stage.Draw();
    if (const char* folder = std::getenv("MOKURA_PICTURES")) {
      Bytes png = EncodePng(picture);
      std::string name = testing::UnitTest::GetInstance()->current_test_info()->name();
      std::ofstream(folder + ("/" + name + ".png"), std::ios::binary)
          .write(reinterpret_cast<const char*>(png.data()), png.size());
    }
    return picture;
  }
  // The usual tolerance lets a channel be one step of 8 bits off, but not two.
  void ExpectAt(int x, int y, Color expected, float tolerance = 1.5f / 255) const {
    Color color = picture.At(x, y);
    EXPECT_TRUE(Approximately(color, expected, tolerance))
        << "at " << x << ", " << y << ": " << HtmlRgba(color) << " in place of " << HtmlRgba(expected);
  }
  // The plain mean of the channels, good for comparing places but not a measure of how bright the
  // eye finds them.
  float BrightnessAt(int x, int y) const {
    Color color = picture.At(x, y);
    return (color.r + color.g + color.b) / 3;
  }
  static MaterialPtr Flat(const char* shader, Color color) {
    auto material = std::make_shared<Material>(shader);
    material->SetColor(color);
    return material;
  }
  // Columns 0 to 31 get the left colour and 32 to 63 the right one, so the change lies in the very
  // middle of a quad.
  static TexturePtr Halves(Color left, Color right) {
    Picture halves(64, 64, left);
    for (int y = 0; y < 64; ++y) {
      for (int x = 32; x < 64; ++x) halves.Set(x, y, right);
    }
    return std::make_shared<Texture>(halves);
  }

  Stage stage;
  Picture picture;
};

}  // namespace

TEST_F(PictureTest, UnlitColoursAndBackgroundComeOutAsTheyAre) {
  // The sun is there to show that unlit shaders take no notice of it.
  stage.AddSun();
  stage.Add(Shapes::Quad(), Flat("Unlit/Color", {0.9f, 0.5f, 0.1f}), {-0.7f, 0, 0});
  auto& textured = stage.Add(Shapes::Quad(), std::make_shared<Material>("Unlit/Texture"), {0.7f, 0, 0});
  textured.GetMaterial()->SetMainTexture(Halves(Color::Red, {0.25f, 0.5f, 0.75f}));
  Draw();
  ExpectAt(100, 10, {0.2f, 0.4f, 0.6f});
  ExpectAt(52, 100, {0.9f, 0.5f, 0.1f});
  ExpectAt(135, 100, Color::Red);
  ExpectAt(160, 100, {0.25f, 0.5f, 0.75f});
}

TEST_F(PictureTest, AThingOnTheGroundThrowsASoftShadowThatTouchesIt) {
  stage.AddSun({45, 90, 0});  // from the left
  stage.Look({0, 3, -4}, {0.3f, 0, 0});
  stage.Add(Shapes::Plane(), Painted({0.8f, 0.8f, 0.8f}, 0));
  stage.Add(Shapes::Cube(), Painted({0.8f, 0.3f, 0.3f}), {0, 0.5f, 0});
  Draw();
  // Finds the pixel where a point of the world appears, so the checks can be written in the
  // scene's own units.
  auto at = [&](Vec3 point) {
    Vec3 place = stage.camera->WorldToScreen(point);
    return BrightnessAt(int(place.x), int(place.y));
  };
  // The light falls at 45 degrees, so the cube, 1 high with its right side at x = 0.5, throws a
  // shadow from 0.5 to 1.5. The point at 0.8 lies well inside it, -1.1 on the sunny side.
  float lit = at({-1.1f, 0, 0}), shaded = at({0.8f, 0, 0});
  EXPECT_GT(lit, 0.75f);
  EXPECT_LT(shaded, lit * 0.8f);
  // A shadow that begins a little away from the cube would leave a bright gap here, 0.12 from its
  // side.
  EXPECT_NEAR(at({0.62f, 0, -0.3f}), shaded, 0.02f);  // right at the foot
  EXPECT_NEAR(at({1.9f, 0, 0}), lit, 0.02f);
  // The edge is a slope, not a step.
  float edge = at({1.5f, 0, 0.0f}), inner = at({1.4f, 0, 0});
  EXPECT_GT(edge, inner);
  // No speckles where the sun falls on the ground.
  for (float x = -1.1f; x < -0.7f; x += 0.05f) EXPECT_NEAR(at({x, 0, 0.3f}), lit, 0.015f);

  // The wall runs from z = -1 to 81, far beyond what the camera looks at, and still has to shade
  // the ground near by.
  stage.Add(Shapes::Cube(), Painted({0.8f, 0.8f, 0.8f}), {-1.5f, 0.5f, 40}, {0.1f, 1, 82});
  Draw();
  EXPECT_LT(at({-1.1f, 0, 0}), lit * 0.8f) << "a wall that ends far away has its shadow here, too";
}

TEST_F(PictureTest, ShadowsReachWallsBelowARoofAndThinRodsThrowWholeOnes) {
  stage.AddSun({50, 0, 0});  // from behind the camera
  stage.Look({0, 2, -4}, {0, 0.3f, 0});
  stage.Add(Shapes::Plane(), Painted({0.8f, 0.8f, 0.8f}, 0));
  // The wall's front is at z = 0.45 and the roof above it reaches from z = -0.2 to 0.6.
  stage.Add(Shapes::Cube(), Painted({0.8f, 0.8f, 0.8f}, 0), {0.4f, 0.5f, 0.5f}, {1, 1, 0.1f});
  stage.Add(Shapes::Cube(), Painted({0.8f, 0.8f, 0.8f}, 0), {0.4f, 1.02f, 0.2f}, {1, 0.04f, 0.8f});
  stage.Add(Shapes::Cylinder(), Painted({0.8f, 0.8f, 0.8f}, 0), {-0.6f, 0.3f, -0.5f}, {0.05f, 0.3f, 0.05f});
  Draw();
  auto at = [&](Vec3 point) {
    Vec3 place = stage.camera->WorldToScreen(point);
    return BrightnessAt(int(place.x), int(place.y));
  };
  // Followed back towards the sun, the light for y = 0.75 meets the roof near z = 0.24. For y =
  // 0.08 it passes the roof's height near z = -0.32, in front of the roof's edge, so the lower
  // part of the wall stays lit.
  EXPECT_LT(at({0.4f, 0.75f, 0.45f}), at({0.4f, 0.08f, 0.45f}) * 0.85f);
  float lit = at({-0.9f, 0, -0.5f});
  // Walks along the thin rod's shadow in small steps, because a shadow broken into pieces would
  // pass a check at a single point.
  for (float z = -0.42f; z < -0.2f; z += 0.02f) EXPECT_LT(at({-0.6f, 0, z}), lit * 0.85f) << "at " << z;
}

TEST_F(PictureTest, GroundThatShowsOnlyShadowsHasThoseOfThingsOutOfSight) {
  stage.AddSun({45, 90, 0});  // from the left
  stage.Look({0, 3, -4}, Zero);
  stage.Add(Shapes::Plane(), Flat("Mokura/ShadowReceiver", {0, 0, 0, 0.5f}));
  // High up on the left and outside the picture. At 45 degrees its shadow still lands around x =
  // 0.5 and covers -0.5 to 1.5, which includes both points below.
  stage.Add(Shapes::Cube(), Painted({0.8f, 0.8f, 0.8f}), {-8, 8.5f, 0});
  Draw();
  for (Vec3 point : {Vec3(-0.3f, 0, -0.3f), Vec3(0.3f, 0, 0.3f)}) {
    Vec3 place = stage.camera->WorldToScreen(point);
    // Black at half opacity over the background halves it: 0.2, 0.4, 0.6 become 0.1, 0.2, 0.3.
    // Where no shadow falls the plane must not be seen at all.
    ExpectAt(int(place.x), int(place.y), {0.1f, 0.2f, 0.3f}, 0.02f);
  }
  ExpectAt(20, 60, {0.2f, 0.4f, 0.6f});

  // The camera walks among things: some of them are behind it.
  stage.Add(Shapes::Cube(), Painted({0.8f, 0.8f, 0.8f}), {1, 0.5f, -9});
  stage.Look({0, 1, -1.5f}, Zero);
  Draw();
  for (float x : {-0.25f, 0.0f, 0.25f}) {
    Vec3 place = stage.camera->WorldToScreen({x, 0, 0});
    ExpectAt(int(place.x), int(place.y), {0.1f, 0.2f, 0.3f}, 0.02f);
  }
}

TEST_F(PictureTest, LightMakesTheSunnySideBrightAndMetalMirrorsTheSky) {
  // Shines along x from the left, so the left half of each sphere is the sunny one.
  stage.AddSun({0, 90, 0});
  stage.Add(Shapes::Sphere(), Painted({0.7f, 0.7f, 0.7f}, 0.2f), {-0.6f, 0, 0});
  stage.Add(Shapes::Sphere(), Painted({1, 0.8f, 0.4f}, 0.95f, 1), {0.6f, 0, 0});
  stage.app.Service<Environment>().sky = {
      .top = Color::Blue, .horizon = Color::White, .ground = Color::Black};
  Draw();
  EXPECT_GT(BrightnessAt(42, 100), BrightnessAt(72, 100) + 0.2f);
  Color up = picture.At(142, 120);
  // Though the sky above is blue, red wins: a metal tints what it mirrors with its own colour.
  EXPECT_GT(up.r, up.b);  // gold
  // The upper part mirrors the bright sky, the lower part the black ground.
  EXPECT_GT(BrightnessAt(142, 115), BrightnessAt(142, 80));
}

// With one sample for each pixel light comes last, else with each triangle.
TEST_F(PictureTest, BothWaysToLightGiveTheSamePicture) {
  stage.AddSun();
  stage.Look({1, 3, -4}, Zero);
  stage.Add(Shapes::Plane(), Painted({0.8f, 0.7f, 0.6f}, 0, 0, "Mobile/DiffuseTint"), {0, -0.5f, 0});
  stage.Add(Shapes::Sphere(), Painted({0.9f, 0.6f, 0.2f}, 0.7f, 1), {-0.7f, 0, 0});
  auto glowing = Painted({0.2f, 0.3f, 0.9f});
  glowing->SetColor("_EmissionColor", {0.5f, 0, 0});
  stage.Add(Shapes::Sphere(), glowing, {0.7f, 0, 0});
  stage.Add(Shapes::Cube(), Painted({0.3f, 0.8f, 0.4f}), {0, 0, -0.9f}, One * 0.5f).receivesShadows = false;
  for (bool isOrthographic : {false, true}) {
    stage.camera->isOrthographic = isOrthographic;
    stage.app.Service<Graphics>().SetSmoothing(EdgeSmoothing::None);
    // A copy, since the next Draw overwrites the fixture's picture.
    Picture later = Draw();
    stage.app.Service<Graphics>().SetSmoothing(EdgeSmoothing::Best);
    Draw();
    int different = 0;
    for (int y = 0; y < 200; ++y) {
      for (int x = 0; x < 200; ++x) different += !Approximately(picture.At(x, y), later.At(x, y), 3.5f / 255);
    }
    // Up to a twentieth of the 40000 pixels may differ, because smoothing changes the outlines of
    // things. A difference inside the surfaces would be far more than that.
    EXPECT_LT(different, 200 * 200 / 20);  // the edges
  }
}

TEST_F(PictureTest, SpecialShadersDoWhatTheyAreFor) {
  // Adds a quad and hands back its material for further setting up. The four quads lie in the
  // corners of the picture, and the checks look about 15 pixels left and right of each middle,
  // once in each half of its texture.
  auto quad = [&](const char* shader, Vec3 position) -> Material& {
    return *stage.Add(Shapes::Quad(), std::make_shared<Material>(shader), position).GetMaterial();
  };
  Color green{0, 177 / 255.0f, 64 / 255.0f}, background = stage.camera->background;
  auto& keyed = stage.Add(Shapes::Quad(), std::make_shared<Material>("Mokura/Chromakey"), {-0.7f, 0.7f, 0});
  keyed.GetMaterial()->SetMainTexture(Halves(green, {0.8f, 0.6f, 0.5f}));
  Material& masked = quad("Mokura/AlphaMask", {0.7f, 0.7f, 0});
  masked.SetMainTexture(Halves(Color::Red, Color::Red));
  // Both halves of the main texture are red, so only the mask can make a difference: black hides,
  // white shows.
  masked.SetTexture("_Alpha", Halves(Color::Black, Color::White));
  Material& cut = quad("Standard", {-0.7f, -0.7f, 0});
  cut.SetMainTexture(Halves(Color::Clear, Color::White));
  // Without the keyword the clear half would still be drawn. The half that remains is lit, so it
  // is only required to differ from the background.
  cut.EnableKeyword("_ALPHATEST_ON");
  // Behind a wall, yet in front.
  stage.Add(Shapes::Quad(), Flat("Unlit/Color", Color::Black), {0.7f, -0.7f, 0});
  // At z = 0.5 it lies behind the black quad as seen from the camera, and has to win without
  // regard to depth.
  quad("Mokura/AnnoationAlwaysInFrontShader", {0.7f, -0.7f, 0.5f}).SetColor(Color::Green);
  Draw();
  ExpectAt(35, 150, background);
  ExpectAt(65, 150, {0.8f, 0.6f, 0.5f});
  ExpectAt(130, 150, background);
  ExpectAt(165, 150, Color::Red);
  ExpectAt(35, 50, background);
  EXPECT_NE(picture.At(65, 50), background);
  ExpectAt(145, 50, Color::Green);
  // Seen from behind, left and right change places. The shader must therefore draw both sides of
  // the quad.
  keyed.Owner().SetLocalEulerAngles({0, 180, 0});
  Draw();
  ExpectAt(35, 150, {0.8f, 0.6f, 0.5f});
  ExpectAt(65, 150, background);

  const std::pair<Color, bool> filmed[] = {{{0, 1, 0}, true},
                                           {{0.24f, 0.67f, 0.31f}, true},
                                           {{0.16f, 0.43f, 0.24f}, true},  // in a corner with little light
                                           {{0.35f, 0.67f, 0.27f}, true},  // cloth in the light of a room
                                           {{0.24f, 0.55f, 0.24f}, true},
                                           {{0.08f, 0.24f, 0.14f}, false},  // a dark tie
                                           {{0.12f, 0.35f, 0.18f}, false},  // and its stripes
                                           {{0.25f, 0.45f, 0.1f}, false},   // leaves
                                           {{0, 0.5f, 0.5f}, false},
                                           {{0.05f, 0.05f, 0.05f}, false}};
  // Both halves get the same colour, so one pixel tells: a key colour lets the background through,
  // any other must come out unchanged.
  for (auto& [color, isKey] : filmed) {
    keyed.GetMaterial()->SetMainTexture(Halves(color, color));
    Draw();
    ExpectAt(50, 150, isKey ? background : color);
  }
  // The quad is still turned round, so x = 35 shows the right half of the texture, the dark green,
  // and that must vanish too.
  keyed.GetMaterial()->SetMainTexture(Halves(green, {0, 0.3f, 0.11f}));  // a shadow on the cloth
  Draw();
  ExpectAt(35, 150, background);
}

TEST_F(PictureTest, TexturesOfAModelMayLieInTwoWays) {
  auto mesh = std::make_shared<Mesh>(*Shapes::Quad());
  // The second set is the first one mirrored, so which set a shader used can be seen from the side
  // on which red appears.
  for (Vec2 uv : mesh->uvs) mesh->secondUvs.emplace_back(1 - uv.x, uv.y);
  mesh->MarkChanged();
  auto add = [&](const char* shader, const char* texture, const char* way, Vec3 position) {
    auto material = std::make_shared<Material>(shader);
    material->SetTexture(texture, Halves(Color::Red, Color::Blue));
    // Choosing the second set puts blue on the left and red on the right, the reverse of the
    // texture.
    material->SetFloat(way, 1);
    // The emission texture is multiplied by this colour, so it has to be white to show as it is.
    material->SetColor("_EmissionColor", Color::White);
    stage.Add(mesh, material, position);
  };
  add("Mokura/GlbUnlit", "baseColorTexture", "baseColorUv", {-0.7f, 0.7f, 0});
  add("Mokura/Glb", "emissiveTexture", "emissiveUv", {0.7f, 0.7f, 0});
  auto turned = std::make_shared<Material>("Mokura/GlbUnlit");
  turned->SetMainTexture(Halves(Color::Red, Color::Blue));
  // A quarter turn makes the texture's left to right run from top to bottom: red above, blue
  // below.
  turned->SetFloat("baseColorTurn", 90);
  turned->SetTextureOffset("_MainTex", {1, 0});
  stage.Add(mesh, turned, {-0.7f, -0.7f, 0});
  Draw();
  ExpectAt(50, 65, Color::Red);
  ExpectAt(50, 35, Color::Blue);
  ExpectAt(35, 150, Color::Blue);
  ExpectAt(65, 150, Color::Red);
  // Only compared, not matched, as this shader adds light of its own to the glowing texture.
  EXPECT_GT(picture.At(135, 150).b, picture.At(135, 150).r);
  EXPECT_GT(picture.At(165, 150).r, picture.At(165, 150).b);
}

TEST_F(PictureTest, AFadingModelHidesItsInsideAndLetsTheBackgroundThrough) {
  // A radius of 0.25 around z = 0.2 reaches to 0.45, so the red sphere lies wholly within the
  // shell's 0.5. If the shell let it through, the middle would turn reddish.
  stage.Add(Shapes::Sphere(), Flat("Mokura/Fade", {1, 0, 0, 0.5f}), {0, 0, 0.2f}, {0.5f, 0.5f, 0.5f});
  auto& shell = stage.Add(Shapes::Sphere(), Flat("Mokura/Fade", {1, 1, 1, 0.5f}));
  Draw();
  Color withInside = picture.At(100, 100);
  shell.Owner().SetLocalScale({1, 1, 1});
  Destroy(stage.app.FindObject("Sphere") != &shell.Owner() ? *stage.app.FindObject("Sphere") : shell.Owner());
  Draw();
  ExpectAt(100, 100, withInside, 3.0f / 255);
  // At an opacity of 0 nothing may be left of the shell, not even a faint veil.
  shell.GetMaterial()->SetColor({1, 1, 1, 0});
  Draw();
  ExpectAt(100, 100, stage.camera->background);
}

TEST_F(PictureTest, AnOutlineSurroundsTheThingAndNotItsParts) {
  auto material = Flat("Mokura/Highlight", Color::Black);
  material->SetColor("_OutlineColor", Color::Green);
  material->SetFloat("_Outline", 0.04f);  // 8 pixels
  // Two cubes share one highlight material; the smaller one stands out in front of the larger as a
  // part of the same thing.
  stage.Add(Shapes::Cube(), material);
  stage.Add(Shapes::Cube(), material, {0, 0, -0.7f}, One * 0.3f);
  Draw();
  float part = stage.camera->WorldToScreen({-0.15f, 0, -0.85f}).x;
  // Just outside and just inside the small cube's left edge the colour must be the same, so no
  // outline runs between the parts.
  ExpectAt(int(part) - 3, 100, picture.At(int(part) + 3, 100), 0.1f);
  Vec3 corner = stage.camera->WorldToScreen({-0.5f, 0, -0.5f});
  // 3 pixels outside the large cube is within the 8 of the outline, 12 is beyond it. The next
  // check does the same diagonally off the corner, where an outline could have a gap.
  ExpectAt(int(corner.x) - 3, 100, Color::Green, 0.1f);
  ExpectAt(int(corner.x) - 3, int(stage.camera->WorldToScreen({0, 0.5f, -0.5f}).y) + 3, Color::Green, 0.1f);
  ExpectAt(int(corner.x) - 12, 100, stage.camera->background);
  EXPECT_LT(BrightnessAt(int(corner.x) + 4, 100), 0.3f);
}

TEST_F(PictureTest, SelectedGlassStaysClear) {
  stage.AddSun();
  auto glass = Flat("Mokura/Highlight", Color::White);
  // The highlight must take over blending as well as the faint colour. A tenth of white over the
  // background's red of 0.2 gives about 0.28, well within the wide margin.
  glass->CopyPropertiesFrom(*Flat("StandardCustom/Transparent2", Color::White.WithAlpha(0.1f)));
  stage.Add(Shapes::Sphere(), glass);
  Draw();
  ExpectAt(100, 100, stage.camera->background, 0.15f);
}

TEST_F(PictureTest, CamerasDrawOverOneAnotherAndIntoTextures) {
  stage.Add(Shapes::Quad(), Flat("Unlit/Color", Color::Red), {0, 0, 0});
  auto& other = stage.Add(Shapes::Quad(), Flat("Unlit/Color", Color::Green), {0, 0, 5});  // farther away
  other.Owner().SetLayer(7);
  stage.camera->cullingMask = ~Layer::Mask(7);
  auto& second = stage.app.CreateObject("second").AddComponent<Camera>();
  second.Owner().SetPosition({0, 0, 3});
  second.cullingMask = Layer::Mask(7);
  // The greater depth value makes this camera draw after the first. It keeps the colours already
  // there but forgets their distances, so the green quad shows over the red one although it is
  // farther away.
  second.clearMode = ClearMode::DepthOnly;
  second.depth = 1;
  second.fieldOfView = 100;
  Draw();
  ExpectAt(100, 100, Color::Green);
  // The second camera sees the green quad only about 21 pixels to each side of the middle, so at
  // 72 the first camera's red remains.
  ExpectAt(72, 100, Color::Red);

  auto target = std::make_shared<Texture>(64, 32);
  // Switched off, it takes no part in the stage's own drawing and draws only when Render is
  // called.
  second.SetEnabled(false);
  second.target = target;
  second.clearMode = ClearMode::Color;
  second.background = {0, 0, 1, 0};
  second.Render();
  Picture drawn = stage.app.Service<Graphics>().Read(*target);
  EXPECT_EQ(drawn.width, 64);
  EXPECT_EQ(drawn.At(32, 16), Color::Green);
  // The alpha of 0 has to arrive in the texture too, not just the blue.
  EXPECT_EQ(drawn.At(2, 2), (Color{0, 0, 1, 0}));
  // Reading a part gives a picture of that size with coordinates of its own, so its only pixel is
  // at 0, 0.
  EXPECT_EQ(stage.app.Service<Graphics>().Read(*target, {32, 16, 1, 1}).At(0, 0), Color::Green);

  auto plain = Halves(Color::Red, Color::Blue);
  EXPECT_EQ(stage.app.Service<Graphics>().Read(*plain, {40, 0, 1, 1}).At(0, 0), Color::Blue);

  // The texture shows on a thing, also when nobody has read it before.
  second.Render();
  // Moved to a layer the main camera sees only after the second camera has drawn it; the quad then
  // shows its own image.
  other.Owner().SetLayer(0);
  other.Owner().SetPosition({0, 0, -1});
  other.SetMaterial(std::make_shared<Material>("Unlit/Texture"));
  other.GetMaterial()->SetMainTexture(target);
  Draw();
  ExpectAt(100, 100, Color::Green);
  ExpectAt(70, 70, Color::Blue);
}

TEST_F(PictureTest, OverlaysAreSharpClippedAndInTheirOwnColours) {
  auto list = std::make_shared<OverlayList>();
  // Appends a rectangle as four corners and two triangles and notes in the batch which indices
  // belong to it.
  auto add = [&](Rect place, uint32_t color, float radius, OverlayBatch batch) {
    batch.firstIndex = list->indices.size();
    batch.indexCount = 6;
    uint32_t first = list->vertices.size();
    Vec2 half = place.Size() * 0.5f;
    for (Vec2 corner : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)}) {
      list->vertices.push_back({.position = {place.Min() + corner * place.Size(), 0},
                                .uv = corner,
                                .color = color,
                                .boxPoint = (corner * 2.0f - 1.0f) * half,
                                .boxHalfSize = half,
                                .radius = radius});
    }
    // Indices count from the start of the whole list, so each new rectangle must add the number of
    // vertices before it.
    for (uint32_t index : {0, 1, 2, 0, 2, 3}) list->indices.push_back(first + index);
    list->batches.push_back(batch);
  };
  add({10, 10, 80, 80}, 0xFF3366CC, 20, {});  // #CC6633
  // The clip ends at 110 + 40 = 150, so pixel 149 is the last one drawn.
  add({110, 10, 80, 80}, 0xFFFFFFFF, 0, {.hasClip = true, .clip = {110, 10, 40, 80}});
  // For glyphs the texture gives only the coverage and the vertex the colour: the right half comes
  // out red although the texture is blue there.
  add({10, 110, 80, 80}, 0xFF0000FF, 0, {.texture = Halves(Color::Clear, Color::Blue), .isGlyphs = true});
  list->version = 1;
  auto& graphics = stage.app.Service<Graphics>();
  graphics.Submit(list);
  Draw();
  Color background = stage.camera->background;
  ExpectAt(50, 50, {0.8f, 0.4f, 0.2f});
  ExpectAt(10, 50, {0.8f, 0.4f, 0.2f});
  ExpectAt(9, 50, background);
  // The corner's circle has its middle at 30, 30 and a radius of 20, while this pixel is more than
  // 25 away from it.
  ExpectAt(12, 12, background);  // a round corner
  ExpectAt(149, 50, Color::White);
  ExpectAt(150, 50, background);
  ExpectAt(30, 150, background);
  ExpectAt(70, 150, Color::Red);

  // In the world it stands among things. Only a new version of the list shows what changed in it.
  list->isOnScreen = false;
  // A hundredth of a unit for each pixel, shifted by half a unit: the point 50, 50 of the list
  // lands on the world's origin.
  list->toWorld = Compose({-0.5f, -0.5f, 0}, Identity, Vec3(0.01f));
  // A little nearer to the camera and to the right of x = 0, so it must cover that part of the
  // overlay.
  stage.Add(Shapes::Quad(), Flat("Unlit/Color", Color::Black), {0.5f, 0, -0.1f});
  for (OverlayVertex& vertex : list->vertices) vertex.color = 0xFF00FF00;
  // The version is still the old one, so the first drawing has to show the old colour and only the
  // one after the increase the green.
  graphics.Submit(list);
  Draw();
  Vec3 middle = stage.camera->WorldToScreen({-0.1f, 0, 0});
  ExpectAt(int(middle.x), int(stage.camera->WorldToScreen({0, -0.1f, 0}).y), {0.8f, 0.4f, 0.2f});
  ++list->version;
  graphics.Submit(list);
  Draw();
  ExpectAt(int(middle.x), int(stage.camera->WorldToScreen({0, -0.1f, 0}).y), Color::Green);
  ExpectAt(int(stage.camera->WorldToScreen({0.2f, 0, 0}).x), 90, Color::Black);
}

TEST_F(PictureTest, NothingStaysOfTheFrameBefore) {
  auto& quad = stage.Add(Shapes::Quad(), Flat("Unlit/Color", Color::Red));
  Draw();
  // This clears no colour, so the red quad of the last frame would still be seen if the picture
  // were not emptied first.
  stage.camera->clearMode = ClearMode::DepthOnly;
  quad.SetEnabled(false);
  Draw();
  ExpectAt(100, 100, Color::Black);
  stage.camera->clearMode = ClearMode::Color;
  Draw();
  // With no camera left nothing draws at all, and the background of the frame before must be gone
  // as well.
  stage.camera->SetEnabled(false);
  Draw();
  ExpectAt(100, 100, Color::Black);
}

TEST_F(PictureTest, AThinLineIsWholeOnceTheSceneStandsStill) {
  auto& line = stage.Add(Shapes::Quad(), Flat("Unlit/Color", Color::White), Zero, {3, 0.008f, 1});
  line.Owner().SetEulerAngles({0, 0, 10});  // half a pixel wide
  stage.app.Service<Graphics>().refinesStillScenes = true;
  // Counts the columns in which no pixel is clearly brighter than the background, whose brightness
  // is 0.4. A line without breaks lifts the brightest pixel of each column above 0.45.
  auto gaps = [&] {
    int count = 0;
    for (int x = 20; x < 180; ++x) {
      float brightest = 0;
      for (int y = 50; y < 150; ++y) brightest = std::max(brightest, BrightnessAt(x, y));
      count += brightest < 0.45f;
    }
    return count;
  };
  Draw();
  int before = gaps();
  // Unchanged frames are what the refinement builds on, so nothing in the scene may move in this
  // loop.
  for (int i = 0; i < 40; ++i) Draw();
  EXPECT_LT(gaps(), before / 4);
}

TEST_F(PictureTest, ChangedMeshesAndTexturesShow) {
  auto texture = Halves(Color::Red, Color::Red);
  // A copy, because its positions are moved below and other users of the shared quad must not see
  // that.
  auto mesh = std::make_shared<Mesh>(*Shapes::Quad());
  auto& renderer = stage.Add(mesh, std::make_shared<Material>("Unlit/Texture"));
  renderer.GetMaterial()->SetMainTexture(texture);
  Draw();
  ExpectAt(100, 100, Color::Red);
  texture->SetPixels(0, 0, Picture(64, 64, Color::Green));
  Draw();
  ExpectAt(100, 100, Color::Green);
  for (Vec3& position : mesh->positions) position.x += 5;
  // The positions are changed in place, so the mesh has to be told. Shifted by 5 the quad is far
  // outside the picture, which shows about 1.5 to each side.
  mesh->MarkMoved();
  Draw();
  ExpectAt(100, 100, stage.camera->background);
}

TEST_F(PictureTest, ClearPixelsDontTintTheirNeighboursSeenFromAfar) {
  Picture stripes(256, 256, Color::Clear);
  for (int y = 0; y < 256; ++y) {
    // Every other column is white, the rest clear. The quad is about 69 pixels wide, so nearly
    // four columns fall into one pixel and have to be averaged.
    for (int x = 0; x < 256; x += 2) stripes.Set(x, y, Color::White);
  }
  stage.Add(Shapes::Quad(), std::make_shared<Material>("Unlit/Transparent"))
      .GetMaterial()
      ->SetMainTexture(std::make_shared<Texture>(stripes));
  stage.camera->background = Color::White;
  Draw();
  // White over white must stay white. Averaging without regard to alpha would mix the colour of
  // the clear pixels in and leave a tint.
  ExpectAt(100, 100, Color::White);
}

TEST_F(PictureTest, WeakDevicesDrawSmallerTextures) {
  Picture stripes(64, 64, Color::White);
  for (int y = 0; y < 64; ++y) {
    // Stripes one pixel wide are the finest detail the texture can hold, and the first to vanish
    // when it is halved.
    for (int x = 0; x < 64; x += 2) stripes.Set(x, y, Color::Black);
  }
  auto texture = std::make_shared<Texture>(stripes);
  auto& quad = stage.Add(Shapes::Quad(), std::make_shared<Material>("Unlit/Texture"));
  quad.GetMaterial()->SetMainTexture(texture);
  quad.Owner().SetLocalScale(Vec3(4));  // some screen pixels for each of the texture's
  auto& graphics = stage.app.Service<Graphics>();
  // The 20 pixels looked at cover more than four stripes at about 4.3 pixels each, so black and
  // white are both among them when the texture is whole.
  auto contrast = [&] {
    Draw();
    float darkest = 1, brightest = 0;
    for (int x = 90; x < 110; ++x) {
      darkest = std::min(darkest, BrightnessAt(x, 100));
      brightest = std::max(brightest, BrightnessAt(x, 100));
    }
    return brightest - darkest;
  };
  EXPECT_GT(contrast(), 0.7f);
  graphics.textureHalvings = 1;
  // Halved once, each pixel is the mean of a black and a white one, so an even grey is left.
  EXPECT_LT(contrast(), 0.05f);
  texture->SetPixels(stripes);
  graphics.textureHalvings = 0;
  EXPECT_GT(contrast(), 0.7f);
}

TEST_F(PictureTest, ThingsOutliveTheirDevice) {
  auto texture = Halves(Color::Red, Color::Red);
  auto& renderer =
      stage.Add(std::make_shared<Mesh>(*Shapes::Quad()), std::make_shared<Material>("Unlit/Texture"));
  renderer.GetMaterial()->SetMainTexture(texture);
  Draw();
  auto& graphics = stage.app.Service<Graphics>();
  // What was made on the first device is gone with it. Mesh, texture and material have to be set
  // up again on the next one from what they hold themselves.
  graphics.UseDevice(nullptr);
  auto context = *HeadlessContext::Create();
  // The context is captured by value, so the function that makes it current holds its own copy.
  graphics.UseDevice(OpenGlDevice::Create(shaders, [context] { context->MakeCurrent(); }));
  Draw();
  ExpectAt(100, 100, Color::Red);
}

}  // namespace Engine
