// The editor's tutorial, from its place in the menu to its end.
#include "app/Editing.h"
#include "app/TutorialPlayer.h"
#include "backend/Locations.h"
#include "backend/projects/CurrentProject.h"
#include "backend/projects/StoredProject.h"
#include "editor/menus/SimpleBuildMenuController.h"
#include "engine/device/WindowClosing.h"
#include "project/RichProject.h"
#include "tutorials/OnboardingManager.h"
#include "tutorials/editor_story/SimpleBuildOnboardStory.h"

namespace Mokura {

namespace {

struct Hand {
  // Becomes the end of the test's name, so it may hold just letters, digits and underscores.
  const char* name;
  DeviceProfile profile;
  // Goes to the player alone and decides whether it sends touches or mouse events. The profile
  // describes the device separately.
  bool isMouse;
};

// Each test is its own driver: the parameter is read in the constructor because the app's device
// has to be chosen before anything starts.
class Learning : public testing::TestWithParam<Hand>, public AppDriver {
 protected:
  Learning() : AppDriver(GetParam().profile, Display::None) {}

  void OpenSample() {
    Start([this] { app.LoadScene("WebInterface"); });
    ASSERT_TRUE(RunUntil([&] { return IsOn("WebInterface"); }));
    std::string sample = ProjectOpener::Samples().at(0);
    ASSERT_TRUE(app.Service<ProjectOpener>().EditFile(sample));
    // The scene being on is not enough. The project must be shown and the loading panel gone, or
    // the first taps would meet the panel.
    ASSERT_TRUE(RunUntil([&] {
      return IsOn("StudioSimpleBuildMode_CustomInteraction") && !ShownScene().empty() &&
             !app.FindObject("LoadingPanel");
    }));
    app.Run(1);
    manager = app.FindComponent<Editor::CreationManager>();
    // Set to a known value, so that Describe can show whether the tutorial gave it back.
    manager->Snap = true;
  }
  void Press(const std::string& text) {
    // Unlike the player's Press, this one waits for the button and fails the test when it does not
    // come.
    ASSERT_TRUE(RunUntil([&] { return FindButton(text); })) << text;
    Tap(Middle(*FindButton(text)));
    app.Run(0.7);
  }
  void StartTutorial() {
    Tap(Middle(*app.FindObject("Menu")->GetComponent<Button>()));
    app.Run(0.7);
    Press("Tutorial");
  }
  bool IsOver() { return !app.FindComponent<Tutorials::OnboardingManager>()->CurrentStory(); }

  // The user's view, objects and settings.
  std::string Describe() {
    std::string text;
    for (auto* data : app.FindComponents<ComponentMetaData>()) {
      Vec3 place = data->Owner().Position();
      text += data->metaData.uid.Get() + " " + std::to_string(place.x) + " " + std::to_string(place.y) + "\n";
    }
    SceneObject& camera = manager->GetCurrentCamera()->Owner();
    // The point one unit ahead of the camera holds its place and its direction in three numbers,
    // so moving or turning it changes the text.
    Vec3 ahead = camera.Position() + camera.ForwardDirection();
    for (float value : {ahead.x, ahead.y, ahead.z, manager->GetCurrentCamera()->fieldOfView}) {
      // Rounded to hundredths, 1.234 becoming 123, so that tiny differences after a restored view
      // do not count.
      text += std::to_string(int(std::lround(value * 100))) + " ";
    }
    bool canShare = app.FindComponent<Editor::SimpleBuildMenuController>()->shareButton->interactable;
    return text + (manager->Snap ? "snaps " : "") + (canShare ? "can share" : "");
  }
  static std::string ProjectFile() { return *Locations::Instance().ProjectFile(CurrentProject().ID); }
  std::string SavedProject() {
    StoredProject project(CurrentProject().ID);
    // Read before the tap, because a changed version is the sign that this save has reached the
    // storage and not an earlier one.
    std::string before = project.Version();
    Tap(Middle(*app.FindObject("Menu")->GetComponent<Button>()));
    app.Run(0.7);
    Press("Save");
    EXPECT_TRUE(RunUntil([&] { return project.Version() != before && !IsBusy(); }));
    app.Run(1);
    // The namespace is needed: inside the class, plain Describe means the member that tells of the
    // editor and not of a file.
    return Mokura::Describe(ProjectFile());
  }

  std::string PlayHalf() {  // returns the project
    OpenSample();
    std::string saved = SavedProject();
    StartTutorial();
    // Three steps, up to the zoom, leave the story running with the view already changed.
    // EXPECT_TRUE is used because ASSERT_TRUE can't stand in a function that returns a value.
    for (int i : {0, 1, 2}) {
      EXPECT_TRUE(player.WaitFor(TutorialPlayer::Steps()[i]));
      EXPECT_TRUE(player.Play(TutorialPlayer::Steps()[i]));
    }
    return saved;
  }

