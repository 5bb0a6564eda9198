/*
 * Builds bundles in memory from JSON, opens them and checks what can be loaded from them. A
 * description becomes bytes, the bytes a bundle, and the bundle gives templates, from which the
 * app makes the copies that take part in the scene. The tests then release the bundle to see that
 * its templates live on, and feed in damaged or wrong data to see where the failure shows.
 */
#include "engine/bundles/Bundle.h"

#include <gtest/gtest.h>

#include "engine/base/Logger.h"
#include "engine/bundles/BundleComponents.h"
#include "engine/bundles/BundleDescription.h"
#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"

using namespace Engine;

namespace {

// A kind of component that bundles don't know until SetUp registers it.
struct Magnet : Component {
  float force = 15;
};

// The table has a position that its template must not keep, and components both built in and
// registered by the test.
const char* const Description = R"({
  "materials": [{"name": "Wood", "shader": "Standard", "vectors": {"_Color": [0.5, 0.25, 0, 1]}}],
  "objects": [
    {"name": "1_basic_1_Table", "tag": "basic", "position": [9, 9, 9],
     "components": [{"kind": "BoxCollider", "size": [2, 1, 1]}, {"kind": "Magnet", "force": 3}],
     "parts": [{"name": "Top", "shape": "cube", "material": "Wood", "position": [0, 0.5, 0], "scale": [2, 0.1, 1]}]},
    {"name": "Ball", "shape": "sphere", "material": "Wood", "components": [{"kind": "MeshCollider"}]}],
  "texts": {"version": "7"}})";

struct BundleTest : testing::Test {
  App app;
  void SetUp() override {
    // Has to happen before a bundle with a Magnet is loaded: the name selects this function, which
    // fills the new component from its JSON.
    RegisterBundleComponent<Magnet>(
        "Magnet", [](Magnet& magnet, const Json& json) { magnet.force = json["force"].AsFloat(); });
  }
  Bytes Made() {
    Result<Bytes> made = MakeBundle(*Json::Parse(Description), ".");
    EXPECT_TRUE(made) << made.Error();
    // The expectation above doesn't end the test, so a failure gives empty bytes here, which Open
    // then has to refuse.
    return made ? made.Take() : Bytes();
  }
};

}  // namespace

TEST_F(BundleTest, GivesTemplatesThatOutliveIt) {
  auto bundle = Bundle::Open(Made());
  ASSERT_TRUE(bundle) << bundle.Error();
  // Materials come first, then objects and texts, each in the order of the description.
  EXPECT_EQ((*bundle)->Names(), (std::vector<std::string>{"Wood", "1_basic_1_Table", "Ball", "version"}));
  SceneObject* table = (*bundle)->LoadObject("1_basic_1_Table");
  ASSERT_TRUE(table);
  // Asking again gives the same template, not another copy.
  EXPECT_EQ((*bundle)->LoadObject("1_basic_1_Table"), table);
  SceneObject* ball = (*bundle)->LoadObject("Ball");
  EXPECT_EQ((*bundle)->LoadText("version"), "7");
  MaterialPtr wood = (*bundle)->LoadMaterial("Wood");
  ASSERT_TRUE(wood);
  EXPECT_EQ(wood->GetColor(), (Color{0.5f, 0.25f, 0, 1}));
  // A name counts only for its own kind: Wood is a material, so there is no such object.
  EXPECT_FALSE((*bundle)->LoadObject("Wood"));
  EXPECT_FALSE((*bundle)->LoadMaterial("Steel"));
  *bundle = nullptr;
  // The bundle has just been released. After a whole step its templates and the material must
  // still be usable.
  app.Step(0.1f);

  EXPECT_EQ(table->Name(), "1_basic_1_Table");
  EXPECT_EQ(table->Tag(), "basic");
  EXPECT_EQ(table->LocalPosition(), Vec3(0)) << "copies are placed by whoever makes them";
  EXPECT_FALSE(app.Service<PhysicsWorld>().Cast({{0, 0, -9}, Forward}))
      << "templates are no part of the world";
  SceneObject& copy = app.Instantiate(*table);
  EXPECT_EQ(copy.GetComponent<BoxCollider>()->size, Vec3(2, 1, 1));
  EXPECT_EQ(copy.GetComponent<Magnet>()->force, 3);
  EXPECT_EQ(copy.FindChild("Top")->GetComponent<MeshRenderer>()->GetMaterial()->name, "Wood");
  // Takes the table out of the way, so the next ray can only meet the ball.
  copy.SetActive(false);

  app.Instantiate(*ball);
  auto hit = app.Service<PhysicsWorld>().Cast({{0, 0, -9}, Forward});
  ASSERT_TRUE(hit);
  // The ray starts 9 before the middle of a ball with radius 0.5. The tolerance is for the flat
  // faces of its mesh.
  EXPECT_NEAR(hit->distance, 8.5f, 0.02f);
}

TEST_F(BundleTest, SaysWhatIsWrong) {
  EXPECT_FALSE(Bundle::Open(ToBytes("no zip")));
  EXPECT_FALSE(Bundle::OpenFile("/missing.mokura"));
  ZipWriter other;
  other.Add("readme.txt", "hello");
  // A proper zip, but without the contents.json that makes it a bundle.
  EXPECT_FALSE(Bundle::Open(*other.Write()));
  ZipWriter damaged;
  // The list of contents is fine, so the bundle opens. The broken model shows only when A is
  // loaded, and B must not suffer from it.
  damaged.Add("contents.json", R"({"assets": [{"name": "A", "kind": "object", "model": "a.glb"},
                                              {"name": "B", "kind": "text", "text": "fine"}]})");
  damaged.Add("a.glb", "glTF and nonsense");
  auto bundle = Bundle::Open(*damaged.Write());
  ASSERT_TRUE(bundle);
  LogCapture log;
  EXPECT_FALSE((*bundle)->LoadObject("A"));
  EXPECT_TRUE(log.Contains("\"A\" can't be loaded"));
  EXPECT_EQ((*bundle)->LoadText("B"), "fine");

  // An object with neither name nor material, a file that doesn't exist and an unknown shape: each
  // must be refused when the bundle is made, not when it is loaded.
  for (const char* wrong :
       {R"({"objects": [{"shape": "cube"}]})", R"({"textures": {"icon": "missing.png"}})",
        R"({"materials": [{"name": "M"}], "objects": [{"shape": "blob", "material": "M"}]})"}) {
    EXPECT_FALSE(MakeBundle(*Json::Parse(wrong), ".")) << wrong;
  }
}
