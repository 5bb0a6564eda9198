#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/UIRect.h"

namespace Mokura::Web {

// The prompt "PopUp/SaveAndExit".
class PopUpDeeplink final : public Component {
 public:
  std::vector<Ref<Button>> buttonPanel;  // go on, cancel
  std::vector<Ref<Label>> Notif;         // the message, and what the buttons say
};

// Leads links to what they name: pages of the studio's web view, the viewer or the marker scanner. Whoever
// receives links starts the routines; they wait until the studio has shown its first page.
class DeeplinkingController final : public Component {
 public:
  Ref<UIRect> popupParent;

  // Warns that changes will be lost, then does what `OpenPanel` does.
  Routine openPopUp(std::string data, std::string action);
  void OpenPanel(SceneObject& prompt, const std::string& data, const std::string& action);
  void ClosePopUp(SceneObject& prompt);

  Routine OpenProfile(std::string userId);
  Routine OpenCreation(std::string projectId);
  Routine OpenPwaPage(std::string path);
  Routine OpenCustomPage(std::string address);
  Routine OpenCustomUrl(std::string address);
  Routine OpenCustomLinkCreation(std::string link);  // a short link, or its last part
  Routine OpenOutBound(std::string address);
  Routine OpenPage(std::string data);                                             // the marker scanner
  Routine OpenPageSaw(std::string data, std::string user, std::string markerId);  // for scan-and-win
  Routine OpenDirectCreationViewer(std::string projectId);
  // By way of the home screen: a project's page (type 1) or a profile (0).
  void OpenSceneFromDeeplink(const std::string& data, int type);

  void CheckAccessToken(const std::string& accessToken);  // of a private link; opens what it stands for
  void CheckPrivateUrl(const std::string& dataJson);      // the server's answer to that

  void LogEventAnalytic(const std::string& category, const std::string& action, int value);

  void OnComponentDestroyed() override;

 private:
  void LoadCustomUrl(const std::string& address);
  Routine IELogEventAnalytic(std::string category, std::string action, int value);
  Routine IEShowInvalidAccessToken();
  Routine OpenFromHome(std::string data, int type);
};

void RegisterDeeplinks(App& app);  // once, before the first prompt

}  // namespace Mokura::Web
