/*
 * Takes photos, thumbnails and screenshots in the running viewer and compares the pictures point
 * by point or looks at the files they end up in. The fixture opens the small project, and its
 * helpers tap controls, read the screen and find the text of a popup. Captures and saves run over
 * several frames, so each test steps the app until a callback, a routine or a file shows that they
 * are over.
 */
#include "app/RunningApp.h"
#include "app/SmallProject.h"
#include "core/events/EventManager.h"
#include "core/events/UIEvents.h"
#include "engine/storage/Files.h"
#include "engine/storage/UserFolders.h"
#include "engine/ui/Widgets.h"
#include "ui/popups/Popup.h"
#include "viewer/capture/CaptureResultMenuController.h"
#include "viewer/capture/CreationShare.h"
#include "viewer/capture/RecordCaptureUIController.h"
#include "viewer/resting/CaptureTools.h"

namespace Mokura {

namespace {

class Photos : public RunningApp {
 protected:
  void SetUp() override {
    // Set before the app opens the project, so that photos land in the test's own folder and not
    // in that of whoever runs it.
    app.Service<UserFolders>().pictures = home.Path() + "/Pictures";
    std::string file = home.Path() + "/My project.pmok";
    ASSERT_TRUE(WriteSmallProject(file));
    StartWithFile(file);
    ASSERT_TRUE(RunUntil([&] { return ShownScene() == "Place 1"; }));
    app.Run(2);
  }

