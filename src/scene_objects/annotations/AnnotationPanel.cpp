/*
 * Sizes the sheet that shows an annotation's text, and builds it together with its close button.
 * Showing a text fills the label, scrolls to the top, opens the panel and then lets the frame grow
 * to the height that its width calls for. ResizePanel takes the width from the text too, and sets
 * both without a way there.
 */
#include "scene_objects/annotations/AnnotationPanel.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Widgets.h"

namespace Mokura {

namespace {

const Insets margin{24, 18};  // around the text

}  // namespace

void AnnotationPanel::ShowAnnotation(const std::string& text) {
  annotation->text = text;
  scroll->SetVerticalPosition(1);
  ShowAnnotation();
  if (!autoSize) return;
  // A growth still under way would go on writing to the same frame. The new one starts from
  // whatever size that has reached.
  growth_->Kill();
  growth_ = Tween::To(
                *this, [this] { return Frame().Size(); }, [this](Vec2 size) { Frame().SetSize(size); },
                SizeFor(Frame().Size().x), 0.25f)
                .SetEase(Ease::OutQuad);
}

Vec2 AnnotationPanel::SizeFor(float width) const {
  constexpr float mostOfScreen = 0.6f;
  float text = annotation->HeightWish(width - margin.left - margin.right).preferred;
  const Canvas* canvas = Frame().FindCanvas();
  // On a canvas 1000 high the sheet ends at 600; outside a canvas nothing limits it.
  float most = canvas ? canvas->Root().Frame().Size().y * mostOfScreen : INFINITY;
  return {width, std::min(text + margin.top + margin.bottom, most)};
}

void AnnotationPanel::ResizePanel(float maxWidth) {
  float text = annotation->WidthWish().preferred;
  Frame().SetSize(SizeFor(std::min(text + margin.left + margin.right, maxWidth)));
}

AnnotationPanel& AddAnnotationPanel(SceneObject& parent) {
  const Theme& theme = CurrentTheme();
  SceneObject& object = AddElement(parent, "AnnotationPanel").Pin(Anchor::Center, {270, 100}).Owner();
  auto& sheet = object.AddComponent<RoundedRect>();
  sheet.color = theme.panel;
  sheet.radius = theme.panelRadius;
  sheet.shadow = theme.shadowBlur;
  auto& panel = object.AddComponent<AnnotationPanel>();
  panel.panel = object.AddComponent<UIPanel>();
  panel.scroll = AddScrollView(object);
  constexpr float forBar = 14;
  // The view reaches 14 into the right margin to make room for the bar, and the padding below
  // takes the same 14 off the content. So the text keeps the width that SizeFor reckons with.
  panel.scroll->Frame().Fill({margin.left, margin.right - forBar, margin.top, margin.bottom});
  panel.scroll->content->GetComponent<VerticalLayout>()->padding.right = forBar;
  panel.annotation = AddLabel(*panel.scroll->content, "");
  panel.annotation->lineSpacing = 1.05f;
  return panel;
}

Button& AddAnnotationCloseButton(AnnotationPanel& panel) {
  Button& button = AddIconButton(panel, Icon::Close, ButtonLook::Primary);
  constexpr float size = 32;
  button.Frame().SetSize({size, size});
  auto& surface = *button.GetComponent<RoundedRect>();
  surface.radius = size / 2;
  surface.shadow = 8;
  return button;
}

}  // namespace Mokura
