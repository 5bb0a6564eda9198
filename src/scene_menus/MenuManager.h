#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "core/state/AppScenes.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "ui/notices/Confirmation.h"

namespace Mokura::SceneMenus {

// The navigation among menus that are app scenes of their own: lives in the app scene
// "MenuManager", adds one menu after the other behind a fade, and keeps the way back in GameStatic. A menu
// that the app doesn't have leads to the home page. Other menus are panels; see ui/menus/MenuManager.
class MenuManager final : public Component {
 public:
  static constexpr const char* sceneName = AppScenes::Menus;

  std::string DefaultScene = "ExplorePage";
  // Those that are added to this app scene; all others take its place.
  std::vector<std::string> ManagedMenu{"Competition",     "DailyMissionPopup", "DetailExplorePage",
                                       "ExplorePage",     "ExploreFreshPage",  "FollowScene",
                                       "MenuProfile",     "NewsPopup",         AppScenes::Scanner,
                                       "UserProfilePage", AppScenes::Loading};
  std::vector<Ref<Button>> Buttons;  // of the bar: profile, explore
  Color SelectedColor, NormalColor;  // of what is in them
  Wired<Confirmation> NotifPanel{"NotifPanel"}, Popup{"Popup"};
  Wired<Image> ScreenFader{"ScreenFader"}, Mok{"Mok"};
  Wired<SceneObject> MainMenuBar{"MainMenuBar"};
  Wired<Button> CreateButton{"CreateButton"};
  std::vector<Ref<SceneObject>> safeAreaBlocker,
      iPadSafeAreaBlocker;  // cover the edges of some phones and tablets

  bool IsLoadingScene() const { return isLoadingScene_; }  // no request counts meanwhile

  void AddScene(const std::string& targetScene);
  void OpenAdditiveScene(const std::string& targetScene);  // from the current one
  void OpenAdditiveScene(const std::string& targetScene, const std::string& currentScene);
  void OpenScene(const std::string& targetScene);
  void OpenOtherScene(const std::string& currentScene, const std::string& targetScene);
  void UnloadScene(const std::string& previousScene, const std::string& currentScene);
  void CheckLoggedInThenOpenAddictedScene(const std::string& targetScene);
  void GoToPreviousMenu();
  void NewCreation();

  void HighlightButton(int index);
  void HideMenu();
  void ShowMenu() { MainMenuBar->SetActive(true); }
  void ActivateSafeArea();
  void ShowConfirmPopup(const std::string& message);
  void OpenLoader();
  void CloseLoader();

  void OnFirstFrame() override;
  static void DescribeOperations(OperationTable& table);

 private:
  bool LeadsElsewhere(const std::string& targetScene);
  Routine Add(std::string targetScene);
  Routine Replace(std::string targetScene, std::string currentScene);
  Routine Load(std::string targetScene);
  Tween Fade(float alpha, float seconds);

  bool isLoadingScene_ = false;
  Subscription answer_;
};

}  // namespace Mokura::SceneMenus
