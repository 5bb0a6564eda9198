/*
 * Turns the intent of the host app into app state and then opens the scanner or a project. The
 * first frame reads the intent through StartActivity, and a later return of focus reads it again
 * through UpdateNativeData. What was sent goes into GameStatic, Preferences and ViewerOptions
 * first, and MokInterface is called last, once those values are in place. Without a bound host the
 * scene moves on to the home screen.
 */
#include "web/NativeBridgeScene.h"

#include "core/state/AppScenes.h"
#include "core/state/GameStatic.h"
#include "engine/base/Logger.h"
#include "engine/data/Json.h"
#include "engine/device/WindowFocus.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "project/MokInterface.h"
#include "project/ViewerOptions.h"
#include "web/IHostApp.h"

namespace Mokura::Web {

namespace {

// Numbers may come as numbers or as texts. Nothing when it can't be read.
std::optional<TextArguments> ReadConfig(const std::string& config) {
  // A member that is null is left out, so the callers' contains() treats {"uid": null} like a
  // missing "uid".
  auto json = Json::Parse(config);
  if (!json) {
    Logger::Error("the host app's configuration: " + json.Error());
    return {};
  }
  TextArguments sent;
  for (auto& [name, value] : json->Members()) {
    if (!value.IsNull()) sent[name] = value.ToText();
  }
  return sent;
}

void TakeUser(const TextArguments& sent) {
  if (sent.contains("uuid")) {
    GameStatic::UserID = sent.at("uuid");
  } else {
    Logger::Info("the host app names no user");
  }
}

}  // namespace

// Looked up anew on each call and null when no host is bound, so callers test it before use.
IHostApp* NativeBridgeScene::Host() const { return GetApp().Bindings().Find<IHostApp>(); }

void NativeBridgeScene::OnFirstFrame() {
  GetApp().Service<WindowFocus>().Changed.Subscribe(*this,
                                                    [this](bool hasFocus) { OnApplicationFocus(hasFocus); });
  StartActivity();
}

void NativeBridgeScene::StartActivity() {
  if (!Host()) return GetApp().LoadScene(AppScenes::Home);
  if (GameStatic::NextScene.empty()) return UpdateNativeData();
  // Any other scene name leaves this scene standing, without reading the intent.
  if (GameStatic::NextScene != "NativeWebview") return;
  // Cleared before the hand-over, so that the next start finds it empty and reads the intent
  // instead of handing back again.
  GameStatic::NextScene = "";
  OnCloseButtonPressed();
}

void NativeBridgeScene::UpdateNativeData() {
  if (!Host()) return;
  HostIntent intent = Host()->Intent();
  textNativeData->text = "Host app: " + intent.message + " === " + intent.action + " === " + intent.config;
  // "scan" opens the scanner even with an empty configuration, while "view" needs one to know its
  // project. Other actions change only the label.
  if (intent.action == "scan") Scan(intent.config);
  if (intent.action == "view" && !intent.config.empty()) View(intent.config);
}

void NativeBridgeScene::Scan(const std::string& config) {
  ResetPlayerPrefsSettings();
  if (config.empty()) {
    Logger::Info("the host app sent no configuration");
  } else if (auto sent = ReadConfig(config)) {
    TakeUser(*sent);
    if (sent->contains("name")) GameStatic::deeplinkData = sent->at("name");
    if (sent->contains("uid")) {
      GameStatic::deeplinkUser = sent->at("uid");
      GameStatic::deeplinkId = "";
    }
    ReadArgument(*sent, "type", GameStatic::depplinkType);
  }
  MokInterface::OpenScanner();  // also when some of it can't be read: there is nothing else to see here
}

void NativeBridgeScene::View(const std::string& config) {
  auto sent = ReadConfig(config);
  if (!sent) return;
  TakeUser(*sent);
  // Forgotten only once the new configuration could be read; Scan does it in any case.
  ResetPlayerPrefsSettings();
  auto& preferences = GetApp().Service<Preferences>();
  preferences.SetText("deeplinkCustomLoader", TextArgument(*sent, "customlogo"));
  preferences.SetText("customfont", TextArgument(*sent, "customfont"));
  // When one of these checks ends the method, the two preferences above are already stored.
  if (!ViewerOptions::Write(*sent) || !sent->contains("projectId")) return;
  if (!ViewerOptions::PrepareViewer(*sent)) return;
  MokInterface::ViewProject(sent->at("projectId"), false);
}

void NativeBridgeScene::OnCloseButtonPressed() {
  if (Host()) Host()->ShowMainActivity("yellow");
}

void NativeBridgeScene::ResetPlayerPrefsSettings() { ViewerOptions::ForgetHost(); }

void NativeBridgeScene::OpenScanner() {
  ResetPlayerPrefsSettings();
  MokInterface::OpenScanner();
}

// The host app may have sent something else in the meantime.
void NativeBridgeScene::OnApplicationFocus(bool hasFocus) {
  // StartActivity has already dealt with the intent at the start, so the first change is only
  // noted. Without the flag a "view" intent could open its project twice.
  if (hasFocus && !isFirstTime) return UpdateNativeData();
  isFirstTime = false;
}

void NativeBridgeScene::DestroyAllPersistentObjects() {
  // The probe is there to reach the scene that holds the kept objects. As one of its roots, it is
  // destroyed along with them.
  SceneObject& probe = GetApp().CreateObject("Temp");
  GetApp().KeepAcrossScenes(probe);
  auto kept = probe.GetScene().Roots();
  for (SceneObject* object : kept) {
    Logger::Info("destroyed: " + object->Name());
    Destroy(*object);
  }
}

void NativeBridgeScene::DescribeOperations(OperationTable& table) {
  table.Add("OnCloseButtonPressed", &NativeBridgeScene::OnCloseButtonPressed);
  table.Add("OpenScanner", &NativeBridgeScene::OpenScanner);
}

}  // namespace Mokura::Web
