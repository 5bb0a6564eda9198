// What the home page tells the app.
#include <set>

#include "backend/Backend.h"
#include "backend/analytics/Analytics.h"
#include "core/device/TabletDetector.h"
#include "core/events/EventManager.h"
#include "core/events/WebInterfaceEvents.h"
#include "core/state/AppScenes.h"
#include "core/state/GameStatic.h"
#include "engine/base/Logger.h"
#include "engine/base/LowerCase.h"
#include "engine/net/Http.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "project/IProjectEditing.h"
#include "project/MokInterface.h"
#include "project/ViewerOptions.h"
#include "ui/popups/WidgetProxy.h"
#include "web/PageRequests.h"
#include "web/WebAREvents.h"
#include "web/WebInterface.h"

namespace Mokura::Web {

using namespace WebInterfaceEvents;
using ScreenState = WebInterface::ScreenState;

// In the order of the table at the end. A message whose arguments can't be read ends there.
struct HomeMessages {
  using Shell = WebInterface;
  using Sent = const TextArguments&;

  static Preferences& Stored() { return App::Current().Service<Preferences>(); }

  // --- The page itself

  static void SetQuality(Shell& shell) {
    // Without a stored level the page keeps its own quality instead of getting a default number.
    if (!Stored().Has("DeviceLevel")) return;
    shell.EvaluateJavaScript("window.setQuality(" + std::to_string(Stored().GetInt("DeviceLevel")) + ")");
  }
  static void StartViewer(Shell& shell, Sent) {
    // The page gets its quality before the viewer starts.
    SetQuality(shell);
    shell.StartPWAViewer();
  }
  static void StartEditor(Shell& shell, Sent) {
    SetQuality(shell);
    if (TabletDetector::TabletDevice()) shell.EvaluateJavaScript("window.isFocus = true");
  }
  static void RecalculateScreen(Shell& shell, Sent) { shell.StartRoutine(shell.RecalculatePWAScreen()); }
  static void RenderOutsideSafeArea(Shell&, Sent sent) {
    bool isRender = false;
    // A message without a readable value raises nothing, so the present setting stays.
    if (sent.contains("isrender") && ReadArgument(sent, "isrender", isRender)) {
      Raise(UIEvents::RenderOutsideSafeArea{isRender});
    }
  }
  static void SetLanguage(Shell&, Sent sent) {
    if (!sent.contains("language")) return;
    // Only the exact word "Indonesian" chooses that language; whatever else is sent becomes
    // English.
    Stored().SetText("GameLanguage", sent.at("language") == "Indonesian" ? "Indonesian" : "English");
  }

  // --- Opening projects

