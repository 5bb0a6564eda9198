/*
 * Declares a menu that shows a web page in a popup and remembers whether its spinner is still to
 * be hidden.
 */
#pragma once
#include "editor/menus/EditorMenu.h"
#include "web/WebviewPopup.h"

namespace Mokura::Editor {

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

void AddLearningResourceMenu(SceneObject& parent);

}  // namespace Mokura::Editor
