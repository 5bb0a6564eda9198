/*
 * Builds the tweens and passes them through Run, the one place that applies the shared ease and
 * loop settings and stores the result in ObjectTween. The base class's start and stop methods then
 * act on whatever tween Run stored last.
 */
#include "ui/resting/BaseTweening.h"

#include "engine/render/Renderer.h"
#include "engine/ui/Graphic.h"

namespace Mokura {

void BaseTweening::DescribeOperations(OperationTable& table) {
  table.Add("StartTweening", &BaseTweening::StartTweening);
  table.Add("StopTweening", &BaseTweening::StopTweening);
  table.Add("StartBackwardTweening", &BaseTweening::StartBackwardTweening);
}

void BaseTweening::OnFirstFrame() {
  if (PlayOnStart) StartTweening();
}

void BaseTweening::Run(Tween tween) {
  // The old tween goes first, so two of them do not write the same value. It is not completed, so
  // the new one goes on from the current value. A loop count of -1 repeats without end.
  ObjectTween->Kill();
  tween.SetEase(EaseType).SetLoops(Loop ? -1 : 1, LoopType);
  ObjectTween = std::move(tween);
}

void TweenAnchorPos::MoveTo(Vec2 position) {
  auto move = [this](Vec2 value) { Frame().SetAnchoredPosition(value); };
  Run(Tween::To(
      *this, [this] { return Frame().AnchoredPosition(); }, move, position, duration));
}

Color TweenColor::CurrentColor() const {
  if (auto* graphic = GetComponent<Graphic>()) return graphic->color;
  auto* renderer = GetComponent<Renderer>();
  if (!renderer) return Color::White;
  // The renderer's own colour wins over its material's, and SetColor writes just that one, leaving
  // the material unchanged.
  return renderer->color           ? *renderer->color
         : renderer->GetMaterial() ? renderer->GetMaterial()->GetColor("_Color")
                                   : Color::White;
}

void TweenColor::SetColor(Color color) {
  if (auto* graphic = GetComponent<Graphic>()) {
    graphic->color = color;
  } else if (auto* renderer = GetComponent<Renderer>()) {
    renderer->color = color;
  }
}

void TweenColor::ColorTo(Color color) {
  auto show = [this](Color value) { SetColor(value); };
  Run(Tween::To(
          *this, [this] { return CurrentColor(); }, show, color, duration)
          .SetDelay(delay));
}

// These two have one tween for their whole life, which waits to be started.

void TweenLocalMove::OnComponentCreated() {
  // The target is read here, so it has to be set before this runs. KeepWhenDone lets a finished
  // tween be started again.
  Run(Tween::LocalPosition(Owner(), targetPosition, duration).KeepWhenDone());
  ObjectTween->Pause();
}

void TweenShakeScale::OnComponentCreated() {
  Run(Tween::ShakeScale(Owner(), strength, duration, vibrato, randomness, fadeOut)
          .SetDelay(delay)
          .KeepWhenDone());
  ObjectTween->Pause();
}

}  // namespace Mokura
