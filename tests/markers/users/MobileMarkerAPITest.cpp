/*
 * Checks how the marker API turns the server's answers into callbacks and events. Usable markers
 * are announced one by one as AddListMarkerEvent, while an answer without markers or a failure
 * comes through the callbacks, so the fixture records both ways as text. Tests write the answers,
 * call Load and compare the two texts.
 */
#include "markers/UserMarkersFixture.h"

namespace Mokura::Markers {
namespace {

class MobileMarkerAPITest : public UserMarkersFixture {
 protected:
  // Returns as soon as a callback or an event has come, so the outcome may be empty when a marker
  // was announced first. The text in announced isn't cleared here: a caller who loads again must
  // empty it, or the wait ends at once.
  std::string Load(const std::string& id, bool isProject = false, bool isAnswered = true) {
    outcome = "";
    auto finish = [this](const GetAllMarkerResponse* markers) { outcome = markers ? "markers" : "none"; };
    auto fail = [this](const std::string&) { outcome = "error"; };
    // Both methods take the same arguments, so a pointer to one of them spares a second copy of
    // the call.
    auto load = isProject ? &IMokuraMarkerAPI::LoadProjectMarkerData : &IMokuraMarkerAPI::LoadUserMarkerData;
    (api().*load)(id, finish, fail, false);
    // Where silence is expected, half a second without a word is enough.
    RunUntil([this] { return !outcome.empty() || !announced.empty(); }, isAnswered ? patience : 0.5);
    return outcome;
  }
  IMokuraMarkerAPI& api() { return app->Bindings().Get<IMokuraMarkerAPI>(); }

  std::string outcome, announced;
  // Stands after the texts it writes to, so that it is destroyed, and stops listening, before they
  // are.
  Subscription listening = Listen<MarkerScanEvents::AddListMarkerEvent>(
      [this](auto& event) { announced += event.markerModel->marker_id + ":" + event.uid + " "; });
};

TEST_F(MobileMarkerAPITest, AnnouncesOneByOneWhatHasAProjectAndAPicture) {
  // Between m1 and m2 stand the ones that must drop out: without a project, with an unknown
  // project, without a picture, with an id that leads out of the folder, with a file that is no
  // picture, and a number in place of a record. None of them may stop those behind it.
  Write(MarkersOf("ann"), "[" + Record("m1", "p1") + "," + Record("no-project", "") + "," +
                              Record("gone", "gone") + "," + Record("no-picture", "p1") + "," +
                              Record("../x", "p1") + "," + Record("broken", "p1") + ",7," +
                              Record("m2", "p2") + "]");
  for (const char* id : {"m1", "gone", "m2"}) AddPicture(id);
  Write("storage/broken.jpg", "no picture");
  for (const char* id : {"p1", "p2"}) AddProject(id);
  Load("ann");
  ASSERT_TRUE(RunUntil([&] { return announced == "m1:ann m2:ann "; })) << announced;
  EXPECT_TRUE(Files::Exists(OnPhone("MarkerData/m1.mokura")));
  EXPECT_FALSE(Files::Exists(OnPhone("x.mokura")));
  EXPECT_FALSE(Files::Exists(OnPhone("MarkerBundle/broken.mokura")));

  // m1 is as before and comes from the device; m2 has another update time and is fetched anew.
  Write(MarkersOf("ann"), "[" + Record("m1", "p1") + "," + Record("m2", "p2", "later") + "]");
  announced = "";
  server.ForgetRequests();
  Load("ann");
  ASSERT_TRUE(RunUntil([&] { return announced == "m1:ann m2:ann "; })) << announced;
  EXPECT_EQ(CountRequests("/storage/m1.jpg"), 0) << "it is on the device";
  EXPECT_EQ(CountRequests("/storage/m2.jpg"), 1);
}

TEST_F(MobileMarkerAPITest, TellsNothingFromAFailure) {
  struct Case {
    std::string answer;
    const char *user, *project;
  };
  // An empty expectation means that neither callback is called. So {"a": 1} is an error for a user
  // but silence for a project, and [1, 2, 3] the other way round.
  for (const Case& c : std::vector<Case>{{"[]", "none", "none"},
                                         {"null", "none", "none"},
                                         {"<html>busy</html>", "error", "error"},
                                         {R"({"a": 1})", "error", ""},  // a marker without a project
                                         {"[1, 2, 3]", "", "error"}}) {
    Write(MarkersOf("ann"), c.answer);
    Write("api/v2/markers/detail/p1.json", c.answer);
    // The first character of the expected text tells whether there is one, and so how long to
    // wait.
    EXPECT_EQ(Load("ann", false, *c.user), c.user) << c.answer;
    EXPECT_EQ(Load("p1", true, *c.project), c.project) << c.answer;
  }
  EXPECT_EQ(Load("nobody"), "error");
  server.ForgetRequests();
  // An id with a path in it is refused before a request is made.
  EXPECT_EQ(Load("../secret"), "error");
  EXPECT_TRUE(server.Requests().empty());
  EXPECT_EQ(announced, "");
}

TEST_F(MobileMarkerAPITest, ReadsTheRecommendedUsers) {
  std::string heard;
  auto ask = [&](const std::string& answer) {
    Write("api/marker/featured/usermarker/app.json", answer);
    heard = "";
    api().GetFeaturedUserMarker(
        [&](auto& users) {
          heard = "users";
          for (auto& user : users.results) heard += " " + user.uid + "," + user.updated_time;
        },
        [&](const std::string&) { heard = "error"; });
    RunUntil([&] { return !heard.empty(); });
    return heard;
  };
  // The users come keyed by name and in order; one without a time gets "default".
  EXPECT_EQ(ask(R"({"a":{"uid":"ann","updated_time":"1"},"b":{"uid":"bob"}})"), "users ann,1 bob,default");
  EXPECT_EQ(ask("[1,2]"), "error");
  EXPECT_EQ(ask("busy"), "error");
}

}  // namespace
}  // namespace Mokura::Markers
