/*
 * Turns model data into scene objects and back, and checks that skins, clips, materials and
 * hierarchy survive. ArmModel() supplies a small animated robot to both tests. One plays it next
 * to a copy, the other captures objects, sends them through the GLB format and builds them again.
 */
#include "engine/models/ModelBuilder.h"

#include <gtest/gtest.h>

#include "engine/animation/ClipPlayer.h"
#include "engine/models/ModelFiles.h"
#include "engine/render/MeshRenderer.h"
#include "engine/render/SkinnedMeshRenderer.h"
#include "engine/scene/App.h"

using namespace Engine;

namespace {

// A hand on an arm that a clip lifts by 90 degrees about z, with a skin of one triangle on the hand.
ModelData ArmModel() {
  auto mesh = std::make_shared<Mesh>();
  mesh->positions = {{1, 0, 0}, {2, 0, 0}, {1, 0, 1}};
  mesh->subMeshes = {{{0, 1, 2}}};
  // All three vertices follow bone 1, the hand, with full weight.
  mesh->boneWeights.assign(3, {{1}, {1}});
  // The second pose undoes the hand's resting place at x = 1, so the unmoved skin keeps its shape.
  mesh->bindPoses = {Matrix4(1), Compose({-1, 0, 0}, Identity, Vec3(1))};
  Quaternion up = AngleAxis(90, {0, 0, 1});
  auto lift = std::make_shared<AnimationClip>(AnimationClip{.name = "Lift", .length = 1});
  lift->tracks = {{.path = "Arm",
                   .property = ClipTrack::Property::Rotation,
                   .times = {0, 1},
                   .values = {Vec4(0, 0, 0, 1), Vec4(up.x, up.y, up.z, up.w)}}};
  ModelData model{.name = "Robot"};
  // Parents, meshes, skins and bones are given as indices, so reordering these nodes means
  // changing the numbers too.
  model.nodes = {{.name = "Arm"},
                 {.name = "Hand", .parent = 0, .position = {1, 0, 0}},
                 {.name = "Skin", .mesh = 0, .skin = 0}};
  model.meshes = {{mesh, {0}}};
  model.skins = {{{0, 1}}};
  model.materials = {std::make_shared<Material>("Standard", "Paint")};
  model.clips = {lift};
  return model;
}

}  // namespace

TEST(BuildModel, MovesTheSkinWithItsBonesAlsoInCopies) {
  App app;
  SceneObject& robot = BuildModel(ArmModel());
  EXPECT_EQ(robot.Name(), "Robot");
  SceneObject& copy = app.Instantiate(robot);
  // Runs longer than the clip's one second, so the arm is fully lifted.
  app.Run(1.1);
  for (SceneObject* built : {&robot, &copy}) {
    auto* skin = built->GetComponentInChildren<SkinnedMeshRenderer>();
    ASSERT_TRUE(skin);
    EXPECT_EQ(skin->materials.at(0)->name, "Paint");
    // Vertex 1 rests at (2, 0, 0), and 90 degrees about z take it to (0, 2, 0).
    EXPECT_NEAR(glm::distance(skin->PosedMesh().positions[1], Vec3(0, 2, 0)), 0, 1e-4);
  }
  // The copy's skin must follow its own hand, not the one of the original.
  EXPECT_EQ(copy.GetComponentInChildren<SkinnedMeshRenderer>()->bones[1].Get(), copy.FindChild("Arm/Hand"));
}

TEST(CaptureModel, SavesObjectsAsAModel) {
  App app;
  SceneObject& table = app.CreateObject("Table");
  auto wood = std::make_shared<Material>("Standard", "Wood");
  auto addPart = [&](SceneObject& object) {
    object.AddComponent<MeshRenderer>([&](MeshRenderer& renderer) {
      renderer.mesh = Shapes::Cube();
      renderer.SetMaterial(wood);
    });
  };
  addPart(table);
  SceneObject& leg = app.CreateObject("Leg", &table);
  leg.SetLocalPosition({0, -1, 0});
  addPart(leg);
  app.CreateObject("Hidden", &table).SetActive(false);

  auto read = ReadModel(WriteGlb(CaptureModel(table)));
  ASSERT_TRUE(read) << read.Error();
  // Table and leg share one cube, which is saved once.
  EXPECT_EQ(read->meshes.size(), 1u);
  SceneObject& built = BuildModel(*read);
  // The two children are the leg and a "Table" that carries the root's own mesh. The inactive
  // object is left out.
  ASSERT_EQ(built.ChildCount(), 2u);
  EXPECT_EQ(built.FindChild("Leg")->LocalPosition(), Vec3(0, -1, 0));
  auto* top = built.FindChild("Table")->GetComponent<MeshRenderer>();
  // Six sides of two triangles each.
  EXPECT_EQ(top->mesh->TriangleCount(), 12u);
  EXPECT_EQ(top->GetMaterial()->name, "Wood");

  SceneObject& robot = BuildModel(ArmModel());
  ModelData captured = CaptureModel(robot);
  // The bones come back as indices of the captured nodes, with the arm before the hand.
  EXPECT_EQ(captured.skins.at(0).bones, (std::vector{0, 1}));
  EXPECT_EQ(captured.clips.size(), 1u);
}
