#include "core/project/MeshBoundaryFinder.h"

#include <gtest/gtest.h>

#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/scene/App.h"

namespace Mokura {

TEST(MeshBoundaryFinder, FindsTheOutermostPoints) {
  App app;
  SceneObject& object = CreateObject("object");
  EXPECT_EQ(MeshBoundaryFinder::CalculateBoundaries(&object)->right, Vec3(0));
  EXPECT_FALSE(MeshBoundaryFinder::CalculateBoundaries(nullptr));

  SceneObject& child = CreateObject("child", &object);
  child.AddComponent<MeshRenderer>().mesh = Shapes::Cube();
  child.SetLocalPosition({5, 0, 0});
  child.SetLocalScale({2, 4, 2});
  auto found = *MeshBoundaryFinder::CalculateBoundaries(&object);
  EXPECT_EQ(found.left.x, 4);
  EXPECT_EQ(found.right.x, 6);
  EXPECT_EQ(found.top.y, 2);
  child.SetActive(false);
  EXPECT_EQ(MeshBoundaryFinder::CalculateBoundaries(&object)->right, Vec3(0));
}

TEST(MeshBoundaryFinder, MeasuresAndFitsBoxColliders) {
  App app;
  SceneObject& object = CreateObject("object");
  EXPECT_EQ(MeshBoundaryFinder::CalculateColliderBoundaries(object).left, Vec3(0));
  auto& box = object.AddComponent<BoxCollider>();
  auto found = MeshBoundaryFinder::CalculateColliderBoundaries(object);
  EXPECT_EQ(found.left, Vec3(-0.5f));  // of equally far corners the first, and here the last
  EXPECT_EQ(found.right, Vec3(0.5f));
  found.Translate({0, 1, 0});
  EXPECT_EQ(found.top, Vec3(0.5f, 1.5f, 0.5f));

  object.SetPosition({1, 0, 0});
  SceneObject& child = CreateObject("child", &object);
  child.AddComponent<MeshRenderer>().mesh = Shapes::Cube();
  child.SetLocalPosition({5, 0, 0});
  MeshBoundaryFinder::AddCollidersToChildMeshes(object);
  EXPECT_EQ(object.GetComponents<BoxCollider>().size(), 1u);
  EXPECT_FLOAT_EQ(box.size.x, 5.5f) << "reaches from the object's position to the far side";
  EXPECT_FLOAT_EQ(box.center.x, 2.75f);
}

TEST(MeshBoundaryFinder, MeasuresSkinnedMeshesAsTheyStand) {
  App app;
  SceneObject& object = CreateObject("object");
  for (float x : {1.0f, 2.0f}) {
    SceneObject& child = CreateObject("skin", &object);
    auto& skin = child.AddComponent<SkinnedMeshRenderer>();
    skin.mesh = std::make_shared<Mesh>();
    skin.mesh->positions.assign(1500, Vec3(0));
    skin.mesh->boneWeights.assign(1500, BoneWeights{{0}, {1}});
    skin.mesh->bindPoses = {Matrix4(1)};
    SceneObject& bone = CreateObject("bone", &child);
    bone.SetLocalPosition({x, 0, 0});
    skin.bones = {bone};
  }
  auto points = MeshBoundaryFinder::GetVertices(object);
  ASSERT_EQ(points.size(), 2000u);
  EXPECT_EQ(points[1499], Vec3(1, 0, 0));
  EXPECT_EQ(points[1500], Vec3(2, 0, 0));
  EXPECT_EQ(MeshBoundaryFinder::CalculateBoundaries(&object)->right.x, 0) << "at rest";
  EXPECT_EQ(MeshBoundaryFinder::CalculateBoundaries(&object, MeshBoundaryFinder::Pose::Present)->right.x, 2);
}

}  // namespace Mokura
