/*
 * Drives the running app as a user would and checks what that user then sees: scenes, messages,
 * pictures and the way home. Tests on Tour begin with the small project already open, while those
 * on Opening put their files in place first and then start the app themselves. Both wait with
 * RunUntil where the time is unknown, as for a load, and use app.Run with fixed seconds for
 * movements and pauses. Order matters, since files, records and settings have to be there before
 * the step that reads them. The last test needs no app and checks how command line words are
 * parsed.
 */
#include "app/Arguments.h"
#include "app/HomePage.h"
#include "app/OpenSmallProject.h"
#include "backend/Locations.h"
#include "backend/analytics/Analytics.h"
#include "backend/loading/IBackgroundMusic.h"
#include "backend/projects/ProjectPictures.h"
#include "core/events/ProjectSceneEvents.h"
#include "core/project/ComponentMetaData.h"
#include "core/state/GameStatic.h"
#include "engine/ar/ARSession.h"
#include "engine/ar/SimulatedRoom.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/storage/Files.h"
#include "loading/LoadingProject.h"
#include "scene_objects/annotations/AnnotationPanel.h"
#include "scene_objects/images/ImageObjectLoader.h"
#include "ui/popups/Popup.h"
#include "viewer/loader/EditorManager.h"
#include "viewer/scenes/SceneScrollRect.h"
#include "web/WebInterfaceSceneController.h"

namespace Mokura {

namespace {

// A user with the small project, from the start of the app to its home screen and back.
class Tour : public OpenSmallProject {
 protected:
  // The scene that is shown must hold an object with this uid, because the first match is taken
  // without a check for none. It is looked up anew at each call, so after a reload it gives the
  // new object and not the old one.
  SceneObject& Placed(const std::string& uid) { return ComponentMetaData::WithUID(uid).at(0)->Owner(); }
  float ChairX() { return Placed("chair").LocalPosition().x; }

  // What the user sees there: the object covers what is behind it.
  Color Seen(Vec3 place) {
    // One frame is drawn before the camera is asked, so that the point and the picture read below
    // belong to the same state.
    app.Step(0.02f);
    Vec3 point = Camera::Main(app)->WorldToScreen(place);
    return app.Service<Graphics>().ReadScreen().At(int(point.x), int(point.y));
  }
  // The differences of the three channels are added up, so 0.02 in each makes 0.06 and no longer
  // counts as alike. Transparency plays no part.
  static bool IsAlike(Color a, Color b) {
    return std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b) < 0.05f;
  }
};

}  // namespace

TEST_F(Tour, BeginsNearTheFirstThingsWithThoseOfAllScenesInSight) {
  // An almost square screen leaves little width to spare, which makes it hard to come near and
  // still keep the wide box below in sight.
  app.Service<Screen>().Set(600, 640, 160);
  const Camera& eye = *Camera::Main(app);
  // The two expectations pull against each other: the camera must not retreat beyond 8.5, yet has
  // to show all from x -2.5 to 2.5. The chair stands at -2 in the first scene and at 0 in the
  // second, so the box leaves half a unit beside it.
  EXPECT_LT(eye.Owner().Position().z, 8.5f);
  EXPECT_TRUE(eye.ShowsWhole({{-2.5f, 0, -0.5f}, {2.5f, 1, 0.5f}})) << "the chair is elsewhere in each";
}

TEST_F(Tour, LeadsThroughAllScenesAndHomeAndBackAgain) {
  // Points half a unit above the floor, where the chair is in the first scene and where it will be
  // in the second.
  Vec3 seat{-2, 0.5f, 0}, nextSeat{0, 0.5f, 0};
  Color chair = Seen(seat);
  // If both places looked alike now, finding the chair's color at the next seat later on would
  // prove nothing.
  EXPECT_FALSE(IsAlike(chair, Seen(nextSeat))) << "the chair can be seen, in its place";

  Raise(TriggerNextScene(""));
  // A tenth of a second is inside the movement, so x has to lie strictly between -2 and 0. A chair
  // that stood still or jumped would fail one of the two checks.
  app.Run(0.1);
  EXPECT_GT(ChairX(), -2) << "it glides";
  EXPECT_LT(ChairX(), 0);
  app.Run(1);
  // Compared exactly: the glide has to end on the stored place and not merely close to it.
  EXPECT_EQ(ChairX(), 0);
  EXPECT_TRUE(IsAlike(Seen(nextSeat), chair));
  Raise(TriggerPrevScene(""));
  app.Run(1);
  EXPECT_EQ(ShownScene(), "Place 1");

  // The buttons count from 0, so 1 is the second scene. The step back above has made sure that it
  // is not the one already shown.
  Tap(Middle(*app.FindComponent<Viewer::SceneScrollRect>()->GetSceneButtons()[1]));
  app.Run(1);
  EXPECT_EQ(ShownScene(), "Place 2");

  Press("Escape");
  ASSERT_TRUE(RunUntil([&] { return IsOn("WebInterface"); }));
  // The manager of the closed project has to be gone before the file is opened again, or the
  // second opening could meet the first one's state.
  EXPECT_FALSE(Viewer::EditorManager::current);
  app.Run(0.2);
  LookAtFile(file);
  ASSERT_TRUE(RunUntil([&] { return ShownScene() == "Place 1"; }));
  app.Run(2);
  // The project was left in its second scene with the chair at 0. Opened again it starts in the
  // first, so the chair is back at -2.
  EXPECT_EQ(ChairX(), -2);
}

