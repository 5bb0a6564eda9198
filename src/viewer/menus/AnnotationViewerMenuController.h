#pragma once
#include "engine/ui/Button.h"
#include "scene_objects/annotations/AnnotationManager.h"
#include "scene_objects/annotations/AnnotationPanel.h"
#include "ui/menus/MenuController.h"

namespace Mokura::Viewer {

// Shows the text of the annotation that was tapped.
class AnnotationViewerMenuController final : public MenuController, public IAnnotationMenu {
 public:
  Wired<AnnotationPanel> AnnotationPanelView{"AnnotationPanelView"};
  Wired<Button> CloseButton{"CloseButton"};

  void Constructor(AnnotationManager& manager) { annotationManager_ = manager; }

  void ShowViewPanel(const std::string& text) override { AnnotationPanelView->ShowAnnotation(text); }
  void HideViewPanel() override { AnnotationPanelView->HideAnnotation(); }
  AnnotationPanel* ViewPanel() const override { return AnnotationPanelView.Get(); }
  UIRect* CloseButtonFrame() const override { return &CloseButton->Frame(); }

  void OnComponentCreated() override;

 private:
  Ref<AnnotationManager> annotationManager_;
};

// Below the object with the MenuManager. The scene also needs an AnnotationController, which keeps the panel
// beside its annotation.
AnnotationViewerMenuController& AddAnnotationViewerMenu(SceneObject& parent);

}  // namespace Mokura::Viewer
