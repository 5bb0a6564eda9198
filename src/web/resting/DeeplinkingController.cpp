/*
 * Turns the parts of a link into a page address or a screen of the app. Its routines first poll
 * until the app and the web view are far enough, then raise events that the web view's side
 * answers, or call MokInterface for the scanner and the viewer. Links with an action go through
 * OpenPanel's table, after a prompt if openPopUp was used; private and short links first ask the
 * backend. Routines and callbacks take their texts by value, as they run on after the caller has
 * returned.
 */
#include "web/resting/DeeplinkingController.h"

#include "backend/Backend.h"
#include "backend/analytics/Analytics.h"
#include "core/events/EventManager.h"
#include "core/events/WebviewEvents.h"
#include "core/resting/WebviewEvents.h"
#include "core/state/AppScenes.h"
#include "core/state/GameStatic.h"
#include "core/state/RequestProject.h"
#include "core/state/Settings.h"
#include "engine/base/LocalTime.h"
#include "engine/net/Http.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "engine/ui/Widgets.h"
#include "project/MokInterface.h"
#include "ui/menus/BackKey.h"
#include "web/WebCore.h"

namespace Mokura::Web {

namespace {

constexpr double lookAgain = 0.2, settling = 1;  // seconds
constexpr const char* linkRequest = "privateLinkRequest";

// Looks at the flag every 0.2 seconds and then waits on for the given time; with 0 it ends as soon
// as the flag is set.
Routine WebviewReady(double further = settling) {
  while (!GameStatic::WebviewReady) co_await Seconds(lookAgain);
  if (further > 0) co_await Seconds(further);
}

// With false it waits until the named scene has been left, with true until it is the active one.
Routine ActiveScene(std::string name, bool isWanted) {
  while ((App::Current().ActiveScene().Name() == name) != isWanted) co_await Seconds(lookAgain);
}

void ShowPage(const std::string& address) {
  // Loading comes before showing, so the web view is already on its way to the new address when it
  // appears.
  Raise(WebviewEvent::LoadCustomUrl{address});
  Raise(WebviewEvent::ShowWebViewEvent{});
}

// --- The prompt

void BuildPrompt(SceneObject& root) {
  root.SetName("SaveAndExit");
  root.AddComponent<UIRect>().Fill();
  auto& prompt = root.AddComponent<PopUpDeeplink>();
  auto& panel = AddPanel(AddVeil(root), "Box");
  panel.Frame().Pin(Anchor::Center, {340, 0}).FitContent(false, true);
  Label& message = AddLabel(panel, "");
  message.alignment = TextAlignment::Center;
  Button& goOn = AddButton(panel, " ", ButtonLook::Danger);
  Button& cancel = AddButton(panel, " ", ButtonLook::Quiet);
  // The order is a contract with openPopUp, which finds the buttons and texts by index: 0 goes on
  // and 1 cancels, while Notif has the message first and then the two button texts in the same
  // order.
  prompt.buttonPanel = {goOn, cancel};
  // The back key takes the same way out as the cancel button.
  root.AddComponent<ClosedByBackKey>().wayOut = cancel;
  prompt.Notif = {message, *goOn.Owner().GetComponentInChildren<Label>(),
                  *cancel.Owner().GetComponentInChildren<Label>()};
}

}  // namespace

void RegisterDeeplinks(App& app) { app.RegisterTemplate("PopUp/SaveAndExit", BuildPrompt); }

Routine DeeplinkingController::openPopUp(std::string data, std::string action) {
  // A prompt made in the start scene would go with it, so this waits until another scene is
  // active.
  co_await ActiveScene(AppScenes::Start, false);
  co_await WebviewReady();
  SceneObject& prompt =
      Instantiate(*GetApp().LoadTemplate("PopUp/SaveAndExit"), popupParent ? &popupParent->Owner() : nullptr);
  auto& parts = *prompt.GetComponent<PopUpDeeplink>();
  const char* texts[] = {
      "This project unsaved changes.<br>if you open other page, these changes will be lost.",
      "Discard Changes", "Cancel"};
  for (size_t i = 0; i < parts.Notif.size(); ++i) parts.Notif[i]->text = texts[i];
  // The handler keeps its own copies of data and action, since the routine and its parameters are
  // gone by the time the user clicks.
  parts.buttonPanel[0]->Clicked.Subscribe(*this,
                                          [this, &prompt, data, action] { OpenPanel(prompt, data, action); });
  parts.buttonPanel[1]->Clicked.Subscribe(*this, [this, &prompt] { ClosePopUp(prompt); });
}

void DeeplinkingController::ClosePopUp(SceneObject& prompt) { Destroy(prompt); }

void DeeplinkingController::OpenPanel(SceneObject& prompt, const std::string& data,
                                      const std::string& action) {
  Destroy(prompt);
  using Self = DeeplinkingController;
  struct Target {
    const char *action, *report;
    Routine (Self::*open)(std::string);
  };
  // Each row has the action of a link, the name it is reported under and the routine that takes
  // its data. A special content link opens a profile too, but has its own report and leaves a mark
  // in the preferences.
  constexpr Target targets[] = {{"profile", "visit_profile", &Self::OpenProfile},
                                {"page", "visit_ar_scan_mode", &Self::OpenPage},
                                {"creation", "visit_creation", &Self::OpenCreation},
                                {"customurl", "visit_custom_url", &Self::OpenCustomLinkCreation},
                                {"specialcontent", "visit_special_content", &Self::OpenProfile}};
  for (auto& target : targets) {
    // "page" counts only with the data "arscan"; with other data, as with an action that isn't in
    // the table, nothing is opened or reported. The actions differ from each other, so at most one
    // row is used.
    if (action != target.action || (action == "page" && data != "arscan")) continue;
    LogEventAnalytic("deeplink", target.report, 1);
    if (action == "specialcontent") GetApp().Service<Preferences>().SetFloat("deeplinkSpecialContent", 1);
    StartRoutine((this->*target.open)(data));
  }
}

// --- Pages of the studio

Routine DeeplinkingController::OpenProfile(std::string userId) {
  co_await WebviewReady();
  // The leading slash makes WebviewManager::LoadUrl put the studio's address in front; the
  // encoding keeps an id that contains a slash or a question mark within its part of the path.
  ShowPage("/PublicProfile/" + UrlEncode(userId));
}

Routine DeeplinkingController::OpenCreation(std::string projectId) {
  co_await WebviewReady();
  ShowPage("/Creation/" + UrlEncode(projectId));
}

Routine DeeplinkingController::OpenPwaPage(std::string path) {
  if (path.empty()) co_return;
  co_await WebviewReady();
  // "Shop" and "/Shop" both lead to "/Shop".
  ShowPage(path.starts_with('/') ? path : "/" + path);
}

Routine DeeplinkingController::OpenCustomPage(std::string address) {
  co_await WebviewReady();
  // The address goes out unchanged, without the time that LoadCustomUrl adds for the storage.
  ShowPage(address);
}

Routine DeeplinkingController::OpenCustomUrl(std::string address) {
  co_await WebviewReady();
  LoadCustomUrl(address);
}

Routine DeeplinkingController::OpenOutBound(std::string address) {
  if (address.empty()) co_return;
  co_await WebviewReady(0.5);
  LoadCustomUrl(address);
}

// Pages in the storage change under their address; a time in it passes the caches by.
void DeeplinkingController::LoadCustomUrl(const std::string& address) {
  std::string storage = HostOf(GameStatic::dynamicStorageServerPath);
  // Without the test for an empty storage host, an address that has no host either would pass for
  // one in the storage.
  if (storage.empty() || HostOf(address) != storage) return ShowPage(address);
  // "a.html" goes on with "?timestamp=" and "a.html?x=1" with "&timestamp=". The time is written
  // with hyphens instead of colons, so it needs no encoding.
  const char* separator = address.find('?') == address.npos ? "?" : "&";
  ShowPage(address + separator + "timestamp=" + LocalTimeText("%Y-%m-%dT%H-%M-%S"));
}

Routine DeeplinkingController::OpenCustomLinkCreation(std::string link) {
  co_await WebviewReady();
  std::string prefix = Settings::Text("shortLinks");
  // A last part such as "abc" gets the prefix in front, and a link that already contains it stays
  // whole. The server is asked with the link as it came; the whole one is what opens if it gives
  // no answer to follow.
  std::string whole = link.find(prefix) == link.npos ? prefix + link : link;
  // The answer can come after the controller has gone, so the Ref is tested before it is used.
  auto open = [self = Ref(*this)](const std::string& address) {
    if (self) self->LoadCustomUrl(address);
  };
  Backend::Instance().MokuraAPI->GetProjectURL(link, open, [open, whole](const std::string& error) {
    Logger::Warning("a short link stays as it is: " + error);
    open(whole);
  });
}

// --- Private links

void DeeplinkingController::CheckAccessToken(const std::string& accessToken) {
  Raise(WebviewEvent::TriggerPWADom{"loading-panel"});
  auto take = [self = Ref(*this)](const std::string& answer) {
    if (self) self->CheckPrivateUrl(answer);
  };
  auto fail = [self = Ref(*this)](const std::string& error) {
    // The stored request is deleted even if the controller has gone meanwhile, which is why the
    // app is found through App::Current here.
    App::Current().Service<Preferences>().Delete(linkRequest);
    Logger::Error("private link: " + error);
    if (self) self->StartRoutine(self->IEShowInvalidAccessToken());
  };
  Backend::Instance().VerifyPrivateUrl(accessToken, take, fail);
}

void DeeplinkingController::CheckPrivateUrl(const std::string& dataJson) {
  // An answer that can't be parsed becomes an empty one; it has no status "success" and so ends at
  // the notice for an invalid token, like an answer without an address.
  Json answer = Json::Parse(dataJson).ValueOr({});
  auto read = [&answer](const char* name) {
    std::string text = answer[name].ToText();
    std::erase(text, '"');
    return text;
  };
  bool isValid = read("status") == "success" && !read("url").empty();
  StartRoutine(isValid ? OpenCustomUrl(read("url")) : IEShowInvalidAccessToken());
}

Routine DeeplinkingController::IEShowInvalidAccessToken() {
  co_await WebviewReady();
  Raise(WebviewEvent::TriggerPWADom{"invalid-access-token"});
}

// --- Other screens

Routine DeeplinkingController::OpenPage(std::string) {
  // The parameter has no name because it isn't used; it is there so that the routine fits the
  // table in OpenPanel.
  co_await ActiveScene(AppScenes::Start, false);
  co_await WebviewReady();
  MokInterface::OpenScanner();
}

Routine DeeplinkingController::OpenPageSaw(std::string data, std::string user, std::string markerId) {
  co_await ActiveScene(AppScenes::Start, false);
  // These are set before the scanner opens, so that they are in place for whatever it starts.
  GameStatic::deeplinkId = markerId;
  GameStatic::deeplinkData = data;
  GameStatic::depplinkType = 2;
  GameStatic::deeplinkUser = user;
  MokInterface::OpenScanner();
}

Routine DeeplinkingController::OpenDirectCreationViewer(std::string projectId) {
  co_await ActiveScene(AppScenes::Start, false);
  co_await WebviewReady();
  RequestProject();
  MokInterface::ViewProject(projectId, true);
}

// This controller ends with its app scene, so another one goes on.
void DeeplinkingController::OpenSceneFromDeeplink(const std::string& data, int type) {
  Raise(WebviewEvent::ReloadWebview{});
  auto& next = GetApp().CreateObject("Deeplink").AddComponent<DeeplinkingController>();
  // The new object has to be marked before the scene changes, or it would go with the old scene.
  // The routine is started on the new controller for the same reason.
  GetApp().KeepAcrossScenes(next.Owner());
  GetApp().LoadScene(AppScenes::Home);
  next.StartRoutine(next.OpenFromHome(data, type));
}

Routine DeeplinkingController::OpenFromHome(std::string data, int type) {
  // If home was already active, the test for the scene would succeed at once, before the reload;
  // the frames in between prevent that.
  co_await EndOfFrame();
  co_await NextFrame();  // the scene has changed, also when it was home before
  co_await ActiveScene(AppScenes::Home, true);
  // OpenCreation and OpenProfile wait another second themselves, so the page is asked for about 3
  // seconds after the web view is ready.
  co_await WebviewReady(2);
  if (type == 1) co_await OpenCreation(data);
  if (type == 0) co_await OpenProfile(data);
  // Each opening is awaited, so the object goes only after the page was asked for. With another
  // type it goes without opening one.
  Destroy(Owner());
}

// --- Reports

void DeeplinkingController::LogEventAnalytic(const std::string& category, const std::string& action,
                                             int value) {
  StartRoutine(IELogEventAnalytic(category, action, value));
}

Routine DeeplinkingController::IELogEventAnalytic(std::string category, std::string action, int value) {
  // A report needs no settling time, so it goes out as soon as the first page has finished.
  co_await WebviewReady(0);
  Analytics::LogEvent(category, action, value);
}

void DeeplinkingController::OnComponentDestroyed() { GetApp().Service<Preferences>().Delete(linkRequest); }

}  // namespace Mokura::Web
