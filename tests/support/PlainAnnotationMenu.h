/*
 * An annotation menu that hands showing and hiding on to `view` and takes its frame from `close`;
 * whoever builds it sets both references first, since the methods go straight through them.
 */
#pragma once
#include "engine/ui/Widgets.h"
#include "scene_objects/annotations/AnnotationPanel.h"
#include "scene_objects/annotations/IAnnotationMenu.h"

namespace Mokura {

// Shows the texts of annotations, and nothing else.
struct PlainAnnotationMenu : Component, IAnnotationMenu {
  Ref<AnnotationPanel> view;
  Ref<Button> close;
  void ShowViewPanel(const std::string& text) override { view->ShowAnnotation(text); }
  void HideViewPanel() override { view->HideAnnotation(); }
  AnnotationPanel* ViewPanel() const override { return view.Get(); }
  UIRect* CloseButtonFrame() const override { return &close->Frame(); }
};

}  // namespace Mokura
