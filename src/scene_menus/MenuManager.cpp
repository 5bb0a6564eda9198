/*
 * Swaps menu scenes behind a fading cover while the manager's own scene stays loaded. A target
 * that isn't a managed menu replaces the whole scene instead, with home standing in for one that
 * doesn't exist. For a menu, a routine covers the screen, unloads the other scenes, loads the
 * target beside this one and uncovers. isLoadingScene_ turns further menu requests away until a
 * scene has loaded, and GameStatic carries the current and previous scene names between the steps.
 */
#include "scene_menus/MenuManager.h"

#include <algorithm>

#include "backend/analytics/Analytics.h"
#include "core/device/TabletDetector.h"
#include "core/state/AppScenes.h"
#include "core/state/GameStatic.h"
#include "engine/base/Logger.h"
#include "engine/device/Device.h"
#include "engine/device/Screen.h"
#include "engine/scene/App.h"
#include "engine/storage/Preferences.h"
#include "ui/motion/RectTweens.h"

namespace Mokura::SceneMenus {

namespace {

constexpr const char* home = AppScenes::Home;
constexpr const char* profile = "MenuProfile";
constexpr float coverSeconds = 0.25f, uncoverSeconds = 0.5f, pollSeconds = 0.2f;

void AskForRating(App& app) {
  auto& preferences = app.Service<Preferences>();
  int count = preferences.GetInt("OpenProject");
  // Ten opened projects still end it here; the eleventh is the first to get further.
  if (count <= 10) return;
  Logger::Info("open project =" + std::to_string(count));
  if (preferences.GetInt("NeverAskAgainRating") == 1) return;
  Logger::Info(TabletDetector::TabletDevice() ? "RatingPopupTablet" : "RatingPopupMobile");
}

}  // namespace

void MenuManager::DescribeOperations(OperationTable& table) {
  // The cast picks the overload with one argument, as the bare name would be ambiguous.
  table.Add("OpenAdditiveScene",
            static_cast<void (MenuManager::*)(const std::string&)>(&MenuManager::OpenAdditiveScene));
  table.Add("OpenScene", &MenuManager::OpenScene);
  table.Add("CheckLoggedInThenOpenAddictedScene", &MenuManager::CheckLoggedInThenOpenAddictedScene);
  table.Add("GoToPreviousMenu", &MenuManager::GoToPreviousMenu);
}

void MenuManager::OnFirstFrame() {
  AskForRating(GetApp());
  GameStatic::TemplateName = "";
  // Subscribed before AddScene() below can set the flag, so the first load is sure to clear it
  // again.
  GetApp().SceneLoaded.Subscribe(*this, [this](AppScene&, LoadMode) { isLoadingScene_ = false; });
  CreateButton->Clicked.Subscribe(*this, [this] { NewCreation(); });
  // A wish for the manager's own scene counts as none, since that scene is already open; the
  // default menu is added instead.
  bool isAsked = !GameStatic::NextScene.empty() && GameStatic::NextScene != sceneName;
  AddScene(isAsked ? GameStatic::NextScene : DefaultScene);
}

Tween MenuManager::Fade(float alpha, float seconds) {
  Mok->Owner().SetActive(true);
  ScreenFader->Owner().SetActive(true);
  // Touches are caught from the start of covering and let through from the start of uncovering,
  // not at the end of either fade.
  Mok->catchesTouches = ScreenFader->catchesTouches = alpha > 0;
  TweenAlphaOf(*Mok, alpha, seconds);
  // Both fades last equally long, so waiting for this one is enough.
  return TweenAlphaOf(*ScreenFader, alpha, seconds);
}

// What isn't one of the menus takes the place of this app scene.
bool MenuManager::LeadsElsewhere(const std::string& targetScene) {
  bool isThere = GetApp().HasScene(targetScene);
  // Only a scene that exists and is listed as a menu is left to the caller. For the rest,
  // OpenScene() has been called by the time this returns true.
  if (isThere && std::find(ManagedMenu.begin(), ManagedMenu.end(), targetScene) != ManagedMenu.end())
    return false;
  if (!isThere) Logger::Info("there is no menu \"" + targetScene + "\"");
  OpenScene(isThere ? targetScene : home);
  return true;
}

void MenuManager::AddScene(const std::string& targetScene) {
  // The flag is tested first because LeadsElsewhere() does more than answer: it may already open
  // another scene, which mustn't happen during a load.
  if (isLoadingScene_ || LeadsElsewhere(targetScene)) return;
  isLoadingScene_ = true;
  StartRoutine(Add(targetScene));
}

// Takes the name by value, since the routine goes on after the caller's string may have gone.
Routine MenuManager::Add(std::string targetScene) {
  co_await EndOf(Fade(1, coverSeconds));
  GameStatic::CurrentScene = targetScene;
  co_await Load(targetScene);
  Fade(0, uncoverSeconds);
}

Routine MenuManager::Load(std::string targetScene) {
  // A menu that is already loaded is loaded afresh. The old one must be gone first, or two of the
  // same name would exist side by side.
  if (GetApp().IsSceneLoaded(targetScene)) {
    GetApp().UnloadScene(targetScene);
    while (GetApp().IsSceneLoaded(targetScene)) co_await Seconds(pollSeconds);
  }
  auto loading = GetApp().LoadSceneAsync(targetScene, LoadMode::Additive);
  while (!loading->isDone) co_await Seconds(pollSeconds);
}

void MenuManager::OpenAdditiveScene(const std::string& targetScene) {
  OpenAdditiveScene(targetScene, GameStatic::CurrentScene);
}

void MenuManager::OpenAdditiveScene(const std::string& targetScene, const std::string& currentScene) {
  // Comes before the analytics, so a request that is turned away isn't counted as a visit.
  if (isLoadingScene_) return;
  if (targetScene == "ExploreFreshPage") Analytics::LogScreen("Explore Fresh Menu");
  if (targetScene == "ExplorePage") Analytics::LogScreen("Explore Hot Menu");
  if (LeadsElsewhere(targetScene)) return;
  isLoadingScene_ = true;
  StartRoutine(Replace(targetScene, currentScene));
}

Routine MenuManager::Replace(std::string targetScene, std::string currentScene) {
  co_await EndOf(Fade(1, coverSeconds));
  // The manager's own scene is spared, because this routine and the cover have to outlast the
  // swap.
  for (auto& scene : GetApp().Scenes()) {
    if (scene->Name() != sceneName) GetApp().UnloadScene(scene->Name());
  }
  // An empty name, as GoToPreviousMenu() passes, leaves the stored history alone. Going back would
  // otherwise record the scene being left as the previous one.
  if (!currentScene.empty()) GameStatic::SetPreviousScene(currentScene);
  GameStatic::CurrentScene = targetScene;
  // Button 0 belongs to the profile and button 1 to both explore pages. Other menus leave the
  // highlighting as it is.
  if (targetScene == profile) HighlightButton(0);
  if (targetScene == "ExplorePage" || targetScene == "ExploreFreshPage") HighlightButton(1);
  co_await NextFrame();  // the others have gone
  co_await Load(targetScene);
  // Mok is switched off only when the fade is over; the next Fade() switches it on again.
  Fade(0, uncoverSeconds).OnComplete([this] { Mok->Owner().SetActive(false); });
}

void MenuManager::OpenScene(const std::string& targetScene) {
  if (GetApp().IsSceneLoaded(targetScene)) return;
  // Has to come before the next line, which overwrites the name being stored here.
  GameStatic::SetPreviousScene(GameStatic::CurrentScene);
  GameStatic::CurrentScene = targetScene;
  GetApp().LoadScene(targetScene);
}

void MenuManager::OpenOtherScene(const std::string& currentScene, const std::string& targetScene) {
  if (GetApp().IsSceneLoaded(targetScene)) return;
  GameStatic::CurrentScene = targetScene;
  OpenAdditiveScene(targetScene, currentScene);  // which ends the current one
}

void MenuManager::UnloadScene(const std::string& previousScene, const std::string& currentScene) {
  GameStatic::CurrentScene = currentScene;
  // A scene that is no longer loaded goes through the covered swap, which stores the history
  // itself. If it is still there, removing the other one is enough.
  if (!GetApp().IsSceneLoaded(currentScene)) return OpenAdditiveScene(currentScene, previousScene);
  GameStatic::SetPreviousScene(previousScene);
  GetApp().UnloadScene(previousScene);
}

void MenuManager::CheckLoggedInThenOpenAddictedScene(const std::string& targetScene) {
  // An empty user id means that nobody is signed in, and the panel is shown instead of the menu.
  if (!GameStatic::UserID.empty()) return OpenAdditiveScene(targetScene);
  NotifPanel->SetButton(true);
  NotifPanel->ShowPanel("Sign in required.");
}

void MenuManager::GoToPreviousMenu() {
  std::string previous = GameStatic::PreviousScene();
  if (previous.empty()) return;
  // A previous scene that is still loaded appears again once the current one is unloaded.
  // Otherwise the previous menu is loaded anew.
  if (previous != GameStatic::CurrentScene && GetApp().IsSceneLoaded(previous)) {
    GetApp().UnloadScene(GameStatic::CurrentScene);
    GameStatic::CurrentScene = previous;
  } else {
    OpenAdditiveScene(GameStatic::GetPreviousMenu(), "");
  }
}

void MenuManager::NewCreation() {
  if (GameStatic::CurrentScene == profile) return;
  GetApp().Service<Preferences>().SetInt("create", 1);
  OpenAdditiveScene(profile);
}

void MenuManager::HighlightButton(int index) {
  for (int i = 0; i < int(Buttons.size()); ++i) {
    for (Graphic* graphic : Buttons[i]->Owner().GetComponentsInChildren<Graphic>(true)) {
      // The button's own graphic keeps its colour; only those of its children show the choice. An
      // index that fits no button turns them all back to normal.
      if (&graphic->Owner() == &Buttons[i]->Owner()) continue;
      // A colour change still running from an earlier choice would work against the new one.
      Tween::KillAllOf(*graphic);
      TweenColorOf(*graphic, i == index ? SelectedColor : NormalColor, 0.5f);
    }
  }
}

void MenuManager::HideMenu() {
  MainMenuBar->SetActive(false);
  // Both sets are switched off without asking which of them ActivateSafeArea() had switched on.
  for (auto* blockers : {&safeAreaBlocker, &iPadSafeAreaBlocker}) {
    for (auto& blocker : *blockers) blocker->SetActive(false);
  }
}

void MenuManager::ActivateSafeArea() {
  const std::string& model = GetApp().Service<Device>().model;
  auto& screen = GetApp().Service<Screen>();
  // Compares width with height, so only a screen held sideways can count as long: 2400 by 1080
  // gives about 2.22 and does, 1920 by 1080 gives about 1.78 and doesn't.
  bool isLong = float(screen.Width()) / float(screen.Height()) > 2.1f;
  // The fifth character decides, so "iPad8,1" fits and "iPad7,5" doesn't. The size is tested first
  // so that this character exists.
  bool isNewTablet =
      model.find("iPad") != model.npos && model.size() > 4 && model[4] >= '8' && model[4] <= '9';
  if (isLong && model.find("iPhone") != model.npos) {
    for (auto& blocker : safeAreaBlocker) blocker->SetActive(true);
  } else if (isNewTablet) {
    for (auto& blocker : iPadSafeAreaBlocker) blocker->SetActive(true);
  }
}

void MenuManager::ShowConfirmPopup(const std::string& message) {
  Popup->SetButton(true);
  Popup->ShowPanel(message);
  // The value of the answer is ignored: whichever it is, the popup closes. The subscription is
  // kept in answer_ so that it lasts beyond this call.
  answer_ = Confirmation::OnConfirmEvent.Subscribe([this](int) {
    Popup->HidePanel();
    // Ends the subscription after one answer. It stays the last step because it may destroy the
    // very function that is running.
    answer_ = {};
  });
}

// Covers the screen without changing scenes. Touches are caught until CloseLoader() or another
// uncovering fade.
void MenuManager::OpenLoader() { Fade(1, coverSeconds); }
void MenuManager::CloseLoader() { Fade(0, coverSeconds); }

}  // namespace Mokura::SceneMenus
