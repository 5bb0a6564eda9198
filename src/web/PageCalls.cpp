// What the app tells the home page.
#include "backend/Backend.h"
#include "backend/projects/StoredProject.h"
#include "backend/upload/ProjectUploader.h"
#include "core/state/ContentConfiguration.h"
#include "core/state/Settings.h"
#include "engine/base/Logger.h"
#include "engine/data/Crypto.h"
#include "engine/scene/App.h"
#include "web/WebInterface.h"

namespace Mokura::Web {

namespace {

// Counted in characters of the Base64 text, not in bytes of the picture: a text of 40000 goes out
// as 15000, 15000 and 10000.
constexpr size_t pieceLength = 15000;

}  // namespace

void WebInterface::EvaluateJavaScript(const std::string& js, WebView::ScriptDone onResult) {
  webView->Evaluate(js, std::move(onResult));
}

Routine WebInterface::TriggerPWADom(std::string domId, int counter) {
  co_await ClickElement(webView, domId, counter, [this](const WebScriptResult& result) {
    // A click that fails leaves the flag set, so the next RefreshProfile tries again.
    if (result.IsSuccess()) refreshProfile = false;
  });
}

void WebInterface::RefreshProfile() {
  if (refreshProfile) TriggerPWADomFuction("refresh-profile");
}

Routine WebInterface::ShowEduAds(float seconds) {
  co_await RunScript(webView, ClickScript("floating-ads"), {1, seconds},
                     [](const WebScriptResult& result) { Report("floating-ads", result); });
}

Routine WebInterface::SetNativeVersionToPWA(int counter, bool forceSendVersion) {
  // Unless forced, the version goes only to the page of an education configuration.
  bool isAsked = forceSendVersion || Backend::Instance().contentConfiguration->IsEducation;
  if (isAsked) co_await SendAppVersion(webView, counter);
}

void WebInterface::StartPWAViewer() {
  EvaluateJavaScript("window.isFocus = true");
  StartRoutine(RecalculatePWAScreen());
}

// The order matters: the web view gets its new frame, the running frame is finished, and only then
// does the page measure itself. Asked earlier, it could still work with the old size.
Routine WebInterface::RecalculatePWAScreen() {
  co_await Seconds(0.1);
  UpdateFrameWebView();
  co_await EndOfFrame();
  EvaluateJavaScript("window.recalculateScreen()");
}

void WebInterface::HidePWAMainLoader() { EvaluateJavaScript("window.stopMainLoader()"); }

Routine WebInterface::GetListOfflineProjectData() {
  co_await Seconds(0.3);
  auto projects = StoredProject::All();
  if (!projects) co_return Logger::Error(projects.Error());  // the page shows what it knows
  std::string ids;
  // Joined without a comma at either end, as in "a,b,c". With no stored projects the page still
  // gets its message, with an empty text.
  for (const StoredProject& project : *projects) ids += (ids.empty() ? "" : ",") + project.Id();
  co_await RunScript(webView, PokeScript("my-button", ids), {},
                     [](const WebScriptResult& result) { Report("my-button", result); });
}

Routine WebInterface::SendDbroomToPWA(std::string dbroomData, Done OnFinished, Done OnError, int counter) {
  // The counter holds the tries already used up, so only the rest of mostTries is left. The
  // callbacks may be captured by reference because they are parameters of this routine and live
  // until the await is over.
  co_await RunScript(webView, PokeScript("local-project", dbroomData), {mostTries - counter, 0.2},
                     [&](const WebScriptResult& result) {
                       if (auto& done = result.IsSuccess() ? OnFinished : OnError) done();
                     });
}

// --- Pictures, in pieces

void WebInterface::SendSplitData(const Bytes& captureThumbnailData, const std::string& projectID,
                                 Done OnSuccess, OnText OnError) {
  // The handle of the sending before is handed over before the new one replaces it, which makes a
  // queue: each routine first waits for the end of its predecessor. Two pictures sent at once
  // would otherwise mix their pieces in the page.
  sending_ = StartRoutine(IESendSplitData(ToBase64(captureThumbnailData), projectID, sending_,
                                          std::move(OnSuccess), std::move(OnError)));
}

// Here dataLength is the number of pieces, not of characters. The start is held at the end of the
// text, because substr throws beyond it, so surplus pieces come out empty: "abcde" with a
// splitLength of 2 and 4 pieces gives "ab", "cd", "e" and "".
std::vector<std::string> WebInterface::splitData(const std::string& data, int splitLength, int dataLength) {
  std::vector<std::string> pieces;
  for (int i = 0; i < dataLength; ++i) {
    pieces.push_back(data.substr(std::min(data.size(), size_t(i) * splitLength), splitLength));
  }
  return pieces;
}

// The page puts together what comes between the two marks, so a lost piece ends it, and nothing else may come
// in between.
Routine WebInterface::IESendSplitData(std::string data, std::string projectID, RoutineHandle before,
                                      Done OnSuccess, OnText OnError) {
  co_await EndOf(before);
  // Rounds up: 15000 characters make 1 piece, 15001 make 2. An empty text still makes one empty
  // piece between the marks.
  size_t count = std::max<size_t>(1, (data.size() + pieceLength - 1) / pieceLength);
  std::vector<std::string> messages = splitData(data, pieceLength, int(count));
  messages.insert(messages.begin(), "startsenddata_" + projectID);
  messages.push_back("endsenddata");

  bool isSent = true;
  for (size_t i = 0; i < messages.size() && isSent; ++i) {
    // Each message waits for the result of the one before, which keeps their order. The first
    // failure ends the loop, so the closing mark isn't sent after a gap.
    co_await RunScript(webView, PokeScript("sendSplitData", messages[i]), {},
                       [&](const WebScriptResult& result) { isSent = result.IsSuccess(); });
  }
  if (isSent && OnSuccess) OnSuccess();
  if (isSent) co_return;
  Reload();  // for the next try: it may have crashed while it wasn't seen
  if (OnError) OnError("javascript send split data error");
}

// --- Saving the user's files

void WebInterface::ShowSyncProgress(const std::string& message) {
  // Runs on each call, so the message can change while the uploader below is made only once. An
  // empty message calls the page's function without an argument.
  EvaluateJavaScript("window.startProgressLoader(" + (message.empty() ? "" : Quoted(message)) + ")");
  if (uploaderObject) return;
  uploaderObject = GetApp().CreateObject("ProjectUploder");
  uploaderObject->AddComponent<ProjectUploader>();
}

void WebInterface::HideSyncProgress() {
  // Let go at once, so that the next ShowSyncProgress makes a new uploader; the page's progress
  // display goes a second later.
  uploaderObject = nullptr;
  StartRoutine(IEHideSyncProgress());
}

Routine WebInterface::IEHideSyncProgress() {
  co_await Seconds(1);
  EvaluateJavaScript("window.stopProgressLoader()");
}

}  // namespace Mokura::Web