  Viewer::RecordManager& Manager() { return *app.FindComponent<Viewer::RecordManager>(); }
  void TapControl(const char* path) {
    SceneObject* control = app.FindObject(path);
    ASSERT_TRUE(control) << path;
    Tap(Middle(*control->GetComponent<UIRect>()));
    app.Run(1);
  }
  // The step draws a frame first; without it the screen would still show the state before the last
  // change.
  Picture Seen() {
    app.Step(0.02f);
    return app.Service<Graphics>().ReadScreen();
  }
  // How many points differ in a part of the screen.
  static int Differences(const Picture& one, const Picture& other, Rect area) {
    int count = 0;
    for (int y = int(area.y); y < int(area.y + area.height); ++y) {
      for (int x = int(area.x); x < int(area.x + area.width); ++x) {
        Color a = one.At(x, y), b = other.At(x, y);
        // A point counts when its red, green and blue together are off by more than 0.1:
        // differences of 0.05, 0.04 and 0.03 add up to 0.12 and count, 0.03 in each does not.
        // Alpha is left out.
        count += std::abs(a.r - b.r) + std::abs(a.g - b.g) + std::abs(a.b - b.b) > 0.1f;
      }
    }
    return count;
  }
  // The text of the first popup that is shown, or an empty string when there is none.
  std::string Message() {
    for (auto* popup : app.FindComponents<Popup>()) {
      if (popup->IsShown()) return popup->Owner().GetComponentInChildren<Label>()->text;
    }
    return "";
  }
};

}  // namespace

TEST_F(Photos, ShowTheProjectWithTheMarkAndWithoutControls) {
  // Read while the button is there, to know later which part of the screen it covered.
  Rect back = app.FindObject("Back")->GetComponent<UIRect>()->ScreenArea();
  Picture before = Seen();
  TapControl("PhotoButton");
  TapControl("Shutter");
  ASSERT_TRUE(Manager().LastCapturedImage);
  Picture photo = Manager().LastCapturedImage->Pixels();
  ASSERT_EQ(Vec2(photo.width, photo.height), Vec2(before.width, before.height));

  // The same without any interface.
  auto* group = app.FindObject("SafeArea")->GetComponent<CanvasGroup>();
  EXPECT_EQ(group->alpha, 1) << "the controls are back";
  group->alpha = 0;
  Picture bare = Seen();
  group->alpha = 1;
  // The mark ends at y = 8 + 48 = 56, just where the rest begins. So the rest, down to 56 + 584 =
  // 640, must equal the bare picture while the mark differs from it.
  Rect mark{180, 8, 172, 48}, rest{0, 56, 360, 584};
  EXPECT_EQ(Differences(photo, bare, rest), 0);
  // Shows that the controls did cover points before; otherwise the comparison above would prove
  // nothing.
  EXPECT_GT(Differences(before, bare, back), 500);
  EXPECT_GT(Differences(photo, bare, mark), 500);

  auto& sheet = *app.FindComponent<Viewer::CaptureResultMenuController>();
  ASSERT_TRUE(sheet.parentContainer->IsActive());
  EXPECT_EQ(sheet.resultImage->sprite->texture, Manager().LastCapturedImage);
  auto& dialogs = app.Service<FileDialogs>();
  std::string copy = home.Path() + "/copy.png";
  // The dialog's answer has to be ready before the click that opens it.
  dialogs.Script(copy);
  sheet.shareButton->Click();
  ASSERT_TRUE(RunUntil([&] { return Files::Exists(copy) && !IsBusy(); }));
  EXPECT_EQ(dialogs.Shown().back().folder, home.Path() + "/Pictures");
  EXPECT_TRUE(dialogs.Shown().back().name.starts_with("My project 20")) << dialogs.Shown().back().name;
  EXPECT_EQ(*DecodePicture(*Files::Read(copy)), photo);

  // The first Escape closes only the sheet, the second leaves the photo mode.
  Press("Escape");
  EXPECT_FALSE(sheet.parentContainer->IsActive());
  Press("Escape");
  app.Run(1);
  EXPECT_FALSE(app.FindObject("Shutter"));
  EXPECT_EQ(Differences(Seen(), before, rest), 0) << "all is as it was";
}

TEST_F(Photos, WaitForEachOther) {
  std::vector<TexturePtr> photos;
  int begun = 0, ended = 0;
  bool isMixed = false;
  Subscription start =
      Listen<UIEvents::ScreenCaptureStartEvent>([&](auto&) { isMixed |= ++begun != ended + 1; });
  Subscription finish = Listen<UIEvents::ScreenCaptureFinishEvent>([&](auto&) { ++ended; });
  // Both are asked for in the same frame, so the second has to wait for its turn.
  for (int i = 0; i < 2; ++i) Manager().Capture(false, [&](TexturePtr photo) { photos.push_back(photo); });
  app.Run(1.5);
  ASSERT_EQ(photos.size(), 2u);
  EXPECT_EQ(ended, 2);
  EXPECT_FALSE(isMixed);
  EXPECT_EQ(photos[0]->Pixels(), photos[1]->Pixels());
}

TEST_F(Photos, GoIntoTheUsersFolderOverNothingThatIsThere) {
  auto& manager = Manager();
  std::string picture = home.Path() + "/marker.png", folder = home.Path() + "/Pictures";
  int reported = 0;
  Subscription report = Viewer::RecordManager::ImageFinishedSaving.Subscribe([&] { ++reported; });
  auto save = [&](const char* content) {
    ASSERT_TRUE(Files::Write(picture, content));
    auto saving = manager.StartRoutine(Viewer::RecordManager::SaveExisting(picture, true));
    ASSERT_TRUE(RunUntil([&] { return !saving.IsRunning(); }));
  };
  save("first");
  save("second");
  // The same content makes no third file, but it is reported as saved all the same, hence three
  // reports and two files.
  save("second");  // it is there already
  EXPECT_EQ(*Files::ReadText(folder + "/marker.png"), "first");
  EXPECT_EQ(*Files::ReadText(folder + "/marker (2).png"), "second");
  EXPECT_EQ(reported, 3);
  auto saving = manager.StartRoutine(Viewer::RecordManager::Save(Bytes{1, 2, 3}, "Mokura", false));
  ASSERT_TRUE(RunUntil([&] { return !saving.IsRunning(); }));
  // The two markers and the picture saved from bytes.
  ASSERT_EQ(Files::List(folder).size(), 3u);
  EXPECT_EQ(*Files::Read(Files::List(folder)[0]), (Bytes{1, 2, 3}));
  EXPECT_EQ(Viewer::RecordManager::ScreenShotNumber(), 1);

  // The path now leads to a file, in which no picture can be put. The save has to end with a
  // message and without a report, so the count stays at 3.
  app.Service<UserFolders>().pictures = picture;  // no folder at all
  save("third");
  EXPECT_EQ(reported, 3);
  EXPECT_TRUE(Message().starts_with("The picture can't be saved.")) << Message();
}

TEST_F(Photos, AreNotTakenByTheRecordingState) {
  auto& manager = Manager();
  auto& panel = *app.FindComponent<Viewer::RecordCaptureUIController>();
  Label& timer = AddLabel(*app.FindObject("Canvas"), "");
  manager.Timer = timer;
  Raise(UIEvents::RecordCaptureSwitchEvent(true));
  panel.OnCaptureButtonClicked();
  // 61.5 seconds are one minute and one whole second; the half is cut off.
  app.Run(61.5);
  EXPECT_EQ(timer.text, "01:01");
  EXPECT_FALSE(manager.UIShow);
  panel.OnCaptureButtonClicked();
  EXPECT_EQ(timer.text, "00:00");
  EXPECT_TRUE(manager.UIShow);
  // The same button ran the recording, so no photo may have come of it.
  EXPECT_FALSE(manager.LastCapturedImage);
}

TEST_F(Photos, ThumbnailsAreTheSquareInTheMiddle) {
  auto& share = app.CreateObject("Share").AddComponent<Viewer::CreationShare>();
  share.disableObjectsWhenCapture = {*app.FindObject("SafeArea")};
  bool isDone = false;
  std::string file = home.Path() + "/AssetData/Temp/CapturedThumbnail.jpg";
  for (bool canWrite : {true, false}) {
    isDone = false;
    ASSERT_TRUE(Files::Delete(file));
    // Writing below the path makes a folder of it, so the thumbnail can't be written there. The
    // callback has to come even then, or whoever waits for it would wait forever.
    if (!canWrite) ASSERT_TRUE(Files::Write(file + "/taken", "by a folder"));
    share.CaptureCreation([&] { isDone = true; }, true);
    ASSERT_TRUE(RunUntil([&] { return isDone; })) << canWrite;
    EXPECT_EQ(share.CapturedTexture()->Width(), 570);
    // The screen is 360 wide and 360 * 4 / 5 = 288.
    EXPECT_EQ(share.ShareTexture()->Width(), 288) << "four fifths of the screen";
    EXPECT_EQ(share.ShareTexture()->Height(), 288);
  }
  // It was hidden for each capture and has to be back, also after the one that could not be
  // written.
  EXPECT_TRUE(app.FindObject("SafeArea"));

  auto& tool = Camera::Main(app)->Owner().AddComponent<Viewer::ScreenCapturePNG>();
  tool.resWidth = 64, tool.resHeight = 36;
  Press("k");
  std::string folder = home.Path() + "/screenshots";
  auto isWritten = [&] {  // until then it lies there under another name
    auto files = Files::List(folder);
    return files.size() == 1 && files[0].ends_with(".png");
  };
  ASSERT_TRUE(RunUntil(isWritten));
  // The width set on the tool counts, not the 360 of the screen.
  EXPECT_EQ(DecodePicture(*Files::Read(Files::List(folder)[0]))->width, 64);
}

}  // namespace Mokura
