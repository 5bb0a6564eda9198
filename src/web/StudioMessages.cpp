// What the studio's page tells the app.
#include "backend/analytics/Analytics.h"
#include "core/state/AppScenes.h"
#include "core/state/GameStatic.h"
#include "engine/base/Logger.h"
#include "engine/base/LowerCase.h"
#include "engine/net/Http.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "engine/web/WebEngine.h"
#include "project/MokInterface.h"
#include "project/ViewerOptions.h"
#include "ui/popups/WidgetProxy.h"
#include "web/PageRequests.h"
#include "web/WebviewManager.h"

namespace Mokura::Web {

using WebInterfaceEvents::LoadingTypeAnim;
using WebInterfaceEvents::StartLoadingEvent;

// In the order of the table at the end. A message whose arguments can't be read ends there.
struct StudioMessages {
  using Shell = WebviewManager;
  using Sent = const TextArguments&;

  // --- Opening projects

  static std::string ViewerPage(Sent sent) {
    // Reads the id with at(), so callers have to make sure first that "projectId" was sent.
    return WebViewerAddress() + "/Viewer/" + UrlEncode(sent.at("projectId"));
  }
  // The routine of TakeUserId is started but not waited for, so the project opens without its
  // result. Only the exact text "true" leads to the web viewer; with other values the app's own
  // viewer opens.
  static void View(Shell& shell, Sent sent) {
    if (!sent.contains("projectId")) return;
    shell.StartRoutine(shell.TakeUserId());
    TextArgument(sent, "openwithweb") == "true" ? ViewInPage(shell, sent) : ViewHere(shell, sent);
  }
  static void ViewInPage(Shell& shell, Sent sent) {
    // The query begins here, so what follows is joined with "&". Project 7 in AR mode on a device
    // with AR gets "/Viewer/7?sourceDomain=back&arcoresupport=true&playAR=true". The preference is
    // the one TellWhetherARWorks sets.
    std::string page = ViewerPage(sent) + "?sourceDomain=back";
    if (App::Current().Service<Preferences>().GetInt("isSupportARCore") == 1) page += "&arcoresupport=true";
    if (sent.contains("uid")) {
      std::string uid = UrlEncode(sent.at("uid"));
      page += "&uid=" + uid + "&distinctId=" + uid;
    }
    if (LowerCase(TextArgument(sent, "mode")) == "ar") page += "&playAR=true";
    // Has to run before Load: the script calls a function of the page that is still there.
    shell.webView->Evaluate("window.startMainLoader()");
    shell.webView->Load(page);
  }
  static void ViewHere(Shell& shell, Sent sent) {
    shell.ResetPlayerPrefsSettings();
    // If either step returns false, the page stays in view and no project opens.
    if (!ViewerOptions::Write(sent) || !ViewerOptions::PrepareViewer(sent)) return;
    shell.ForceHide();
    // The id is copied, since `sent` is only a reference to the message's arguments and the lambda
    // runs a second later. The address of the page is read at that time, too.
    shell.After(1, [&shell, id = sent.at("projectId")] {
      GameStatic::LastPageUrl = shell.webView->Address();
      MokInterface::ViewProject(id, false);
    });
  }
  static void ViewAR(Shell& shell, Sent sent) {
    if (!sent.contains("projectId")) return;
    std::string page = ViewerPage(sent) + "?safebrowsingmode=true&playAR=true&sourceDomain=close";
    // Runs when the safe browsing view is closed, perhaps long after this method has returned. The
    // shell may be gone by then, hence the Ref and its test. ShowPlain brings back the view that
    // is hidden below.
    App::Current().Service<WebEngine>().OpenSafeBrowsing(page, [shell = Ref(shell)] {
      if (!shell) return;
      shell->ShowPlain();
      shell->webView->Evaluate("document.exitFullscreen()");
    });
    shell.webView->Hide();
  }

  // --- The marker scanner

  static void ScanAccess(Shell& shell, Sent sent) {
    if (!sent.contains("user")) return;
    Raise(StartLoadingEvent{LoadingTypeAnim::LiftBox});
    shell.ResetPlayerPrefsSettings();
    int type = 0;
    ReadArgument(sent, "type", type);  // the loading screen waits for the scanner in any case
    // An empty user opens no scanner, but the popup is hidden all the same. The type handed on is
    // 0 unless ReadArgument sets another.
    if (!sent.at("user").empty()) {
      PageRequests::TakeScanLink(sent, type);
      shell.OpenScanScene();
    }
    WidgetProxy::Root().HidePopup();
  }

  // --- Addresses

  static void OpenUrl(Shell& shell, Sent sent) {
    if (!sent.contains("url")) return;
    // The address is worked out now, while the arguments are there, and the lambda keeps its own
    // copy. Marker pages load in this view with "sourceDomain=back"; other addresses are opened
    // outside.
    shell.After(0.2, [&shell, address = PageRequests::WebAddress(sent.at("url"))] {
      shell.RequestCameraPermission();
      if (!PageRequests::IsMarkerPage(address)) return PageRequests::OpenOutside(address);
      shell.webView->Load(PageRequests::WithArgument(address, "sourceDomain=back"));
    });
  }

