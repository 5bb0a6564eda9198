/*
 * Tries ControlObject by touch with no editor around it: a cube on a flat ground, an eye that
 * looks down at it, and a ring as indicator. A quick drag must turn the cube where it stands,
 * while a finger that rests first pulls it over the ground until it is lifted. The second test
 * needs no touch and checks how a group's children are shifted about their middle.
 */
#include "editor/resting/ControlObject.h"

#include "engine/physics/Collider.h"
#include "engine/render/Mesh.h"
#include "engine/render/MeshRenderer.h"
#include "engine/ui/TestScreen.h"
#include "viewer/ar/ARSystem.h"

namespace Mokura::Editor {

TEST_F(TestScreen, OneObjectTurnsAndIsPulledAfterItWasHeld) {
  SceneObject& eye = app.CreateObject("Eye");
  eye.SetTag("MainCamera");
  eye.SetPosition({0, 5, -5});
  // From five metres up and five back, 45 degrees down is straight at the origin, where the cube
  // stands.
  eye.SetEulerAngles({45, 0, 0});
  auto& camera = eye.AddComponent<Camera>();
  SceneObject& ground = app.CreateObject("Ground");
  ground.SetLayer(Viewer::BaseMoveLayer());
  auto& floor = ground.AddComponent<BoxCollider>();
  floor.size = {100, 1, 100};
  // The box is one metre thick, so its centre lies half a metre down to put its top at height 0.
  floor.center = {0, -0.5f, 0};
  SceneObject& cube = app.CreateObject("Cube");
  cube.AddComponent<MeshRenderer>().mesh = Shapes::Cube();
  cube.GetComponent<MeshRenderer>()->SetMaterial(std::make_shared<Material>("Standard"));
  cube.AddComponent<BoxCollider>();
  auto& control = app.CreateObject("Control").AddComponent<ControlObject>([&](ControlObject& made) {
    made.objectEdit = cube;
    made.indicator = app.CreateObject("Ring");
  });
  Frame();
  auto pointOf = [&](Vec3 place) { return Vec2(camera.WorldToScreen(place)); };
  auto look = [&] { return cube.GetComponent<MeshRenderer>()->materials.at(0)->Shader(); };

  Drag(pointOf({0, 0, 0}), {50, 0});
  Up(pointOf({0, 0, 0}) + Vec2(50, 0));
  // Fifty pixels to the right turn the cube by about 45 degrees the negative way, which reads as
  // 360 - 45 = 315.
  EXPECT_NEAR(cube.LocalEulerAngles().y, 315, 6);
  EXPECT_EQ(cube.Position(), Vec3(0));

  Down(pointOf({0, 0, 0}));
  // The two runs enclose the time a finger must rest: 0.9 seconds are too short, 1.2 are enough.
  app.Run(0.9);
  EXPECT_FALSE(control.IsMoving());
  app.Run(0.3);
  ASSERT_TRUE(control.IsMoving());
  EXPECT_NE(look(), "Standard");
  for (int i = 1; i <= 10; ++i) Move(pointOf({0.1f * float(i), 0, 0.1f * float(i)}));
  EXPECT_LT(glm::distance(cube.Position(), Vec3(1, 0, 1)), 0.1f);
  Up(pointOf({1, 0, 1}));
  Frame();
  EXPECT_FALSE(control.IsMoving());
  EXPECT_EQ(look(), "Standard");
  EXPECT_FALSE(control.indicator->IsActive());
}

TEST_F(TestScreen, GroupsStandAboutTheirMiddle) {
  SceneObject& root = app.CreateObject("Root");
  SceneObject& holder = app.CreateObject("CreationHolder", &app.CreateObject("World", &root));
  SceneObject &left = app.CreateObject("Left", &holder), &right = app.CreateObject("Right", &holder);
  left.SetLocalPosition({2, 1, 0});
  right.SetLocalPosition({6, 3, 4});
  ControlObject::FindCentroid(root);
  // The middle is (2 + 6) / 2 = 4 in x and (0 + 4) / 2 = 2 in z, so left goes to 2 - 4 = -2 and 0
  // - 2 = -2. Heights stay as they were.
  EXPECT_EQ(left.LocalPosition(), Vec3(-2, 1, -2));
  EXPECT_EQ(right.LocalPosition(), Vec3(2, 3, 2));
}

}  // namespace Mokura::Editor
