/*
 * Shows the publish page in a web view of its own and carries out what that page asks for.
 * Opening, finishing and failing switch between the loading view, the failure view and the page.
 * Messages from the page are looked up in a table, whose handlers raise app events, call the
 * backend or steer this web view or the home page's; answers go back as scripts aimed at an
 * element's id. OnFirstFrame has to run before the page is opened, since it works out the
 * addresses. The ID of the shown project ties this together: it is added to addresses and tells
 * whether an open page still fits the current project.
 */
#include "web/WebShareController.h"

#include "backend/Backend.h"
#include "backend/PictureNames.h"
#include "backend/projects/CurrentProject.h"
#include "core/events/BuildModeEvents.h"
#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "core/events/ProjectEvents.h"
#include "core/events/ShareEvents.h"
#include "core/state/AppScenes.h"
#include "engine/base/Logger.h"
#include "engine/base/LowerCase.h"
#include "engine/device/Screen.h"
#include "engine/net/Http.h"
#include "engine/scene/App.h"
#include "ui/menus/MenuIds.h"
#include "web/PageRequests.h"
#include "web/WebInterface.h"

namespace Mokura::Web {

namespace {

bool IsLoopback(const std::string& host) {
  // Cuts off a port: "localhost:8080" becomes "localhost". Without a colon, rfind gives npos and
  // the whole host is kept.
  std::string name = host.substr(0, host.rfind(':'));
  return name == "127.0.0.1" || name == "localhost" || name == "[::1]";
}

// Pages name their targets without scheme and host. Only this computer's own site has no encryption.
std::string BaseUrlOf(const std::string& address) {
  std::string host = HostOf(address);
  bool isPlain = IsLoopback(host) && address.starts_with("http://");
  // An http address of another host comes out as https. The closing slash lets targets be appended
  // directly.
  return (isPlain ? "http://" : "https://") + host + "/";
}

}  // namespace

void WebShareController::OnFirstFrame() {
  runtimeSettings = MokuraRuntimeSettings::Load();
  defaultUrl = MainAddress() + "/PublishOption";
  baseUrl = BaseUrlOf(defaultUrl);
  refreshButton->Clicked.Subscribe(*this, [this] { RefreshPage(); });
}

// --- The page

void WebShareController::OpenPage() {
  // Read before the next line hides the failure view, as that view is the only sign of an earlier
  // error. The page is kept if nothing failed and the project is the same; with "a1" shown and
  // "b2" current it is loaded anew.
  bool isCurrent = !failureView->IsActiveSelf() && shownProject_ == CurrentProject().ID;
  failureView->SetActive(false);
  loadingView->SetActive(true);
  if (!webViewComponent) {
    // Loads the page itself at its end, so a new view needs no further load here.
    CreateWebView();
  } else if (!isCurrent) {
    LoadFromStart();
  }
  webViewComponent->Show();
  isVisible = true;
}

void WebShareController::ClosePage() {
  if (!webViewComponent || !isVisible) return;
  webViewComponent->Hide();
  // From here on finished pages and messages are ignored until the next OpenPage.
  isVisible = false;
}

void WebShareController::RefreshPage() {
  // With the failure view already hidden, OpenPage takes a page of the same project as current and
  // leaves the loading to LoadFromStart below.
  failureView->SetActive(false);
  OpenPage();
  LoadFromStart();
}

void WebShareController::LoadFromStart() {
  bool isOther = std::exchange(shownProject_, CurrentProject().ID) != shownProject_;
  LoadUrl(AddMessageToUrl(currentUrl.empty() || isOther ? defaultUrl : currentUrl));
}

void WebShareController::CreateWebView() {
  // The view sits on an object of its own, not on this component's, so OnComponentDestroyed has to
  // remove it.
  WebView& view = GetApp().CreateObject("PublishPage").AddComponent<WebView>();
  webViewComponent = view;
  // Like the handlers below, this is set before LoadFromStart at the end, so that the first
  // request already carries the user agent and no event of it is missed.
  view.SetUserAgent(view.UserAgent() + " MokuraEditor" + PlatformName());
  view.SetZoom(false);
  view.SetCallouts(false);
  view.SetScrollBars(false);
  view.goesBack = false;
  view.SetBackground(Color::Clear);  // until there is a page, what says that it is loading shows through
  if (runtimeSettings) view.AddScheme(runtimeSettings->UrlScheme);
  // The lambda holds a reference that it tests each time: if the place is gone, the view gets an
  // empty area.
  view.Follow([place = Ref<UIRect>(*rectReference)] { return place ? place->ScreenArea() : Rect{}; });
  // What the page does while it is closed doesn't count.
  view.PageFinished.Subscribe(*this, [this](WebView& view, int status, const std::string& url) {
    if (isVisible) OnPageFinished(view, status, url);
  });
  view.MessageReceived.Subscribe(*this, [this](WebView& view, const WebMessage& message) {
    if (isVisible) OnMessageReceived(view, message);
  });
  // Errors count even while the page is closed: the failure view they leave active makes the next
  // OpenPage load again.
  view.PageFailed.Subscribe(*this, [this](WebView& view, int code, const std::string& message) {
    OnPageErrorReceived(view, code, message);
  });
  LoadFromStart();
}

void WebShareController::OnPageFinished(WebView& view, int, const std::string& url) {
  view.Show();
  loadingView->SetActive(false);
  currentUrl = url;
}

void WebShareController::OnPageErrorReceived(WebView&, int errorCode, const std::string& message) {
  Logger::Error("publish page: error " + std::to_string(errorCode) + ": " + WithoutQuery(message));
  // Closing also clears isVisible, so a late finish of the failed load can't bring the view back
  // over the failure view.
  ClosePage();
  failureView->SetActive(true);
  loadingView->SetActive(false);
}

void WebShareController::LoadUrl(const std::string& url) {
  // Before the first OpenPage there is no view, and the address is dropped.
  if (webViewComponent) webViewComponent->Load(url);
}

void WebShareController::OnComponentDestroyed() {
  if (webViewComponent) Destroy(webViewComponent->Owner());
}

// --- Calls into the page

void WebShareController::Run(const std::string& script, const std::string& domId) {
  if (!webViewComponent) return;
  // The result arrives later, so the callback keeps its own copy of the id, which it needs just
  // for the log.
  webViewComponent->Evaluate(script, [domId](const WebScriptResult& result) {
    if (result.IsSuccess()) return Logger::Info("publish page: \"" + domId + "\" was clicked");
    Logger::Error("publish page: \"" + domId + "\" can't be clicked");
  });
}

void WebShareController::SendMessageToPWA(const std::string& domId, const std::string& message) {
  Run(PokeScript(domId, message), domId);
}

void WebShareController::TriggerPWADom(const std::string& domId) { Run(ClickScript(domId), domId); }

void WebShareController::RefreshThumbnail() {
  // Sends the name of the picture, not the picture itself.
  SendMessageToPWA("refresh-capture-thumbnail", NameOfCapture(CurrentProject().ID));
}

// --- Messages from the page

struct PublishMessages {
  using Sent = const TextArguments&;

