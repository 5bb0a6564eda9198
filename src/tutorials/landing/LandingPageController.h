#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"

namespace Mokura::Tutorials {

// The app's welcome: pages side by side, a dot for each, and on the last one the ways into the app. Who comes
// back to it finds the last page.
class LandingPageController final : public UIComponent {
 public:
  Wired<GridLayout> listInfoLanding{"listInfoLanding"};       // the pages
  Wired<ScrollView> scrollRectInfo{"scrollRectInfo"};         // around them
  Wired<SceneObject> posInfoLandingObj{"posInfoLandingObj"};  // holds the dots
  Wired<Button> Skip{"Skip"}, Next{"Next"}, QR{"QR"}, NoLogin{"NoLogin"}, Login{"Login"};

  std::vector<Ref<SceneObject>> pictures;  // not on low screens, where the last page's buttons need the room

  int CurrentPage() const { return posList_; }
  void SkipInfo();
  void NextInfo();
  void SelectInfo(int infoIndex);
  void repositionPosBanner();  // after a drag
  void ChangeScene(const std::string& scene, bool requireMenuManager);
  void SignIn();
  void LookAround() { ChangeScene("ExploreEnterprise", true); }  // without signing in

  void OnFirstFrame() override;
  void OnUpdate() override;
  static void DescribeOperations(OperationTable& table) {
    table.Add("LookAround", &LandingPageController::LookAround);
  }

 private:
  int Last() const { return std::max(int(listInfoLanding->Owner().ChildCount()) - 1, 0); }
  float Step() const { return Last() > 0 ? 1.0f / float(Last()) : 0; }
  void FitPages();
  void ScrollToPage(float seconds);
  void ShowDot();

  std::vector<Ref<Toggle>> infoToggle_;
  int posList_ = 0;
  bool wasDragging_ = false;
  PerLife<Tween> scroll_;
};

}  // namespace Mokura::Tutorials