  static void View(Shell& shell, Sent sent) {
    // A project opens in one of three ways: in the safe browser, as a page in this web view, or in
    // the app's own viewer. The safe browser wins if both arguments are "true", and without a
    // project the message goes to ViewHere, which still takes its options.
    if (shell._isOnOpenProject) return;
    bool hasProject = sent.contains("projectId");
    if (hasProject && TextArgument(sent, "openwithsafebrowser") == "true") {
      // The address is made now and kept by value, because the arguments are only a reference and
      // may be gone after the delay.
      shell.After(0.2, [&shell, page = ViewerPage(sent)] {
        shell.AddAccessCamera();
        // The browser may be closed much later, so the callback holds a Ref and checks that the
        // shell still exists.
        shell.ShowSafeBrowsingView(page, [shell = Ref(shell)] {
          if (shell) shell->Show();
        });
        shell.Hide();
      });
    } else if (hasProject && TextArgument(sent, "openwithweb") == "true") {
      shell.After(0.2, [&shell, page = ViewerPageInside(sent)] {
        shell.AddAccessCamera();
        shell.LoadUrl(page);
      });
    } else {
      ViewHere(shell, sent);
    }
  }
  static std::string ViewerPage(Sent sent) {
    // Callers must have checked that there is a projectId. The id is encoded, so that signs such
    // as "?" or "/" in it don't change the address.
    return WebViewerAddress() + "/Viewer/" + UrlEncode(sent.at("projectId"));
  }
  static std::string ViewerPageInside(Sent sent) {
    // ViewerPage adds no arguments, so the first one here begins with "?" and the others with "&".
    // For project p1 and user u1 the page ends in
    // "/Viewer/p1?sourceDomain=back&uid=u1&distinctId=u1".
    std::string page = ViewerPage(sent) + "?sourceDomain=back";
    if (sent.contains("uid")) {
      std::string uid = UrlEncode(sent.at("uid"));
      page += "&uid=" + uid + "&distinctId=" + uid;
    }
    if (Stored().GetInt("isSupportARCore") == 1) page += "&arcoresupport=true";
    if (LowerCase(TextArgument(sent, "mode")) == "ar") page += "&playAR=true";
    return page;
  }
  static void IgnoreFurtherTaps(Shell& shell) {
    // Opening takes a while, and a second tap would start another one. View, Edit, Play and Scan
    // look at this flag first. It clears itself after five seconds, so the page answers again even
    // if nothing was opened.
    shell._isOnOpenProject = true;
    shell.openGuard_ = shell.After(5, [&shell] { shell._isOnOpenProject = false; });
  }
  static void ViewHere(Shell& shell, Sent sent) {
    // Options of the project opened before must not reach this one, so they are cleared before the
    // new ones are written.
    ViewerOptions::Reset();
    IgnoreFurtherTaps(shell);
    // The checks come before the page is hidden: if one of them fails, the user still has the page
    // in front of them.
    if (!ViewerOptions::Write(sent) || !sent.contains("projectId")) return;
    if (!ViewerOptions::PrepareViewer(sent)) return;
    shell.ForceHide();
    // The id is copied for the delay, as the arguments don't outlast the message.
    shell.After(1, [&shell, id = sent.at("projectId")] {
      MokInterface::ViewProject(id, false, [&shell] { shell.lastOpenedState = ScreenState::View; });
    });
  }
  static void ViewAR(Shell& shell, Sent sent) {
    // ViewerPage needs the id, and this handler has no other way to go without it.
    if (!sent.contains("projectId")) return;
    shell.ShowSafeBrowsingView(ViewerPage(sent) + "?safebrowsingmode=true&playAR=true&sourceDomain=close",
                               [shell = Ref(shell)] {
                                 if (!shell) return;
                                 // Undoes the hiding below once the browser is closed, and then
                                 // takes the page out of full screen. Only the web view is hidden
                                 // here, not the whole shell.
                                 shell->webView->Show();
                                 shell->EvaluateJavaScript("document.exitFullscreen()");
                               });
    shell.webView->Hide();
  }
  static void Edit(Shell& shell, Sent sent) {
    // The editor is an optional part that the app may have bound or not. This is checked before
    // the guard is set and the page hidden, so without an editor nothing changes.
    auto* editing = App::Current().Bindings().Find<IProjectEditing>();
    if (!editing) return Logger::Error("there is no editor");
    if (shell._isOnOpenProject) return;
    IgnoreFurtherTaps(shell);
    Stored().SetInt("onlyAR", 0);  // it would lead to the viewer
    shell.lastOpenedState = ScreenState::Edit;
    shell.ForceHide();
    std::string id = TextArgument(sent, "projectId");
    // No id means a new project.
    id.empty() ? editing->CreateProject() : editing->EditProject(id);
  }

  // The app's own games and its welcome; they lead back here.
  static void Play(Shell& shell, Sent sent) {
    if (shell._isOnOpenProject) return;
    // The name comes from the page, so it is compared with this list before it is loaded as a
    // scene. Being on the list isn't enough: the app must also contain the scene. Both are checked
    // before the page is hidden, so an unknown name leaves the user where they are.
    static const std::set<std::string> scenes{AppScenes::LetterTracing, AppScenes::TreasureHunt,
                                              AppScenes::ARCollector, AppScenes::LandingPage};
    std::string scene = TextArgument(sent, "scene");
    if (!scenes.contains(scene) || !App::Current().HasScene(scene)) {
      return Logger::Warning("there is nothing to play that is called " + scene);
    }
    IgnoreFurtherTaps(shell);
    // The history is emptied first, so that the way back from here begins with the home scene set
    // below.
    GameStatic::ResetMenuHistory();
    if (scene != AppScenes::LandingPage)
      GameStatic::SetPreviousScene(AppScenes::Home);  // that one begins with its end for those who return
    shell.ForceHide();
    App::Current().LoadScene(scene);
  }

  static void ChooseFile(Shell&, Sent) {
    if (auto* editing = App::Current().Bindings().Find<IProjectEditing>()) editing->ChooseFile();
  }

