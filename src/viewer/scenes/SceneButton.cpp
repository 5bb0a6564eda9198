/*
 * Keeps one button of the strip in step with its scene. Data set from outside fills the labels,
 * and later events for a new name or thumbnail are taken only if their file id matches this scene.
 * Clicks on the extra controls leave as signals that carry the scene data, so the owner decides
 * what they do. Marking the button as current recolours it at once and resizes it over half a
 * second.
 */
#include "viewer/scenes/SceneButton.h"

#include "core/events/AnnotationEditEvents.h"
#include "core/events/EventManager.h"
#include "core/utilities/MokuraUtility.h"
#include "engine/text/RichText.h"

namespace Mokura::Viewer {

void SceneButton::SetSceneInfoData(const SceneInfoDataPtr& scene) {
  _sceneInfoData = scene;
  // A null scene still replaces the stored one, but the labels keep their last text.
  if (!scene || !scene->SceneInfo) return;
  if (sceneFileUIDLabel) sceneFileUIDLabel->text = scene->SceneInfo->fileId;
  if (sceneAliasLabel) sceneAliasLabel->text = WithoutTags(scene->SceneInfo->sceneAlias);
}

std::string SceneButton::SceneFileId() const {
  return _sceneInfoData && _sceneInfoData->SceneInfo ? _sceneInfoData->SceneInfo->fileId : "";
}

void SceneButton::SetThumbnailTexture(TexturePtr texture) {
  sceneImage->sprite = MokuraUtility::ConvertTexture2DToSprite(std::move(texture));
  sceneImage->SetEnabled(sceneImage->sprite != nullptr);
}

void SceneButton::SetCurrentEditMark(bool isCurrent) {
  constexpr Color others{0.7f, 0.7f, 0.7f};
  constexpr Vec2 currentImage(75), otherImage(80);
  sceneImage->color = isCurrent ? Color::White : others;
  if (currentEditMark) currentEditMark->Owner().SetActive(isCurrent);
  // Colour and mark are set on each call, but the resize starts only when the state changes.
  // Marking the same scene again doesn't restart it.
  if (!selectedRect || !unselectedRect || *isCurrent_ == isCurrent) return;
  *isCurrent_ = isCurrent;
  resize_->Kill();
  Vec2 size = (isCurrent ? selectedRect : unselectedRect)->Size();
  struct Growth {
    Ref<UIRect> rect;
    Vec2 from, to;
  };
  std::vector<Growth> growths;
  auto grow = [&growths](const Ref<UIRect>& rect, Vec2 to) {
    // The start size is read after the old tween was killed, so a quick change back goes on from
    // the present size without a jump.
    if (rect) growths.push_back({rect, rect->Size(), to});
  };
  // The button's own frame changes in width only; its height is passed through as it is.
  grow(Frame(), {size.x, Frame().Size().y});
  grow(containerRT, size);
  grow(selectedRectContainer, size);
  grow(imageRect, isCurrent ? currentImage : otherImage);
  resize_ = Tween::Between(*this, 0.0f, 1.0f, 0.5f, [growths](float share) {
    for (auto& growth : growths) {
      // The rects are tested at each step because one may go while the tween runs. When the button
      // becomes current, the image goes from 80 to 75 and so measures 77.5 at a share of 0.5.
      if (growth.rect) growth.rect->SetSize(glm::mix(growth.from, growth.to, share));
    }
  });
}

void SceneButton::InitializeListeners() {
  Listen(*this, &SceneButton::OnEditSceneAliasEvent);
  Listen(*this, &SceneButton::OnCaptureSceneThumbnailEvent);
}

void SceneButton::OnFirstFrame() {
  InitializeListeners();
  if (switchSceneButton) switchSceneButton->Clicked.Subscribe(*this, [this] { Button_OnClick(); });
  auto bind = [this](const Ref<Button>& button, SceneAction& action) {
    // The scene data is read at the click, not when the handler is bound, so a scene set later is
    // the one sent.
    if (button) button->Clicked.Subscribe(*this, [this, &action] { action.Raise(_sceneInfoData); });
  };
  bind(deleteButton, OnDeleteClick);
  bind(contextButton, OnContextClick);
  bind(duplicateLeftButton, OnDuplicateLeftClick);
  bind(duplicateRightButton, OnDuplicateRightClick);
  bind(duplicateObjectHereButton, OnDuplicateObjectHereClick);
  bind(duplicateSceneButton, OnDuplicateSceneClick);
}

void SceneButton::Button_OnClick() {
  Raise(AnnotationEditEvents::ResetAnnotationStateEvent());
  OnClick.Raise();
}

void SceneButton::OnEditSceneAliasEvent(const SceneEditEvents::EditSceneAliasEvent& event) {
  if (sceneAliasLabel && event.SceneFileId == SceneFileId())
    sceneAliasLabel->text = WithoutTags(event.SceneAlias);
}

void SceneButton::OnCaptureSceneThumbnailEvent(const CaptureSceneThumbnailEvent& event) {
  if (event.SceneFileId == SceneFileId()) SetThumbnailTexture(event.Texture);
}

}  // namespace Mokura::Viewer
