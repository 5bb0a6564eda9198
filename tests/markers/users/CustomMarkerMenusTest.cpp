/*
 * Drives the menus for custom markers as a user would: search for someone, pick a row, see the
 * markers, enlarge one and go back. The constructor writes what the server answers for two users,
 * ann and bob, with two markers each, and builds the menus. Tests then step the app until a panel,
 * a picture or a callback appears, since the answers arrive some frames later. What is on view is
 * read as short texts, so a failure shows the state at once.
 */
#include "markers/users/CustomMarkerMenus.h"

#include "core/events/ScanAREvents.h"
#include "engine/device/Screen.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Widgets.h"
#include "markers/UserMarkersFixture.h"
#include "markers/users/CustomMarkerUIController.h"
#include "ui/menus/BackKey.h"

namespace Mokura::Markers {
namespace {

class CustomMarkerMenusTest : public UserMarkersFixture {
 protected:
  CustomMarkerMenusTest() {
    // These are static and would carry over from the test before; a link or user left there would
    // decide what the menus open with.
    GameStatic::deeplinkUser = GameStatic::deeplinkId = GameStatic::UserID = "";
    app->Service<Screen>().Set(390, 844, 160);
    for (const char* id : {"ann", "bob"}) {
      std::string name = id;
      Write("api/user-profile/" + name + ".json",
            R"({"AuthID":")" + name + R"(","Name":"N )" + name + R"(","Username":")" + name + "\"}");
      Write(MarkersOf(name),
            "[" + Record(name + "1", "p", "1", name) + "," + Record(name + "2", "p", "1", name) + "]");
      AddPicture(name + "1");
      AddPicture(name + "2");
    }
    AddProject("p");
    AddCustomMarkerMenus(AddCanvas(app->CreateObject("Canvas")).Owner());
    menus = app->FindComponent<CustomMarkerUIController>();
  }
  // ASSERT_TRUE leaves just this helper, which must return void for it; the test itself goes on
  // after such a failure.
  void Open() {
    app->Step(0.05f);
    Raise(ScanAREvent::ShowSearchMarkerEvent{true});
    ASSERT_TRUE(RunUntil([&] { return IsShown() != "nothing"; }));
  }
  // Were two panels visible at once, the one asked first here would be named.
  std::string IsShown() const {
    const CustomMarkerPanels& panels = *menus->panels;
    return panels.searchPanel->IsShow()       ? "search bar"
           : panels.resultPanel->IsShow()     ? "results"
           : panels.listMarkerPanel->IsShow() ? "markers"
           : panels.previewMarker->IsShow()   ? "preview"
                                              : "nothing";
  }
  std::vector<Button*> Rows() const {  // users who were found
    // The rows stand beside their template, so the search begins at its parent.
    return menus->search->resultTemplate->Owner().Parent()->GetComponentsInChildren<Button>();
  }
  // Those with a picture.
  std::string Markers() const {
    std::string names;
    for (SceneObject* button : menus->markerTemplate->Parent()->Children()) {
      // A button without a sprite in its first child is skipped, so waiting for this text waits
      // for the downloads too. Names keep the order of the children, and each is followed by a
      // space, as in "ann1 ann2 ".
      if (button->Child(0)->GetComponent<Image>()->sprite) names += button->Name() + " ";
    }
    return names;
  }