  // --- The marker scanner

  static void Scan(Shell& shell, Sent) {
    if (shell._isOnOpenProject) return;
    IgnoreFurtherTaps(shell);
    // The loading screen comes up before the page goes, so there is no bare moment between the
    // two.
    Raise(StartLoadingEvent{LoadingTypeAnim::LiftBox});
    shell.ForceHide();
    // The options are cleared within the delay, right before the scanner opens, which therefore
    // starts without any of an earlier project.
    shell.After(0.5, [&shell] {
      ViewerOptions::Reset();
      shell.OpenScanScene();
      WidgetProxy::Root().HidePopup();
      GameStatic::SetPreviousScene(PageRequests::TakeEnterprise(shell.GetCurrentUrl(), shell.pwaUrl)
                                       ? "exclusive content"
                                       : "nav bar");
    });
  }
  static void ScanAccess(Shell& shell, Sent sent) {
    Raise(StartLoadingEvent{LoadingTypeAnim::LiftBox});
    ViewerOptions::Reset();
    int type = 0;
    // The result isn't looked at: a message without a readable type still goes on.
    ReadArgument(sent, "type", type);  // the loading screen waits for the scanner in any case
    // Without a user the scanner isn't opened, but the options are cleared and the popup is closed
    // all the same.
    if (!TextArgument(sent, "user").empty()) {
      PageRequests::TakeScanLink(sent, type);
      shell.OpenScanScene();
    }
    WidgetProxy::Root().HidePopup();
  }
  static void ScanAndWin(Shell& shell, Sent sent) {
    ViewerOptions::Reset();
    // Unlike ScanAccess, this one stops at options that can't be written, and the popup then
    // stays.
    if (!ViewerOptions::WriteForScanner(sent)) return;
    // The link's parts belong together: if one is missing, none is stored, so that no mixture with
    // an earlier link can arise.
    if (sent.contains("data") && sent.contains("user") && sent.contains("id")) {
      GameStatic::deeplinkData = sent.at("data");
      GameStatic::deeplinkId = sent.at("id");
      GameStatic::deeplinkUser = sent.at("user");
      GameStatic::depplinkType = 2;
      shell.OpenScanScene();
      GameStatic::SetPreviousScene("snw");
    }
    WidgetProxy::Root().HidePopup();
  }

  // --- Addresses

  static void OpenUrl(Shell& shell, Sent sent) {
    if (!sent.contains("url")) return;
    // The address is brought into its final form before it is judged, so the check sees the same
    // address that is opened.
    std::string address = PageRequests::WebAddress(sent.at("url"));
    // Only marker pages are loaded in the app's own web view; other addresses are handed to
    // PageRequests to be opened outside.
    if (!PageRequests::IsMarkerPage(address)) return PageRequests::OpenOutside(address);
    if (!Backend::Instance().contentConfiguration->IsEducation) shell.HidePWAMainLoader();
    // The page is worked out now, while the message is still there, and loaded after the delay.
    // The added argument is the same one that View gives to pages inside the app.
    shell.After(0.2, [&shell, page = PageRequests::WithArgument(address, "sourceDomain=back")] {
      shell.AddAccessCamera();
      shell.LoadUrl(page);
    });
  }

  // --- The device's projects

  static void DeleteProject(Shell&, Sent sent) {
    std::string id = TextArgument(sent, "project_id");
    // A missing id reads as empty, and nothing is deleted then.
    if (!id.empty()) Backend::Instance().DeleteLocalProject(id);
  }
  static void RenameProject(Shell&, Sent sent) {
    std::string id = TextArgument(sent, "project_id"), name = TextArgument(sent, "project_name");
    // Both are needed: an empty name is ignored instead of taking the project's name away.
    if (id.empty() || name.empty()) return;
    Backend::Instance().UpdateLocalProjectName(
        id, name, {}, [](const std::string& failure) { WidgetProxy::Root().ShowNotice(failure); });
  }
  static void DownloadComponent(Shell&, Sent sent) {
    if (sent.contains("path")) Backend::Instance().DownloadCustomComponent(sent.at("path"));
  }
  static void GenerateMarker(Shell& shell, Sent sent) {
    // The generator may not be set. The project's name, in contrast, may be missing and is then
    // passed on empty.
    if (!sent.contains("project_id") || !shell.qRMarkerGenerator) return;
    std::string name =
        sent.contains("project_name") ? sent.at("project_name") : "";  // for the picture's file
    shell.qRMarkerGenerator->GenerateQRMarker(sent.at("project_id"), name);
  }

