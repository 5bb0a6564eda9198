/*
 * Tries the tools of the bench one after another: marks on faces, building with blocks, snapping
 * to corners, shared materials, generated icons, movement, and keys that must not work during
 * typing. Each test has a driver of its own, chooses a tool by name, acts with mouse and keys, and
 * then looks at the objects or files. Work that takes longer than the driver's short run is
 * awaited by a child that appears or a line in the log.
 */
#include <gtest/gtest.h>

#include "devtools/bench/BenchDriver.h"
#include "devtools/bench/MouseVertexSnapping.h"
#include "devtools/bench/ClearCacheAsset.h"
#include "devtools/bench/TextureGenerator.h"
#include "engine/base/Logger.h"
#include "engine/device/FileDialogs.h"
#include "engine/render/MeshRenderer.h"
#include "engine/storage/Files.h"
#include "engine/ui/EventSystem.h"
#include "interactions/library_objects/BoundingBox.h"
#include "interactions/library_objects/ColliderSnapData.h"
#include "interactions/library_objects/GravityDirection.h"

namespace Mokura::DevTools {
namespace {

using Interactions::ColliderSnapData;
// The cube measures 1 and has its centre at (-1.5, 0.5, 0), so this is the middle of that face.
const Vec3 frontOfCube{-1.5f, 0.5f, 0.5f};  // its +z side

TEST(Bench, ClickedFacesGetMarksThatBecomeSnapPoints) {
  BenchDriver driver;
  driver.Hold("u", true);  // before any click: nothing
  driver.Hold("u", false);
  driver.Choose("getFace");
  SceneObject& cube = driver.Block("Cube");
  driver.Click(frontOfCube + Vec3(0.2f, 0, 0));
  auto* data = cube.GetComponent<ColliderSnapData>();
  ASSERT_TRUE(data);
  ASSERT_EQ(data->snapDataPosition.size(), 12);
  size_t turned = 0;
  for (Vec3 rotation : data->snapDataRotation) turned += rotation != Zero;
  EXPECT_LE(turned, 1);  // the clicked one looks along +z: its turn is none
  // The number in the name is the mark's index in the data: "obj3" belongs to entry 3.
  SceneObject& mark = *cube.FindChild("obj3");
  Vec3 before = mark.LocalPosition();
  mark.Translate({0, 0.25f, 0});
  // Moving a mark changes nothing by itself. The key takes the places of the marks over into the
  // snap data.
  driver.Hold("u", true);
  driver.Hold("u", false);
  EXPECT_NEAR(data->snapDataPosition[3].y, before.y + 0.25f, 1e-4f);
}

TEST(Bench, BlocksAreBuiltOnFacesAndTakenAway) {
  BenchDriver driver;
  driver.Choose("testraycast");
  size_t count = driver.bench->blocks->ChildCount();
  driver.Click(frontOfCube);
  ASSERT_EQ(driver.bench->blocks->ChildCount(), count + 1);
  // A new block is added as the last child, so the old count is its index.
  SceneObject& copy = *driver.bench->blocks->Child(count);
  // The face lies at z = 0.5 and the copy reaches 0.5 to each side of its centre, so it touches
  // the cube with its centre at z = 1.
  EXPECT_LT(glm::distance(copy.Position(), Vec3(-1.5f, 0.5f, 1)), 1e-3f);
  // z = 1.5 is the front of the copy, so the right button hits the copy and not the cube behind
  // it.
  driver.Click({-1.5f, 0.5f, 1.5f}, MouseButton::Right);
  EXPECT_EQ(driver.bench->blocks->ChildCount(), count);
}

TEST(Bench, DraggedBlocksJumpToCorners) {
  BenchDriver driver;
  driver.Choose("MouseVertexSnapping");
  SceneObject& cube = driver.Block("Cube");
  // The true corner is (-1, 1, 0.5). The point lies 0.05 within the face, so that the click surely
  // hits the cube.
  Vec3 corner{-1.05f, 0.95f, 0.5f}, start = cube.Position();
  driver.Drag(corner, corner + Vec3(0, 0.5f, 0));
  // The cube was pulled up by 0.5, but the way from screen to world isn't exact, so somewhat less
  // is enough.
  EXPECT_GT(cube.Position().y, start.y + 0.3f);
  EXPECT_FALSE(cube.GetComponent<Renderer>()->color) << "it is red only while it is dragged";

  cube.SetPosition(start);
  driver.app.Step(0.02f);
  driver.Hold("v", true);
  // The mouse ends 0.05 away from the plank's corner in x and y. With the key held the cube's own
  // corner must still land on it exactly.
  driver.Drag(corner, {1.45f, 0.45f, 2});  // the plank's upper corner at (1.5, 0.5, 2)
  EXPECT_LT(glm::distance(cube.ToWorld({0.5f, 0.5f, 0.5f}), Vec3(1.5f, 0.5f, 2)), 1e-3f);
}

TEST(Bench, CopiesShareOneMaterial) {
  BenchDriver driver;
  driver.Choose("testShareMaterial");
  for (int i = 0; i < 3; ++i) {
    driver.Hold("s", true);
    driver.Hold("s", false);
    auto count = [&] { return driver.toolObject->ChildCount(); };
    // A copy doesn't appear at once, so each is awaited before the next press.
    ASSERT_TRUE(driver.RunUntil([&] { return count() == size_t(i + 1); }));
  }
  auto copies = driver.toolObject->GetComponentsInChildren<MeshRenderer>();
  ASSERT_EQ(copies.size(), 3);
  for (int i = 0; i < 3; ++i) {
    EXPECT_EQ(copies[size_t(i)]->Owner().Position().x, float(i + 1));
    // It is the same material object that counts, not one that looks alike.
    EXPECT_EQ(copies[size_t(i)]->GetMaterial(), copies[0]->GetMaterial());
  }
}

TEST(Bench, WritesIconsAndMaterials) {
  // The icons are rendered, so this driver needs a real graphics device. The small screen saves
  // time.
  BenchDriver driver(true, 320, 240);
  driver.Choose("IconGenerator");
  LogCapture log;
  ASSERT_TRUE(driver.RunUntil([&] { return log.Contains("Create icon Finished"); }));
  auto icons = Files::ListBelow(driver.home.Path() + "/Icon");
  ASSERT_GT(icons.size(), 10);
  auto icon = DecodePicture(*Files::Read(icons[0]));
  EXPECT_EQ(icon->width, 256);
  EXPECT_LT(icon->At(128, 128).g, 0.99f) << "there is something in its middle";

  // The answer has to be ready before the tool is chosen, since choosing it starts the work that
  // asks for a folder.
  driver.app.Service<FileDialogs>().Script(driver.home.Path() + "/library");
  driver.Choose("TextureGenerator");
  ASSERT_TRUE(driver.RunUntil([&] { return log.Contains("generate texture finished"); }));
  EXPECT_TRUE(Files::Exists(driver.home.Path() + "/library/bricks"));
}

TEST(Bench, ThingsMoveAsTimePasses) {
  BenchDriver driver;
  auto eye = [&] { return Camera::Main(driver.app)->Owner().Position(); };
  driver.Choose("LookToMove");
  // The first run lets the new direction take effect, and the second measures one second of
  // movement. Height is left out, as walking is along the ground.
  auto lookAt = [&](float height) {  // of the screen, at whose edge nothing stands in the way
    driver.input().PostMouseMove({1279, height * 800});
    driver.app.Run(0.1);
    Vec3 before = eye();
    driver.app.Run(1);
    return glm::length(Vec2(eye().x - before.x, eye().z - before.z));
  };
  EXPECT_LT(lookAt(0.5f), 0.01f) << "ahead";
  // The further the mouse is from the middle height, the faster the walk: 0.2 must give at least
  // 1.3 times the way of 0.28.
  float slowly = lookAt(0.28f), fast = lookAt(0.2f);
  EXPECT_GT(slowly, 1);
  EXPECT_GT(fast, slowly * 1.3f);

  driver.Choose("GravityDirection");
  SceneObject& ball = *driver.toolObject->FindChild("Falling");
  driver.app.Run(2);
  EXPECT_LT(ball.Position().y, 0.5f) << "on the ground";
  // Turning the die upside down turns gravity, so the ball that lay on the ground falls upwards.
  driver.toolObject->FindChild("Die")->SetEulerAngles({0, 0, 180});
  driver.app.Run(3);
  EXPECT_GT(ball.Position().y, 5) << "at the ceiling";

  driver.Choose("BoundingBox");
  SceneObject& rolling = *driver.toolObject->FindChild("Rolling");
  driver.app.Run(0.5);
  EXPECT_LT(glm::length(rolling.Position()), 1);
  driver.app.Run(2);
  EXPECT_GT(glm::length(rolling.Position()), 3);
  // The lower limit shows that the jump happened, and the upper one that it wasn't repeated.
  EXPECT_LT(glm::length(rolling.Position()), 8) << "it jumps once";
}

TEST(Bench, NoKeyCountsWhileSomebodyTypes) {
  BenchDriver driver;
  std::string file = Backend::Instance().saveDataPath + "localFiles/mine.pmok";
  // The tutorial's file lies beside the others and must survive the clearing.
  std::string tutorial = Backend::Instance().saveDataPath + "localFiles/sbuildTutorialData.pmok";
  for (auto& path : {file, tutorial}) ASSERT_TRUE(Files::Write(path, "project"));
  driver.Choose("ClearCacheAsset");
  TextInput& field = AddTextInput(driver.bench->canvas->Owner());
  field.Focus();
  driver.app.Run(0.1);
  driver.Hold("m", true);
  driver.Hold("m", false);
  EXPECT_TRUE(Files::Exists(file));
  // Once the field has lost the focus the same key reaches the tool and deletes the project.
  driver.app.Service<EventSystem>().SetFocus(nullptr);
  driver.app.Run(0.1);
  driver.Hold("m", true);
  EXPECT_FALSE(Files::Exists(file));
  EXPECT_TRUE(Files::Exists(tutorial));
}

TEST(Bench, EveryToolCanBeChosenAgain) {
  BenchDriver driver;
  LogCapture log;
  // The second round chooses each tool after all the others have run, which shows what one of them
  // leaves behind.
  for (int round = 0; round < 2; ++round) {
    for (const BenchTool& tool : driver.bench->tools) driver.Choose(tool.name);
  }
  // Without its first letter the word is found as both "Error" and "error".
  EXPECT_FALSE(log.Contains("rror")) << log.Text();
  Vec3 eye = Camera::Main(driver.app)->Owner().Position();
  EXPECT_LT(glm::distance(eye, Vec3(2, 3.6f, 6)), 1e-3f) << "the walker has given the camera back";
}

}  // namespace
}  // namespace Mokura::DevTools
