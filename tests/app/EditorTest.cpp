// The editor as a user has it: from the home list, by touches, and back.
#include <regex>

#include "app/Editing.h"
#include "backend/Locations.h"
#include "backend/projects/CurrentProject.h"
#include "backend/projects/StoredProject.h"
#include "core/events/PictureEvents.h"
#include "engine/storage/Files.h"
#include "project/ProjectManager.h"
#include "project/RichProject.h"
#include "support/local_service/LocalService.h"
#include "support/local_service/SampleProject.h"
#include "ui/menus/MenuManager.h"

namespace Mokura {

// Goes through the editor as a user does and checks what is kept: objects arranged by touches and
// seen again in the viewer, a sample that is saved unchanged, menus that Escape leaves, and
// pictures for which nothing is fading. The last test edits a project from a local server twice.
// The tests wait for a condition, such as a new version or the home page, before they read what
// was saved, because loading and saving go on over several steps.
TEST_F(Editing, WhatIsMadeByTouchesIsWhatTheViewerShows) {
  MakeProject();
  Place("Table", {-2.5f, 0, -2.5f});
  Place("Plant", {2, 0, -2});
  Place("Armchair", {0, 0, 0});
  ASSERT_EQ(Shown().size(), 3u);
  ASSERT_TRUE(Anchor()) << "what was placed is selected";
  SceneObject& chair = *Anchor();
  Tap(PointOf(chair.Position()));  // brings the handles
  app.Run(1.5);
  ASSERT_EQ(Anchor(), &chair);

  Vec3 place = chair.Position();
  Drag(PointOf(place), {60, 0});
  EXPECT_GT(glm::distance(chair.Position(), place), 0.5f) << "it moves";
  EXPECT_NEAR(chair.Position().y, place.y, 0.001f) << "over the ground";
  Drag({60, 300}, {0, 60});  // turns to the selection
  Drag({60, 300}, {0, 80});  // looks from lower down, where it can be lifted
  // The position is read again, since the first drag has moved the chair and only the lift is to
  // be measured.
  place = chair.Position();
  Drag(PointOf(Gizmo().liftButton->Owner().Position()), {0, 50});
  EXPECT_GT(chair.Position().y, place.y + 0.2f) << "the arrow lifts it";
  auto rotation = chair.Rotation();
  Drag(PointOf(Gizmo().globalRotate->Owner().Position()), {50, 20});
  EXPECT_GT(AngleBetween(chair.Rotation(), rotation), 5) << "the round handle turns it";
  Vec3 scale = chair.LocalScale();
  Vec2 corner = PointOf(Gizmo().scaleButton->Owner().Position());
  // The drag leads away from the gizmo's middle: a handle 50 to the right and 50 below it is
  // pulled another 40 each way, so the chair grows wherever the handle stands on the screen.
  Drag(corner, (corner - PointOf(Gizmo().Owner().Position())) * 0.8f);
  EXPECT_GT(chair.LocalScale().x, scale.x * 1.1f) << "the handle opposite scales it";
  EXPECT_FALSE(IsMirrored(chair));
  TapButton("Flip");
  TapButton("Left-right");
  EXPECT_TRUE(IsMirrored(chair));
  TapButton("Flip");

  TapButton("Duplicate");
  EXPECT_EQ(Shown().size(), 4u);
  ASSERT_NE(Anchor(), &chair) << "the copy is selected";
  Drag(PointOf(Anchor()->Position()), {-80, 20});
  Tap({60, 500});  // beside it
  app.Run(0.5);
  for (auto* data : app.FindComponents<ComponentMetaData>()) {
    // The plant is found by its object's name, which is in small letters unlike the entry in the
    // library. The tap goes a little above its origin, to hit the plant rather than the ground.
    if (data->Owner().Name().find("plant") != std::string::npos) {
      Tap(PointOf(data->Owner().Position() + Vec3(0, 0.3f, 0)));
      break;
    }
  }
  app.Run(1);
  TapButton("Delete");
  // Three were placed, one was copied and one deleted, which leaves three. These numbers are what
  // the viewer has to show.
  auto made = Shown();
  EXPECT_EQ(made.size(), 3u);

  TapNamed("Menu");
  TapButton("Exit");
  TapButton("Save and exit");
  ASSERT_TRUE(RunUntil([&] { return IsOn("WebInterface"); }));
  app.Run(0.5);
  // The home folder is the test's own, so the one record in it is the project just made, and its
  // ID opens the viewer.
  auto records = Files::List(Locations::Instance().SaveData() + "DBrooms");
  ASSERT_EQ(records.size(), 1u);
  auto record = FromJson<RoomDB>(*Files::ReadText(records[0]));
  EXPECT_FALSE(record->Sync);
  TellApp("view", {{"projectId", record->ID}});
  ASSERT_TRUE(RunUntil([&] { return IsOn("CreationViewerAR") && !ShownScene().empty(); }));
  app.Run(2);
  auto seen = Shown();
  ASSERT_EQ(seen.size(), made.size());
  for (auto& [uid, values] : made) {
    // The lengths are asserted first, as the loop below reads both lists by the same index.
    ASSERT_EQ(seen[uid].size(), values.size()) << uid;
    for (size_t i = 0; i < values.size(); ++i)
      EXPECT_NEAR(seen[uid][i], values[i], 0.002f) << uid << " " << i;
  }
}

TEST_F(Editing, ASampleThatIsSavedAtOnceStaysTheSame) {
  GoHome();
  std::string sample = ProjectOpener::Samples().at(0);
  // Opens the sample for editing and returns the path of the file that belongs to the project now
  // being edited. Each call is expected to give another path.
  auto edit = [&] {
    EXPECT_TRUE(app.Service<ProjectOpener>().EditFile(sample));
    EXPECT_TRUE(RunUntil([&] { return IsEditing(); }));
    return *Locations::Instance().ProjectFile(CurrentProject().ID);
  };
  std::string copy = edit();
  app.Run(2);
  StoredProject project(CurrentProject().ID);
  // Taken before the save, because a changed version is the sign by which the wait below knows
  // that it is done.
  std::string before = project.Version();
  TapNamed("Menu");
  TapButton("Save");
  ASSERT_TRUE(RunUntil([&] { return project.Version() != before; }));
  std::regex others("\n+|\\{\"projectId\".*\\}");  // empty lines at the end of a script, and the project's id
  // Both files go through the same replacement. Several line ends become one, and the part from
  // the project's id to the last brace of its line becomes a line end, so neither counts as a
  // difference.
  auto describe = [&](const std::string& path) { return std::regex_replace(Describe(path), others, "\n"); };
  // Comparing inside EXPECT_TRUE keeps a failure from printing both long descriptions.
  EXPECT_TRUE(describe(copy) == describe(sample));

  GoHome();
  // The first copy is read before the sample is opened again, to show that the second editing
  // leaves it alone.
  Bytes saved = *Files::Read(copy);
  EXPECT_NE(edit(), copy) << "everybody begins with the original";
  EXPECT_EQ(*Files::Read(copy), saved);
}

TEST_F(Editing, EscapeLeadsBackFromWhateverTheMenuOpens) {
  MakeProject();
  auto* menus = app.FindObject("Menu")->GetComponentInParent<MenuManager>();
  TapNamed("Menu");
  std::string menu = menus->GetTopMenu()->MenuId;
  for (const char* entry : {"Rename", "Duplicate", "Settings", "Learn more"}) {
    // FindButton prefers a button that a tap really reaches. TapButton would take the first one
    // with this text, even if the menu covers it.
    Tap(Middle(*FindButton(entry)));
    app.Run(0.7);
    ASSERT_NE(menus->GetTopMenu()->MenuId, menu) << entry;
    Press("Escape");
    app.Run(0.7);
    EXPECT_EQ(menus->GetTopMenu()->MenuId, menu) << entry;
  }
}

TEST_F(Editing, WhatFadesIsOnNoPictureOfAProject) {
  MakeProject();
  app.FindComponent<Editor::CreationManager>()->CreationMobile(CreationType::Text, {0, 0, 0});
  app.Run(1);
  TapNamed("Menu");
  TapButton("Save");
  TapButton("New scene");
  app.Run(2);
  auto& model = *app.FindComponent<SceneProjectDataManager>();
  int pictures = 0;
  // Counts the pictures and looks at the very moment when one begins, as a fade could be over by
  // the time the save ends.
  auto listening = Listen<PictureEvents::PictureBeginEvent>([&](auto&) {
    ++pictures;
    EXPECT_FALSE(model.AreCreationsTweening());
  });
  for (int changed : {0, 1}) {
    model.SetSceneIndex("", 1);
    app.Run(2);
    // The id is read while the second scene is current; after the switch back, the current id
    // would be that of the first.
    const std::string other = model.GetProjectScene()->currentSceneFileId;
    model.SetSceneIndex("", 0);
    if (changed) model.OnSceneChanged(other);
    app.Run(0.1);
    // Counting starts here, so that pictures taken while scenes were switched don't matter.
    pictures = 0;
    // The fade has to be still running when the save begins, or the check in the listener would
    // prove nothing. That is why only 0.1 seconds pass after the switch.
    ASSERT_TRUE(model.AreCreationsTweening());
    bool isSaved = false;
    app.FindComponent<ProjectManager>()->SaveGame([&] { isSaved = true; });
    ASSERT_TRUE(RunUntil([&] { return isSaved; }));
    // With no scene marked as changed the save takes no picture; the round that marks the other
    // scene takes two.
    EXPECT_EQ(pictures, changed ? 2 : 0);
  }
}

namespace {

struct Servers {
  Servers() {
    setenv("MOKURA_server", service.At("").c_str(), 1);
    project.Write(folder.Path());
    std::string record = R"({"ID": "welcome", "Name": "Welcome", "HostID": "local-user", "BuildMode": "1"})";
    (void)Files::Write(folder.Path() + "/api/v2/creations/welcome.json", record);
  }
  ~Servers() { unsetenv("MOKURA_server"); }
  // The folder stands before the service, which is built from its path; members are made in the
  // order in which they are declared.
  TemporaryHome folder;
  LocalService service{folder.Path()};
  SampleProject project;
};

// Servers comes first among the bases, so the address is set before the app is built, and the app
// is gone before the service ends.
class EditingOnline : public Servers, public Editing {};

}  // namespace

TEST_F(EditingOnline, WhatWasEditedHereIsNotReplacedByTheServersOlderFile) {
  auto& opener = app.Service<ProjectOpener>();
  // The number is both the round and the count of scenes expected. The first round finds one, adds
  // another and saves; the second has to find two, while the server's file still has one.
  for (size_t scenes : {1, 2}) {
    GoHome();
    opener.EditProject("welcome");
    ASSERT_TRUE(RunUntil([&] { return IsEditing(); }));
    app.Run(1);
    ASSERT_EQ(app.FindComponent<SceneProjectDataManager>()->GetSceneCount(), int(scenes));
    if (scenes == 2) break;
    TapButton("New scene");
    app.Run(1);
    TapNamed("Menu");
    TapButton("Exit");
    TapButton("Save and exit");
    ASSERT_TRUE(RunUntil([&] { return IsOn("WebInterface"); }));
  }
}

}  // namespace Mokura