  // --- The page's own AR

  static void StartCamera(Shell& shell, Sent) {
    Raise(AREvent::ActiveOnAR{true});
    // An alpha of 0 makes the web view see-through, so that the camera's picture can show behind
    // the page.
    shell.webView->SetBackground({0, 0, 0, 0});
    shell.pageCamera.Start(*shell.webView);
  }
  static void StopCamera(Shell& shell, Sent) {
    Raise(AREvent::ActiveOnAR{false});
    // Takes back what StartCamera did; without the white background the page would stay
    // see-through after the camera has stopped.
    shell.webView->SetBackground(Color::White);
    shell.pageCamera.Stop();
  }

  // --- The user

  static void TakeToken(Shell& shell, Sent sent, bool answers) {
    // Serves both "auth" and "sendauth", which differ only in whether waiting requests are
    // answered.
    if (!sent.contains("jwt")) return;
    // The token is stored in either case, as the storing comes first in the condition. Requests
    // are answered only if StoreToken reports success.
    if (shell.StoreToken(sent.at("jwt")) && answers) shell.AnswerJWTRequests();
    bool goesBack = false;
    // Going back is optional: if the argument is missing, unreadable or false, the page stays.
    if (!ReadArgument(sent, "back", goesBack) || !goesBack) return;
    shell.webView->GoBack();
    shell.StartRoutine(shell.ReloadWeb(2));
  }
  static void Login(Shell& shell, Sent sent) {
    shell.tmpJWT.clear();
    if (sent.contains("userid")) Backend::Instance().SetMessagingToken(sent.at("userid"));
  }
  static void TakeUser(Shell& shell, Sent sent) {
    std::string uid = TextArgument(sent, "uid");
    GameStatic::UserID = uid;  // owns what is made from now on; empty: nobody is signed in
    if (uid.empty()) return;
    // The page may report the same user repeatedly; analytics hears only of a change.
    if (uid != shell.pwaUID) {
      Analytics::SetUser(uid, TextArgument(sent, "name"), WithSeparator(TextArgument(sent, "pic")));
    }
    shell.pwaUID = uid;
    // The exchange sets the flag and returns its old value, so repeated messages don't set the
    // token again while the flag stands.
    if (!std::exchange(shell.setUserMessagingToken, true)) Backend::Instance().SetMessagingToken(uid);
  }
  static void LogEvent(Shell&, Sent sent) {
    if (!sent.contains("event_name")) return;
    // All arguments become the event's data except its name, which is passed on its own and would
    // otherwise appear twice.
    EventData data(sent.begin(), sent.end());
    data.erase("event_name");
    Analytics::LogEvent(sent.at("event_name"), data);
  }

  static void OpenEndpoints(Shell& shell, Sent) {
    // The page makes room only if there is a scene to take its place; the request itself is made
    // in any case.
    if (App::Current().HasScene(AppScenes::Addresses)) shell.Hide();
    PageRequests::OpenEndpoints();
  }

