#pragma once
#include "editor/menus/EditorMenu.h"
#include "web/WebviewPopup.h"

namespace Mokura::Editor {

// The project's QR marker, to look at and to save. Open it when the project has been saved.
class QRMarkerMenuController final : public EditorMenu {
 public:
  Wired<Image> QRSprite{"QRSprite"};

  void DownloadMarkerBtn_OnClick();

  void OnOpen(bool isImmediate) override;
  void OnClose(bool isImmediate) override;

 protected:
  void OnShow() override;
};

// The web application's learning pages.
class LearningResourceMenuController final : public EditorMenu {
 public:
  Wired<Web::WebviewPopup> page{"page"};

 protected:
  void OnShow() override;
  void OnHide() override;

 private:
  void HideSpinner();

  bool isLoading_ = false;
};

void AddQRMarkerMenu(SceneObject& parent);
void AddLearningResourceMenu(SceneObject& parent);
// Menus for which there is only a place so far.
void AddPlaceholderMenus(SceneObject& parent);

}  // namespace Mokura::Editor
