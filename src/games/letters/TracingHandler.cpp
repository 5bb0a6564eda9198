/*
 * Turns the path of one finger into strokes and judges each when it ends. OnUpdate hands a lone
 * touch to FollowTouch, which cuts the move into steps; TakeStep casts a ray for each and passes
 * the object it hits to TouchLetterHandle, which draws the line and gathers checkpoint indices in
 * currentTracingPoints_. On lifting or running onto the background, EndTouchLetterHandle compares
 * these with the order of the letter's parts, then keeps or destroys the line. Once all parts have
 * succeeded, letterDone_ stops further drawing until RefreshProcess.
 */
#include "games/letters/TracingHandler.h"

#include <algorithm>

#include "engine/base/Logger.h"
#include "engine/device/Cursor.h"
#include "engine/math/Random.h"
#include "engine/physics/Collider.h"
#include "engine/physics/PhysicsWorld.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"
#include "games/letters/SmoothCurve.h"
#include "interactions/library_objects/LiveReferences.h"

namespace Mokura::Games {

using Interactions::SetAllActive;

namespace {

constexpr float lineDepth = 5;    // of what is drawn, in front of the letter
constexpr float startDepth = -5;  // of a stroke's first point
constexpr float shortestMove = 0.1f;
constexpr Vec3 besideThePage{0, 100, 0};

// Once, everywhere; nothing without a clip.
void PlayOnce(const AudioClipPtr& clip) {
  if (!clip) return;
  auto& source = CreateObject(clip->name).AddComponent<AudioSource>();
  source.volume = 0.8f;
  source.SetClip(clip);
  source.Play();
  source.After(clip->Length() + 0.1, [&source] { Destroy(source.Owner()); });
}

}  // namespace

void LineRendererAttributes::SetRandomColor() {
  if (colors.empty() || !material) return;
  material->SetColor(colors[size_t(RandomIndex(colors.size()))]);
}

// --- The game

void TracingHandler::OnComponentEnabled() {
  ResetGameTracing();
  SceneObject& camera = tracingCamera->Owner();
  camera.SetActive(true);
  // Without a parent, the local values set below are the camera's values in the world. On closing,
  // ResetParent gives the camera to TracingGameParent, if there is one.
  camera.SetParent(nullptr);
  camera.SetLocalPosition(Zero);
  camera.SetLocalRotation(Identity);
  camera.SetLocalScale(One);
  RefreshProcess();
}

void TracingHandler::OnFirstFrame() {
  if (!showCursor) GetApp().Service<Cursor>().Set(CursorShape::Hidden);
  LoadLetter();
}

void TracingHandler::OnComponentDisabled() {
  if (clickStarted_) EndTouch();
}

void TracingHandler::ResetGameTracing() {
  hijaiyahTapDone_ = false;
  hijaiyahTap_ = {};
  WrapPresent();
  for (auto& thing : objectHijaiyahTap) thing->Owner().SetActive(false);
}

void TracingHandler::WrapPresent() {
  SetAllActive(objectToShow, false);
  SetAllActive(objectToHide, true);
}

SceneObject* TracingHandler::CurrentLetter() const {
  return currentLetterIndex < letters.size() ? letters[currentLetterIndex].Get() : nullptr;
}

std::vector<TracingPart*> TracingHandler::Parts() const {
  SceneObject* letter = CurrentLetter();
  return letter ? letter->GetComponents<TracingPart>() : std::vector<TracingPart*>();
}

void TracingHandler::LoadLetter() {
  SceneObject* letter = CurrentLetter();
  if (!letter) return;
  RefreshProcess();
  WrapPresent();
  HideLetters();
  letter->SetActive(true);
  setRandomColor_ = true;
}

void TracingHandler::HideLetters() { SetAllActive(letters, false); }

void TracingHandler::RefreshProcess() {
  RefreshLines();
  for (TracingPart* part : Parts()) part->succeded = false;
  if (hand) {
    hand->SetActive(true);
    hand->SetPosition(besideThePage);
  }
  letterDone_ = false;
}

void TracingHandler::RefreshLines() {
  // Routines started to smooth a line work on the lines destroyed below, so they stop first.
  StopAllRoutines();
  for (SceneObject* line : GetApp().FindAllWithTag(TracingTags::Line)) Destroy(*line);
  currentLineRender_ = nullptr;
}

void TracingHandler::CheckHijaiyahTap(int pos) {
  hijaiyahTap_.at(size_t(pos)) = true;
  AudioSource& thing = *objectHijaiyahTap.at(size_t(pos));
  thing.Owner().SetActive(true);
  thing.Play();
  if (std::ranges::all_of(hijaiyahTap_, std::identity())) hijaiyahTapDone_ = true;
}

void TracingHandler::CloseTracingGame() {
  bool isAllTapped = hijaiyahTapDone_;
  ResetParent();
  if (isAllTapped) SetAllActive(objectHijaiyah, true);
  Owner().SetActive(false);
}

void TracingHandler::ResetParent() {
  if (!TracingGameParent) return Destroy(Owner());
  tracingCamera->Owner().SetParent(TracingGameParent.Get());
}

// --- The finger

void TracingHandler::OnUpdate() {
  const auto& touches = GetApp().Service<Input>().Touches();
  bool isOneFinger = touches.size() == 1 && touches[0].phase != TouchPhase::Canceled;
  if (!letterDone_ && isOneFinger && !touches[0].isOnControl) return FollowTouch(touches[0]);
  // Also reached when a second finger comes down, the touch is cancelled or it lies on a control:
  // the stroke is judged at once, not paused.
  if (clickStarted_) EndTouch();  // as if it was lifted
}

void TracingHandler::FollowTouch(const Touch& touch) {
  constexpr float step = 0.3f;  // a fast finger passes checkpoints between two frames
  Vec3 place = tracingCamera->ScreenToWorld({touch.position, 0});
  if (touch.phase == TouchPhase::Began) {
    touched_.clear();
    TakeStep(place, true);
  } else if (clickStarted_) {
    // touched_ has an entry here, since clickStarted_ is set only in the step of a Began touch,
    // whose place is then added below.
    Vec3 last = touched_.back();
    // A move of 1 gives 3 steps of about 0.33, one of 0.5 a single step; a resting finger still
    // takes one.
    int steps = std::max(int(glm::distance(place, last) / step), 1);
    for (int i = 1; i <= steps; ++i) TakeStep(glm::mix(last, place, float(i) / float(steps)), false);
  }
  touched_.push_back(place);
  if (hand) hand->SetPosition(place + Forward * lineDepth);
  if (touch.phase == TouchPhase::Ended) EndTouch();
}

void TracingHandler::TakeStep(Vec3 place, bool isBegin) {
  // Once a step has run onto the background, the remaining steps of the frame end here.
  if (!isBegin && !clickStarted_) return;
  Ray ray{{place.x, place.y, tracingCamera->nearPlane}, Forward};
  uint32_t page = Layer::Mask(Owner().GetLayer());
  auto hit = GetApp().Service<PhysicsWorld>().Cast(ray, PhysicsWorld::Unlimited, {.layers = page});
  // A step that meets no collider on the page's layer is skipped: the stroke neither grows nor
  // ends.
  if (!hit) return;
  if (isBegin) {
    clickStarted_ = true;
    if (EffectObj) EffectObj->SetActive(true);
  }
  TouchLetterHandle(hit->collider->Owner(), isBegin, place);
}

void TracingHandler::EndTouch() {
  if (clickStarted_) EndTouchLetterHandle();
  clickStarted_ = clickBeganOrMovedOutOfLetterArea_ = false;
  if (EffectObj) EffectObj->SetActive(false);
  if (hand) hand->SetPosition(besideThePage);  // it would hide what comes next
}

void TracingHandler::TouchLetterHandle(const SceneObject& object, bool isTouchBegain, Vec3 touchPos) {
  // Without a line yet, each step tries to begin one, so a finger set down beside a checkpoint can
  // start its stroke on reaching it; until then the background is ignored.
  if (isTouchBegain || !currentLineRender_) return BeginStroke(object, touchPos);
  if (object.Tag() == TracingTags::Background) {
    // This flag makes FindDrawnPart find nothing, so the line is destroyed as wrong even if its
    // checkpoints were right.
    clickBeganOrMovedOutOfLetterArea_ = true;
    EndTouchLetterHandle();
    clickStarted_ = false;
    return;
  }
  if (auto* point = object.GetComponent<TracingPoint>()) {
    if (point->single_touch) return;
    // Many steps fall on one checkpoint but count once: 1, 1, 2, 2, 3 is stored as 1, 2, 3. Going
    // back does count, as in 1, 2, 1.
    if (point->index != previousTracingPointIndex_) {
      currentTracingPoints_.push_back(point->index);
      previousTracingPointIndex_ = point->index;
    }
  }
  ExtendStroke(touchPos);
}

void TracingHandler::BeginStroke(const SceneObject& object, Vec3 touchPos) {
  auto* point = object.GetComponent<TracingPoint>();
  // Between strokes the previous index is 0, which no checkpoint may have: one with index 0 could
  // not begin a stroke.
  if (!point || point->index == previousTracingPointIndex_) return;
  currentTracingPoints_.push_back(point->index);
  previousTracingPointIndex_ = point->index;
  if (!currentLineRender_) {
    currentLineRender_ = Instantiate(*lineRendererTemplate, lineParent.Get());
    currentLineRender_->Owner().SetActive(true);
    if (std::exchange(setRandomColor_, false)) currentLineRender_->SetRandomColor();
  }
  previousPosition_ = {touchPos.x, touchPos.y, startDepth};
  InstaitaeCirclePoint(previousPosition_, *currentLineRender_);
  if (!point->single_touch) currentLineRender_->Add(previousPosition_);
}

void TracingHandler::ExtendStroke(Vec3 touchPos) {
  Vec3 position = touchPos + Forward * lineDepth;
  // Depth is left out, since the first point lies at startDepth and the later ones are placed by
  // lineDepth; the difference could pass for a move.
  if (glm::distance(Vec2(position), Vec2(previousPosition_)) <= shortestMove) return;
  previousPosition_ = position;
  InstaitaeCirclePoint(position, *currentLineRender_);
  currentLineRender_->Add(position);
}

void TracingHandler::InstaitaeCirclePoint(Vec3 position, LineRendererAttributes& line) {
  SceneObject& dot = Instantiate(*circlePointTemplate, &line.Owner());
  dot.SetActive(true);
  dot.GetComponent<MeshRenderer>()->materials = {line.material};
  dot.SetPosition(position);
  Vec3 local = dot.LocalPosition();
  dot.SetLocalPosition({local.x, local.y, 0});
}

// --- Judging

TracingPart* TracingHandler::FindDrawnPart() const {
  if (clickBeganOrMovedOutOfLetterArea_) return nullptr;
  auto parts = Parts();
  // The indices must match in number and direction: 1, 2, 3 fits neither 3, 2, 1 nor 1, 2. A part
  // that has already succeeded is passed over.
  auto found = std::ranges::find_if(parts, [&](TracingPart* part) {
    return !part->succeded && part->order == currentTracingPoints_ &&
           PreviousLettersPartsSucceeded(*part, parts);
  });
  return found == parts.end() ? nullptr : *found;
}

void TracingHandler::EndTouchLetterHandle() {
  if (!currentLineRender_ || currentTracingPoints_.empty()) return;
  if (TracingPart* part = FindDrawnPart()) {
    part->succeded = true;
    if (part->order.size() > 1) StartRoutine(SmoothCurrentLine(currentLineRender_));
    PlayOnce(positiveSound);
  } else {
    PlayOnce(wrongSound);
    Destroy(currentLineRender_->Owner());
  }
  currentLineRender_ = nullptr;
  previousPosition_ = Zero;
  currentTracingPoints_.clear();
  previousTracingPointIndex_ = 0;
  CheckLetterDone();
  if (letterDone_) Celebrate();
}

// Dots may wait: a stroke of one checkpoint keeps no other one back.
bool TracingHandler::PreviousLettersPartsSucceeded(const TracingPart& part,
                                                   const std::vector<TracingPart*>& parts) {
  // Priority 1 waits for nothing. With parts of priority 1, 2 and 3, where 2 is a dot, 3 waits for
  // 1 only; parts of equal priority don't wait for each other.
  if (part.priority == 1) return true;
  return std::ranges::none_of(parts, [&](TracingPart* other) {
    return other->priority < part.priority && !other->succeded && other->order.size() != 1;
  });
}

void TracingHandler::CheckLetterDone() {
  auto parts = Parts();
  // all_of is true for an empty list, so without the first test a letter that has no parts would
  // count as done.
  if (parts.empty() || !std::ranges::all_of(parts, &TracingPart::succeded)) return;
  letterDone_ = true;
  Logger::Info("You done the " + CurrentLetter()->Name());
}

void TracingHandler::Celebrate() {
  PlayOnce(cheeringSound);
  if (hand) hand->SetActive(false);
  SetAllActive(objectToShow, true);
  SetAllActive(objectToHide, false);
}

Routine TracingHandler::SmoothCurrentLine(Ref<LineRendererAttributes> line) {
  auto curve = SmoothCurve::SmoothStroke(touched_);
  for (Vec3& point : curve) point += Forward * lineDepth;
  // The dots along the raw path would stick out beside the smoothed line; two new ones round its
  // ends.
  for (SceneObject* dot : line->Owner().Children()) Destroy(*dot);
  line->line->points = curve;
  InstaitaeCirclePoint(curve.front(), *line);
  InstaitaeCirclePoint(curve.back(), *line);
  co_return;
}

}  // namespace Mokura::Games
