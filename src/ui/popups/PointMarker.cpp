/*
 * Lays four covers around a rectangle and leaves that one free. Show and SetSize change just the
 * rectangle; while the marker is shown, OnLateUpdate derives the covers from it and from the
 * screen's size in every frame, so a moved spot or a resized screen needs no further call.
 */
#include "ui/popups/PointMarker.h"

#include "engine/scene/SceneObject.h"

namespace Mokura {

namespace {

constexpr float beyondEdges = 500;  // the covers go on below notches and system bars

// A rectangle from the top left corner of the marker.
void Cover(Image& blocker, float left, float top, float right, float bottom) {
  UIRect& frame = blocker.Frame();
  Vec2 size(std::max(right - left, 0.0f), std::max(bottom - top, 0.0f));
  // A cover that already fits is left alone, so a still marker doesn't set its frames anew each
  // time.
  if (frame.SizeDelta() == size && frame.AnchoredPosition() == Vec2(left, -top)) return;
  frame.Pin(Anchor::TopLeft, size, {left, -top});
}

}  // namespace

void PointMarker::Show(float posX, float posY, float width, float height) {
  middlePoint->SetAnchoredPosition({posX, posY});
  SetSize(width, height);
  SetVisible(true);
}

void PointMarker::Hide() { SetVisible(false); }

void PointMarker::SetVisible(bool isVisible) {
  isActive_ = isVisible;
  for (auto& blocker : Blockers()) blocker->Owner().SetActive(isVisible);
  middlePoint->Owner().SetActive(isVisible);
}

void PointMarker::SetSize(float width, float height) { middlePoint->SetSizeDelta({width, height}); }

void PointMarker::SetBGClickable(bool value) {
  for (auto& blocker : Blockers()) blocker->catchesTouches = !value;
}

void PointMarker::SetFocusClickable(bool value) { MarkerImage->catchesTouches = !value; }

void PointMarker::SetBGColor(Color color) {
  for (auto& blocker : Blockers()) blocker->color = color;
}

void PointMarker::OnLateUpdate() {
  if (!isActive_) return;
  Vec2 screen = GetComponent<UIRect>()->Size();
  // Anchored y grows upwards, the covers count downwards: a spot at (100, -200) of 80 by 40 gives
  // left 100, top 200, right 180, bottom 240.
  Vec2 corner = middlePoint->AnchoredPosition() * Vec2(1, -1), size = middlePoint->SizeDelta();
  float left = corner.x, top = corner.y, right = left + size.x, bottom = top + size.y;
  float end = screen.y + beyondEdges;
  Cover(*topBlocker, left, -beyondEdges, right, top);
  Cover(*bottomBlocker, left, bottom, right, end);
  // The side covers take the full height and the other two just the spot's width, so they meet
  // without overlapping, which would darken the corners twice.
  Cover(*leftBlocker, -beyondEdges, -beyondEdges, left, end);
  Cover(*rightBlocker, right, -beyondEdges, screen.x + beyondEdges, end);
}

}  // namespace Mokura
