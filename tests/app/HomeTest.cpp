// The app as a user has it: in a window, with the web application of this computer, by mouse and keys.
#include <gtest/gtest.h>
#include <signal.h>

#include "app/AppDriver.h"
#include "backend/Locations.h"
#include "backend/projects/CurrentProject.h"
#include "core/project/ComponentMetaData.h"
#include "core/project/PlacedObject.h"
#include "core/state/GameStatic.h"
#include "engine/ar/SimulatedRoom.h"
#include "engine/device/Screen.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "site/SiteProcess.h"
#include "support/ChildProcess.h"
#include "web/PlaceARFramework.h"
#include "web/WebShareController.h"

namespace Mokura {

namespace {

// Plays a user on two surfaces: the app's own controls, which are searched for among its
// components, and web pages, which are questioned through scripts. SetUp starts the site, stores
// its address and then loads the splash scene; the tests go on from there. Click and ClickOn turn
// what they find into a point counted from the upper left corner and hand it to ClickAt, which
// moves the real mouse. While a test waits, RunUntil keeps the app going. Most steps rest on the
// ones before, so their order matters.
class AtHome : public testing::Test, public AppDriver {
 protected:
  AtHome() : AppDriver({"large phone", 640, 800, 160, 0, 0, false}, Display::Window) {}

  void SetUp() override {
    auto address = site_.Start(home.Path());
    // Without an address the ASSERT leaves SetUp, and gtest then skips the body of the test.
    ASSERT_TRUE(address) << address.Error();
    app.Service<Preferences>().SetText("LocalEndpoint", *address);
    UseSite(app, site_);
    app.LoadScene("Splashscreen");
  }

  // std::system blocks this thread until the command ends. What the mouse or the keys have sent is
  // dealt with when the app runs again, so a wait has to follow.
  static void Run(const std::string& command) { EXPECT_EQ(std::system(command.c_str()), 0) << command; }
  void Wait(double seconds) {
    // The seconds are counted on the app's clock while RunUntil drives the app. A plain sleep
    // would leave it standing still.
    double end = app.Time().Now() + seconds;
    RunUntil([&] { return app.Time().Now() > end; });
  }
  void ClickAt(Vec2 place) {  // from the upper left corner, where the window lies
    Run("xdotool mousemove " + std::to_string(int(place.x)) + " " + std::to_string(int(place.y)) +
        " sleep 0.1 click 1");
    Wait(0.5);
  }
  // On the app's own screens, by the text that it shows or by its name.
  Control* FindControl(const std::string& name) {
    if (app.FindObject("LoadingPanel")) return nullptr;  // covers them
    for (auto* control : app.FindComponents<Control>()) {
      auto* label = control->Owner().GetComponentInChildren<Label>();
      // Either match will do; a control without a label can be found by its name alone. A match
      // that can't be used yet is passed over, so the caller keeps waiting until one can.
      bool isMeant = control->Owner().Name() == name || (label && label->text == name);
      if (isMeant && control->IsInteractable()) return control;
    }
    return nullptr;
  }
  void Click(const std::string& name) {
    Control* control = nullptr;
    // The assignment is meant: the pointer is the condition and is kept for the lines below. On
    // failure the ASSERT leaves Click but not the test that called it.
    ASSERT_TRUE(RunUntil([&] { return control = FindControl(name); })) << "there is no " << name;
    Wait(0.5);  // until it has come to rest
    // Measured after the wait, because a control that is still sliding in would be somewhere else
    // by the time of the click.
    Vec2 place = Middle(*control);
    // Controls count y from the bottom, the mouse from the top: on a screen 800 high, 700 becomes
    // 100.
    ClickAt({place.x, app.Service<Screen>().Size().y - place.y});
  }

