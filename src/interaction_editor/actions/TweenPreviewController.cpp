/*
 * Shows how an ease feels by letting a marker run once from a start point to an end point near the
 * list in which the user hovers over eases. AddTweenPreview builds the element and gives its parts
 * to the controller, which listens for the show and hide events from its first frame on. A show
 * event first places the element and then plays the ease, starting the marker anew each time.
 */
#include "interaction_editor/actions/TweenPreviewController.h"

#include "core/events/EventManager.h"
#include "engine/base/Logger.h"

namespace Mokura::InteractionEditor {

namespace {

constexpr float gap = 12;           // to the panel
constexpr float belowButtons = 84;  // of the editor, at the upper edge

}  // namespace

void TweenPreviewController::OnFirstFrame() {
  Listen(*this, &TweenPreviewController::OnShowTweenPreview);
  Listen(*this, &TweenPreviewController::OnHideTweenPreview);
  Hide();
}

// Where the panel leaves no room at its side, the marker stands at the top of the screen, above the list.
void TweenPreviewController::OnShowTweenPreview(const ShowTweenPreviewEvent& event) {
  // Each event starts again from the place beside the panel, since an earlier one may have left
  // the pivot and position of the other placement. Only the height is then taken from the event.
  Frame().SetPivot(Anchor::Right);
  Frame().SetAnchoredPosition({-gap, 0});
  Vec3 place = Owner().Position();
  Owner().SetPosition({place.x, event.Position.y, place.z});
  if (Frame().ScreenArea().Min().x < 0) {
    const UIRect& panel = *Owner().Parent()->GetComponent<UIRect>();
    // The upper edge of the screen in the panel's own coordinates. The element is anchored to the
    // panel's upper left corner, so the panel's upper edge is subtracted below: with top at 500
    // and that edge at 400, the offset is 500 - 400 - 84 = 16 upwards.
    float top = panel.FromScreen(Frame().FindCanvas()->Root().Frame().ScreenArea().Max()).y;
    Frame().SetPivot(Anchor::TopLeft);
    Frame().SetAnchoredPosition({gap, top - panel.Area().Max().y - belowButtons});
  }
  // Where the list is as wide as the screen, it covers what stands beside it.
  float beyond = Frame().FindCanvas()->Root().Frame().ScreenArea().Min().x - Frame().ScreenArea().Min().x;
  if (beyond > 0) Owner().SetPosition({place.x + beyond, event.Position.y, place.z});
  ShowTween(event.PreviewEase);
}

void TweenPreviewController::ShowTween(Ease ease) {
  Logger::Info("Show preview " + std::string(EaseName(ease)));
  Container->SetActive(true);
  // The marker stands wherever the last preview left it, so it goes back to the start first.
  MovingObject->SetLocalPosition(StartPosition->LocalPosition());
  // Ends the previous tween before the next one takes the marker, since two at once would both set
  // its position.
  currentTween_->Kill();
  currentTween_ = Tween::LocalPosition(*MovingObject, EndPosition->LocalPosition(), 1).SetEase(ease);
}

TweenPreviewController& AddTweenPreview(Parent parent) {
  constexpr Vec2 size{196, 56};
  constexpr float markerSize = 22, margin = 40;  // some eases go beyond both ends
  const Theme& theme = CurrentTheme();
  UIRect& place = AddElement(parent, "Easing Preview").Pin(Anchor::TopLeft, size);
  place.SetPivot(Anchor::Right);
  place.SetAnchoredPosition({-gap, 0});
  // Without this, a layout on the parent would place the preview as one of its own rows and
  // override the anchored position.
  place.Owner().GetOrAddComponent<LayoutElement>().ignoreLayout = true;

  VerticalLayout& panel = AddPanel(place, "Container");
  panel.Frame().Fill();
  auto add = [&](const char* name, Vec2 partSize, float x, Color color) -> SceneObject& {
    UIRect& part = AddElement(panel, name).Pin(Anchor::Center, partSize, {x, 0});
    // The panel is a vertical layout and would stack the parts. Leaving them out of it lets them
    // lie over one another, each at its own x.
    part.Owner().AddComponent<LayoutElement>().ignoreLayout = true;
    auto& shape = part.Owner().AddComponent<RoundedRect>();
    shape.color = color;
    // Half the height rounds the ends fully: the 8 by 8 points become circles, and the path with
    // its height of 4 gets a radius of 2.
    shape.radius = partSize.y / 2;
    shape.catchesTouches = false;
    return part.Owner();
  };
  // Here 196 / 2 - 40 = 58, so the points sit at -58 and 58 and the path is 116 long. The 40 left
  // at each side give the marker, 11 in radius, room to overshoot.
  const float reach = size.x / 2 - margin;
  add("Path", {2 * reach, 4}, 0, theme.line);
  SceneObject &start = add("Start", Vec2(8), -reach, theme.quietText),
              &end = add("End", Vec2(8), reach, theme.quietText);
  SceneObject& marker = add("Marker", Vec2(markerSize), -reach, theme.accent);
  return place.Owner().AddComponent<TweenPreviewController>([&](TweenPreviewController& preview) {
    preview.Container = panel.Owner();
    preview.StartPosition = start;
    preview.EndPosition = end;
    preview.MovingObject = marker;
  });
}

}  // namespace Mokura::InteractionEditor