  // How the project is published, which the site keeps; false when the page sent something else.
  static bool HasChoices(Sent sent) {
    // The values are read only to see that both arguments are there and readable; nothing uses
    // them afterwards. A message with just one of them gives false.
    int usesThumbnail = 0, isPrivate = 1;
    return ReadArgument(sent, "usingCapturedThumbnail", usesThumbnail) &&
           ReadArgument(sent, "isPrivate", isPrivate);
  }

  // Calls `next` also when the name can't be written, with what failed. An empty name ends the message.
  static void Rename(const std::string& id, Sent sent, const Backend::OnText& next) {
    // Without a name there is nothing to write and the caller goes on at once. A name that is
    // present but empty stops here, and `next` is never called.
    if (!sent.contains("name")) return next("");
    std::string name = TextArgument(sent, "name");
    if (name.empty()) return;
    auto renamed = [name, next] {
      // Raised before `next`, so listeners know the new name before the caller's next step begins.
      Raise(ProjectEvents::ProjectNameUpdated{name});
      next("");
    };
    Backend::Instance().UpdateLocalProjectName(id, name, renamed, next);
  }

  static void Publish(WebShareController& page, Sent sent) {
    std::string previous = TextArgument(sent, "prevProjectId"), next = TextArgument(sent, "newProjectId");
    if (!HasChoices(sent) || previous.empty() || next.empty()) return;
    int version = page.GetApp().ActiveScene().Name() == "Main" ? 0 : 1;
    // The backend may answer after this component is gone, so the callbacks hold a reference and
    // test it before use.
    auto answer = [page = Ref(page)](const std::string& failure) {
      if (page) page->SendMessageToPWA("publish-result", failure);
    };
    // The name is written under the previous ID, before UpdateProjectID replaces it. A failed
    // rename doesn't stop the change of ID: its text is kept and sent to the page at the end.
    Rename(previous, sent, [page = Ref(page), previous, next, version, answer](const std::string& failure) {
      auto finish = [page, answer, failure] {
        // Otherwise OpenPage would compare the old ID with the new one and load a page that is
        // already up to date.
        if (page) page->shownProject_ = CurrentProject().ID;  // it knows
        answer(failure);
      };
      Backend::Instance().UpdateProjectID(previous, next, version, finish, answer);
    });
  }