  // On a page: the view that is seen has it.
  WebView* Page() {
    for (auto* view : app.FindComponents<WebView>()) {
      if (view->IsShown() && view->IsActiveAndEnabled()) return view;
    }
    return nullptr;
  }
  // While there is a WebShareController the page fills just its rectangle, otherwise the whole
  // screen. The area counts y from the bottom.
  Rect PageArea() {
    auto* publishing = app.FindComponent<Web::WebShareController>();
    if (publishing) return publishing->rectReference->ScreenArea();
    return {0, 0, app.Service<Screen>().Size().x, app.Service<Screen>().Size().y};
  }
  std::string Ask(const std::string& script) {
    WebView* page = Page();
    if (!page) return "";
    // The callback shares ownership of the answer, so a result that comes after the five seconds
    // still has somewhere to go. An empty string can mean no page, a failed script or no answer in
    // time.
    auto answer = std::make_shared<std::optional<std::string>>();
    page->Evaluate(script, [answer](auto& result) { *answer = result.IsSuccess() ? result.data : ""; });
    RunUntil([&] { return answer->has_value(); }, 5);  // none comes from a page that is just left
    return answer->value_or("");
  }
  bool Shows(const std::string& condition) {
    for (double end = app.Time().RealNow() + patience; app.Time().RealNow() < end;) {
      // Boolean and String turn whatever the condition gives into "true" or "false": an element
      // counts as true, null as false. A script that fails gives "" and is asked again until
      // patience runs out.
      if (Ask("String(Boolean(" + condition + "))") == "true") return true;
      Wait(0.1);
    }
    return false;
  }
  Vec2 PlaceOf(const std::string& element) {  // a CSS selector; counted as in ClickAt
    // The selector ends up between double quotes in the script, so it can't contain any itself.
    std::string found = "document.querySelector(\"" + element + "\")";
    EXPECT_TRUE(Shows(found)) << "there is no " << element;
    Wait(0.5);
    // The scrolling has to be instant: the box is read in the same script, and with smooth
    // scrolling it would be the one from before the movement.
    std::string place = Ask("(() => { const element = " + found +
                            "; element.scrollIntoView({block: 'center', behavior: 'instant'}); const box = "
                            "element.getBoundingClientRect(); return (box.left + box.width / 2) + ' ' + "
                            "(box.top + box.height / 2); })()");
    Vec2 point{0};
    // When the element is gone the answer is empty, and sscanf doesn't return 2.
    EXPECT_EQ(std::sscanf(place.c_str(), "%f %f", &point.x, &point.y), 2) << place;
    Rect area = PageArea();
    // The page counts from its own upper left corner. With a screen 800 high and an area at y 0
    // that is 600 high, a point at 50 on the page lies at 800 - 0 - 600 + 50 = 250 from the top.
    return {area.x + point.x, app.Service<Screen>().Size().y - area.y - area.height + point.y};
  }
  void ClickOn(const std::string& element) {
    Vec2 place = PlaceOf(element);
    // HasFailure looks at the whole test so far, so after an earlier failure nothing is clicked
    // here either. This keeps the mouse from a place that was not found.
    if (!HasFailure()) ClickAt(place);
  }
  // What another window does meanwhile.
  void SignInElsewhere(const std::string& name) {
    // The closing '' is the value of the script, so Ask returns while the requests are still under
    // way. The name stands between single quotes and can't contain one. The addresses are
    // relative, so a page of the site has to be shown.
    Ask("(async () => { const post = (address, body) => fetch('/site/' + address, {method: 'POST', "
        "body: JSON.stringify(body)}); const {id} = await (await post('account', {name: '" +
        name + "'})).json(); post('current-account', {id}); })(), ''");
  }

