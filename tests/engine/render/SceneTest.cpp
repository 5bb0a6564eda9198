/*
 * Checks cameras, materials, skinning, picking and the choice of when to draw, without needing a
 * display. Each test builds its own App, fills it with objects and questions the engine, so no
 * scene carries over to the next test. Make and MakeSkinned supply the renderers, and NoteDrawing
 * puts a NotingDevice in place of a real one. Tests that count draws read that device's record
 * after Camera::Render, App::Step or ReadScreen, and so see what Graphics chose to hand on.
 */
#include <gtest/gtest.h>

#include "engine/base/Logger.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/render/Graphics.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/Picking.h"
#include "engine/render/SkinnedMeshRenderer.h"

// What must work where nothing draws.
namespace Engine {
namespace {

// Compares by the distance between the points, so errors on the three axes add up against one
// tolerance. Both points are printed on failure.
void ExpectNear(Vec3 a, Vec3 b, float tolerance = 1e-3f) {
  EXPECT_LT(glm::distance(a, b), tolerance)
      << a.x << " " << a.y << " " << a.z << " and " << b.x << " " << b.y << " " << b.z;
}

// T must be a component with a mesh field. The object belongs to the app, so the returned
// reference holds only as long as that object lives.
template <class T>
T& Make(App& app, MeshPtr mesh, Vec3 position = Zero) {
  auto& renderer = app.CreateObject("thing").AddComponent<T>();
  renderer.mesh = std::move(mesh);
  renderer.Owner().SetPosition(position);
  return renderer;
}

}  // namespace

TEST(Camera, FindsScreenPointsAndTheWayBack) {
  App app;
  app.Service<Screen>().Set(800, 600, 96);
  auto& camera = app.CreateObject("Camera").AddComponent<Camera>();
  camera.Owner().SetPosition({1, 2, -5});
  // A point straight ahead lands in the middle of the 800 by 600 screen, and z is the depth: from
  // -5 to 5 makes 10.
  ExpectNear(camera.WorldToScreen({1, 2, 5}), {400, 300, 10});
  EXPECT_GT(camera.WorldToScreen({2, 3, 5}).x, 400);
  EXPECT_GT(camera.WorldToScreen({2, 3, 5}).y, 300);
  EXPECT_LT(camera.WorldToScreen({1, 2, -8}).z, 0);  // behind it

  for (bool isOrthographic : {false, true}) {
    camera.isOrthographic = isOrthographic;
    // An off-centre viewport and a camera turned about three axes keep errors from cancelling out,
    // as they could in a symmetric view.
    camera.viewport = {0.5f, 0, 0.5f, 1};
    camera.Owner().SetEulerAngles({20, 40, 10});
    Vec3 point = camera.Owner().ToWorld({0.7f, -0.4f, 6});
    ExpectNear(camera.ScreenToWorld(camera.WorldToScreen(point)), point);
    Ray ray = camera.ScreenRay(Vec2(camera.WorldToScreen(point)));
    // Measured from the ray's own origin, which need not be the camera's position. This works only
    // if the ray's direction has length one.
    ExpectNear(ray.At(glm::distance(ray.origin, point)), point, 0.01f);
  }
}

TEST(Camera, TheMainOneIsTheFirstActiveOneTaggedSo) {
  App app;
  EXPECT_EQ(Camera::Main(), nullptr);
  auto& plain = app.CreateObject("plain").AddComponent<Camera>();
  auto& first = app.CreateObject("first").AddComponent<Camera>();
  auto& second = app.CreateObject("second").AddComponent<Camera>();
  first.Owner().SetTag("MainCamera");
  second.Owner().SetTag("MainCamera");
  EXPECT_EQ(Camera::Main(), &first);
  first.Owner().SetActive(false);
  EXPECT_EQ(Camera::Main(), &second);
  Destroy(second.Owner());
  // Asked before the next step: a destroyed camera must stop counting at once, not at the end of
  // the frame.
  EXPECT_EQ(Camera::Main(), nullptr);
  app.Step(0.1f);
  // The untagged camera was active all along, so the null above comes from the missing tag and not
  // from a lack of cameras.
  EXPECT_TRUE(plain.IsActiveAndEnabled());
}

TEST(Renderer, CopiesShareMaterialsUntilOneAsksForItsOwn) {
  App app;
  auto& original = Make<MeshRenderer>(app, Shapes::Cube());
  auto shared = std::make_shared<Material>("Standard", "Wood");
  original.SetMaterial(shared);
  original.OwnMaterial().SetColor(Color::Red);
  // A second call must give back the same instance, or each call would drop the colour set before.
  EXPECT_EQ(&original.OwnMaterial(), original.GetMaterial());
  EXPECT_EQ(original.GetMaterial()->name, "Wood (Instance)");
  EXPECT_EQ(shared->GetColor(), Color::White);

  // The copy starts with the original's instance and splits off only when it asks for its own. The
  // name then keeps a single "(Instance)" suffix.
  auto& copy = Instantiate(original);
  EXPECT_EQ(copy.GetMaterial(), original.GetMaterial());
  copy.OwnMaterial().SetColor(Color::Blue);
  EXPECT_EQ(original.GetMaterial()->GetColor(), Color::Red);
  EXPECT_EQ(copy.GetMaterial()->name, "Wood (Instance)");
}

// A column of two bones: the upper half follows the second one.
static SkinnedMeshRenderer& MakeSkinned(App& app) {
  // Works on a copy, so the bone data stays out of the mesh that Shapes::Cylinder hands out.
  auto mesh = std::make_shared<Mesh>(*Shapes::Cylinder());
  // With identity bind poses, bones at the renderer's origin leave each vertex where the mesh has
  // it.
  mesh->bindPoses = {Matrix4(1), Matrix4(1)};
  for (Vec3 position : mesh->positions) {
    // Each vertex follows one bone with full weight: bone 1 above y 0, bone 0 at or below it.
    mesh->boneWeights.push_back({{uint16_t(position.y > 0 ? 1 : 0), 0, 0, 0}, {1, 0, 0, 0}});
  }
  mesh->MarkChanged();
  auto& renderer = Make<SkinnedMeshRenderer>(app, mesh);
  // As children of the renderer's object the bones move along with it, and copying the object
  // copies them too.
  renderer.bones = {app.CreateObject("lower", &renderer.Owner()),
                    app.CreateObject("upper", &renderer.Owner())};
  return renderer;
}

TEST(SkinnedMeshRenderer, BakesThePoseOfItsBones) {
  App app;
  auto& renderer = MakeSkinned(app);
  ExpectNear(renderer.BakePose()->positions[0], renderer.mesh->positions[0]);
  renderer.bones[1]->SetLocalPosition({0, 3, 0});
  renderer.Owner().SetPosition({10, 0, 0});
  // The top at y 1 rises by 3 to 4. The baked pose is local, while the world bounds also take in
  // the shift: 10 less the radius 0.5 gives 9.5.
  EXPECT_FLOAT_EQ(renderer.BakePose()->GetBounds().max.y, 4);
  EXPECT_NEAR(renderer.WorldBounds().max.y, 4, 1e-4f);
  EXPECT_NEAR(renderer.WorldBounds().min.x, 9.5f, 1e-4f);

  auto& copy = Instantiate(renderer);
  // Moving the copy's bone must leave the original alone: 1 + 5 makes 6 here, and the original
  // stays at 4.
  copy.bones[1]->SetLocalPosition({0, 5, 0});
  EXPECT_FLOAT_EQ(copy.PosedMesh().GetBounds().max.y, 6);
  EXPECT_FLOAT_EQ(renderer.PosedMesh().GetBounds().max.y, 4);
}

TEST(Picking, FindsTheNearestDrawnTriangle) {
  App app;
  auto& cube = Make<MeshRenderer>(app, Shapes::Cube(), {0, 0, 5});
  auto& behind = Make<MeshRenderer>(app, Shapes::Sphere(), {0, 0, 8});
  behind.Owner().SetLayer(3);
  // Passes through both shapes. It meets the cube's near face at 5 - 0.5 = 4.5, and 0.25 from the
  // face's centre gives 0.5 + 0.25 = 0.75 in both texture coordinates.
  Ray ray{{0.25f, 0.25f, 0}, Forward};

  auto hit = PickRenderer(ray);
  ASSERT_TRUE(hit);
  EXPECT_EQ(hit->renderer, &cube);
  ExpectNear(hit->point, {0.25f, 0.25f, 4.5f});
  ExpectNear(hit->normal, -Forward);
  EXPECT_NEAR(hit->distance, 4.5f, 1e-4f);
  EXPECT_NEAR(hit->uv.x, 0.75f, 1e-4f);
  EXPECT_NEAR(hit->uv.y, 0.75f, 1e-4f);

  EXPECT_EQ(PickRenderer(ray, Layer::Mask(3))->renderer, &behind);
  // The last argument limits the reach: 4 ends short of the face at 4.5.
  EXPECT_FALSE(PickRenderer(ray, Layer::All, 4));
  // At double size the near face lies at 5 - 1 = 4. The negative scale reverses the winding of the
  // triangles, which picking has to allow for.
  cube.Owner().SetLocalScale({-2, 2, 2});  // mirrored: still seen from outside
  EXPECT_NEAR(PickRenderer(ray)->distance, 4, 1e-4f);
  cube.Owner().SetLayer(Layer::Tools);
  // Without a mask, a pick passes over the Tools layer and finds the sphere behind.
  EXPECT_EQ(PickRenderer(ray)->renderer, &behind);
}

TEST(Picking, PassesThroughWhatShowsNoBackUnlessTheMaterialDoes) {
  App app;
  auto& picture = Make<MeshRenderer>(app, Shapes::Quad(), {0, 0, 2});
  EXPECT_TRUE(PickRenderer({Zero, Forward}));
  // From z 4 looking back, the ray meets the quad from behind.
  EXPECT_FALSE(PickRenderer({{0, 0, 4}, -Forward}));
  picture.SetMaterial(std::make_shared<Material>());
  picture.GetMaterial()->SetFloat("_Cull", 0);
  EXPECT_TRUE(PickRenderer({{0, 0, 4}, -Forward}));

  picture.Owner().SetActive(false);
  auto& hall = Make<MeshRenderer>(app, Shapes::Cube(), Zero);
  // The walls now stand 5 away on each side. The one ahead shows its back, and the one behind
  // faces the right way but lies at a negative distance along the ray.
  hall.Owner().SetLocalScale(Vec3(10));
  EXPECT_FALSE(PickRenderer({Zero, Forward})) << "from inside, also not by its front behind the camera";
}

TEST(Picking, HitsSkinnedMeshesWhereTheyStandNow) {
  App app;
  auto& renderer = MakeSkinned(app);
  // The resting column ends at y 1, so a ray at 3.5 misses. Raising the upper bone by 3 lifts the
  // top to 4, into its path.
  Ray high{{0, 3.5f, -5}, Forward};
  EXPECT_FALSE(PickRenderer(high));
  renderer.bones[1]->SetLocalPosition({0, 3, 0});
  EXPECT_TRUE(PickRenderer(high));
}

namespace {

// Notes what it is told to draw.
struct NotingDevice : DrawingDevice {
  // Adds one entry per call, holding the number of items, so the length of views counts the draws.
  void Draw(const View& view) override {
    views.push_back(view.items.size());
    refinedCount += view.isRefined;
  }
  // Keeps only the latest call; a call without lists leaves orders empty.
  void DrawOnScreen(const std::vector<const OverlayList*>& lists, int, int) override {
    orders.clear();
    for (auto* list : lists) orders.push_back(list->order);
  }
  Picture Read(Texture*, int, int, int width, int height) override { return Picture(width, height); }
  void SetSmoothing(EdgeSmoothing) override {}
  std::vector<size_t> views;
  std::vector<int> orders;
  int refinedCount = 0;
};

// Graphics takes over the device, so the reference is fetched before the move and is good only
// while Graphics keeps it.
NotingDevice& NoteDrawing(App& app) {
  auto owned = std::make_unique<NotingDevice>();
  NotingDevice& device = *owned;
  app.Service<Graphics>().UseDevice(std::move(owned));
  return device;
}

}  // namespace

TEST(Graphics, HandsOnWhatEachCameraSees) {
  App app;
  NotingDevice& device = NoteDrawing(app);
  auto& camera = app.CreateObject("Camera").AddComponent<Camera>();
  Make<MeshRenderer>(app, Shapes::Cube(), {0, 0, 5});
  Make<MeshRenderer>(app, Shapes::Cube(), {0, 0, -5});
  Make<MeshRenderer>(app, Shapes::Cube(), {0, 0, 6}).Owner().SetLayer(4);
  auto& line = app.CreateObject("line").AddComponent<LineRenderer>();
  line.points = {{-1, 0, 3}, {1, 0, 3}};
  // Two cubes ahead and the line make 3 items, as the cube at z -5 is behind the camera. Masking
  // layer 4 leaves 2, and destroying the line leaves 1.
  camera.Render();
  camera.cullingMask = ~Layer::Mask(4);
  camera.Render();
  Destroy(line.Owner());
  camera.Render();
  EXPECT_EQ(device.views, (std::vector<size_t>{3, 2, 1}));
}

TEST(Graphics, ShowsOverlaysForTheFrameInWhichTheyWereHandedIn) {
  App app;
  NotingDevice& device = NoteDrawing(app);
  auto& graphics = app.Service<Graphics>();
  // Handed in as 2, then 1, to show that the lists are sorted by order and not by arrival.
  for (int order : {2, 1}) {
    auto list = std::make_shared<OverlayList>();
    list->order = order;
    graphics.Submit(list);
  }
  app.Step(0.1f);
  EXPECT_EQ(device.orders, (std::vector<int>{1, 2}));
  app.Step(0.1f);
  EXPECT_TRUE(device.orders.empty());
}

TEST(Graphics, DrawsOnlyWhatHasChanged) {
  App app;
  NotingDevice& device = NoteDrawing(app);
  app.CreateObject("Camera").AddComponent<Camera>();
  auto& cube = Make<MeshRenderer>(app, Shapes::Cube(), {0, 0, 5});
  cube.SetMaterial(std::make_shared<Material>());
  auto texture = std::make_shared<Texture>(Picture(2, 2));
  auto& line = app.CreateObject("line").AddComponent<LineRenderer>();
  line.points = {{-1, 0, 3}, {1, 0, 3}};
  // The empty first entry stands for the first frame, which is drawn without any change.
  const std::vector<std::function<void()>> changes{
      [] {},
      [&] {
        cube.Owner().Translate({0, 0.1f, 0});
      },
      [&] { cube.GetMaterial()->SetFloat("_Metallic", 1); },
      [&] { texture->SetPixels(0, 0, Picture(1, 1)); },
      [&] { line.points[0].y = 1; },
      [&] { app.Service<Environment>().sky.top = Color::Red; },
      [&] { cube.SetEnabled(false); },
  };
  // The first step after a change must draw and the second must not, so seven entries give exactly
  // seven views.
  for (auto& change : changes) {
    change();
    app.Step(0.1f);
    app.Step(0.1f);
  }
  // The cube was disabled, and at zero size it stays invisible when enabled again, so the count
  // must not grow.
  cube.Owner().SetLocalScale(Zero);
  cube.SetEnabled(true);
  app.Step(0.1f);
  EXPECT_EQ(device.views.size(), changes.size()) << "nobody sees a point";

  // What lies over the scene moves without it; a scene at rest is refined once.
  app.Service<Graphics>().refinesStillScenes = true;
  // A new overlay reaches the device in each of the 40 steps, yet the resting scene adds just one
  // view, the refined one.
  for (int i = 0; i < 40; ++i) {
    auto list = std::make_shared<OverlayList>();
    list->order = i;
    app.Service<Graphics>().Submit(list);
    app.Step(0.1f);
    EXPECT_EQ(device.orders, std::vector{i});
  }
  EXPECT_EQ(device.views.size(), changes.size() + 1);
  EXPECT_EQ(device.refinedCount, 1);
}

TEST(Graphics, DrawsUnseenOnlyForThoseWhoRead) {
  App app;
  NotingDevice& device = NoteDrawing(app);
  auto& graphics = app.Service<Graphics>();
  app.CreateObject("Camera").AddComponent<Camera>();
  auto list = std::make_shared<OverlayList>();
  list->order = 7;
  graphics.isSeen = false;
  graphics.Submit(list);
  app.Step(0.1f);
  EXPECT_TRUE(device.views.empty() && device.orders.empty());
  // Reading draws what the step left out, including the overlay handed in earlier. The second read
  // finds nothing changed and reuses the result, hence one view.
  for (int i = 0; i < 2; ++i) graphics.ReadScreen();
  EXPECT_EQ(device.views.size(), 1u);
  EXPECT_EQ(device.orders, std::vector{7});
}

TEST(Graphics, ReadsABlackPictureWhereNothingDraws) {
  App app;
  LogCapture log;
  // No device was set, so the call must still return a picture of the requested size and log the
  // reason.
  Picture picture = app.Service<Graphics>().ReadScreen({0, 0, 4, 3});
  EXPECT_EQ(picture, Picture(4, 3, Color::Black));
  EXPECT_TRUE(log.Contains("nothing draws"));
}

}  // namespace Engine