TEST_F(Tour, AnotherFileTakesThePlaceOfTheFirst) {
  // Held as a Ref because it is asked after the old project is gone, when it has to turn false. A
  // plain reference could not tell.
  Ref<SceneObject> chair = Placed("chair");
  auto project = *ProjectOpener::ReadFile(file);
  // The new name tells the second project from the first. Waiting for "Place 1" would succeed at
  // once with the old scene still there.
  project->sceneSettings->sceneInfos[0]->sceneAlias = "Elsewhere";
  Viewer::EditorManager::current->OnLoadData("", project);
  ASSERT_TRUE(RunUntil([&] { return ShownScene() == "Elsewhere"; }));
  EXPECT_FALSE(chair);
  EXPECT_EQ(ChairX(), -2);
}

TEST_F(Tour, EscapeClosesAnAnnotationFirst) {
  auto& text = *app.FindComponent<AnnotationPanel>()->panel;
  // The note has no button to aim at, so the tap goes to where the camera draws its position.
  Vec3 point = Camera::Main(app)->WorldToScreen(Placed("note").Position());
  Tap({point.x, point.y});
  app.Run(0.5);
  EXPECT_TRUE(text.IsShow());
  Press("Escape");
  EXPECT_FALSE(text.IsShow());
  // The same key leads home when no annotation is open, as in the tour above. Here it may close
  // the panel but must not leave the viewer.
  EXPECT_TRUE(IsOn("CreationViewerAR"));
}

namespace {

class Opening : public RunningApp {
 protected:
  // The text of the message that the user has to answer.
  std::string Message() {
    // Takes the first popup that is shown and, in it, the first label found. Popups that exist but
    // are hidden are passed over.
    for (auto* popup : app.FindComponents<Popup>()) {
      if (popup->IsShown()) return popup->Owner().GetComponentInChildren<Label>()->text;
    }
    // Empty stands for "no popup yet", which lets the tests wait until the text is no longer
    // empty.
    return "";
  }
};

}  // namespace

TEST_F(Opening, AProjectOfThisDeviceNeedsNoNetwork) {
  const Locations& where = Locations::Instance();
  // The file and its record go to the places the app itself uses for the id "small", before the
  // app starts. The request below names just that id.
  ASSERT_TRUE(WriteSmallProject(*where.ProjectFile("small")));
  RoomDB record("small");
  record.Name = "Three places";
  ASSERT_TRUE(Files::Write(*where.ProjectRecord("small"), ToJson(record)));
  app.LoadScene("Splashscreen");
  ASSERT_TRUE(RunUntil([&] { return IsOn("WebInterface"); }));
  TellApp("view", {{"projectId", "small"}});
  // Two waits in this order, since the way to the first scene has to lead through the loading
  // scene. Waiting for "Place 1" alone would not notice if it were skipped.
  EXPECT_TRUE(RunUntil([&] { return IsOn("LoadingScene"); }));
  EXPECT_TRUE(RunUntil([&] { return ShownScene() == "Place 1"; }));
  // Several scenes have been loaded by now, and a second instance would mean that one of them
  // brought its own.
  EXPECT_EQ(app.FindComponents<Analytics>().size(), 1);
  EXPECT_TRUE(app.Bindings().Find<IBackgroundMusic>()) << "who plays a project's music while it is fetched";
}

