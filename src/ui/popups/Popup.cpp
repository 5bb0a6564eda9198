/*
 * Fades and scales a popup in and out, and destroys its copied parts once it is gone. isShown_
 * flips at once in Open and Close, while isClosing_ holds until the fade out has ended. Parts
 * belong to one show: adding one during that fade ends it first, so that the new part isn't swept
 * away with the old ones.
 */
#include "ui/popups/Popup.h"

#include "engine/input/Input.h"
#include "engine/scene/App.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "ui/popups/GrowingScroll.h"

namespace Mokura {

namespace {

constexpr float smallScale = 0.92f;

}  // namespace

void Popup::Open() {
  Owner().SetActive(true);
  if (std::exchange(isShown_, true)) return;
  auto& group = Owner().GetOrAddComponent<CanvasGroup>();
  group.blocksTouches = true;
  // Opened again while fading out: alpha and scale stay as they are, and FadeTo goes on from, say,
  // 0.4 instead of jumping back to 0.
  if (std::exchange(isClosing_, false)) {
    RemoveParts();  // of the show before
  } else {
    group.alpha = 0;
    ContainerPopup->Owner().SetLocalScale(Vec3(smallScale));
  }
  FadeTo(1, 1, 0.2f);
}

void Popup::Close() {
  if (!std::exchange(isShown_, false)) return;
  isClosing_ = true;
  Owner().GetOrAddComponent<CanvasGroup>().blocksTouches = false;
  FadeTo(0, smallScale, 0.13f);
  fade_->OnComplete([this] { FinishClosing(); });
}

void Popup::OnUpdate() {
  auto& input = GetApp().Service<Input>();
  if (!isShown_ || input.AreKeysTaken() || !input.WasKeyPressed("Escape")) return;
  Button* button = WayOut();
  if (!button || IsBehindAnswerable()) return;
  input.SetKeysTaken(true);  // for this frame: what lies behind isn't left as well
  button->Click();
}

// The one on top is answered first.
bool Popup::IsBehindAnswerable() const {
  const SceneObject* parent = Owner().Parent();
  if (!parent) return false;
  bool isAbove = false;
  for (SceneObject* sibling : parent->Children()) {
    auto* popup = sibling->GetComponent<Popup>();
    // Later children lie above this one. A shown popup without a way out doesn't count, so Escape
    // still reaches the one below it.
    if (isAbove && popup && popup->isShown_ && popup->WayOut()) return true;
    isAbove = isAbove || popup == this;
  }
  return false;
}

void Popup::FadeTo(float alpha, float scale, float seconds) {
  Vec2 from(GetComponent<CanvasGroup>()->alpha, ContainerPopup->Owner().LocalScale().x);
  auto show = [this](Vec2 look) {
    GetComponent<CanvasGroup>()->alpha = look.x;
    ContainerPopup->Owner().SetLocalScale(Vec3(look.y));
  };
  // A running fade out is dropped along with its OnComplete, which would otherwise switch off a
  // popup that was just opened again.
  fade_->Kill();
  fade_ = Tween::Between(*this, from, Vec2(alpha, scale), seconds, show)
              .SetEase(Ease::OutCubic)
              .IgnoreTimeScale();
}

void Popup::FinishClosing() {
  fade_->Kill();
  isClosing_ = false;
  RemoveParts();
  Owner().SetActive(false);
}

void Popup::RemoveParts() {
  for (auto& part : std::exchange(instantiatedProps_, {})) {
    if (part) Destroy(*part);
  }
}

SceneObject& Popup::AddPart(const SceneObject& original) {
  if (isClosing_) FinishClosing();  // its former parts are not for the next show
  auto* scroll = original.GetComponentInParent<GrowingScroll>();  // a long text comes with what scrolls it
  const SceneObject& whole = scroll ? scroll->Owner() : original;
  SceneObject& part = Instantiate(whole, whole.Parent());
  part.SetActive(true);
  instantiatedProps_.emplace_back(part);
  // With a scroll view the copy is the whole view, so the caller's label has to be looked up
  // inside it.
  return scroll ? part.GetComponentInChildren<Label>(true)->Owner() : part;
}

}  // namespace Mokura
