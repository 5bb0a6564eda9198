// Whatever screen shows a project, all of it that reacts to taps does.
#include "app/ScannerTour.h"
#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "core/project/ComponentMetaData.h"
#include "engine/audio/AudioSource.h"
#include "engine/base/Logger.h"
#include "engine/render/Camera.h"
#include "interactions/library_objects/ActionTouch.h"
#include "project/ProjectManager.h"
#include "scene_objects/media/YoutubeSimplifiedController.h"
#include "viewer/menus/AnnotationViewerMenuController.h"

namespace Mokura {

namespace {

// Serves as the marker's id and as the name in the project's metadata.
constexpr const char* marker = "harbour-whale";

// Its things stand apart from each other, on the floor.
Result<void> WriteLivelyProject(const std::string& path) {
  auto scene = std::make_shared<GameSaveManager>();
  // The four things to be tapped stand in the corners at 1.2 from the middle, so that no tap meets
  // two of them. The sound in the middle plays by itself and, with the background music, makes the
  // two sounds that CountSounds expects.
  scene->object3DData.push_back(NewObject("chair", "11_furnitures_01_armchair-01", {"-1.2", "0", "-1.2"}));
  scene->object3DData.push_back(NewObject("lamp", "11_furnitures_05_lamp-01", {"1.2", "0", "-1.2"}));
  auto note = NewRecord<AnnotationData>("note", {"-1.2", "0.4", "1.2"});
  note->text = "A chair to sit on.";
  scene->annotationData.push_back(note);
  auto film = NewRecord<VideoObjectData>("film", {"1.2", "0.5", "1.2"});
  film->videoURL = "app://little-harbour/film.mp4";
  film->scale = {"0.15", "0.15", "0.15"};
  scene->videoData.push_back(film);
  auto surf = NewRecord<AudioObjectData>("surf", {"0", "0", "0"});
  surf->audioURL = "app://little-harbour/surf.ogg";
  surf->autoPlay = surf->loop = true;
  surf->volume = 50;
  scene->audioData.push_back(surf);

  PmokLoader::PMOKData project;
  *project.metadata = {marker, "owner"};
  auto info = std::make_shared<PmokLoader::SceneInfo>();
  *info = {"scene", 0, "Room", "", "", true};
  project.sceneSettings->sceneInfos.push_back(info);
  project.sceneSettings->BGM->path = "app://little-harbour/music.ogg";
  project.sceneSettings->BGM->aliasName = "waltz";
  project.sceneList.scenes.push_back(std::make_shared<PmokLoader::SceneFile>("scene", scene));
  // The ">>" marks the script's line in the log, where the fixture's hook looks for it.
  constexpr const char* script = "function OnTap(name) print('>>', name) end";
  project.scriptList.files.push_back(std::make_shared<PmokLoader::ScriptFile>("Main.lua", script));
  return PmokLoader::CreatePmok(PmokLoader::DefaultPMOKVersion, project, path);
}

class Taps : public ScannerTour {
 protected:
  Taps() {
    // The hook writes to a member, so the destructor removes it before the members go.
    hook_ = Logger::AddHook([this](LogLevel, const std::string& line) {
      if (line.find(">>") != std::string::npos) told_ += line;
    });
  }
  ~Taps() override { Logger::RemoveHook(hook_); }

  SceneObject& Thing(const char* uid) {
    // More than one object can have the uid, as when a screen keeps its own copy; the active one
    // is taken. The result is a reference, so a missing thing ends the program.
    for (ComponentMetaData* data : ComponentMetaData::WithUID(uid)) {
      if (data->Owner().IsActive()) return data->Owner();
    }
    std::abort();
  }
  // From the project's front, above.
  void LookAtProject(bool isInRoom) {
    // Two levels above the chair is the project's own space, so the view is the same wherever and
    // however the project was placed.
    SceneObject& world = *Thing("chair").Parent()->Parent();
    Vec3 from = world.ToWorld({0, 7, 5.5f}), to = world.ToWorld({0, 0, 0});
    // In a room the device's camera is moved, which counts in metres: 20 units of the scene are
    // one. Elsewhere the scene's camera is set directly.
    if (isInRoom) return room().MoveCamera(from / 20.0f, to / 20.0f);
    SceneObject& eye = Camera::Main(app)->Owner();
    eye.SetPosition(from);
    eye.LookAt(to);
  }
  // As children do: the finger rests there.
  void Press(const char* uid) {
    Vec2 place(Camera::Main(app)->WorldToScreen(Thing(uid).ToWorld({0, 0.2f, 0})));
    // A control at this point would take the touch in place of the thing, so that is ruled out
    // first.
    EXPECT_FALSE(app.Service<EventSystem>().FindAt(place)) << "a control covers the " << uid;
    auto& input = app.Service<Input>();
    input.PostTouch(1, TouchPhase::Began, place);
    // The finger stays for 0.8 seconds without moving, and this must still count as a tap.
    app.Run(0.8);
    input.PostTouch(1, TouchPhase::Ended, place);
    app.Run(0.1);
  }
  void ExpectReactions(bool hasProgram) {
    Press("chair");
    // Exchanging the text for an empty one keeps an earlier report from counting for this tap.
    // Without a program the chair must not be reported at all, as in the previews.
    EXPECT_EQ(std::exchange(told_, "").find("chair") != std::string::npos, hasProgram) << "chair";
    auto* actions = Thing("lamp").GetComponentInChildren<Interactions::ActionTouch>(true);
    int action = actions->CurrentActionIndex();
    Press("lamp");
    // The lamp need only change to another action, whichever was current before.
    EXPECT_NE(actions->CurrentActionIndex(), action) << "lamp";
    Press("film");
    EXPECT_TRUE(Thing("film").GetComponent<YoutubeSimplifiedController>()->IsPlaying()) << "film";
    Press("note");
    EXPECT_TRUE(IsTextShown()) << "note";
  }
  int CountSounds() {
    return int(std::ranges::count_if(app.FindComponents<AudioSource>(), [](AudioSource* source) {
      // Sources are counted by the name of their object, which begins with the sound's address.
      // The surf and the music make two.
      return source->IsPlaying() && source->Owner().Name().starts_with("app://");
    }));
  }
  bool IsTextShown() {
    return app.FindComponent<Viewer::AnnotationViewerMenuController>()->AnnotationPanelView->panel->IsShow();
  }

