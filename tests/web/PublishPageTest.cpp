/*
 * Runs the publishing page inside a share controller, with a draft room and its project file on
 * the device. Say lets the page send a message and returns the events that the app raised because
 * of it, while Run reads values back out of the page. Together they show which messages are
 * obeyed, what is written to the files and into the page, and how closing, errors and other sites
 * change that. The draft and its files must exist before the page is opened.
 */
#include "web/WebShareController.h"

#include "core/events/BuildModeEvents.h"
#include "core/events/ProjectEvents.h"
#include "core/events/ShareEvents.h"
#include "engine/ui/Widgets.h"
#include "web/HomePage.h"

namespace Mokura::Web {

namespace {

class PublishPage : public HomePage {
 public:
  static constexpr const char* page =
      "<input id='token-setter'><input id='refresh-capture-thumbnail'>"
      "<input id='publish-result' value='none yet'>";

  PublishPage() {
    // The room's id is the last part of the address, so it has to match the RoomDB made below for
    // OpenPage to find this page.
    engine().Serve(main + "/PublishOption/draft", page);
    auto room = std::make_shared<RoomDB>("draft");
    Backend::Instance().GameDataModule->SetCurrentRoom(room);
    (void)Files::Write(OnDevice("DBrooms/draft.mokura"), ToJson(*room));
    PmokLoader::PMOKData empty;
    auto project = PmokLoader::EncodePmok(1, empty);
    (void)Files::Write(OnDevice("Creations/draft/draft.pmok"), *project);
    Canvas& canvas = AddCanvas(CreateObject("Share"));
    share = canvas.Owner().AddComponent<WebShareController>([&](WebShareController& controller) {
      controller.rectReference = AddElement(canvas, "Page");
      controller.refreshButton = AddButton(canvas, "Try again");
      controller.failureView = controller.refreshButton->Owner();
      controller.loadingView = AddElement(canvas, "Loading").Owner();
    });
    Run(0.1);
    share->OpenPage();
    Run(1);
    // Event is deduced from the function pointer's parameter. A lambda doesn't take part in that
    // deduction, hence the unary plus on those passed in, which turns them into pointers first.
    auto hear = [this]<class Event>(std::string (*describe)(const Event&)) {
      listening.push_back(Listen<Event>([this, describe](const Event& e) { log.push_back(describe(e)); }));
    };
    hear(+[](const ProjectEvents::ProjectNameUpdated& e) { return "named " + e.projectName; });
    hear(+[](const ShareEvents::GenerateQREvent&) { return std::string("marker"); });
  }

  WebView& view() {
    // The shell has a web view as well, so the publishing page's view is told apart by the name of
    // its owner.
    for (auto* one : app->FindComponents<WebView>()) {
      if (one->Owner().Name() == "PublishPage") return *one;
    }
    throw std::runtime_error("there is no page");
  }
  // The script's answer arrives while time passes, so seconds has to be long enough or the result
  // is an empty string. This overload hides the inherited Run, which the using declaration brings
  // back.
  std::string Run(const std::string& script, double seconds) {
    std::string value;
    view().Evaluate(script, [&](auto& result) { value = result.data; });
    HomePage::Run(seconds);
    return value;
  }
  using HomePage::Run;
  std::vector<std::string> Say(const std::string& message) {
    Run("location.href = " + Quoted("mokura://" + message), 2);
    // Emptying the log here keeps the events of one message out of the next one's result.
    return std::exchange(log, {});
  }

