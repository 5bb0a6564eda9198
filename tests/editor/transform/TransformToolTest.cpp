/*
 * Calls the transform tool directly on a placed cube and checks the pose it ends up with, with and
 * without snapping. Before a transform is measured, the object has to be selected and its initial
 * properties refreshed, as the tool is tested against that starting pose. Moves snap to half units
 * and turns to 15 degrees, and what falls short of a step is gathered for later calls.
 */
#include "editor/EditorScreen.h"
#include "editor/gizmo/GizmoController.h"

namespace Mokura::Editor {

class Transforming : public EditorScreen {
 protected:
  Transforming() { Select(); }
  void Select() {
    manager->SelectAnchorObject(cube);
    manager->MSelectManager.RefreshInitialProperties(&cube);
  }
  float Turned() { return cube.EulerAngles().y; }

  // Initialised before the constructor's body runs, so Select() can already use it.
  SceneObject& cube = Place({0, 0, 0});
};

TEST_F(Transforming, MovesStayInTheWorldAndOnTheGrid) {
  tool->worldBoundary = {10, 5, 10};
  tool->globalGizmo->CurrentAxis = Axis::Y;
  const struct {
    bool snaps;
    // The boundary cuts 12 to 10 and -7 to -5. Snapping takes x and z to halves but leaves the
    // height: 1.26 becomes 1.5 and 0.73 stays. Values midway go up, so -0.25 gives 0 and 0.25
    // gives 0.5.
    Vec3 to, expected;
  } cases[] = {{false, {12, -7, 3}, {10, -5, 3}},
               {false, {1.16f, 0.73f, -0.14f}, {1.16f, 0.73f, -0.14f}},
               {true, {1.26f, 0.73f, -0.24f}, {1.5f, 0.73f, 0}},
               {true, {-0.25f, 0, 0.25f}, {0, 0, 0.5f}}};
  for (auto& row : cases) {
    manager->Snap = row.snaps;
    tool->Move(row.to);
    EXPECT_LT(glm::distance(cube.Position(), row.expected), 1e-4f) << row.to.x;
  }
  tool->globalGizmo->CurrentAxis = Axis::Z;
  float height = cube.Position().y + 0.1f;
  manager->Snap = false;
  tool->Move({0, height, 0});
  manager->Snap = true;
  tool->Move({1.26f, height, 0});
  EXPECT_LT(glm::distance(cube.Position(), Vec3(1.5f, height, 0)), 1e-4f) << "slid over the floor";
}

TEST_F(Transforming, TurnsInSteps) {
  manager->Snap = true;
  // The turns add up to 4, 8, 12 and 16, and only the last passes 15. A positive turn lowers the
  // angle, hence 345.
  const std::pair<float, float> cases[] = {{4, 0}, {4, 0}, {4, 0}, {4, 345}, {-20, 0}};
  for (auto [degrees, turned] : cases) {
    tool->Rotate(degrees);
    // Compared around the circle, so 359.999 passes for 0.
    EXPECT_NEAR(DeltaAngle(Turned(), turned), 0, 0.01f);
  }
}

TEST_F(Transforming, WhatIsLeftOfATurnDoesNotScale) {
  manager->Snap = true;
  // Ten degrees are less than a step and stay gathered, but must not count towards the scale.
  tool->Rotate(10);
  tool->ScaleDelta(0.01f);
  EXPECT_EQ(cube.LocalScale(), Vec3(1));
  tool->ScaleDelta(0.25f);
  EXPECT_EQ(cube.LocalScale(), Vec3(1.25f));
}

TEST_F(Transforming, ASlowPinchScalesInSteps) {
  manager->Snap = true;
  EXPECT_EQ(tool->Scale(1.12f), 0);
  float gathered = 1;
  for (int i = 0; i < 100; ++i) {
    gathered += 0.0101f;
    // Scale() returns how much it has used, and the rest is carried into the next round.
    gathered -= tool->Scale(gathered);
  }
  EXPECT_EQ(cube.LocalScale(), Vec3(2));
}

TEST_F(Transforming, TheWholeSelectionTurnsOnceAboutItsCentre) {
  SceneObject& other = Place({2, 0, 0});
  manager->MultiSelectObject(other);
  manager->MSelectManager.RefreshInitialProperties(&cube);
  tool->Rotate(-90);
  for (auto* object : {&cube, &other}) EXPECT_NEAR(object->EulerAngles().y, 90, 0.1f);
  // The centre is at x = 1. A quarter turn takes the cube from one unit left of it to one unit
  // along z, and the other object to the opposite side.
  EXPECT_LT(glm::distance(cube.Position(), Vec3(1, 0.5f, 1)), 0.001f);
  EXPECT_LT(glm::distance(other.Position(), Vec3(1, 0.5f, -1)), 0.001f);

  manager->MSelectManager.RefreshInitialProperties(&cube);
  tool->ResetDeltaRotation();
  // Three times 30 is added to the 90 from before, which the refresh made the new start.
  for (int i = 0; i < 3; ++i) tool->RotateDelta(30, {0, -1, 0});
  EXPECT_NEAR(cube.EulerAngles().y, 180, 0.1f);
}

TEST_F(Transforming, FlipsWhatTheCameraSees) {
  camera->Owner().SetPosition({9, 1, 0});
  tool->SetGlobalGizmoActive(true);
  // Seen from the side, along x, the flip lands on the object's z and not on its x.
  tool->Flip(Axis::X);
  EXPECT_EQ(cube.LocalScale(), Vec3(1, 1, -1));
}

}  // namespace Mokura::Editor
