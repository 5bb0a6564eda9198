/*
 * Drives the shell and its page against each other. Calls from the app are recorded by the page
 * and read back with TakeCalls, while Tell plays a message from the page to the app. Nothing
 * happens until Run lets time pass, so the durations have to cover the retries and delays of the
 * routine under test. Later tests check the token queue, which addresses count as the app's own,
 * and how the main address is stored.
 */
#include <algorithm>

#include "engine/data/Crypto.h"
#include "engine/device/FileDialogs.h"
#include "web/HomePage.h"

namespace Mokura::Web {

using PageCalls = HomePage;

TEST_F(PageCalls, ValuesReachThePageUnchanged) {
  // Holds the characters that would end or break a script string if they were pasted in unescaped:
  // both quotes, a backslash and line ends.
  std::string value = "it's a \\ and\nlines\r\"'); alert('";
  Outcome outcome;
  shell().StartRoutine(shell().SendDbroomToPWA(value, outcome.Finished(), [&] { outcome.Take("failed"); }));
  Run(0.5);
  EXPECT_EQ(outcome.text, "finished");
  EXPECT_EQ(TakeCalls(), "local-project " + value);
}

TEST_F(PageCalls, ALatePageIsPokedUntilItAnswers) {
  // The first 24 lookups find nothing and the 25th succeeds, which is just within the limit that
  // the next test shows.
  Evaluate(
      "const find = document.getElementById; let asked = 0;"
      "document.getElementById = id => { ++asked; return asked < 25 ? null : find(id); }");
  shell().RefreshProfile();
  Run(5);
  EXPECT_EQ(TakeCalls(), "refresh-profile");
  EXPECT_EQ(Evaluate("asked"), "25");
  shell().RefreshProfile();  // the page knows
  Run(1);
  EXPECT_EQ(Evaluate("asked"), "25");
}

TEST_F(PageCalls, APageThatNeverAnswersIsGivenUp) {
  Evaluate("let asked = 0; document.getElementById = () => { ++asked; return null; }");
  // The success callback is left empty, so the outcome shows in the failure count alone: one
  // report after 25 lookups, not one for each lookup.
  int failures = 0;
  shell().StartRoutine(shell().SendDbroomToPWA("{}", {}, [&] { ++failures; }));
  Run(10);
  EXPECT_EQ(failures, 1);
  EXPECT_EQ(Evaluate("asked"), "25");
}

TEST_F(PageCalls, PicturesArriveWholeAndOneAfterTheOther) {
  // Base64 makes 4 characters of 3 bytes, so 11250 bytes give 15000 characters and still fit one
  // piece, while 11251 give 15004 and need two. An empty picture still sends one piece.
  for (auto [size, pieces] : {std::pair(0, 1), {11250, 1}, {11251, 2}}) {
    Outcome first, second;
    Bytes picture(size, 7);
    shell().SendSplitData(picture, "a", first.Finished(), first.Failed());
    // Asked for while the first picture is still on its way, so it has to wait: its start marker
    // may come only after the first one's end marker.
    shell().SendSplitData({1}, "b", second.Finished(), second.Failed());
    Run(1.5);
    EXPECT_EQ(first.text + second.text, "finishedfinished");
    std::string calls = TakeCalls();
    std::string last = "; sendSplitData endsenddata; sendSplitData startsenddata_b; sendSplitData " +
                       ToBase64(Bytes{1}) + "; sendSplitData endsenddata";
    EXPECT_TRUE(calls.ends_with(last)) << calls.substr(0, 200);
    // The first picture makes pieces + 2 calls and the second 3, and separators are one fewer than
    // calls: with 2 pieces that is 7 calls and 6 semicolons.
    EXPECT_EQ(std::count(calls.begin(), calls.end(), ';'), pieces + 4) << size;
  }
}

TEST_F(PageCalls, ALostPieceEndsThePictureAndTheNextTryFindsAFreshPage) {
  Evaluate(
      "let written = 0; document.getElementById('sendSplitData').onclick = () => {"
      "if (++written == 2) throw new Error('lost'); }");
  Outcome outcome;
  // 50000 bytes become 66668 characters, or 5 pieces, so plenty is left to send when the second
  // click throws. The sender has to stop there and report once.
  shell().SendSplitData(Bytes(50000), "a", outcome.Finished(), outcome.Failed());
  Run(2);
  EXPECT_EQ(outcome.text, "javascript send split data error");
  EXPECT_EQ(outcome.calls, 1);
  Outcome again;
  shell().SendSplitData(Bytes(50000), "a", again.Finished(), again.Failed());
  Run(2);
  EXPECT_EQ(again.text, "finished");
}

TEST_F(PageCalls, HomeIsWhereBackEnds) {
  std::string home = main + "/?version=1.0", account = main + "/account";
  for (auto& page : {main + "/", account}) engine().Serve(page, document);
  auto& view = *shell().GetComponent<WebView>();
  Open(account);
  view.PressBack();
  Run(0.2);
  EXPECT_EQ(shell().GetCurrentUrl(), main);
  // The versioned address differs from main as text but counts as home too, so going back from it
  // asks the app to quit and not to return to the account page.
  for (auto& page : {account, home}) Open(page);
  EXPECT_FALSE(app->IsQuitRequested());
  view.PressBack();
  Run(0.2);
  EXPECT_EQ(shell().GetCurrentUrl(), home);
  EXPECT_TRUE(app->IsQuitRequested());
}

TEST_F(PageCalls, APageThatFinishesDoesntStartASecondUpload) {
  ASSERT_TRUE(Files::Write(OnDevice("Creations/p/p.pmok"), std::string("a project")));
  // The reply takes 0.3 seconds and the page is opened again after 0.2, so the first upload is
  // still running when progress is shown the second time.
  server.Tell("/storage/RestoringDataFromUser/UserProject/p.pmok", {.delay = 0.3});
  shell().ShowSyncProgress();
  Run(0.2);
  Open(main);
  shell().ShowSyncProgress("Syncing file p");
  int uploaders = 0;
  for (SceneObject* root : app->AllRoots()) uploaders += root->Name() == "ProjectUploder";
  EXPECT_EQ(uploaders, 1);
}

TEST_F(PageCalls, FilesThatThePageOffersAreSavedWhereTheUserSays) {
  std::string address = server.At("/storage/picture.png"), copy = folder.Path() + "/mine.png";
  server.Tell("/storage/picture.png", {.status = 200, .body = "a picture"});
  // The save dialog is answered in advance with this path, so no user is needed.
  app->Service<FileDialogs>().Script(copy);
  Tell("downloadandshare?path=" + address);  // arrives without its "://"
  EXPECT_TRUE(RunUntil([&] { return Files::Exists(copy); }));
  EXPECT_EQ(*Files::ReadText(copy), "a picture");
  Tell("downloadcustomcomponent?path=1_ann_1_mokf-chair");
  auto isAsked = [&] {
    auto requests = server.Requests();
    return std::any_of(requests.begin(), requests.end(),
                       [](auto& request) { return request.find("mokf-chair") != std::string::npos; });
  };
  EXPECT_TRUE(RunUntil(isAsked));
}

// --- Tokens

TEST_F(PageCalls, OneTokenAnswersAllWhoWait) {
  std::string answers;
  auto note = [&](const char* name) {
    return [&answers, name](const std::string& token) { answers += name + token + " "; };
  };
  engine().Serve(main + "/unity", document);
  shell().RequestJWT(note("a:"));
  shell().RequestJWT(note("b:"));
  Run(1.5);
  EXPECT_EQ(shell().GetCurrentUrl(), main + "/unity?auth=jwt");
  // An empty token answers nobody; both callers go on waiting for a real one.
  Tell("auth?jwt=");
  EXPECT_EQ(answers, "");
  Tell("auth?jwt=one&back=true");
  // Waiting callers are answered in reverse, the latest first. The token is then kept, so c below
  // gets it at once.
  EXPECT_EQ(answers, "b:one a:one ");
  Run(1);
  EXPECT_EQ(shell().GetCurrentUrl(), main);
  shell().RequestJWT(note("c:"));
  EXPECT_EQ(answers, "b:one a:one c:one ");

  // Logging in drops the kept token, so d has to wait although c was answered at once.
  Tell("login");  // somebody else
  shell().RequestJWT(note("d:"));
  Run(1.5);
  Tell("sendauth?jwt=two");  // only kept
  Tell("auth?jwt=two");      // known already
  EXPECT_EQ(answers, "b:one a:one c:one ");
  // e is served from the kept token while d still waits, since neither message above wakes those
  // who wait.
  shell().RequestJWT(note("e:"));
  EXPECT_EQ(answers, "b:one a:one c:one e:two ");
  // After this long the kept token no longer counts. That is why f has to wait, and why the same
  // text "two" is now taken as new and reaches d as well.
  app->Run(250 * 60, 60);
  shell().RequestJWT(note("f:"));
  Tell("auth?jwt=two");
  EXPECT_EQ(answers, "b:one a:one c:one e:two f:two d:two ");
}

TEST_F(PageCalls, TheUserIsReadFromThePage) {
  struct {
    // The columns are the script that alters the page, then the expected uid, token and floating
    // token. In the second case two clicks give 'error' and the third 'late', so an 'error' value
    // is retried and not handed on. Values that stay empty, or missing elements, end in failure.
    const char *page, *uid, *token, *floating;
  } const cases[] = {
      {"", "ann", "a token", "a token"},
      {"document.getElementById('get-uid').onclick = document.getElementById('get-token').onclick = "
       "function () { this.value = ++asked < 3 ? 'error' : 'late'; }",
       "late", "late", "a token"},
      {"document.getElementById = () => ({click() {}, value: ''})", "failed", "failed", "failed"},
      {"document.getElementById = () => null", "failed", "failed", "failed"},
  };
  for (auto& c : cases) {
    // A page is opened for each case, because "let asked" can be declared just once in a page and
    // the overrides must not leak into the next case.
    Open(main + "?");
    Evaluate(std::string("let asked = 0;") + c.page);
    Outcome uid, token, floating;
    auto take = [](Outcome& outcome) { return [&](const std::string& text) { outcome.Take(text); }; };
    auto fail = [](Outcome& outcome) { return [&] { outcome.Take("failed"); }; };
    shell().StartRoutine(shell().GetCurrentUIDfromPWA(take(uid), fail(uid)));
    Run(16);
    shell().StartRoutine(shell().GetTokenFromJavascript(take(token), fail(token)));
    shell().StartRoutine(shell().GetCurrentTokenFromPwa(take(floating), fail(floating)));
    Run(16);
    EXPECT_EQ(uid.text, c.uid) << c.page;
    EXPECT_EQ(token.text, c.token) << c.page;
    EXPECT_EQ(floating.text, c.floating) << c.page;
    // With the three texts above not empty, a sum of 3 means that each routine reported once,
    // never both an answer and a failure.
    EXPECT_EQ(uid.calls + token.calls + floating.calls, 3);
  }
}

// --- The shell

TEST_F(PageCalls, TrustsOnlyItsOwnHosts) {
  struct {
    std::string address;
    bool isTrusted;
  } const cases[] = {{main + "/any?x", true},
                     {AppPage("Loader.html?app"), true},
                     {"file:///etc/passwd", false},
                     {"http://127.0.0.1/", false},  // another server of this machine
                     {"https://example.org@" + HostOf(main) + "/", true},
                     {"https://" + HostOf(main) + "@example.org/", false},
                     {"https://example.org/" + main, false},
                     {"https://x" + HostOf(main), false},
                     {"data:text/html,<p>" + main, false},
                     {"about:blank", false},
                     {"", false}};
  // What counts is the host that would really be contacted. Text before an "@" is user
  // information, so main's host is accepted after the "@" and refused before it. A path that
  // contains main, or a host that merely ends with its name, doesn't count either.
  for (auto& [address, isTrusted] : cases) EXPECT_EQ(IsTrustedPage(address), isTrusted) << address;
  auto& view = *shell().GetComponent<WebView>();
  EXPECT_EQ(view.MayCapture("127.0.0.1"), WebPermission::Grant);
  EXPECT_EQ(view.MayCapture("127.0.0.1.example.org"), WebPermission::Ask);
  EXPECT_TRUE(IsAtOrBelow("play.example.org", "example.org"));
  // A parent domain matches only at a dot, so a longer name with the same ending is another site.
  EXPECT_FALSE(IsAtOrBelow("notexample.org", "example.org"));
}

TEST_F(PageCalls, KeepsTheMainAddressWithoutItsVersion) {
  // Slashes at the very end of the given text are dropped, but one that stands before the query
  // survives, as the third pair shows.
  for (auto [given, kept] : {std::pair("https://a.org//", "https://a.org"),
                             {"https://a.org?version=1.0.0", "https://a.org"},
                             {"https://a.org/?version=1.0.0", "https://a.org/"}}) {
    shell().SetMainUrl(given);
    EXPECT_EQ(shell().PWAUrl(), kept);
  }
}

}  // namespace Mokura::Web