  Ref<WebShareController> share;
  std::vector<std::string> log;
  std::vector<Subscription> listening;
};

using Log = std::vector<std::string>;

}  // namespace

TEST_F(PublishPage, GivesTheProjectItsFinalIdAndName) {
  // These three are ignored as a whole: no new id, an empty name, and an isPrivate that is no
  // number. The draft stays and the page isn't even told of an error.
  EXPECT_EQ(Say("publishproject?prevProjectId=draft"), Log{});
  EXPECT_EQ(Say("publishproject?prevProjectId=draft&newProjectId=final&name="), Log{});
  EXPECT_EQ(Say("publishproject?prevProjectId=draft&newProjectId=final&name=Boat&isPrivate=no"), Log{});
  EXPECT_TRUE(Files::Exists(OnDevice("DBrooms/draft.mokura")));
  std::string result = "document.getElementById('publish-result').value";
  EXPECT_EQ(Run(result, 0.2), "none yet");
  for (auto* file : {"DBrooms/taken.mokura", "Creations/taken/taken.pmok"})
    ASSERT_TRUE(Files::Write(OnDevice(file), "another project"));
  // Name and isPrivate may be left out, since this message gets as far as storing. It is refused
  // there because the new id's files exist, and the page is told why.
  EXPECT_EQ(Say("publishproject?prevProjectId=draft&newProjectId=taken"), Log{});
  EXPECT_EQ(Run(result, 0.2), "The project can't be stored. Another project has its place already.");
  // The command's capitals don't matter on this page. Success is reported as an empty
  // publish-result.
  EXPECT_EQ(Say("PublishProject?prevProjectId=draft&newProjectId=final&name=Boat&isPrivate=0"),
            Log{"named Boat"});
  EXPECT_EQ(Run(result, 0.2), "");
  EXPECT_FALSE(Files::Exists(OnDevice("DBrooms/draft.mokura")));
  EXPECT_EQ(FromJson<RoomDB>(*Files::ReadText(OnDevice("DBrooms/final.mokura")))->Name, "Boat");
  EXPECT_EQ(Say("uploadproject?usingCapturedThumbnail=1&name=Ship"), Log{"named Ship"});
  EXPECT_EQ(Say("generate_qr"), Log{"marker"});
}

TEST_F(PublishPage, OnlyTheWebApplicationGetsTheToken) {
  Say("gettoken");
  EXPECT_EQ(Run("document.getElementById('token-setter').value", 0.2), "a token");
  engine().Serve(foreignPage, page);
  share->LoadUrl(foreignPage);
  Run(0.5);
  Say("gettoken");
  // The foreign page has the same input, so an empty value shows that the token was withheld and
  // not that there was nowhere to put it.
  EXPECT_EQ(Run("document.getElementById('token-setter').value", 0.2), "");
  EXPECT_EQ(Say("generate_qr"), Log{}) << "nor does any other page count";
}

TEST_F(PublishPage, StaysAsItWasWhileClosedAndIsLoadedAgainAfterAnError) {
  share->ClosePage();
  EXPECT_EQ(Say("generate_qr"), Log{});
  share->OpenPage();
  // One marker and not two: the message sent while the page was closed is dropped, not kept for
  // later.
  EXPECT_EQ(Say("generate_qr"), Log{"marker"});
  share->LoadUrl(main + "/nowhere");
  Run(0.5);
  EXPECT_TRUE(share->refreshButton->Owner().IsActive());
  std::string again = main + "/PublishOption/draft/draft";  // the page's address is told the id once more
  engine().Serve(again, page);
  share->refreshButton->Click();
  Run(0.5);
  EXPECT_EQ(view().Address(), again);
  EXPECT_FALSE(share->refreshButton->Owner().IsActive());
  // After an error, closing and opening loads the page again just as the button does, so the
  // address grows by another "/draft".
  share->LoadUrl(main + "/nowhere");
  Run(0.5);
  share->ClosePage();
  engine().Serve(again + "/draft", page);
  share->OpenPage();
  Run(0.5);
  EXPECT_EQ(view().Address(), again + "/draft");
}

TEST_F(PublishPage, LeadsToAnotherPageOfTheWebApplication) {
  engine().Serve(main + "/account", document);
  Say("goto?url=account");
  EXPECT_EQ(shell().GetCurrentUrl(), main + "/account") << "this computer's own site has no encryption";
  EXPECT_EQ(app->ActiveScene().Name(), "WebInterface");
}

}  // namespace Mokura::Web