  void View() {
    StartWithFile(file);
    ASSERT_TRUE(RunUntil([&] { return ShownScene() == "Room"; }));
    app.Run(2);
  }
  void Scan() {
    KnowMarkers({marker});
    // Copied before the scanner opens, so that it finds the lively project under the marker's id.
    ASSERT_TRUE(Files::Copy(file, *Locations::Instance().ProjectFile(marker)));
    OpenScanner();
    ASSERT_TRUE(Wait([&] { return !room().Prints().empty(); }));
    Vec3 print = room().Prints()[0].pose.position;
    room().MoveCamera(print + Vec3(0.2f, 0.5f, 0), print);
    ASSERT_TRUE(Wait([&] { return IsPlaced(marker); }));
    // Measured as soon as the content is placed and again a second later: a note that first
    // appeared much larger or smaller would differ by more than 0.1.
    const float size = Thing("note").WorldScale().x;
    Rest(1);
    EXPECT_NEAR(size, Thing("note").WorldScale().x, 0.1f) << "it doesn't flash up";
    TapText("Done");
  }
  void Edit() {
    ASSERT_TRUE(app.Service<ProjectOpener>().EditFile(file));
    ASSERT_TRUE(RunUntil([&] {
      // The scene's name alone isn't enough, for the loading panel may still cover the editor.
      return app.FindComponent<ProjectManager>() && ShownScene() == "Room" && !app.FindObject("LoadingPanel");
    }));
    app.Run(1);
  }
  void Place() {
    // The message must be dismissed before the project can be placed, here 1.4 m in front.
    ASSERT_TRUE(RunUntil([&] { return FindButton("OK"); })) << "phones ask to mind the surroundings";
    FindButton("OK")->Click();
    app.Run(0.5);
    ASSERT_TRUE(PlaceProject(*this, {0, 0, 1.4f}));
  }

  const std::string file = home.Path() + "/Lively.pmok";

 private:
  int hook_;
  std::string told_;
};

}  // namespace

TEST_F(Taps, ReachEverythingOnEveryScreen) {
  ASSERT_TRUE(WriteLivelyProject(file));
  // The order matters: "viewer in AR" starts from the open viewer and "preview in AR" from the
  // preview, so each screen goes on from where the last one ended.
  struct {
    const char* name;
    std::function<void()> open;
    bool isInRoom, hasProgram;
  } screens[] = {{"viewer", [&] { View(); }, false, true},
                 {"viewer in AR",
                  [&] {
                    Tap(Middle(*app.FindObject("AR")->GetComponent<UIRect>()));
                    Place();
                  },
                  true, true},
                 {"scanner", [&] { Scan(); }, true, true},
                 {"preview",
                  [&] {
                    Edit();
                    EXPECT_EQ(CountSounds(), 0) << "while it is edited";
                    Raise(MenuEvents::OpenShortcutPreview3DEvent());
                  },
                  false, false},
                 {"preview in AR",
                  [&] {
                    Raise(MenuEvents::OpenShortcutPreviewAREvent());
                    Place();
                  },
                  true, false}};
  for (auto& screen : screens) {
    SCOPED_TRACE(screen.name);
    screen.open();
    // A failed ASSERT leaves only the function it stands in, so the loop has to ask whether
    // opening the screen went wrong.
    if (HasFatalFailure()) return;
    app.Run(0.5);
    LookAtProject(screen.isInRoom);
    app.Run(0.5);
    ExpectReactions(screen.hasProgram);
    // The film was started by its tap and is still not among the two sounds.
    EXPECT_TRUE(RunUntil([&] { return CountSounds() == 2; })) << CountSounds();
  }
}

TEST_F(Taps, OnAMarkerTextsAndSoundsComeAndGoWithIt) {
  ASSERT_TRUE(WriteLivelyProject(file));
  Scan();
  app.Run(0.5);
  LookAtProject(true);
  app.Run(0.5);
  ASSERT_TRUE(RunUntil([&] { return CountSounds() == 2; }));
  Press("note");
  EXPECT_TRUE(IsTextShown());
  // Kept to return to the same view: the point to look at is rebuilt as the position plus the
  // rotated forward direction.
  ARPose before = room().Camera();
  room().MoveCamera({0, 1.5f, 0}, {0, 1.5f, 2});
  ASSERT_TRUE(Wait([&] { return !Target(marker).Tracked; }));
  app.Run(0.1);
  EXPECT_FALSE(IsTextShown());
  EXPECT_EQ(CountSounds(), 0);
  room().MoveCamera(before.position, before.position + before.rotation * Forward);
  ASSERT_TRUE(Wait([&] { return Target(marker).Tracked; }));
  EXPECT_TRUE(RunUntil([&] { return CountSounds() == 2; })) << CountSounds();
  // The sounds come back with the marker, but a text that was open when it was lost stays closed
  // until the next tap.
  EXPECT_FALSE(IsTextShown());
}

}  // namespace Mokura
