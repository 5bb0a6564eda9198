/*
 * Shows the current scene's texts either on a sheet or, once closed, on a small button, and
 * decides where both lie. A change of scene brings the project id, which leads to the navigation
 * mode and from there to a placement copied from invisible reference elements. Turning the device,
 * resizing the window and changing the mode all end in OnDeviceOrientationChanged, so placement is
 * decided in one spot. The strip below is told to hide or return when there is no room for both.
 */
#include "viewer/scenes/SceneInfoPopup.h"

#include <algorithm>

#include "core/device/DeviceChange.h"
#include "core/device/TabletDetector.h"
#include "core/events/EventManager.h"
#include "core/utilities/MokuraUtility.h"
#include "engine/device/Device.h"
#include "engine/scene/App.h"
#include "engine/text/RichText.h"
#include "engine/ui/ScrollView.h"
#include "ui/menus/MenuIds.h"

namespace Mokura::Viewer {

namespace {

bool IsLandscape(ScreenOrientation orientation) {
  return orientation == ScreenOrientation::LandscapeLeft || orientation == ScreenOrientation::LandscapeRight;
}

}  // namespace

bool SceneInfoPopup::HasRoomForBoth() {
  return TabletDetector::TabletDevice() || App::Current().Service<Device>().platform == Platform::Desktop;
}

void SceneInfoPopup::OnComponentCreated() {
  viewInfoButton->Owner().SetActive(false);
  mainLayoutGroup->Owner().SetActive(false);
  deviceOrientation_ = GetApp().Service<Screen>().Orientation();
  sceneScrollRect->OnCurrentButtonSelected.Subscribe(*this, [this](SceneObject& button) {
    if (auto* pointer = GetComponent<RectPointArea>()) pointer->SetTarget(button);
  });
  mainLayoutGroup->Frame().Resized.Subscribe(*this, [this] { KeepPointerOnSheet(); });
  Frame().Resized.Subscribe(*this, [this] {
    // The orientation stays the same, but the choice of place also depends on the frame's width,
    // so it is made again for the new size.
    OnDeviceOrientationChanged(deviceOrientation_);
    LimitSheet();
    KeepPointerOnSheet();
  });
  viewInfoButton->Clicked.Subscribe(*this, [this] { ViewInfoButton_OnClick(); });
  Listen(*this, &SceneInfoPopup::OnCurrentSceneChanged);
  Listen(*this, &SceneInfoPopup::OnShowHideMenuPanel);
  DeviceChange::OnOrientationChange.Subscribe(
      *this, [this](ScreenOrientation orientation) { OnDeviceOrientationChanged(orientation); });
  DeviceChange::OnResolutionChange.Subscribe(*this,
                                             [this](Vec2 size) { OnResolutionChanged(size.x, size.y); });
}

const UIRect* SceneInfoPopup::ShownPart() const {
  auto& container = sceneScrollRect->sceneInfoContainer;
  // A container faded to 0 is still active, so alpha has to be tested apart from IsActive.
  if (container && container->alpha == 0) return nullptr;
  const UIRect& part = isClosed_ ? viewInfoButton->Frame() : mainLayoutGroup->Frame();
  return part.Owner().IsActive() ? &part : nullptr;
}

SceneProjectDataManager::ProjectScenePtr SceneInfoPopup::Project() const {
  // Null until a CurrentSceneSetEvent has brought a project id. Callers then skip everything that
  // depends on the navigation mode.
  return currentProjectId_.empty() ? nullptr : dataManager_->GetProjectScene(currentProjectId_);
}

void SceneInfoPopup::OnCurrentSceneChanged(const CurrentSceneSetEvent& event) {
  // Stored first, because Project() on the next line and inside ShowDetail looks the project up by
  // this id.
  currentProjectId_ = event.ProjectId;
  if (auto project = Project()) SetNavigationMode(project->SceneSettings.navMode);
  if (event.SceneInfoData && event.SceneInfoData->SceneInfo) ShowDetail(*event.SceneInfoData->SceneInfo);
}

// It rests with the viewer's buttons, so that whoever takes a photo sees what will be on it.
void SceneInfoPopup::OnShowHideMenuPanel(const UIEvents::ShowHideMenuPanel& event) {
  if (event.menuId != MenuIds::ViewModeMenu) return;
  auto& group = Owner().GetOrAddComponent<CanvasGroup>();
  group.alpha = event.show ? 1 : 0;
  // Goes along with alpha, so that the hidden popup doesn't catch touches meant for what lies
  // behind it.
  group.blocksTouches = event.show;
}

void SceneInfoPopup::InitializePopup() {
  auto project = dataManager_->GetProjectScene();
  auto scene = project ? project->CurrentScene() : nullptr;
  if (scene) ShowDetail(*scene->SceneInfo);
}

void SceneInfoPopup::ShowDetail(const SceneInfo& info) {
  constexpr int longestAlias = 120, longestSmallAlias = 35;
  sceneAlias->text = WithoutTags(MokuraUtility::CutText(info.sceneAlias, longestAlias));
  sceneDescription->text = info.sceneDescription;
  auto* room = sceneDescription->Owner().GetComponentInParent<ScrollView>();
  // With no description the whole scroll view around the label goes, not just its text.
  if (room) room->Owner().SetActive(!info.sceneDescription.empty());
  sceneAliasSmallButton->text = WithoutTags(MokuraUtility::CutText(info.sceneAlias, longestSmallAlias));
  bool hasTexts = !info.sceneAlias.empty() || !info.sceneDescription.empty();
  // One text is enough: a scene with a name and no description is shown if its thumbnail is
  // visible. With both texts empty, or the thumbnail turned off, sheet and small button both go.
  // Otherwise isClosed_ picks exactly one of them.
  bool isShown = hasTexts && info.thumbnailVisibility;
  mainLayoutGroup->Owner().SetActive(isShown && !isClosed_);
  viewInfoButton->Owner().SetActive(isShown && isClosed_);
  if (auto project = Project()) SetNavigationMode(project->SceneSettings.navMode);
}

// --- Closed and open

void SceneInfoPopup::Close() {
  // Set before the fades, since ShowDetail and ShownPart go by this flag and not by what is still
  // fading. A scene change keeps the popup closed.
  isClosed_ = true;
  Fade(*mainLayoutGroup, false, sheetFade_);
  Fade(*viewInfoButton, true, buttonFade_);
  ShowHideSceneInspectorContainer(true);
}

void SceneInfoPopup::ViewInfoButton_OnClick() {
  isClosed_ = false;
  Fade(*mainLayoutGroup, true, sheetFade_);
  Fade(*viewInfoButton, false, buttonFade_);
  ShowHideSceneInspectorContainer(false);
}

void SceneInfoPopup::Fade(UIComponent& part, bool isShown, PerLife<Tween>& fade) {
  auto& group = part.Owner().GetOrAddComponent<CanvasGroup>();
  // A part that was switched off elsewhere may still have alpha 1. It starts from 0 here, so that
  // it fades in instead of appearing at once.
  if (!part.Owner().IsActiveSelf()) group.alpha = 0;
  // A part that appears must be active before its fade, while one that disappears is switched off
  // only in OnComplete, after it has faded out.
  if (isShown) part.Owner().SetActive(true);
  // Sheet and button each have their own tween, so they can cross-fade. Killing the earlier one
  // keeps two fades from pulling the same alpha in opposite directions.
  fade->Kill();
  fade = Tween::To(
             group, [&group] { return group.alpha; }, [&group](float alpha) { group.alpha = alpha; },
             isShown ? 1.0f : 0.0f, 0.2f)
             .OnComplete([&group, isShown] { group.Owner().SetActive(isShown); });
}

// A phone that lies on its side has no room for both.
void SceneInfoPopup::ShowHideSceneInspectorContainer(bool show) {
  // Showing goes through in any orientation, hiding only on a sideways phone. If the sheet was
  // opened sideways and is closed upright, the strip therefore still comes back.
  if (show || (IsLandscape(deviceOrientation_) && !HasRoomForBoth())) {
    sceneScrollRect->ShowHideSceneInspectorContainer(show);
  }
}

// --- Where it lies

void SceneInfoPopup::SetNavigationMode(SceneNavMode navMode) {
  // Only a starting point: if there is a reference for the button in this mode, the call at the
  // end of this method may move it there.
  if (navMode == SceneNavMode::PrevNext) SetViewInfoButtonPosition(0, 0);
  auto* pointer = GetComponent<RectPointArea>();
  // With None the pointer keeps its last setting.
  if (pointer && navMode != SceneNavMode::None) {
    pointer->UpdatePositionToTarget = navMode == SceneNavMode::Thumbnail;
  }
  OnDeviceOrientationChanged(deviceOrientation_);
}

void SceneInfoPopup::SetTrianglePointsEnabled(bool isEnabled) {
  for (auto& triangle : trianglePoints) {
    if (triangle) triangle->Owner().SetActive(isEnabled);
  }
}

void SceneInfoPopup::SetViewInfoButtonPosition(float x, float y) {
  viewInfoButton->Frame().SetAnchoredPosition({x, y});
}

void SceneInfoPopup::SetAnchorPosition(UIRect& target, const UIRect& reference) const {
  if (!UpdateAnchorPosition) return;
  target.SetAnchors(reference.AnchorMin(), reference.AnchorMax());
  target.SetPivot(reference.Pivot());
  target.SetSizeDelta(reference.SizeDelta());
  // Copied last, because it is measured from the anchors and the pivot set above.
  target.SetAnchoredPosition(reference.AnchoredPosition());
}

void SceneInfoPopup::KeepPointerOnSheet() {
  constexpr float corner = 30;
  // The margin on one side of the centred sheet. In a popup 400 wide with a sheet of 340 it is 30,
  // and with the corner the pointer stays 60 away from the popup's edge.
  float beside = (Frame().Size().x - mainLayoutGroup->Frame().Size().x) / 2;
  if (auto* pointer = GetComponent<RectPointArea>()) pointer->OffsetSide = beside + corner;
}

// Beside the picture it may be as high as it likes. Elsewhere it leaves room for the picture, but in a small
// window it stays large enough to be read.
void SceneInfoPopup::LimitSheet() {
  constexpr float forPicture = 220, smallest = 170;
  // At a height of 600 the full 220 is kept free, 110 at each end. At 300 only 130 is left after
  // the smallest sheet, so 65 at each end, and from 170 downwards nothing is kept free.
  float most = isBesidePicture_ ? 0 : std::clamp(Frame().Size().y - smallest, 0.0f, forPicture);
  mainLayoutGroup->Frame().StayInParent(most / 2);  // it counts at both ends
}

void SceneInfoPopup::OnResolutionChanged(float width, float height) {
  // A square window counts as landscape. Which landscape is passed makes no difference, as
  // IsLandscape treats both alike.
  OnDeviceOrientationChanged(width < height ? ScreenOrientation::Portrait : ScreenOrientation::LandscapeLeft);
}

void SceneInfoPopup::OnDeviceOrientationChanged(ScreenOrientation orientation) {
  // Stored even without a project, so that SetNavigationMode can place the sheet correctly once
  // one is known.
  deviceOrientation_ = orientation;
  auto project = Project();
  if (!project) return;
  SceneNavMode navMode = project->SceneSettings.navMode;
  if (const UIRect* position = SheetPosition(navMode)) {
    SetAnchorPosition(mainLayoutGroup->Frame(), *position);
    // Compares the elements themselves, not their positions. It must be set before LimitSheet,
    // which reads it to decide whether room is kept for the picture.
    isBesidePicture_ = mainLayoutLandscapePosition == position;
    SetTrianglePointsEnabled(navMode == SceneNavMode::Thumbnail && !isBesidePicture_);  // no thumbnail below
    LimitSheet();
  }
  if (navMode == SceneNavMode::PrevNext && viewInfoButtonPrevnextPosition) {
    SetAnchorPosition(viewInfoButton->Frame(), *viewInfoButtonPrevnextPosition);
  }
}

const UIRect* SceneInfoPopup::SheetPosition(SceneNavMode navMode) const {
  // A computer's window may be as narrow as a phone.
  bool isNarrow =
      mainLayoutLandscapeTabletPosition && Frame().Size().x < mainLayoutLandscapeTabletPosition->Size().x;
  // A narrow window overrules both. If the tablet reference is 700 wide and the frame 500, the
  // portrait place is used even on a desktop in landscape. Without that reference nothing counts
  // as narrow.
  bool isTablet = HasRoomForBoth() && !isNarrow, isWide = IsLandscape(deviceOrientation_) && !isNarrow;
  switch (navMode) {
    // Here landscape is tested before tablet, and for thumbnails the other way round. A tablet on
    // its side therefore gets the landscape place with step buttons, but the tablet place with
    // thumbnails.
    case SceneNavMode::PrevNext:
      return (isWide     ? mainLayoutLandscapePosition
              : isTablet ? mainLayoutPrevNextPortraitTabletPosition
                         : mainLayoutPrevNextPortraitPosition)
          .Get();
    case SceneNavMode::Thumbnail:
      return (isTablet ? mainLayoutLandscapeTabletPosition
              : isWide ? mainLayoutLandscapePosition
                       : mainLayoutPortraitPosition)
          .Get();
    // Null tells the caller to leave the sheet where it is.
    case SceneNavMode::None:
      break;
  }
  return nullptr;
}

}  // namespace Mokura::Viewer
