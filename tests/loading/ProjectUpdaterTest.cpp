/*
 * Runs the updater against a test server with a newer project and a device with an older record of
 * it. Each test calls Begin, which puts an object in the scene and starts the updater, then steps
 * the app until the reference to the updater turns empty, the sign that it has finished. The
 * callback's count, the object and the time in the device's record then tell an update from a
 * failure.
 */
#include "loading/resting/ProjectUpdater.h"

#include "backend/BackendFixture.h"
#include "core/events/EventManager.h"
#include "engine/data/Json.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura {
namespace {

class ProjectUpdaterTest : public BackendFixture {
 protected:
  ProjectUpdaterTest() {
    project.Write(OnServer(""));
    // SetTime reads the record back and changes only its time, so the project has to be written
    // first.
    SetTime(OnServer("api/v2/creations/welcome.json"), "2024-03-02T10:00:00Z");
    RoomDB copy("Welcome", "local-user");
    copy.ID = "welcome";
    // A day older than the server's, and in another notation, with a blank for the T and no Z.
    copy.UpdatedTime = "2024-03-01 10:00:00";
    EXPECT_TRUE(Files::Write(OnDevice("DBrooms/welcome.mokura"), ToJson(copy)));
  }
  static void SetTime(const std::string& file, const char* time) {
    Json record = *Json::Parse(*Files::ReadText(file));
    record.Set("UpdatedTime", time);
    ASSERT_TRUE(Files::Write(file, record.Write()));
  }
  std::string TimeOnDevice() {
    return Json::Parse(*Files::ReadText(OnDevice("DBrooms/welcome.mokura")))
        ->
        operator[]("UpdatedTime")
        .AsText();
  }
  void Begin(bool doesAsk) {
    shown = app->CreateObject("1_mokf-chair");
    auto& component = app->CreateObject("Updater").AddComponent<ProjectUpdater>();
    component.UpdateProjectData(
        "welcome", [this] { ++updates; }, doesAsk);
    updater = component;
  }
  bool IsAsking() {
    auto& popup = WidgetProxy::Root().popupMessage;
    return popup && popup->Owner().IsActive();
  }

  SampleProject project;
  Ref<SceneObject> shown;
  Ref<ProjectUpdater> updater;
  int updates = 0;
};

TEST_F(ProjectUpdaterTest, BringsANewerVersionInSilence) {
  Begin(false);
  ASSERT_TRUE(RunUntil([&] { return !updater; }));
  EXPECT_EQ(updates, 1);
  EXPECT_TRUE(shown);
  EXPECT_TRUE(Files::Exists(OnDevice("Creations/welcome/welcome.pmok")));
  EXPECT_EQ(TimeOnDevice(), "2024-03-02T10:00:00Z");
  // Both times are equal now, so the callback stays silent and the count stays at 1.
  Begin(false);
  ASSERT_TRUE(RunUntil([&] { return !updater; }));
  EXPECT_EQ(updates, 1) << "it is up to date";
}

TEST_F(ProjectUpdaterTest, AFailureLeavesAllAsItWas) {
  // The record still announces a newer version, but the project's file can't be fetched any more.
  ASSERT_TRUE(Files::Delete(OnServer("storage")));
  Begin(false);
  ASSERT_TRUE(RunUntil([&] { return !updater; }));
  EXPECT_EQ(updates, 0);
  EXPECT_TRUE(shown);
  EXPECT_EQ(TimeOnDevice(), "2024-03-01 10:00:00");
}

TEST_F(ProjectUpdaterTest, AsksWhenTheProjectStandsThereAndThenRemovesIt) {
  Begin(true);
  // RunUntil gives false when the time runs out: half a second passes without a question, until
  // the event says that an object stands.
  EXPECT_FALSE(RunUntil([&] { return IsAsking(); }, 0.5));
  Raise(ProjectEvents::PlacingObjectFinished{1});
  ASSERT_TRUE(RunUntil([&] { return IsAsking(); }));
  EXPECT_EQ(updates, 0);
  for (Button* button : WidgetProxy::Root().popupMessage->Owner().GetComponentsInChildren<Button>()) {
    if (auto* label = button->Owner().GetComponentInChildren<Label>(); label && label->text == "Go ahead")
      button->Click();
  }
  ASSERT_TRUE(RunUntil([&] { return !updater; }));
  EXPECT_EQ(updates, 1);
  EXPECT_FALSE(shown);
}

}  // namespace
}  // namespace Mokura
