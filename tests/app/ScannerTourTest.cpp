/*
 * Drives the marker scanner in a room whose camera the tests move themselves, and checks what
 * appears on the printed markers. The usual path is KnowMarkers, then OpenScanner, then a wait for
 * the room's prints; LookAt has nothing to aim at before that. From there the tests follow markers
 * as they are found, placed, lost and found again, through the camera's view, through direct calls
 * of OnFound and OnLost, or through a film played as the camera. Loading and tracking take time,
 * so conditions are polled with Wait, and Rest gives the app time between steps.
 */
#include "app/ScannerTour.h"
#include "backend/Locations.h"
#include "core/events/AREvents.h"
#include "core/events/EventManager.h"
#include "core/project/ComponentMetaData.h"
#include "engine/ar/StillCamera.h"
#include "engine/ar/Views.h"
#include "engine/codes/QRCode.h"
#include "engine/render/Camera.h"
#include "engine/render/MeshRenderer.h"
#include "engine/storage/Storage.h"
#include "engine/ui/Toggle.h"
#include "markers/content/ObjectMarkerOverlay.h"
#include "markers/qr/QRCaptureController.h"
#include "viewer/capture/CaptureResultMenuController.h"
#include "viewer/capture/RecordCaptureUIController.h"
#include "viewer/scenes/SceneScrollRect.h"

