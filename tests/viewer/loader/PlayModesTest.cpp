#include "engine/physics/BodyJoint.h"
#include "viewer/ViewerScreen.h"
#include "viewer/loader/EditorManager.h"

namespace Mokura::Viewer {

namespace {

class PlayModes : public ViewerScreen {
 protected:
  PlayModes() {
    Open([&](AppScene& scene) {
      scene.Bindings().Bind<CustomComponentController>().ToNewComponent();
      editor = scene.CreateObject("Editor").AddComponent<EditorManager>();
      editor->TheWorld = scene.CreateObject("TheWorld");
      editor->creationHolder = scene.CreateObject("Creations", editor->TheWorld.Get());
    });
  }
  SceneObject& Add(const char* name, const char* tag, Vec3 position) {
    SceneObject& object = CreateObject(name, editor->creationHolder.Get());
    object.SetTag(tag);
    object.SetLocalPosition(position);
    object.AddComponent<BoxCollider>();
    return object;
  }

  Ref<EditorManager> editor;
};

}  // namespace

TEST_F(PlayModes, LetObjectsFallAndThoseThatTouchHoldTogether) {
  SceneObject& low = Add("low", "basic", {0, 10, 0});
  SceneObject& high = Add("high", "basic", {0, 11, 0});
  SceneObject& ball = Add("sphere", "Untagged", {5, 10, 0});
  editor->PlayGame();
  app.Run(0.5);
  EXPECT_LT(low.Position().y, 9.5f);
  EXPECT_NEAR(high.Position().y - low.Position().y, 1, 0.01f);
  EXPECT_TRUE(high.GetComponent<FixedBodyJoint>());
  EXPECT_TRUE(ball.GetComponent<SphereCollider>());
  EXPECT_FALSE(ball.GetComponent<BoxCollider>()->IsEnabled());
}

}  // namespace Mokura::Viewer
