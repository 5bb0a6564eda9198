#pragma once
#include <string>
#include <vector>

#include "core/events/UIEvents.h"
#include "engine/device/Screen.h"
#include "engine/ui/Layout.h"
#include "ui/panels/RectPointArea.h"
#include "viewer/scenes/SceneScrollRect.h"

namespace Mokura::Viewer {

// The name and the description of the current scene, on a sheet above the strip. Closed, it leaves a small
// button with the name.
class SceneInfoPopup final : public UIComponent {
 public:
  using SceneNavMode = SceneScrollRect::SceneNavMode;
  using SceneInfo = PmokLoader::SceneInfo;

  Wired<SceneScrollRect> sceneScrollRect{"sceneScrollRect"};
  Wired<Label> sceneAlias{"sceneAlias"}, sceneDescription{"sceneDescription"};
  Wired<VerticalLayout> mainLayoutGroup{"mainLayoutGroup"};  // the sheet
  Wired<Button> viewInfoButton{"viewInfoButton"};
  Wired<Label> sceneAliasSmallButton{"sceneAliasSmallButton"};
  std::vector<Ref<UIRect>> trianglePoints;  // on the sheet's edge; they point at the current scene's button

  // Where the sheet lies. Elements with nothing to see.
  Ref<UIRect> mainLayoutLandscapePosition, mainLayoutPortraitPosition, mainLayoutLandscapeTabletPosition,
      mainLayoutPrevNextPortraitPosition, mainLayoutPrevNextPortraitTabletPosition;
  Ref<UIRect> viewInfoButtonPrevnextPosition;
  bool UpdateAnchorPosition = true;  // false: the sheet stays where it is

  void Construct(SceneProjectDataManager& dataManager) { dataManager_ = dataManager; }

  void ShowDetail(const SceneInfo& info);
  void Close();
  void ViewInfoButton_OnClick();
  bool IsClosed() const { return isClosed_; }
  // What can be seen of it: the sheet, the small button or nothing.
  const UIRect* ShownPart() const;

  // For the strip and the sheet one above the other, however the device is held.
  static bool HasRoomForBoth();

  void SetNavigationMode(SceneNavMode navMode);
  void SetTrianglePointsEnabled(bool isEnabled);
  void SetViewInfoButtonPosition(float x, float y);
  void SetAnchorPosition(UIRect& target, const UIRect& reference) const;
  void OnDeviceOrientationChanged(ScreenOrientation orientation);
  void OnResolutionChanged(float width, float height);
  void InitializePopup();  // with the current scene of the current project

  void OnComponentCreated() override;
  static void DescribeOperations(OperationTable& table) { table.Add("Close", &SceneInfoPopup::Close); }

 private:
  void OnCurrentSceneChanged(const CurrentSceneSetEvent& event);
  void OnShowHideMenuPanel(const UIEvents::ShowHideMenuPanel& event);
  SceneProjectDataManager::ProjectScenePtr Project() const;
  void ShowHideSceneInspectorContainer(bool show);
  void KeepPointerOnSheet();
  void LimitSheet();
  const UIRect* SheetPosition(SceneNavMode navMode) const;
  void Fade(UIComponent& part, bool isShown, PerLife<Tween>& fade);

  Ref<SceneProjectDataManager> dataManager_;
  std::string currentProjectId_;
  ScreenOrientation deviceOrientation_ = ScreenOrientation::Portrait;
  bool isClosed_ = false;
  bool isBesidePicture_ = false;
  PerLife<Tween> sheetFade_, buttonFade_;
};

}  // namespace Mokura::Viewer
