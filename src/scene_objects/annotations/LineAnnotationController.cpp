/*
 * Runs a line annotation: a spot, a line and a box whose title opens to show the text.
 * SetTypeAnnotation fills it from a record and leaves it closed. A tap or the back key goes
 * through ShowDetailLineAnnotation, which toggles the box and raises an event; controllers that
 * hear it close and dim, or come back. SetDirection must have run before SetOpen, which puts the
 * box at the place stored there.
 */
#include "scene_objects/annotations/LineAnnotationController.h"

#include <algorithm>
#include <cmath>

#include "core/events/EventManager.h"
#include "core/state/AppScenes.h"
#include "core/utilities/MokuraUtility.h"
#include "engine/device/Screen.h"
#include "engine/scene/App.h"
#include "ui/menus/BackKey.h"

namespace Mokura {

namespace {

constexpr float textWidth = 240;  // at most

// From the spot to the box, by the number in the record.
struct Direction {
  int degrees;
  Vec2 way;
};
// The numbers are keys, not angles of the line: 0 leads to the left and 180 to the right. The
// diagonals are about as long as the straight ways, 90.5 against 90.
constexpr Direction directions[] = {{0, {-90, 0}},  {45, {-64, 64}},  {135, {64, 64}},
                                    {180, {90, 0}}, {225, {64, -64}}, {270, {-64, -64}}};

Vec2 WayOf(int degrees) {
  for (const Direction& direction : directions) {
    if (direction.degrees == degrees) return direction.way;
  }
  // An unknown number, such as 90, counts as 0.
  return directions[0].way;
}

void Show(Label& label, const std::string& text) {
  label.text = text;
  // Rounded up, so that a fraction of a unit doesn't force a line break. A text 300 wide gets 240
  // and has to wrap.
  label.Frame().Prefer({std::min(std::ceil(label.PreferredSize().x), textWidth), -1});
}

}  // namespace

void LineAnnotationController::OnComponentCreated() {
  Listen(*this, &LineAnnotationController::OnFade);
  Listen(*this, &LineAnnotationController::OnReset);
}

void LineAnnotationController::SetTypeAnnotation(const AnnotationData& record) {
  uid = record.uid;
  _title = record.title;
  _annotationDetail = record.text;
  SetColors(record);
  float length = 1;
  ParseNumber(record.GetScale().x, length);
  SetDirection(record.direction, length);
  iconAnnotation->Owner().SetActive(!_annotationDetail.empty());
  Show(*lineAnnotationDescText, _annotationDetail);
  SetOpen(false);
}

// A colour that can't be parsed leaves the parts as they are.
void LineAnnotationController::SetColors(const AnnotationData& record) {
  if (auto color = ParseHtmlColor(record.color)) {
    for (auto& part : {spot, line, bgLineAnnotation}) part->color = *color;
  }
  if (auto color = ParseHtmlColor(record.textColor)) {
    lineAnnotationText->color = lineAnnotationDescText->color = iconAnnotation->color = *color;
  }
}

// The box stands at the square of the length, as projects were laid out for.
void LineAnnotationController::SetDirection(int degrees, float length) {
  // Direction 0 with length 2 gives -90 * 4 = -360, so the line becomes 360 wide and turns by 180
  // degrees.
  Vec2 way = WayOf(degrees) * length * length;
  UIRect& box = bgLineAnnotation->Frame();
  // The box is held by the edge next to the line's end, and grows away from the spot when it
  // opens.
  box.SetPivot(way.x < 0 ? Anchor::Right : Anchor::Left);
  box.SetAnchoredPosition(way);
  place_ = way;
  line->Frame().SetWidth(glm::length(way));
  line->Owner().SetLocalEulerAngles({0, 0, ToDegrees(std::atan2(way.y, way.x))});
}

void LineAnnotationController::SetOpen(bool isOpen) {
  constexpr int shownTitle = 20;  // characters
  _isShow = isOpen;
  Show(*lineAnnotationText, isOpen ? _title : MokuraUtility::CutText(_title, shownTitle));
  lineAnnotationDescText->Owner().SetActive(isOpen);
  iconAnnotation->icon = isOpen ? Icon::ChevronUp : Icon::ChevronDown;
  _canvasAnnotation->order = isOpen ? 1 : 0;
  UIRect& box = bgLineAnnotation->Frame();
  // Back to the resting place first, so that shifts from earlier openings don't add up.
  box.SetAnchoredPosition(place_);
  // Before the return below, so that closing gives up the back key too.
  backKey_->End();
  if (!isOpen) return;
  // Takes the same way as a tap, so the others hear of the closing and come back.
  backKey_ = CloseByBackKey(GetApp(), [this] { ShowDetailLineAnnotation(); });
  MoveIntoSight(box);
}

// As far to the side as it takes to read all of it.
void LineAnnotationController::MoveIntoSight(UIRect& box) {
  constexpr float margin = 12;
  // The texts have just changed; without this the area would still be that of the closed box.
  box.Rebuild();
  Rect area = box.ScreenArea();
  if (area.width <= 0) return;
  float pixelsPerUnit = area.width / box.Size().x;
  float edge = margin * pixelsPerUnit, right = GetApp().Service<Screen>().Size().x - edge;
  // On a screen 1000 wide, at one pixel per unit, a box from 900 to 1100 moves by -112 and ends at
  // 988. The left edge is checked last and wins: a box too wide for the screen starts at 12.
  float shift = std::min(0.0f, right - area.Max().x);
  shift = std::max(shift, edge - area.x);
  box.SetAnchoredPosition(place_ + Vec2(shift / pixelsPerUnit, 0));
}

void LineAnnotationController::ShowDetailLineAnnotation() {
  if (_annotationDetail.empty()) return;
  SetOpen(!_isShow);
  // `_isShow` is already the new state here, so the event says true when the box has just closed.
  Raise(AnnotationEditEvents::SetFadeAnnotationEvent(!_isShow, uid));
}

// `IsFade`: the annotation with that id has been closed, and all come back.
void LineAnnotationController::OnFade(const AnnotationEditEvents::SetFadeAnnotationEvent& event) {
  if (GetApp().ActiveScene().Name() == AppScenes::Scanner) return;
  bool isOther = event.Id != uid;
  // Closes without raising an event, or the controllers would answer each other.
  if (isOther) SetOpen(false);
  FadeTo(isOther && !event.IsFade ? 0.5f : 1);
}

void LineAnnotationController::OnReset(const AnnotationEditEvents::ResetAnnotationStateEvent&) {
  SetOpen(false);
  FadeTo(1);
}

void LineAnnotationController::FadeTo(float alpha) {
  // The new fade starts at the alpha the old one had reached, so nothing jumps.
  fade_.Kill();
  fade_ = Tween::Between(*this, canvasGroupLineAnnotation->alpha, alpha, 0.2f,
                         [this](float now) { canvasGroupLineAnnotation->alpha = now; });
}

}  // namespace Mokura