  static const MessageTable<Shell>& Table();
};

// The keys must be in small letters, because OnMessageReceived lowers the name before it searches:
// "OpenUrl" finds "openurl", while a key with capitals would never be found. The table is built at
// the first call and shared from then on.
const MessageTable<WebInterface>& HomeMessages::Table() {
  using Use = void (*)(Shell&, Sent);
  // For names that are known but need no action here. Names that aren't in the table have no
  // effect either; listing these shows that they are expected.
  constexpr Use nothing = [](Shell&, Sent) {};
  // Named once because two keys use it: the page's message is taken in both spellings, "reloadpwa"
  // and "realodpwa".
  constexpr Use reload = [](Shell& shell, Sent) { shell.Reload(); };
  constexpr Use hide = [](Shell& shell, Sent) { shell.Hide(); };
  static const MessageTable<Shell> table{
      {"homepageloaded", [](Shell& shell, Sent) { shell.OpenFirstPage(); }},
      {"showwebview", [](Shell&, Sent) { Raise(LoaderPageOpenedEvent{}); }},
      {"reloadmainurl", [](Shell&, Sent) { Raise(LoaderMainUrlEvent{}); }},
      {"reloadpwa", reload},
      {"realodpwa", reload},
      {"clearcache", [](Shell& shell, Sent) { shell.CleanCache(); }},
      {"forceupdateframe", [](Shell& shell, Sent) { shell.UpdateFrameWebView(); }},
      {"endviewer", RecalculateScreen},
      {"endeditor", RecalculateScreen},
      {"startviewer", StartViewer},
      {"starteditor", StartEditor},
      {"renderoutsidesafearea", RenderOutsideSafeArea},
      {"adjustgraphicqualitysetting", [](Shell&, Sent sent) { PageRequests::AdjustQuality(sent); }},
      {"setlanguage", SetLanguage},
      {"requestunityversion",
       [](Shell& shell, Sent) { shell.StartRoutine(shell.SetNativeVersionToPWA(0, true)); }},

      {"view", View},
      {"arview", ViewAR},
      {"edit", Edit},
      {"openfile", ChooseFile},
      {"play", Play},
      {"scan", Scan},
      {"scanaccess", ScanAccess},
      {"saw", ScanAndWin},
      {"openurl", OpenUrl},
      {"openmail", [](Shell&, Sent sent) { PageRequests::OpenMail(sent); }},

      {"getlistofflineprojectdata",
       [](Shell& shell, Sent) { shell.StartRoutine(shell.GetListOfflineProjectData()); }},
      {"deletelocalproject", DeleteProject},
      {"renamelocalproject", RenameProject},
      {"synccachelocaldata", [](Shell& shell, Sent) { shell.ShowSyncProgress(); }},
      {"downloadandshare", [](Shell&, Sent sent) { PageRequests::DownloadAndShare(sent); }},
      {"downloadcustomcomponent", DownloadComponent},
      {"generate_qr", GenerateMarker},

      {"startcamera", StartCamera},
      {"stopcamera", StopCamera},
      {"placeobject", [](Shell&, Sent) { Raise(AREvent::PlaceAR{}); }},
      {"resetobject", [](Shell&, Sent) { Raise(AREvent::ResetAR{}); }},
      {"accesscamera", [](Shell& shell, Sent) { shell.AddAccessCamera(); }},

      {"auth", [](Shell& shell, Sent sent) { TakeToken(shell, sent, true); }},
      {"sendauth", [](Shell& shell, Sent sent) { TakeToken(shell, sent, false); }},
      {"login", Login},
      {"customsignin",
       [](Shell& shell, Sent sent) {
         if (sent.contains("authKey")) shell.GetToken(sent.at("authKey"));
       }},
      {"pwauid", TakeUser},
      {"fblogin", hide},
      {"fblink", hide},
      {"googlelogin", hide},
      {"setmixpaneldistinctid",
       [](Shell&, Sent sent) {
         std::string id = TextArgument(sent, "distinctid");
         // An empty id is skipped, so it can't replace the one analytics already has.
         if (!id.empty()) Analytics::SetIndetifyId(id);
       }},
      {"analytic", LogEvent},

      {"loadlocalendpointscene", OpenEndpoints},
      {"applelogin", nothing},
      {"logout", nothing},
      {"closethreejsviewer", nothing},
      {"openbook", nothing},
      {"requestarsupport", nothing},
  };
  return table;
}

// Links may lead to pages of others: these can't do anything here.
void WebInterface::OnMessageReceived(WebView&, const WebMessage& message) {
  // This has to stay the first step: nothing of the message may be stored or carried out before
  // its page is known. The log gets the address without its query, which can hold a user's id.
  if (!IsTrustedPage(message.page)) {
    return Logger::Warning("a message of a foreign page isn't taken: " + WithoutQuery(message.page));
  }
  // Only the name is logged, since the arguments can hold tokens and ids.
  Logger::Info("the home page says " + message.path);
  // Written for each accepted message, even one that the table doesn't know. A message without a
  // logo therefore replaces the one stored before.
  GetApp().Service<Preferences>().SetText("deeplinkCustomLoader",
                                          TextArgument(message.arguments, "customlogo"));
  auto found = HomeMessages::Table().find(LowerCase(message.path));
  // Unknown names are passed over, so a page can send messages that this app doesn't have yet.
  if (found != HomeMessages::Table().end()) found->second(*this, message.arguments);
}

}  // namespace Mokura::Web
