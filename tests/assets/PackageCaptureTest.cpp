/*
 * Checks how a scene's objects are turned into the data of a package. The first test captures
 * materials and pictures from a small table, then counts triangles and checks names on the same
 * objects. The second reads rotation, position and collider size from a root and its model.
 */
#include "assets/resting/PackageCapture.h"

#include <gtest/gtest.h>

#include "engine/physics/Collider.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"

namespace Mokura {

namespace {

TEST(PackageCapture, KeepsEachMaterialAndPictureOnce) {
  App app;
  auto picture = std::make_shared<Texture>(Picture(8, 8, Color::Red));
  auto wood = std::make_shared<Material>("Standard", "Wood"),
       glass = std::make_shared<Material>("Standard", "Glass");
  // Both materials share one texture object, which must end up as a single image.
  for (auto& material : {wood, glass}) material->SetMainTexture(picture);
  wood->SetColor({1, 0.5f, 0, 1});
  // The blend mode is cut to a whole number, not rounded: 2.7 gives 2.
  glass->SetFloat("_Mode", 2.7f);
  SceneObject& root = CreateObject("Table");
  SceneObject& top = CreateObject("Top", &root);
  SceneObject& group = CreateObject("Legs", &root);
  // A braced list is evaluated from left to right, so "Left" is child 0 of the group and "Right"
  // child 1.
  for (SceneObject* object : {&top, &CreateObject("Left", &group), &CreateObject("Right", &group)}) {
    auto& renderer = object->AddComponent<MeshRenderer>();
    renderer.mesh = Shapes::Cube();
    // The empty slot in the middle is skipped: "Top" lists Wood and Glass only. A material used
    // twice by an object is listed twice.
    renderer.materials = {wood, nullptr, object == &top ? glass : wood};
  }

  MaterialListData captured = SetMaterialImages(root);
  EXPECT_EQ(captured.imageList.size(), 1u);
  ASSERT_EQ(captured.materialList.size(), 2u);
  // Materials stand in the order of their first use, Wood before Glass.
  EXPECT_EQ(captured.materialList[0].GetColorProperty("_Color")->y, 0.5f);
  EXPECT_EQ(captured.materialList[1].blendMode, 2);
  std::string objects;
  for (const MaterialData& object : captured.list) {
    objects += object.address + ":";
    for (const std::string& name : object.materialNames) objects += name + ",";
  }
  EXPECT_EQ(objects, "Top:Wood,Glass,Legs/Left:Wood,Wood,Legs/Right:Wood,Wood,");

  // Three cubes of 12 triangles each.
  EXPECT_EQ(CountTris(&root), 36);
  EXPECT_TRUE(CheckObjectChildNamesUnique(root));
  // "Legs" now has two children called "Left", whose addresses "Legs/Left" could no longer be told
  // apart.
  group.Child(1)->SetName("Left");
  EXPECT_FALSE(CheckObjectChildNamesUnique(root));
}

TEST(PackageCapture, TheMetadataHaveThePlaceOfTheModel) {
  App app;
  SceneObject& root = CreateObject("Root");
  SceneObject& model = CreateObject("Model", &root);
  root.SetEulerAngles({0, 30, 0});
  model.SetLocalEulerAngles({0, 60, 0});
  model.SetLocalPosition({1, 2, 3});
  CreateObject("Part", &model).AddComponent<BoxCollider>().size = {4, 5, 6};
  MokuraMetadata metadata;
  SetObject(metadata, root);
  // 30 degrees of the root and 60 of the model make 90.
  EXPECT_NEAR(metadata.rotation.y, 90, 0.01f);  // in the world
  // The position, unlike the rotation, is the local one: in the world the root's turn would have
  // moved it away from (1, 2, 3).
  EXPECT_EQ(metadata.position, Vec3(1, 2, 3));
  // The collider sits on a child of the model, so the search has to go below the model itself.
  EXPECT_EQ(metadata.colliderSize, Vec3(4, 5, 6));
}

}  // namespace

}  // namespace Mokura
