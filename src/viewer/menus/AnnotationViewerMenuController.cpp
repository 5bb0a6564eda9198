/*
 * Connects the annotation panel with the AnnotationManager: the manager gets this menu to show
 * texts in, and the panel closes by its button or when the mode becomes None.
 */
#include "viewer/menus/AnnotationViewerMenuController.h"

#include "engine/ui/Widgets.h"
#include "ui/menus/MenuIds.h"

namespace Mokura::Viewer {

void AnnotationViewerMenuController::OnComponentCreated() {
  // Without a manager the menu stays unconnected, its close button included.
  if (!annotationManager_) return;
  annotationManager_->MenuController = *this;
  annotationManager_->OnModeChanged.Subscribe(*this, [this](AnnotationMode mode) {
    if (mode == AnnotationMode::None) HideViewPanel();
  });
  CloseButton->Clicked.Subscribe(*this, [this] { HideViewPanel(); });
  // The mode changes last, when the menu is already registered and listening.
  annotationManager_->ChangeMode(AnnotationMode::View);
}

AnnotationViewerMenuController& AddAnnotationViewerMenu(SceneObject& parent) {
  SceneObject& object = AddElement(parent, "AnnotationViewerMenu").Fill().Owner();
  return object.AddComponent<AnnotationViewerMenuController>([&](AnnotationViewerMenuController& menu) {
    menu.MenuId = MenuIds::AnnotationViewerMenu;
    menu.AnnotationPanelView = AddAnnotationPanel(object);
    // The button is made inside the panel, so the panel has to exist first.
    menu.CloseButton = AddAnnotationCloseButton(*menu.AnnotationPanelView);
    menu.AnnotationPanelView->panel->wayOut = menu.CloseButton;
  });
}

}  // namespace Mokura::Viewer
