#include "app/ScannerTour.h"
#include "core/events/EventManager.h"
#include "core/project/ComponentMetaData.h"
#include "engine/render/Camera.h"
#include "engine/ui/Toggle.h"
#include "viewer/scenes/SceneScrollRect.h"

namespace Mokura {

namespace {

class Scan : public ScannerTour {
 protected:
  // From above, near enough to see no others. They lie side by side, the newest first.
  void LookAt(float print) {
    Vec3 first = room().Prints().at(0).pose.position;
    Vec3 place = first + Vec3(0, 0, 0.37f) * print;
    room().MoveCamera(place + Vec3(0.2f, 0.5f, 0), place);
  }
  void LookAway() { room().MoveCamera({0, 1.5f, 0}, {0, 1.5f, 2}); }
  SceneObject& Content(const std::string& markerId) {
    return *Target(markerId).markerLoader->AssetDataParent;
  }
  Vec2 ChairOf(const std::string& markerId) {
    for (ComponentMetaData* chair : ComponentMetaData::WithUID("chair")) {
      if (!chair->Owner().IsChildOf(Content(markerId))) continue;
      return Vec2(Camera::Main(app)->WorldToScreen(chair->Owner().ToWorld({0, 0.4f, 0})));
    }
    return Vec2(0);
  }
  std::string SceneOf(const std::string& projectId) {
    auto scene = app.FindComponent<SceneProjectDataManager>()->GetProjectScene(projectId)->CurrentScene();
    return scene ? scene->SceneInfo->sceneAlias : "";
  }
  bool IsStripShown() {
    return app.FindComponent<Viewer::SceneScrollRect>(true)->GetComponent<CanvasGroup>()->alpha > 0;
  }
};

}  // namespace

TEST_F(Scan, BringsProjectsToPrintsOnTheTable) {
  constexpr const char *harbour = "little-harbour", *whale = "harbour-whale";
  KnowMarkers({whale, harbour},
              "function OnTap(name) Mokura_ChangeScene(\"little-harbour\", \"Place 2\") end");
  OpenScanner();
  ASSERT_TRUE(Wait([&] { return room().Prints().size() == 2; }));

  // Found, and the user chooses how it stands.
  LookAt(0);
  ASSERT_TRUE(Wait([&] { return Target(harbour).Tracked; }, 10));
  ASSERT_TRUE(Wait([&] { return IsPlaced(harbour); }));
  Rest(1);
  const SceneObject& content = Content(harbour);
  EXPECT_LT(glm::distance(content.Position(), room().Prints()[0].pose.position * 20.0f), 0.6f) << "3 cm";
  EXPECT_GT(content.UpDirection().y, 0.95f) << "it lies on the print";
  EXPECT_FALSE(IsStripShown()) << "the user is choosing";
  TapText("Standing up");
  EXPECT_LT(content.UpDirection().y, 0.3f);
  TapText("Lying");
  TapText("Done");
  EXPECT_TRUE(IsStripShown());

  // A finger on it turns it, and doesn't move the camera; a tap is for its script.
  Vec2 chair = ChairOf(harbour);
  Quaternion looks = room().Camera().rotation;
  float before = content.LocalEulerAngles().y;
  Drag(chair, chair + Vec2(60, 0));
  EXPECT_NEAR(content.LocalEulerAngles().y, before - 60, 1);
  EXPECT_EQ(room().Camera().rotation, looks);
  EXPECT_EQ(SceneOf(harbour), "Place 1");
  Tap(ChairOf(harbour));
  app.Run(1);
  EXPECT_EQ(SceneOf(harbour), "Place 2");

  // Out of view it is gone, and it is there at once when it comes back.
  LookAway();
  ASSERT_TRUE(Wait([&] { return !Target(harbour).Tracked; }, 10));
  EXPECT_FALSE(content.IsActive());
  EXPECT_FALSE(IsStripShown());
  LookAt(0);
  ASSERT_TRUE(Wait([&] { return content.IsActive(); }, 10));

  // A second print has a project of its own.
  LookAt(1);
  ASSERT_TRUE(Wait([&] { return IsPlaced(whale) && !Target(harbour).Tracked; }));
  EXPECT_TRUE(IsStripShown());
  LookAt(0.5f);
  ASSERT_TRUE(Wait([&] { return queue().MarkerActive.Count() == 2; }, 10));
  EXPECT_TRUE(Content(harbour).IsActive() && Content(whale).IsActive());
  EXPECT_FALSE(IsStripShown());
  EXPECT_EQ(SceneOf(whale), "Place 1");
}

}  // namespace Mokura