  // --- The page's own AR

  static void StartCamera(Shell& shell, Sent) {
    // The camera's picture lies below the page, so the page's background has to be clear, or it
    // would cover the picture. StopCamera takes back each of these three steps; a change to one
    // method needs its counterpart in the other.
    shell.cam3D->SetActive(false);
    shell.webView->SetBackground(Color::Clear);
    shell.pageCamera_.Start(*shell.webView);
  }
  static void StopCamera(Shell& shell, Sent) {
    shell.cam3D->SetActive(true);
    shell.webView->SetBackground(Color::White);
    shell.pageCamera_.Stop();
  }

  static void SetIdentity(Shell&, Sent sent) {
    std::string id = TextArgument(sent, "distinctid");
    // An empty id is dropped, so a message without one leaves the identity as it was.
    if (!id.empty()) Analytics::SetIndetifyId(id);
  }
  static void OpenEndpoints(Shell& shell, Sent) {
    // The page is hidden only if the app has that scene; otherwise it stays in view.
    if (App::Current().HasScene(AppScenes::Addresses)) shell.webView->Hide();
    PageRequests::OpenEndpoints();
  }

  static const MessageTable<Shell>& Table();
};

// Built once, at the first message, and shared by all shells: handlers get their shell as an
// argument and capture nothing, which lets the lambdas become plain function pointers. Names are
// matched exactly, so "startCamera" needs its capital letter.
const MessageTable<WebviewManager>& StudioMessages::Table() {
  static const MessageTable<Shell> table{
      {"view", View},
      {"arview", ViewAR},
      {"scan", [](Shell& shell, Sent) { shell.StartRoutine(shell.IELoadScanScene()); }},
      {"scanaccess", ScanAccess},
      {"openurl", OpenUrl},
      {"openmail", [](Shell&, Sent sent) { PageRequests::OpenMail(sent); }},
      {"accesscamera", [](Shell& shell, Sent) { shell.RequestCameraPermission(); }},
      {"startCamera", StartCamera},
      {"stopCamera", StopCamera},
      {"placeObject", [](Shell&, Sent) { Raise(AREvent::PlaceAR{}); }},
      {"resetObject", [](Shell&, Sent) { Raise(AREvent::ResetAR{}); }},
      {"requestunityversion", [](Shell& shell, Sent) { shell.StartRoutine(shell.SetNativeVersionToPWA(0)); }},
      {"adjustgraphicqualitysetting", [](Shell&, Sent sent) { PageRequests::AdjustQuality(sent); }},
      {"setmixpaneldistinctid", SetIdentity},
      {"clearcache", [](Shell& shell, Sent) { shell.CleanCache(); }},
      {"testfocus", [](Shell& shell, Sent) { shell.StartRoutine(shell.RefreshWebview()); }},
      {"loadlocalendpointscene", OpenEndpoints},
  };
  return table;
}

void WebviewManager::ResetPlayerPrefsSettings() { ViewerOptions::Reset(); }

// Unlike View, this waits for the user id before it goes on. The half second lies between hiding
// the page and opening the scanner. What TakeEnterprise returns decides which name is kept as the
// previous scene.
Routine WebviewManager::IELoadScanScene() {
  co_await TakeUserId();
  Raise(StartLoadingEvent{LoadingTypeAnim::LiftBox});
  ForceHide();
  co_await Seconds(0.5);
  ResetPlayerPrefsSettings();
  OpenScanScene();
  WidgetProxy::Root().HidePopup();
  bool isExclusive = PageRequests::TakeEnterprise(webView->Address(), StudioAddress());
  GameStatic::SetPreviousScene(isExclusive ? "exclusive content" : "nav bar");
}

Routine WebviewManager::IEOpenScanScene() {
  co_await Seconds(0.5);
  MokInterface::OpenScanner();
}

// Links may lead to pages of others: these can't do anything here.
void WebviewManager::OnMessageReceive(WebView&, const WebMessage& message) {
  // Has to stay ahead of everything else here: what follows writes a preference and runs handlers
  // that open projects, scenes and the camera.
  if (!IsTrustedPage(message.page)) {
    return Logger::Warning("a message of a foreign page isn't taken: " + WithoutQuery(message.page));
  }
  Logger::Info("the studio says " + message.path);
  // Written for each accepted message, before its handler runs, so a handler finds the logo that
  // came with its own message.
  GetApp().Service<Preferences>().SetText("deeplinkCustomLoader",
                                          TextArgument(message.arguments, "customlogo"));
  // A name that isn't in the table has no further effect.
  auto found = StudioMessages::Table().find(message.path);
  if (found != StudioMessages::Table().end()) found->second(*this, message.arguments);
}

}  // namespace Mokura::Web