  static void Upload(WebShareController&, Sent sent) {
    // The page gets no answer to this message, unlike after Publish.
    if (HasChoices(sent)) Rename(CurrentProject().ID, sent, [](auto&) {});
  }

  static void Redirect(WebShareController& page, Sent sent) {
    // The target is decoded first: "projects%2F12" opens "projects/12" below baseUrl, in this same
    // view.
    page.LoadUrl(page.baseUrl + UrlDecode(TextArgument(sent, "redirect")));
  }

  static void GoTo(WebShareController& page, Sent sent) {
    App& app = page.GetApp();
    app.Service<Screen>().AllowOrientations({ScreenOrientation::Portrait});
    // Goes to the home page's web view, which outlives scenes, so the load can begin before the
    // scene changes. The target is used as sent, without decoding.
    WebInterface::Instance().LoadUrl(page.baseUrl + TextArgument(sent, "url"));
    app.LoadScene(AppScenes::Home);
  }

  static void CloseMenu(WebShareController& page, Sent) {
    // Each of the two scenes has its own share menu; in other scenes the message does nothing.
    const std::string& scene = page.GetApp().ActiveScene().Name();
    if (scene == "SimpleBuildMode") Raise(MenuEvents::MenuCloseEvent{MenuIds::SimpleWebShareMenu});
    if (scene == "Main") Raise(MenuEvents::MenuCloseEvent{MenuIds::WebShareMenu});
  }

  static void GiveToken(WebShareController& page, Sent) {
    WebInterface& shell = WebInterface::Instance();
    auto give = [page = Ref(page)](const std::string& token) {
      // It may show another page by now.
      if (!page || !page->webViewComponent || !IsTrustedPage(page->webViewComponent->Address())) return;
      page->SendMessageToPWA("token-setter", token);
    };
    auto fail = [] { Logger::Error("publish page: nobody is signed in"); };
    // Runs on the shell, which lives as long as the app, so the request doesn't depend on this
    // component staying alive.
    shell.StartRoutine(shell.GetTokenFromJavascript(give, fail));
  }

  // One handler for pairs of messages that differ in a flag: "customthumbnail" raises its event
  // with true, "deletethumbnail" the same event with false.
  template <class Event, bool value>
  static void Tell(WebShareController&, Sent) {
    Raise(Event{value});
  }

  // Keys must be in lower case, because the path is lowered before the lookup: "GetToken" finds
  // "gettoken", but a key with capitals would never be found.
  static inline const MessageTable<WebShareController> all = {
      {"publishproject", Publish},
      {"uploadproject", Upload},
      {"redirect", Redirect},
      {"goto", GoTo},
      {"closepublishmenu", CloseMenu},
      {"generate_qr", [](auto&, Sent) { Raise(ShareEvents::GenerateQREvent()); }},
      {"downloadandshare", [](auto&, Sent sent) { PageRequests::DownloadAndShare(sent); }},
      {"customthumbnail", Tell<ShareEvents::AddOrRemoveThumbnailEvent, true>},
      {"deletethumbnail", Tell<ShareEvents::AddOrRemoveThumbnailEvent, false>},
      {"exportprojectimage", Tell<ShareEvents::CaptureOrRecordEvent, true>},
      {"recordprojectvideo", Tell<ShareEvents::CaptureOrRecordEvent, false>},
      {"gettoken", GiveToken},
  };
};

// Links may lead to pages of others: these can't do anything here.
void WebShareController::OnMessageReceived(WebView&, const WebMessage& message) {
  // Judged by the page that sent the message, before its path is looked at.
  if (!IsTrustedPage(message.page)) return;
  auto found = PublishMessages::all.find(LowerCase(message.path));
  // Paths that aren't in the table are passed over in silence.
  if (found != PublishMessages::all.end()) found->second(*this, message.arguments);
}

}  // namespace Mokura::Web
