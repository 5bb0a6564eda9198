/*
 * Checks how a selection moves, turns, grows and flips as one, and how objects are stashed and
 * brought back. RefreshInitialProperties takes the starting state and must follow each change of
 * the selection. Changes after it are measured from that state or added to what came before. The
 * holder test stands apart and uses an app of its own.
 */
#include "editor/selection/MultiSelectManager.h"

#include <gtest/gtest.h>

#include "editor/selection/ComponentHolderManager.h"
#include "engine/scene/App.h"

namespace Mokura::Editor {

namespace {

class MultiSelection : public testing::Test {
 protected:
  SceneObject& Add(Vec3 position, Vec3 scale = Vec3(1)) {
    SceneObject& object = app.CreateObject("object");
    object.SetPosition(position);
    object.SetLocalScale(scale);
    return object;
  }
  static void ExpectNear(Vec3 actual, Vec3 expected) {
    EXPECT_LT(glm::distance(actual, expected), 1e-4f)
        << actual.x << ", " << actual.y << ", " << actual.z << " instead of " << expected.x << ", "
        << expected.y << ", " << expected.z;
  }

  App app;
  MultiSelectManager selection;
};

}  // namespace

TEST_F(MultiSelection, ChangesAsOneAboutItsCentre) {
  SceneObject &anchor = Add({2, 0, 0}), &other = Add({4, 0, 0});
  // The anchor isn't added here; it joins through the refresh.
  selection.Add(other);
  selection.RefreshInitialProperties(&anchor);
  ExpectNear(selection.CenterPoint(), {3, 0, 0});

  // The target is meant for the centre: it goes from x = 3 to 0, so both objects shift by -3.
  selection.MoveByAnchor({0, 0, 0});
  ExpectNear(anchor.Position(), {-1, 0, 0});
  ExpectNear(other.Position(), {1, 0, 0});

  // All without a refresh in between: nothing jumps back.
  selection.ScaleDeltaAroundAnchor(0.5f);
  ExpectNear(other.LocalScale(), Vec3(1.5f));
  ExpectNear(other.Position(), {1.5f, 0, 0});
  // A quarter turn about the up axis takes +x to -z, so 1.5 along x becomes -1.5 along z.
  selection.RotateAroundAnchorDelta(90, Up);
  ExpectNear(other.Position(), {0, 0, -1.5f});
  selection.ScaleDeltaAroundAnchor(-0.5f);
  ExpectNear(other.Position(), {0, 0, -1});
  selection.MoveByAnchor({0, 5, 0});
  ExpectNear(anchor.Position(), {0, 5, 1});

  selection.RefreshInitialProperties(&anchor);
  selection.RotateAroundAnchor(30, Up);
  // This angle replaces the 30 before it. The anchor turns from z = 1 to x = 1, which is 90
  // degrees and not 120.
  selection.RotateAroundAnchor(90, Up);  // since the refresh
  ExpectNear(anchor.Position(), {1, 5, 0});
  for (int i = 0; i < 2; ++i) selection.FlipAroundAnchor({-1, 1, 1});
  ExpectNear(anchor.Position(), {1, 5, 0});
  ExpectNear(anchor.LocalScale(), Vec3(1));
}

TEST_F(MultiSelection, SizesKeepTheirSignAndNeverVanish) {
  SceneObject& alone = Add({1, 2, 3}, {-2, 2, 0.5f});
  selection.RefreshInitialProperties(&alone);
  // The amount is added to each size away from zero: -2 becomes -2.5 and 0.5 becomes 1.
  selection.ScaleDeltaAroundAnchor(0.5f);
  ExpectNear(alone.LocalScale(), {-2.5f, 2.5f, 1});
  ExpectNear(alone.Position(), {1, 2, 3});
  selection.ScaleDeltaAroundAnchor(-50);
  ExpectNear(alone.LocalScale(), {-0.01f, 0.01f, 0.01f});
  // The total change stopped at -1.99, where the largest size, 2, is down to 0.01. Adding 1.99
  // makes it 0 again, so z returns to 0.5 and not to 2.
  selection.ScaleDeltaAroundAnchor(1.99f);
  ExpectNear(alone.LocalScale(), {-2, 2, 0.5f});

  SceneObject& other = Add({3, 2, 3}, {4, 4, 4});
  selection.Add(other);
  selection.RefreshInitialProperties(&alone);
  selection.ScaleDeltaAroundAnchor(-50);
  // For several objects the change applies to a common factor that starts at 1, so it stops at
  // -0.99 and 0.99 restores everything.
  selection.ScaleDeltaAroundAnchor(0.99f);
  ExpectNear(other.LocalScale(), Vec3(4));
  ExpectNear(other.Position(), {3, 2, 3});
}

TEST_F(MultiSelection, TurnsTheOthersWithTheAnchor) {
  SceneObject &anchor = Add({0, 0, 0}), &other = Add({0, 0, 2});
  selection.Add(other);
  selection.RefreshInitialProperties(&anchor);
  // The pivot is the anchor and not the centre, so the other object keeps its distance of 2 while
  // turning from z to x.
  selection.RotateAndReparentOnAnchor({0, 90, 0});
  ExpectNear(other.Position(), {2, 0, 0});
  selection.ScaleAndReparentOnAnchor(Vec3(2));
  ExpectNear(other.Position(), {4, 0, 0});
  // Any parent set for the change is gone again afterwards.
  EXPECT_EQ(other.Parent(), nullptr);
}

TEST(ComponentHolders, ObjectsAreStashedAndComeBackInTheirOrder) {
  App app;
  SceneObject& world = app.CreateObject("world");
  SceneObject *first = &app.CreateObject("first", &world), *second = &app.CreateObject("second", &world);
  for (const char* name : {"a", "b", "asleep", "c"}) {
    // The std::string makes this a comparison of text; two char pointers would be compared by
    // address.
    app.CreateObject(name, first).SetActive(name != std::string("asleep"));
  }
  app.CreateObject("d", second);
  auto& holders = world.AddComponent<ComponentHolderManager>();
  holders.EncapsulateCreation();
  // Inactive children aren't stashed, so "asleep" is the one that stays.
  EXPECT_EQ(first->ChildCount(), 1u);
  EXPECT_EQ(second->ChildCount(), 0u);
  EXPECT_FALSE(app.FindObject("a"));
  holders.DecapsulateCreation();
  std::string names;
  for (SceneObject* child : first->Children()) names += child->Name() + " ";
  // "asleep" never left and so comes first; the others are put back behind it in their old order.
  EXPECT_EQ(names, "asleep a b c ");
  // Clearing passes over the inactive child as well.
  holders.ClearCreationHolder();
  auto left = holders.GetObjectsInHolder();
  ASSERT_EQ(left.size(), 1u);
  EXPECT_EQ(left[0]->Name(), "asleep");
}

}  // namespace Mokura::Editor