namespace Mokura {

namespace {

class Scan : public ScannerTour {
 public:
  // From above, near enough to see no others. They lie side by side, the newest first.
  void LookAt(float print) {
    // Neighbouring prints are 0.37 m apart along z: 1 aims at the second print and 0.5 at the
    // middle, 0.185 m from both. The room must have a print by then.
    Vec3 first = room().Prints().at(0).pose.position;
    Vec3 place = first + Vec3(0, 0, 0.37f) * print;
    room().MoveCamera(place + Vec3(0.2f, 0.5f, 0), place);
  }
  void LookAway() { room().MoveCamera({0, 1.5f, 0}, {0, 1.5f, 2}); }
  SceneObject& Content(const std::string& markerId) {
    // Needs a target that already has its markerLoader, so the tests wait for IsPlaced first.
    return *Target(markerId).markerLoader->AssetDataParent;
  }
  Vec2 ChairOf(const std::string& markerId) {
    // Several projects can have a chair, so only one below this marker's content counts. The point
    // lies 0.4 above the chair's origin, in its own coordinates. Without such a chair the result
    // is the screen's origin.
    for (ComponentMetaData* chair : ComponentMetaData::WithUID("chair")) {
      if (!chair->Owner().IsChildOf(Content(markerId))) continue;
      return Vec2(Camera::Main(app)->WorldToScreen(chair->Owner().ToWorld({0, 0.4f, 0})));
    }
    return Vec2(0);
  }
  std::string SceneOf(const std::string& projectId) {
    auto scene = app.FindComponent<SceneProjectDataManager>()->GetProjectScene(projectId)->CurrentScene();
    // Without a current scene the name is empty, so a comparison fails instead of reading through
    // null.
    return scene ? scene->SceneInfo->sceneAlias : "";
  }
  bool IsSaid(const std::string& text) {
    return std::ranges::any_of(app.FindComponents<Label>(),
                               [&](Label* label) { return label->text == text; });
  }
  bool IsStripShown() {
    // Judged by the alpha of its CanvasGroup, so a strip that is still fading counts as shown.
    return app.FindComponent<Viewer::SceneScrollRect>(true)->GetComponent<CanvasGroup>()->alpha > 0;
  }
};

// Leaves a white border of 4 code pixels on each side, the quiet zone that QR readers expect, and
// enlarges the whole by 12. A code 21 wide becomes 29 with its border and 348 in the result.
Picture PrintedCode(const std::string& text) {
  Picture code = *MakeQRCode(text);
  Picture print(code.width + 8, code.height + 8, Color::White);
  for (int y = 0; y < code.height; ++y) {
    for (int x = 0; x < code.width; ++x) print.Set(x + 4, y + 4, code.At(x, y));
  }
  return Resized(print, print.width * 12, print.height * 12);
}

}  // namespace

TEST_F(Scan, BringsProjectsToPrintsOnTheTable) {
  constexpr const char *harbour = "little-harbour", *whale = "harbour-whale";
  // The last of the list is the newest and gets the first print: LookAt(0) finds harbour,
  // LookAt(1) whale.
  KnowMarkers({whale, harbour},
              "function OnTap(name) Mokura_ChangeScene(\"little-harbour\", \"Place 2\") end");
  OpenScanner();
  ASSERT_TRUE(Wait([&] { return room().Prints().size() == 2; }));

  const Vec3 print = room().Prints()[0].pose.position;
  // 2.1 m aside and 0.8 m up make about 2.25 m to the print, far enough for the hint.
  room().MoveCamera(print + Vec3(2.1f, 0.8f, 0), print);
  EXPECT_TRUE(Wait([&] { return IsSaid("Go nearer to a marker"); }));

  // Found, and the user chooses how it stands.
  LookAt(0);
  ASSERT_TRUE(Wait([&] { return Target(harbour).Tracked; }));
  ASSERT_TRUE(Wait([&] { return IsPlaced(harbour); }));
  Rest(1);
  // This reference serves to the end of the test, which relies on a lost marker's content being
  // hidden and shown again, not loaded anew.
  const SceneObject& content = Content(harbour);
  // The scene counts 20 units to a metre, so the print's place is multiplied by 20, and 0.6 units
  // are 0.03 m in the room.
  EXPECT_LT(glm::distance(content.Position(), room().Prints()[0].pose.position * 20.0f), 0.6f) << "3 cm";
  // The height of the up vector is the cosine of its tilt: above 0.95 means less than about 18
  // degrees from upright, below 0.3 more than about 72.
  EXPECT_GT(content.UpDirection().y, 0.95f) << "it lies on the print";
  EXPECT_FALSE(IsStripShown()) << "the user is choosing";
  TapText("On a wall");
  EXPECT_LT(content.UpDirection().y, 0.3f);
  TapText("On a table");
  TapText("Done");
  EXPECT_TRUE(IsStripShown());

  // The panel for photos comes and goes.
  auto press = [&](const char* name) {
    // Clicks whatever buttons bear the name, without a touch, then lets the panel finish its
    // change. If none bears it nothing happens, and the expectation after it fails.
    for (Button* button : app.FindComponents<Button>()) {
      if (button->Owner().Name() == name) button->Click();
    }
    app.Run(0.7);
  };
  SceneObject& photos = app.FindComponent<Viewer::RecordCaptureUIController>()->captureRecordPanel->Owner();
  press("PhotoButton");
  EXPECT_TRUE(photos.IsActive());
  press("Close");
  EXPECT_FALSE(photos.IsActive());

  // A finger on it turns it, and doesn't move the camera; a tap is for its script.
  Vec2 chair = ChairOf(harbour);
  Quaternion looks = room().Camera().rotation;
  float before = content.LocalEulerAngles().y;
  // One degree for each unit of the drag: 60 to the right lowers the angle by 60.
  MoveFingers(*this, {{chair, chair + Vec2(60, 0)}});
  EXPECT_NEAR(content.LocalEulerAngles().y, before - 60, 1);
  float size = content.LocalScale().x;
  // The fingers go from 80 apart to 160, twice as far, though growth by a fifth is enough here.
  // The next move takes them from 160 back to 80, so the first size must return within a tenth.
  MoveFingers(*this,
              {{chair - Vec2(40, 0), chair - Vec2(80, 0)}, {chair + Vec2(40, 0), chair + Vec2(80, 0)}});
  EXPECT_GT(content.LocalScale().x, size * 1.2f);
  MoveFingers(*this,
              {{chair - Vec2(80, 0), chair - Vec2(40, 0)}, {chair + Vec2(80, 0), chair + Vec2(40, 0)}});
  EXPECT_NEAR(content.LocalScale().x, size, size * 0.1f);
  EXPECT_EQ(room().Camera().rotation, looks);
  EXPECT_EQ(SceneOf(harbour), "Place 1");
  // The chair's place is asked for again, because turning and resizing may have moved it on the
  // screen.
  Tap(ChairOf(harbour));
  app.Run(1);
  EXPECT_EQ(SceneOf(harbour), "Place 2");

  // Out of view it is gone, and it is there at once when it comes back.
  LookAway();
  ASSERT_TRUE(Wait([&] { return !Target(harbour).Tracked; }));
  EXPECT_FALSE(content.IsActive());
  EXPECT_FALSE(IsStripShown());
  LookAt(0);
  ASSERT_TRUE(Wait([&] { return content.IsActive(); }));

  // A second print has a project of its own.
  LookAt(1);
  ASSERT_TRUE(Wait([&] { return IsPlaced(whale) && !Target(harbour).Tracked; }));
  // The strip belongs to a single project: it is hidden with no active marker, shown with one and
  // hidden again with two. "Done" isn't tapped a second time for this print.
  EXPECT_TRUE(IsStripShown());
  LookAt(0.5f);
  ASSERT_TRUE(Wait([&] { return queue().MarkerActive.Count() == 2; }));
  EXPECT_TRUE(Content(harbour).IsActive() && Content(whale).IsActive());
  EXPECT_FALSE(IsStripShown());
  // The tap's script named little-harbour, so the whale's project must still be in its first
  // scene.
  EXPECT_EQ(SceneOf(whale), "Place 1");
}

TEST_F(Scan, MarkersThatDisturbEachOtherLieApart) {
  KnowMarkers({"harbour-key", "harbour-lamp", "markerqr02", "harbour-question", "harbour-gull"});
  OpenScanner();
  ASSERT_TRUE(Wait([&] { return room().Prints().size() == 5; }));
  auto distance = [&](const char* one, const char* other) {
    auto place = [&](const std::string& id) {
      for (const RoomPrint& print : room().Prints()) {
        // Finds a print by a part of its picture's name, so an id must not occur in the name of
        // another print.
        if (print.picture->name.find(id) != std::string::npos) return print.pose.position;
      }
      // The distance to a missing print becomes NaN, and comparisons with NaN are false, so both
      // the "nearer" and the "farther" expectations fail for it.
      return Vec3(NAN);
    };
    return glm::distance(place(one), place(other));
  };
  EXPECT_LT(distance("harbour-lamp", "harbour-key"), 0.5f);
  for (const char* other : {"markerqr02", "harbour-gull", "harbour-question"}) {
    EXPECT_GT(distance("harbour-lamp", other), 1.2f) << other;
  }
  for (const char* other : {"markerqr02", "harbour-gull"}) {
    EXPECT_GT(distance("harbour-question", other), 1.2f) << other;
  }
}

TEST_F(Scan, AQRMarkerBringsTheProjectThatItsCodeNames) {
  KnowMarkers({"markerqr02"});
  // The project's id and the text of the code must be the same word, since the code is the only
  // link from the marker to this project.
  ASSERT_TRUE(WriteSmallProject(*Locations::Instance().ProjectFile("mine")));
  Bytes file = EncodePng(PrintedCode("mine"));
  ASSERT_TRUE(Files::Write(Markers::QRCaptureController::MarkerFile(), file));
  OpenScanner();
  ASSERT_TRUE(Wait([&] { return !room().Prints().empty(); }));
  LookAt(0);
  ASSERT_TRUE(Wait([&] { return IsPlaced("markerqr02"); }));
  Rest(1);
  EXPECT_EQ(SceneOf("mine"), "Place 1");
  TapText("Done");
  EXPECT_TRUE(IsStripShown());

  Raise(ScanAREvent::DeactivateMarkerEvent{"markerqr02"});  // as when "mine" was deleted
  // The print changes from the picture with the code to one that is named after the marker itself.
  EXPECT_TRUE(Wait([&] { return room().Prints()[0].picture->name.ends_with("markerqr02.mokura"); }));
}

TEST_F(Scan, TellsEverybodyInOrderWhatComesAndGoes) {
  constexpr const char* whale = "harbour-whale";
  KnowMarkers({whale});
  OpenScanner();
  auto& target = Target(whale);
  target.OnFound();
  ASSERT_TRUE(Wait([&] { return IsPlaced(whale); }));
  SceneObject& content = Content(whale);
  // Switched off before the marker is lost, to show that finding it again doesn't simply enable
  // each renderer of the content.
  auto& hidden = app.CreateObject("Hidden by the project", &content).AddComponent<MeshRenderer>();
  hidden.SetEnabled(false);
  SceneObject &place = app.CreateObject("Place", &content), &toy = app.CreateObject("Toy", &place);
  // The toy is to leave for the overlay when the marker is lost, and parentMarker names the place
  // it must return to.
  toy.AddComponent<Markers::ObjectMarkerOverlay>().parentMarker = place;
  app.Step(0.01f);

  std::string heard;
  auto hear = [&](const char* event) {
    // Noting whether the content is active at that moment lets one string prove both the order of
    // the events and the state that listeners meet.
    heard += std::string(event) + (content.IsActive() ? " with it; " : " without it; ");
  };
  // The tuple holds what Listen returns until the test ends. The text it writes to is declared
  // earlier and so outlives it.
  auto listening = std::make_tuple(
      Listen<ScanAREvent::ShowOverlayObjectMarker>([&](auto&) { hear("into the overlay"); }),
      Listen<ScanAREvent::HideOverlayObjectMarker>([&](auto&) { hear("out of the overlay"); }),
      Listen<MarkerScanEvents::MarkerFoundEvent>(
          [&](auto& event) { hear(("found " + event.ProjectId).c_str()); }),
      Listen<MarkerScanEvents::MarkerLostEvent>(
          [&](auto& event) { hear(("lost " + event.MarkerId).c_str()); }));
  // The overlay must take its objects while the content is still active; only then is the content
  // hidden and the loss told.
  target.OnLost();
  EXPECT_EQ(heard, "into the overlay with it; lost harbour-whale without it; ");
  EXPECT_TRUE(queue().MarkerActive.IsEmpty());
  EXPECT_TRUE(toy.IsActive()) << "it stays with the user";
  heard.clear();
  target.OnFound();
  EXPECT_EQ(heard, "out of the overlay with it; found harbour-whale with it; ");
  EXPECT_EQ(toy.Parent(), &place);
  EXPECT_FALSE(hidden.IsEnabled());
  // OnFound has run twice for this marker, but it counts once.
  EXPECT_EQ(app.Service<Preferences>().GetInt("scan_custom_marker_count"), 1);
}

TEST_F(Scan, TakesNoMarkerWhoseIdLeadsOutOfItsFolder) {
  KnowMarkers({"harbour-whale"});
  OpenScanner();
  ListMarkerData list;
  // Three ids that can't name a folder of their own come before a good one. Only harbour-gull may
  // join harbour-whale, which makes two children.
  list.marker_id = {"../escaped", "a/b", "", "harbour-gull"};
  std::string json = ToJson(list);
  markers().LoadMarkerData(&json);
  ASSERT_TRUE(Wait([&] { return markers().Owner().FindChild("harbour-gull"); }));
  Rest(0.5);
  EXPECT_EQ(markers().Owner().ChildCount(), 2);
  // Text that isn't JSON must leave the present targets as they are.
  std::string text = "no list";
  markers().LoadMarkerData(&text);
  Rest(0.2);
  EXPECT_EQ(markers().Owner().ChildCount(), 2);
}

// They come one by one; the last of the list have the places in the room.
TEST_F(Scan, PutsTheNewestMarkersOfWhoWasChosenLastToTheEnd) {
  KnowMarkers({"harbour-whale"});
  OpenScanner();
  for (const char* id : {"ada 3", "ada 2", "ben 2", "ada 1", "ben 1", "ada 3", "ada 2"}) {
    MarkerModel marker;
    marker.marker_id = id;
    // From "ada 3" the first three letters give the bundle "ada", and the pointer moved by 4 gives
    // the time "3".
    marker.marker_bundle_id = std::string(id, 3);
    marker.update_time = id + 4;
    markers().CreateMarkerTarget(Markers::FromModel(marker));
    Rest(0.1);
  }
  std::string order;
  for (auto& target : markers().imageTargetControllers) {
    if (target) order += target->Owner().Name() + ", ";
  }
  // The last two calls repeat known ids: they make no second target but move to the end, where ada
  // 2 stands before ada 3 by its time, though it came later. ada 1 wasn't chosen again and stays
  // in front.
  EXPECT_EQ(order, "harbour-whale, ada 1, ben 1, ben 2, ada 2, ada 3, ");
}

// A film that the room's camera makes: the table, the wall, and the table again.
TEST(ScanWithAVideo, FindsThePrintAgain) {
  constexpr const char* whale = "harbour-whale";
  // The suffix puts the film beside that folder, not into it, so the test deletes it itself.
  std::string film = TemporaryHome().Path() + ".mjpeg";
  {
    // An empty TestBody makes the fixture a class that can be constructed by hand. The block
    // around it ends this app before the second one starts.
    struct Maker : Scan {
      void TestBody() override {}
      void Film(Bytes& film, double seconds) {
        Rest(0.3);
        Bytes picture = EncodeJpeg(app.Service<ARSession>().TakeSnapshot().picture, 90);
        // One snapshot is repeated 25 times for each second: 6 seconds are 150 pictures, 4 seconds
        // 100.
        for (int frame = 0; frame < seconds * 25; ++frame)
          film.insert(film.end(), picture.begin(), picture.end());
      }
    } maker;
    maker.KnowMarkers({whale});
    maker.OpenScanner();
    ASSERT_TRUE(maker.Wait([&] { return !maker.room().Prints().empty(); }));
    Bytes content;
    maker.LookAt(0);
    maker.Film(content, 6);
    maker.LookAway();
    maker.Film(content, 4);
    ASSERT_TRUE(Files::Write(film, content));
  }
  // The user's app must be constructed while the variable is set, for it is removed directly
  // afterwards.
  setenv("MOKURA_camera", film.c_str(), 1);
  struct User : Scan {
    void TestBody() override {}
  } user;
  unsetenv("MOKURA_camera");
  user.KnowMarkers({whale});
  user.OpenScanner();
  auto isInView = [&] { return user.Target(whale).Tracked; };
  ASSERT_TRUE(user.Wait([&] { return isInView() && user.IsPlaced(whale); }));
  EXPECT_TRUE(user.Content(whale).IsActive());
  ASSERT_TRUE(user.Wait([&] { return !isInView(); }));
  EXPECT_FALSE(user.Content(whale).IsActive());
  // The film shows the table only at its start, so this is met once it begins again.
  ASSERT_TRUE(user.Wait(isInView));
  EXPECT_TRUE(user.Content(whale).IsActive());
  (void)Files::Delete(film);
}

// A webcam sees them without a break between.
TEST_F(Scan, TheSecondQRMarkerBringsItsOwnProject) {
  KnowMarkers({"markerqr02"});
  Bytes video;  // one JPEG after the other
  // Each project fills half of the film, and the code changes from one picture to the next, with
  // no view of an empty table that would lose the marker.
  for (const char* project : {"first", "second"}) {
    ASSERT_TRUE(WriteSmallProject(*Locations::Instance().ProjectFile(project)));
    Picture seen = Photograph({Before(PrintedCode(project), 0.45f, 30)}).picture;
    Bytes frame = EncodeJpeg(Resized(seen, 640, 360), 90);
    for (int i = 0; i < 250; ++i) video.insert(video.end(), frame.begin(), frame.end());  // ten seconds
  }
  std::string file = *app.Service<Storage>().Path({"camera.mjpeg"});
  ASSERT_TRUE(Files::Write(file, video));
  app.Service<ARSession>().UseDevice(std::make_unique<StillCamera>(file));
  OpenScanner();
  for (const char* project : {"first", "second", "first"}) {
    ASSERT_TRUE(Wait([&] {
      // The loader is fetched anew at each poll, because the change of project may replace it or
      // leave none for a while. The last "first" needs the film to start over.
      const auto& loader = Target("markerqr02").markerLoader;
      return loader && loader->_markerData->project_id == project && loader->finishedLoadingObject;
    })) << project;
    EXPECT_EQ(SceneOf(project), "Place 1");
  }
  // A photo of it; Escape closes one thing after the other.
  TapText("Done");
  auto press = [&](const char* name) {
    Tap(Middle(*app.FindObject(name)->GetComponent<UIRect>()));
    Rest(1.5);
  };
  press("PhotoButton");
  press("Shutter");
  auto& photo = *app.FindComponent<Viewer::CaptureResultMenuController>(true);
  ASSERT_TRUE(photo.parentContainer->IsActive());
  EXPECT_TRUE(photo.resultImage->sprite);
  // The first Escape closes the photo, the second the capture menu with its shutter, and only the
  // third leaves the scanner.
  Press("Escape");
  EXPECT_FALSE(photo.parentContainer->IsActive());
  Press("Escape");
  Rest(1);
  EXPECT_FALSE(app.FindObject("Shutter"));
  EXPECT_TRUE(IsOn("ARMarkerScan"));
  Press("Escape");
  EXPECT_TRUE(RunUntil([&] { return !IsOn("ARMarkerScan"); }));
}

}  // namespace Mokura
