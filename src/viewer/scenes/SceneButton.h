#pragma once
#include <string>

#include "core/Engine.h"
#include "core/events/ProjectSceneEvents.h"
#include "core/events/SceneStripEvents.h"
#include "core/project/SceneInfoData.h"
#include "engine/events/Signal.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"

namespace Mokura::Viewer {

// A project scene in the strip: its thumbnail, and where there is an editor what can be done with it.
class SceneButton final : public UIComponent {
 public:
  using SceneAction = Signal<const SceneInfoDataPtr&>;

  std::string ProjectId;

  // The controls; each may be missing.
  Ref<Button> switchSceneButton, deleteButton, contextButton, duplicateRightButton, duplicateLeftButton,
      duplicateObjectHereButton, duplicateSceneButton;
  Ref<Label> sceneAliasLabel, sceneFileUIDLabel;

  Wired<Image> sceneImage{"sceneImage"};
  Ref<UIRect> currentEditMark;  // there while the scene is the current one
  // How large the button is while its scene is the current one, and while it isn't. Nothing to see.
  Ref<UIRect> selectedRect, unselectedRect;
  Ref<UIRect> selectedRectContainer, imageRect, containerRT;  // what takes that size

  Signal<> OnClick;
  SceneAction OnDeleteClick, OnContextClick, OnDuplicateLeftClick, OnDuplicateRightClick,
      OnDuplicateObjectHereClick, OnDuplicateSceneClick;

  const SceneInfoDataPtr& SceneInfoData() const { return _sceneInfoData; }
  void SetSceneInfoData(const SceneInfoDataPtr& scene);
  std::string SceneFileId() const;
  void SetThumbnailTexture(TexturePtr texture);  // null: the scene's name in its place
  void SetCurrentEditMark(bool isCurrent);
  void InitializeListeners();

  void OnFirstFrame() override;

 private:
  void Button_OnClick();
  void OnEditSceneAliasEvent(const SceneEditEvents::EditSceneAliasEvent& event);
  void OnCaptureSceneThumbnailEvent(const CaptureSceneThumbnailEvent& event);

  SceneInfoDataPtr _sceneInfoData;
  PerLife<bool> isCurrent_;
  PerLife<Tween> resize_;
};

}  // namespace Mokura::Viewer