 private:
  Site::SiteProcess site_;
};

}  // namespace

TEST_F(AtHome, AProjectIsMadePublishedRenamedViewedAndDeleted) {
  ClickOn(".new");
  Click("Use this name");
  Click("Add");
  Click("3D object");
  Click("Furniture");
  Click("Armchair");
  ASSERT_TRUE(RunUntil([&] { return FindControl("Cancel"); })) << "it can be placed";
  Wait(0.5);  // until the library is out of the way
  // The middle of the window, which is 640 by 800.
  ClickAt({320, 400});
  ASSERT_TRUE(RunUntil([&] { return !app.FindComponents<PlacedObject>().empty(); }));
  Click("Share");
  ClickOn("#publish");
  ASSERT_TRUE(Shows("document.getElementById('copy')")) << "it has a link";
  Click("CloseShare");
  Click("Menu");
  Click("Exit");
  Click("Save and exit");

  ClickOn("#projects .card .more");
  ClickOn("#projects .card .open");  // only closes the menu
  // The click before has closed the menu, so it is opened a second time.
  ClickOn("#projects .card .more");
  ClickOn(".menu button:nth-child(2)");
  Run("xdotool type 'My chair' && xdotool key Return");
  ASSERT_TRUE(Shows("document.querySelector('#projects .card').textContent.includes('My chair')"));
  auto records = Files::List(Locations::Instance().SaveData() + "DBrooms");
  ASSERT_EQ(records.size(), 1u) << "the final id has taken the place of the first one";

  ClickOn("#projects .card .open");
  // Being on the viewer's screen is not enough: the count below needs the scene's objects to be
  // there.
  ASSERT_TRUE(RunUntil([&] { return IsOn("CreationViewerAR") && !ShownScene().empty(); }));
  EXPECT_EQ(app.FindComponents<PlacedObject>().size(), 1u);
  Click("Back");
  ASSERT_TRUE(RunUntil([&] { return Page(); }));
  // ClickOn has scrolled the card to the middle, and a page loaded anew would stand at the top.
  EXPECT_TRUE(Shows("scrollY > 0")) << "the page is as it was left";

  ClickOn("#projects .card .more");
  ClickOn(".menu .danger");
  ClickOn("dialog .danger");
  EXPECT_TRUE(Shows("!document.querySelector('#projects .card')"));
  EXPECT_TRUE(Files::List(Locations::Instance().SaveData() + "DBrooms").empty());
}

TEST_F(AtHome, EverybodyMakesTheirOwnOfTheSample) {
  auto hasProjects = [&](int count) {
    return Shows("document.querySelectorAll('#projects .card').length == " + std::to_string(count));
  };
  // The name goes into a shell command without quotes and into a script between single quotes, so
  // it has to be one plain word.
  auto signIn = [&](const std::string& name) {
    ClickOn("#account");
    ClickOn("#add");
    Run("xdotool type " + name + " && xdotool key Return");
    ASSERT_TRUE(Shows("document.querySelector('#me h1').textContent == '" + name + "'"));
    ClickOn("#back");
    // A new account starts without cards, also when projects of somebody else are already stored.
    ASSERT_TRUE(hasProjects(0)) << name;
  };
  auto edit = [&](bool publishes) {
    ClickOn("#sample [data-edit]");
    if (publishes) {
      Click("Share");
      ClickOn("#publish");
      ASSERT_TRUE(Shows("document.getElementById('copy')"));
      Click("CloseShare");
    }
    Click("Menu");
    Click("Exit");
    Click("Save and exit");
  };
  signIn("Mira");
  // The second round has to make another project from the sample, not open or replace the first:
  // one card, then two.
  for (int count : {1, 2}) {
    edit(true);
    ASSERT_TRUE(hasProjects(count));
  }
  signIn("Jonas");
  edit(false);
  ASSERT_TRUE(hasProjects(1));
  ClickOn("#projects .card .more");
  ClickOn(".menu .danger");
  ClickOn("dialog .danger");
  EXPECT_TRUE(hasProjects(0));
  // Two from the first account and one from the second make three records, and the deletion took
  // one.
  EXPECT_EQ(Files::List(Locations::Instance().SaveData() + "DBrooms").size(), 2u) << "Mira's";
}

TEST_F(AtHome, WhatCantBeOpenedLeadsBackToThePage) {
  std::string records = Locations::Instance().SaveData() + "DBrooms";
  // A plain file now has the name of the folder for the records, so nothing can be stored in it.
  // Once it is deleted, the same click has to lead to the editor.
  ASSERT_TRUE(Files::Delete(records) && Files::Write(records, "no folder"));
  ClickOn("#sample [data-edit]");
  Click("OK");
  ASSERT_TRUE(Files::Delete(records));
  ClickOn("#sample [data-edit]");
  EXPECT_TRUE(RunUntil([&] { return FindControl("Menu"); }));
}

TEST_F(AtHome, WhatIsMadeBelongsToWhoeverWasChosenLastAlsoInAnotherWindow) {
  ClickOn("[data-play=LandingPage]");
  Click("Skip");
  Click("Sign in");
  ClickOn("#add");
  Run("xdotool type Ann && xdotool key Return");
  ASSERT_TRUE(Shows("document.getElementById('leave')"));
  ClickOn("#back");
  ASSERT_TRUE(Shows("document.querySelector('.new')"));
  // Waits for the id before it is copied: with an empty one the comparison at the end would prove
  // nothing.
  EXPECT_TRUE(RunUntil([&] { return !GameStatic::UserID.empty(); }));
  std::string ann = GameStatic::UserID;
  SignInElsewhere("Ben");
  ClickOn(".new");
  Click("Use this name");
  // An empty id would also differ from the first user's, so it is ruled out first.
  EXPECT_FALSE(CurrentProject().HostID.empty());
  EXPECT_NE(CurrentProject().HostID, ann);
}

TEST_F(AtHome, TheClickThatBringsTheWindowToTheFrontCounts) {
  Vec2 place = PlaceOf("#account .avatar");
  SignInElsewhere("Ann");
  // The click is split so that the focus event falls between press and release. If the page
  // exchanged its elements in answer to the event, the release would meet another element than the
  // press.
  Run("xdotool mousemove " + std::to_string(int(place.x)) + " " + std::to_string(int(place.y)) +
      " sleep 0.1 mousedown 1");
  Wait(0.3);
  Ask("dispatchEvent(new Event('focus')), ''");
  Wait(0.5);
  Run("xdotool mouseup 1");
  EXPECT_TRUE(Shows("document.getElementById('leave')")) << "she is on the account's page";
}

TEST_F(AtHome, AProjectsPageLeadsToTheWorkshopAlsoAfterTheViewer) {
  std::string site = app.Service<Preferences>().GetText("LocalEndpoint");
  setenv("MOKURA_home", "studio", true);
  setenv("MOKURA_server", site.c_str(), true);
  GameStatic::LastPageUrl = site + "/Viewer/little-harbour?sourceDomain=back";  // left for the viewer
  ClickOn("#back");
  EXPECT_TRUE(Shows("location.pathname == '/studio'"));
  // The environment belongs to the whole process, so later tests would inherit these settings. The
  // check above is an EXPECT, so this line is reached even when it fails.
  for (const char* setting : {"MOKURA_home", "MOKURA_server"}) unsetenv(setting);
}

TEST_F(AtHome, APageThatCrashesUnseenIsThereAgainWhenTheUserComesBack) {
  ClickOn("[data-play=LandingPage]");
  Click("Skip");
  // These are 15 letters, as many as Linux keeps of a process's short name.
  int page = ChildProcess("WebKitWebProces");
  // To kill(), 0 means the whole process group, this test included, so the number has to be
  // positive.
  ASSERT_GT(page, 0);
  kill(page, SIGKILL);
  ASSERT_TRUE(RunUntil([&] { return ChildProcess("WebKitWebProces") != page; }));
  // Leaves time for a new process to appear, which the next check says must not happen while the
  // page is unseen.
  Wait(2);
  EXPECT_EQ(ChildProcess("WebKitWebProces"), 0)
      << "a browser that can't start ends the app, with all unsaved work";
  Click("Look around");
  EXPECT_TRUE(Shows("document.querySelector('.new')"));
}

TEST_F(AtHome, AProjectsPictureStandsInTheRoomAndKeepsItsPlace) {
  ClickOn("#sample .more");
  ClickOn(".menu button:nth-child(3)");
  ASSERT_TRUE(RunUntil([&] { return app.FindComponent<Web::PlaceARFramework>(); }));
  auto& room = *app.Service<ARSession>().Room();
  auto& bridge = *app.FindComponent<Web::PlaceARFramework>();
  room.MoveCamera({0, 1.5f, 0}, {0, 0, 1.5f});
  auto placeIt = [&] {  // while the floor is being found, the button comes and goes
    double foundAt = app.Time().Now();
    // The time starts again whenever the pose is lost, so the floor has to stay found for two
    // seconds on end. If it is lost last at 5.0, the wait ends after 7.0.
    EXPECT_TRUE(RunUntil([&] {
      if (!bridge.isValidplacementPose) foundAt = app.Time().Now();
      return app.Time().Now() > foundAt + 2;
    }));
    ClickOn("[data-do=place]:not([hidden])");
  };
  placeIt();
  ASSERT_TRUE(Shows("document.querySelector('.room:not([hidden])')"));

  // A copy of the position in the room; the loop measures against it from three places.
  Vec3 place = bridge.placementPose.position;
  for (Vec3 eye : {Vec3(0, 1.5f, 0), Vec3(-0.8f, 1.2f, 0.3f), Vec3(0.8f, 1.7f, 0.2f)}) {
    // The camera aims a little beside the place, so a picture that merely stuck to the middle of
    // the screen would be noticed.
    room.MoveCamera(eye, place + Vec3(0.2f, 0.3f, 0));
    Wait(0.7);
    Vec3 below = bridge.cam->GetComponent<Camera>()->WorldToScreen(place);
    std::string foot =
        Ask("(() => { const foot = document.querySelector('.spot').getBoundingClientRect(); return foot.left "
            "+ ' ' + "
            "foot.top; })()");
    Vec2 shown{0};
    ASSERT_EQ(std::sscanf(foot.c_str(), "%f %f", &shown.x, &shown.y), 2) << foot;
    EXPECT_NEAR(shown.x, below.x, 3);
    // The camera counts y from the bottom, the page from the top. Three pixels of difference are
    // allowed.
    EXPECT_NEAR(shown.y, app.Service<Screen>().Size().y - below.y, 3);
  }
  ClickOn("[data-do=again]");
  placeIt();
  EXPECT_TRUE(Shows("document.querySelector('.room:not([hidden])')")) << "it has another place";
  ClickOn("[data-do=close]");
  EXPECT_TRUE(RunUntil([&] { return !app.FindComponent<Web::PlaceARFramework>(); }));
  EXPECT_TRUE(Shows("!document.querySelector('.here')"));
}

}  // namespace Mokura