  // Has to be looked up again once a test has destroyed the menus and built others.
  CustomMarkerUIController* menus;
};

TEST_F(CustomMarkerMenusTest, AFoundUsersMarkersCanBeShownLarge) {
  Open();
  EXPECT_EQ(IsShown(), "search bar");
  menus->panels->ShowSearchUserPanel();
  menus->search->searchQuery->SetText("@ann");
  menus->search->searchQuery->EndEdit.Raise("@ann");
  ASSERT_TRUE(RunUntil([&] { return Rows().size() == 1; }));
  Rows()[0]->Click();
  EXPECT_EQ(IsShown(), "markers");
  ASSERT_TRUE(RunUntil([&] { return Markers() == "ann1 ann2 "; })) << Markers();
  EXPECT_EQ(menus->scanInstructionText->text, "Point your camera towards ann marker!");

  SceneObject& marker = *menus->markerTemplate->Parent()->Child(1);
  EXPECT_TRUE(RunUntil([&] { return marker.FindChild("TooPlain")->IsActiveSelf(); }));
  marker.GetComponent<Button>()->Click();
  EXPECT_EQ(IsShown(), "preview");
  app->CreateObject("Keys").AddComponent<BackKey>();
  app->Service<EventSystem>().SetFocus(nullptr);  // as a real tap does
  // Escape goes back one panel at a time: from the preview to the markers, then to the search bar,
  // where the list must have been emptied.
  for (const char* former : {"markers", "search bar"}) {
    for (bool isDown : {true, false}) app->Service<Input>().PostKey({.key = "Escape"}, isDown);
    app->Run(0.1);
    EXPECT_EQ(IsShown(), former);
  }
  EXPECT_EQ(Markers(), "");
}

TEST_F(CustomMarkerMenusTest, BeginsWithWhomALinkNamesOrWithTheUser) {
  struct Case {
    std::string link, user, expected;
  };
  for (const Case& c : std::vector<Case>{{"bob", "ann", "bob1 bob2 "}, {"", "ann", "ann1 ann2 "}}) {
    // The old menus go first and a step passes, so that FindComponent below can't return their
    // controller.
    Destroy(menus->Owner());
    app->Step(0.05f);
    AddCustomMarkerMenus(app->CreateObject("Canvas"));
    menus = app->FindComponent<CustomMarkerUIController>();
    // Set after the menus are built and before they open, so they must be read on opening. With
    // both given, the link to bob wins over the user ann.
    GameStatic::deeplinkUser = c.link;
    GameStatic::UserID = c.user;
    Open();
    ASSERT_TRUE(RunUntil([&] { return Markers() == c.expected; })) << Markers();
    EXPECT_EQ(IsShown(), "markers");
  }
}

TEST_F(CustomMarkerMenusTest, AProjectWithoutAMarkerStillHasItsQRMarker) {
  // The project's answer names no marker. The list then holds the QR marker alone, and the search
  // bar stays in view instead of the list.
  Write("api/v2/markers/detail/p.json", "{}");
  GameStatic::deeplinkId = "p";
  Open();
  ASSERT_TRUE(RunUntil([&] { return Markers() == "qr_marker "; })) << Markers();
  EXPECT_EQ(IsShown(), "search bar");
}

TEST_F(CustomMarkerMenusTest, WithoutMarkersOrAnswersOneCanChooseAnew) {
  Write(MarkersOf("nobody"), "[]");
  Open();
  // The list is opened before the empty answer is in; that answer has to lead back to the search
  // bar by itself.
  menus->LoadUserCustomMarker("nobody");
  menus->panels->ShowListMarkerPanel();
  ASSERT_TRUE(RunUntil([&] { return IsShown() == "search bar"; }));

  // The request for ann's markers stays unanswered. Closing the list must give it up, or bob's
  // markers would wait behind it. One of bob's pictures fails as well, which may cost that marker
  // but not the other.
  server.Tell("/api/v2/markers/retrieve/all/ann", {.isSilent = true});
  server.Tell("/storage/bob1.jpg", {.status = 500});
  menus->LoadUserCustomMarker("ann");
  menus->panels->ShowListMarkerPanel();
  menus->CloseListMarkerMenu();
  menus->LoadUserCustomMarker("bob");
  ASSERT_TRUE(RunUntil([&] { return Markers() == "bob2 "; })) << Markers();

  // A failed search looks like one without a result, and the loading icon must not go on turning.
  server.Tell("/api/user-profile/search/", {.status = 500});
  menus->search->Search("ann");
  ASSERT_TRUE(RunUntil([&] { return menus->search->noResultText->IsActiveSelf(); }));
  EXPECT_FALSE(menus->search->loadingIcon->IsActiveSelf());
}

// What is on the device counts at once; a newer answer is for the next time.
TEST_F(CustomMarkerMenusTest, KeepsCopiesOfOwnersAndPictures) {
  auto& markers = *menus->GetComponent<CustomMarkerController>();
  std::string heard;
  auto ask = [&] {
    heard = "";
    // Adds to the text instead of replacing it, so a second call for the same question would show
    // as "ann bob ".
    markers.GetFeaturedUserMarker([&](auto& users) { heard += users.results[0].uid + " "; });
  };
  const std::string file = "api/marker/featured/usermarker/app.json";
  Write(file, R"({"a":{"uid":"ann"}})");
  ask();
  ASSERT_TRUE(RunUntil([&] { return heard == "ann "; }));
  Write(file, R"({"b":{"uid":"bob"}})");
  ask();
  // No frame has passed since the question, so this answer came from the copy, within the call
  // itself.
  EXPECT_EQ(heard, "ann ");
  std::string copy = OnPhone("MarkerData/UserMarkerFeatured.mokura");
  // The newer answer replaces the copy in the background, and the former listener must not hear of
  // it.
  ASSERT_TRUE(RunUntil([&] { return Files::ReadText(copy)->find("bob") != std::string::npos; }));
  EXPECT_EQ(heard, "ann ");

  MarkerModel marker;
  marker.marker_id = "ann1";
  marker.path = server.At("/storage/ann1.jpg");
  // The update time decides whether the copy still counts. Time "1" costs one request and, asked
  // again, none; time "2" costs the second, and repeating it none. The count is the total so far,
  // while the picture is handed over once in each round.
  for (auto [time, requests] : {std::pair("1", 1), {"1", 1}, {"2", 2}, {"2", 2}}) {
    marker.update_time = time;
    int pictures = 0;
    auto routine = markers.StartRoutine(markers.DownloadMarkerData(marker, [&](SpritePtr) { ++pictures; }));
    ASSERT_TRUE(RunUntil([&] { return !routine.IsRunning(); }));
    EXPECT_EQ(pictures, 1);
    EXPECT_EQ(CountRequests("/storage/ann1.jpg"), requests) << time;
  }
}

}  // namespace
}  // namespace Mokura::Markers