TEST_F(Opening, APageThatLoadsTakesTheErrorAway) {
  app.LoadScene("Splashscreen");
  ASSERT_TRUE(RunUntil([&] { return IsOn("WebInterface"); }));
  app.Run(1);
  auto& shell = Web::WebInterface::Instance();
  auto& page = *shell.GetComponent<WebView>();
  auto& error = *app.FindComponent<Web::WebInterfaceSceneController>()->ErrorPanel;
  // The events are raised by hand, so the outcome does not depend on a real page. After each one,
  // either the error panel or the page is visible, never both.
  page.PageFailed.Raise(page, pageCrashed, "");
  EXPECT_TRUE(error.IsActive() && !shell.IsVisible());
  page.PageFinished.Raise(page, 200, "");
  EXPECT_TRUE(!error.IsActive() && shell.IsVisible());
}

TEST_F(Opening, AFileCanBeOpenedWhereThereIsNoHomePage) {
  ASSERT_TRUE(WriteSmallProject(home.Path() + "/small.pmok"));
  app.LoadScene("Splashscreen");
  // Asked for right after the first scene, without waiting for "WebInterface" as the two tests
  // above do.
  LookAtFile(home.Path() + "/small.pmok");
  EXPECT_TRUE(RunUntil([&] { return ShownScene() == "Place 1"; }));
}

// It may bear the id of one of the user's projects.
TEST_F(Opening, AFileThatIsOnlyLookedAtLeavesNothingBehind) {
  const Locations& where = Locations::Instance();
  std::string plain = home.Path() + "/plain.pmok", file = home.Path() + "/small.pmok";
  // The device already holds a project "small" of the user's, apart from the file that will be
  // looked at.
  ASSERT_TRUE(WriteSmallProject(plain) && WriteSmallProject(*where.ProjectFile("small")));
  ASSERT_TRUE(Files::Write(*where.ProjectPicture("small", "mine"), EncodePng(Picture(4, 4, Color::Blue))));
  // The picture "photo" lies with "theirs" and "mine" with "small". As Pack is given "theirs"
  // below, the two pictures reach the viewer from different places.
  ASSERT_TRUE(Files::Write(*where.ProjectPicture("theirs", "photo"), EncodePng(Picture(4, 4, Color::Red))));
  auto project = *ProjectOpener::ReadFile(plain);
  auto& images = project->sceneList.scenes[0]->data->imageData;
  // One word serves as the object's uid and as its picture's hash, so the loop further down can
  // find the object by the picture's name.
  for (const char* picture : {"photo", "mine"}) {
    images.push_back(NewRecord<ImageObjectData>(picture, {"0", "0", "0"}));
    images.back()->imgHash = picture;
  }
  ASSERT_TRUE(PmokLoader::CreatePmok(1, *project, plain));
  ASSERT_TRUE(Files::Write(file, ProjectPictures::Pack(*Files::Read(plain), "theirs")->content));

  // Lists what is stored below the projects' folder. Taken before the start and again at home, it
  // shows a file that was added as well as one that was removed.
  auto kept = [&] { return Files::ListBelow(where.SaveData() + "Creations"); };
  std::vector<std::string> before = kept();
  StartWithFile(file);
  ASSERT_TRUE(RunUntil([&] { return ShownScene() == "Place 1"; }));
  for (const char* picture : {"photo", "mine"}) {
    auto* image = ComponentMetaData::WithUID(picture).at(0)->GetComponent<ImageObjectLoader>();
    // A placeholder is a loaded texture too, so both conditions are needed to know that the real
    // picture has come.
    EXPECT_TRUE(RunUntil([&] { return image->LoadedTexture() && !image->IsPlaceholder; })) << picture;
  }
  Press("Escape");
  ASSERT_TRUE(RunUntil([&] { return IsOn("WebInterface"); }));
  EXPECT_EQ(kept(), before);
  // The two entries are "small" and "theirs", made above. A third would be something that the
  // looked-at file left.
  EXPECT_EQ(Files::List(where.SaveData() + "Creations").size(), 2u);
}

TEST_F(Opening, CanBeLeftInTheMiddle) {
  ASSERT_TRUE(WriteSmallProject(home.Path() + "/small.pmok"));
  StartWithFile(home.Path() + "/small.pmok");
  ASSERT_TRUE(RunUntil([&] { return IsOn("CreationViewerAR"); }));
  // Long enough for the loading to be under way, short enough that its panel still offers the
  // button clicked next.
  app.Run(0.1);
  app.FindComponent<LoadingProject>()->loadingPanel->GetComponentInChildren<Button>()->Click();
  ASSERT_TRUE(RunUntil([&] { return IsOn("WebInterface"); }));
  // Whatever is still on its way from the abandoned load gets three seconds to arrive, so that it
  // would disturb the second opening if it could.
  app.Run(3);
  LookAtFile(home.Path() + "/small.pmok");
  EXPECT_TRUE(RunUntil([&] { return ShownScene() == "Place 1"; }));
}