  // Empty until OpenSample has filled it, so Describe can't be called earlier.
  Ref<Editor::CreationManager> manager;
  TutorialPlayer player{*this, GetParam().isMouse};
};

}  // namespace

TEST_P(Learning, TheTutorialCanBePlayedToItsEndAndLeavesEverythingAsItWas) {
  OpenSample();
  std::string before = Describe(), saved = SavedProject();
  StartTutorial();
  for (const auto& step : TutorialPlayer::Steps()) {
    // ASSERT_TRUE, since no later card can come once a step has failed.
    ASSERT_TRUE(player.WaitFor(step)) << step.message;
    ASSERT_TRUE(player.Play(step)) << step.message;
  }
  ASSERT_TRUE(RunUntil([&] { return IsOver(); }));
  app.Run(1);
  EXPECT_EQ(Describe(), before);
  // Describe covers what the editor shows, and saving once more covers what would reach the file.
  // Both have to match the time before the tutorial.
  EXPECT_EQ(SavedProject(), saved);
}

INSTANTIATE_TEST_SUITE_P(Hands, Learning,
                         testing::Values(Hand{"Fingers", {"small phone", 390, 844, 160, 0, 0, false}, false},
                                         Hand{"Mouse", {"desktop", 640, 400, 48, 0, 0, true}, true}),
                         [](auto& info) { return info.param.name; });

// --- On a phone

using LeavingTheTutorial = Learning;
// The alias gives these tests a suite name of their own, so they run with the phone alone and not
// with both hands of the suite above.
INSTANTIATE_TEST_SUITE_P(Phone, LeavingTheTutorial,
                         testing::Values(Hand{"Phone", {"small phone", 390, 844, 160, 0, 0, false}, false}),
                         [](auto& info) { return info.param.name; });

TEST_P(LeavingTheTutorial, InAnyStepTheCrossGivesTheEditorBackAndShowsWhereToBeginAgain) {
  OpenSample();
  std::string before = Describe();
  const auto steps = TutorialPlayer::Steps();
  // Each round begins the tutorial anew and plays up to the step it leaves. With 13 steps, the
  // first round plays none and the last one 12.
  for (size_t left = 0; left < steps.size(); ++left) {
    SCOPED_TRACE(steps[left].message);
    StartTutorial();
    for (size_t i = 0; i < left; ++i) {
      ASSERT_TRUE(player.WaitFor(steps[i]));
      ASSERT_TRUE(player.Play(steps[i]));
    }
    ASSERT_TRUE(player.WaitFor(steps[left]));
    Tap(Middle(*player.Card().closeButton));
    // The card comes back after the story is over, so both are awaited: no story, and the title of
    // the farewell.
    ASSERT_TRUE(RunUntil([&] { return IsOver() && player.Card().title->text == "SKIP TUTORIAL"; }));
    app.Run(0.7);
    Rect entry = FindButton("Tutorial")->Frame().ScreenArea();
    Vec2 spot = WidgetProxy::Root().pointMarker->middlePoint->ScreenArea().Center();
    // The marker's middle has to lie within 2 pixels of the menu entry, which is what shows where
    // to begin again.
    EXPECT_LT(glm::distance(spot, entry.Center()), 2);
    Press("OK");
    // Compared with the state before the first round, so small changes can't add up unseen from
    // one round to the next.
    EXPECT_EQ(Describe(), before);
  }
  auto& tutorials = *app.FindComponent<Tutorials::OnboardingManager>();
  // Started and ended without a frame between them, which no tap could do. The second that follows
  // lets late arrivals do their damage, if they can.
  tutorials.StartStory(std::make_unique<Tutorials::SimpleBuildOnboardStory>());
  tutorials.EndStory();  // its pictures are still on their way
  app.Run(1);
  EXPECT_EQ(Describe(), before);
}

TEST_P(LeavingTheTutorial, WhoLeavesTheEditorInTheMiddleFindsTheProjectAsItWas) {
  std::string saved = PlayHalf();
  app.LoadScene("WebInterface");
  app.Run(0.5);
  EXPECT_FALSE(player.Card().IsShown());
  // Reads the file as it is. SavedProject would save first and so hide what leaving has done to
  // it.
  EXPECT_EQ(Mokura::Describe(ProjectFile()), saved);
}

TEST_P(LeavingTheTutorial, AndSoDoesWhoClosesTheWindow) {
  std::string saved = PlayHalf();
  app.Service<WindowClosing>().Request();
  app.Run(0.7);
  // This does save, in the middle of the story, so the file must receive the user's project and
  // not the tutorial's objects.
  Press("Save and exit");
  ASSERT_TRUE(RunUntil([&] { return app.IsQuitRequested(); }));
  EXPECT_EQ(Mokura::Describe(ProjectFile()), saved);
}

}  // namespace Mokura
