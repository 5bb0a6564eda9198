/*
 * Checks how OnBoardingController leads through a series, either one balloon refilled from a list
 * of texts or ready-made panels that take turns. A test starts a series under a key with
 * CheckTutorialStatus, goes on with NextTutorial and runs the app so that fades can end. The place
 * reached is kept in the preferences under that key, so a second check carries on from there.
 */
#include "engine/storage/Preferences.h"
#include "engine/ui/TestScreen.h"
#include "support/TemporaryHome.h"
#include "tutorials/balloons/OnBoardingController.h"

namespace Mokura::Tutorials {

namespace {

// A base of its own, listed before TestScreen: bases are built from left to right, so the
// temporary home is there before the app and goes after it.
struct DeviceWithHome {
  TemporaryHome home;
};

class Balloons : public DeviceWithHome, public TestScreen {
 protected:
  Balloons() {
    SceneObject& root = AddElement(*canvas, "Steps").Owner();
    steps = root.AddComponent<OnBoardingController>();
    UIRect& parent = AddElement(root, "Parent");
    UIRect& balloon = Box(parent, {100, 40});
    // Not 1, so that a test can tell a fade that returns to the balloon's own look from one that
    // ends fully opaque.
    balloon.GetComponent<Image>()->color.a = 0.8f;
    steps->BalloonParent = parent;
    steps->BalloonTransform = balloon;
    steps->Arrow = Box(balloon, {10, 10});
    steps->TextLabel = AddLabel(balloon, "");
    steps->Data = {{.Text = "one"},
                   {.Text = "two", .ArrowAnchorMax = {0.5f, 0}, .ArrowAnchorMin = {0.5f, 0}},
                   {.Text = "three"}};
    Frame();
  }
  // -1 means that nothing was stored, which a stored 0 couldn't be told from.
  int Stored() { return app.Service<Preferences>().GetInt("group", -1); }
  Ref<OnBoardingController> steps;
};

}  // namespace

TEST_F(Balloons, ASeriesGoesOnWhereItWasLeftAndIsSeenOnce) {
  steps->CheckTutorialStatus("group");
  app.Run(1);
  EXPECT_EQ(steps->TextLabel->text, "one");
  steps->NextTutorial();
  app.Run(1);
  steps->CheckTutorialStatus("group");  // the screen was opened again
  app.Run(1);
  EXPECT_EQ(steps->TextLabel->text, "two");
  EXPECT_NEAR(steps->Arrow->Owner().LocalEulerAngles().z, 180, 0.01f) << "it points down";
  steps->NextTutorial();
  steps->NextTutorial();
  app.Run(1);
  EXPECT_FALSE(steps->BalloonParent->Owner().IsActive());
  // A call after the end must not count on: with three steps, the number stays at 3.
  steps->NextTutorial();
  EXPECT_EQ(Stored(), 3);
}

// Both calls come while a fade may still be running. Were the half-faded alpha taken for the
// balloon's own, it would end below 0.8.
TEST_F(Balloons, WhoGoesOnInTheMiddleOfAFadeSeesTheNextOneInFull) {
  steps->CheckTutorialStatus("group");
  app.Run(0.3);
  steps->NextTutorial();
  app.Run(0.1);
  steps->NextTutorial();
  app.Run(1);
  EXPECT_EQ(steps->TextLabel->text, "three");
  EXPECT_NEAR(steps->BalloonTransform->GetComponent<Image>()->color.a, 0.8f, 0.001f);
}

// With UseData off, the controller shows the objects in Alternative. They start inactive, and each
// must come up to its own alpha of 0.5 and be switched off when its turn is over.
TEST_F(Balloons, PanelsFollowEachOtherWithTheirOwnLook) {
  steps->UseData = false;
  for (int i = 0; i < 2; ++i) {
    UIRect& panel = Box(*canvas, {50, 50});
    panel.GetComponent<Image>()->color.a = 0.5f;
    panel.Owner().SetActive(false);
    steps->Alternative.emplace_back(panel.Owner());
  }
  steps->CheckTutorialStatus("panels");
  app.Run(0.2);
  steps->NextTutorial();
  app.Run(1);
  EXPECT_FALSE(steps->Alternative[0]->IsActive());
  EXPECT_NEAR(steps->Alternative[1]->GetComponent<Image>()->color.a, 0.5f, 0.001f);
  steps->NextTutorial();
  app.Run(1);
  EXPECT_FALSE(steps->Alternative[1]->IsActive());
}

// y counts upwards, so {0, 1} is the top left. The third case is an area from 0.2 to 0.8 instead
// of a point, and counts as the centre.
TEST(GetAnchor, KnowsNinePlaces) {
  EXPECT_EQ(OnBoardingController::GetAnchor({0, 1}, {0, 1}), GridCell::TopLeft);
  EXPECT_EQ(OnBoardingController::GetAnchor({1, 0}, {1, 0}), GridCell::BottomRight);
  EXPECT_EQ(OnBoardingController::GetAnchor({0.2f, 0.2f}, {0.8f, 0.8f}), GridCell::Center);
  EXPECT_EQ(OnBoardingController::ArrowAngle(GridCell::Left), 90);
}

}  // namespace Mokura::Tutorials