TEST_F(Opening, AProjectThatIsNowhereSaysSoAndLeadsHome) {
  Start([&] { app.Service<ProjectOpener>().ViewProject("nowhere"); });
  ASSERT_TRUE(RunUntil([&] { return !Message().empty(); }));
  EXPECT_EQ(Message(), "Project failed to open or project does not exists");
  FindButton("OK")->Click();
  app.Run(1);
  // OK only answers the message here, and Escape then leads home. In the next test OK alone does
  // both.
  Press("Escape");
  EXPECT_TRUE(RunUntil([&] { return IsOn("WebInterface"); }));
}

TEST_F(Opening, AProjectOfANewerVersionSaysSoAndLeadsHome) {
  auto project = std::make_shared<PmokLoader::PMOKData>();
  project->pmokversion = 7;
  Start([&] { app.Service<ProjectOpener>().OpenFile("new.pmok", project); });
  const std::string wanted = "File version unrecognizable. Try to update the app. Version found:7";
  // Waits for the whole text, which ends in the number set above. If it never comes, the message
  // that is there instead gets printed.
  ASSERT_TRUE(RunUntil([&] { return Message() == wanted; })) << Message();
  FindButton("OK")->Click();
  EXPECT_TRUE(RunUntil([&] { return IsOn("WebInterface"); }));
}

TEST_F(Opening, InAROnADeviceWithoutItShowsTheProjectIn3D) {
  ASSERT_TRUE(WriteSmallProject(home.Path() + "/small.pmok"));
  StartWithFile(home.Path() + "/small.pmok");
  ASSERT_TRUE(RunUntil([&] { return IsOn("CreationViewerAR"); }));
  // Both settings are made once the viewer is on and before a scene is shown, while the choice
  // between AR and 3D can still be influenced.
  app.Service<ARSession>().Room()->support = ARDevice::Support::Unsupported;
  GameStatic::CurrentOpenMode = GameStatic::OpenProjectMode::AR;
  EXPECT_TRUE(RunUntil([&] { return ShownScene() == "Place 1"; }));
  EXPECT_EQ(Message(), "This device can't show AR. The project opens in 3D.");
}

TEST(Arguments, SayWhatIsWrong) {
  struct Case {
    std::vector<std::string> words;
    std::string result;  // what is opened, or the error
  };
  // A success is written as kind, value and config run together: "--project abc" is kind 2 with
  // the value abc, so "2abc", and "--host view" with a config is 3, view and the JSON. An error is
  // its whole text. "--dev" leaves no trace in the result.
  const Case cases[] = {
      {{}, "0"},
      {{"my.pmok"}, "1my.pmok"},
      {{"--project", "abc"}, "2abc"},
      {{"--host", "view", "--config", R"({"projectId": 7})"}, R"(3view{"projectId": 7})"},
      {{"--host", "view"}, R"(--host view needs a project: --config '{"projectId": "ID"}')"},
      {{"--host", "scan"}, "3scan"},
      {{"--host", "scan", "--config", "ann"}, "--config needs one text: JSON"},
      {{"--dev", "--project", "abc"}, "2abc"},
      {{"--host", "edit"}, "--host needs what the host app wants: view or scan"},
      {{"--host", "view", "--config"}, "--config needs one text: JSON"},
      {{"--help"}, "4"},
      {{"--projekt", "abc"}, "there is no option --projekt"},
      {{"--project"}, "--project needs the project's id"},
      {{"--project", "../x"}, "\"../x\" is no project id"},
      {{"a.pmok", "b.pmok"}, "only one project can be opened: what is b.pmok?"},
  };
  for (auto& [words, result] : cases) {
    auto arguments = Arguments::Parse(words);
    // One comparison serves both outcomes. They can't be confused, as a success begins with the
    // digit of its kind and none of the errors listed does.
    EXPECT_EQ(arguments ? std::to_string(int(arguments->kind)) + arguments->value + arguments->config
                        : arguments.Error(),
              result);
  }
}

}  // namespace Mokura
