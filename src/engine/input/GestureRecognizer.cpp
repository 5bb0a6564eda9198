/*
 * Runs the states that all kinds of gestures share. Update compares the touches with those of the
 * last frame and calls the hooks of the kind, whose answers go through Report, which sets the
 * state and raises Updated. Begin and EndWhenOthersFailed first ask the other recognizers, looked
 * up through the host by id, so one that has been removed no longer counts.
 */
#include "engine/input/GestureRecognizer.h"

#include <algorithm>

#include "engine/device/Screen.h"
#include "engine/input/GestureHost.h"
#include "engine/scene/App.h"

namespace Engine {

namespace {

bool HaveSameIds(const std::vector<Touch>& a, const std::vector<Touch>& b) {
  return std::equal(a.begin(), a.end(), b.begin(), b.end(), [](auto& x, auto& y) { return x.id == y.id; });
}

}  // namespace

void GestureRecognizer::Update(const std::vector<Touch>& touches) {
  // Ended and Failed last until the next update, so recognizers that run later in the same frame
  // still see them.
  if (state_ == GestureState::Ended || state_ == GestureState::Failed) state_ = GestureState::Possible;
  touches_ = touches;
  auto before = std::exchange(held_, {});
  bool isCanceled = false;
  for (const Touch& touch : touches) {
    isCanceled |= touch.phase == TouchPhase::Canceled;
    if (touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Canceled) held_.push_back(touch);
  }
  if (before.empty() && !held_.empty()) isSpent_ = wasRecognized_ = false;
  bool areOthers = !HaveSameIds(before, held_);
  delta_ = Vec2(0);

  int count = int(held_.size());
  // One finger too many spends the gesture: lifting it again doesn't revive a pan before all
  // fingers are up.
  if (count > maximumTouches || isCanceled) isSpent_ = true;
  if (state_ == GestureState::EndPending) {
    EndWhenOthersFailed();
  } else if (count >= minimumTouches && !isSpent_) {
    Follow(held_);
    // A finger at 100 joined by one at 300 moves the focus to 200. Before the gesture begins the
    // start moves along, or this jump would count as movement.
    if (!isTracking_ || (areOthers && !IsRunning())) startFocus_ = focus_;
    if (!isTracking_ || areOthers) OnTouchesChanged();
    isTracking_ = true;
    OnHeld();
  } else if (!isTracking_) {
    OnIdle();
  } else {
    // Cleared before the hooks, so that a Fail from them doesn't spend the touches that remain.
    isTracking_ = false;
    // `before` holds last frame's places. Those still listed get their present ones, so the focus
    // is where the fingers were lifted.
    std::erase_if(before, [this](Touch& touch) { return !Refresh(touch); });
    Follow(before);
    isSpent_ ? OnBrokenOff() : OnReleased();
  }
}

// The touch as it is now; false when it has gone.
bool GestureRecognizer::Refresh(Touch& touch) const {
  auto now =
      std::find_if(touches_.begin(), touches_.end(), [&](auto& other) { return other.id == touch.id; });
  if (now == touches_.end()) return false;
  touch = *now;
  return true;
}

void GestureRecognizer::Follow(const std::vector<Touch>& touches) {
  if (touches.empty()) return;
  Vec2 place(0), movement(0);
  for (const Touch& touch : touches) {
    place += touch.position;
    movement += touch.delta;
  }
  focus_ = place / float(touches.size());
  delta_ = movement / float(touches.size()) / GetApp().Service<Screen>().pixelsPerPoint;
}

void GestureRecognizer::Reset() {
  state_ = GestureState::Possible;
  isTracking_ = isSpent_ = wasRecognized_ = false;
}

void GestureRecognizer::Report(GestureState state) {
  state_ = state;
  // Asks after the new state is set, as KeepsOthersOut depends on it. A tap's Began therefore
  // doesn't count as recognised.
  if (KeepsOthersOut()) wasRecognized_ = true;
  Updated.Raise(*this);
}

void GestureRecognizer::Begin() {
  for (int id : waitsFor_) {
    GestureRecognizer* other = host_->Find(id);
    // Returns without a report and leaves the state alone, so a kind that calls Begin from OnHeld
    // can try again next frame.
    if (other && other->IsRunning()) return;
  }
  if (IsKeptOut()) return;
  begunAt_ = Now();
  Report(GestureState::Began);
}

bool GestureRecognizer::WasMistaken() const {
  constexpr double hardly = 0.3;  // seconds
  return isSpent_ && Now() - begunAt_ < hardly;
}

void GestureRecognizer::EndWhenOthersFailed() {
  bool isPending = false;
  for (int id : waitsFor_) {
    GestureRecognizer* other = host_->Find(id);
    if (!other) continue;
    if (other->wasRecognized_) return Fail();
    isPending |= other->IsUndecided();
  }
  if (isPending) {
    // Update comes back here each frame until the others have decided.
    state_ = GestureState::EndPending;
  } else if (IsKeptOut()) {
    Fail();
  } else {
    End();
  }
}

void GestureRecognizer::Fail() {
  // With touches held, the gesture stays out until all are lifted; otherwise it could begin again
  // in the next frame.
  if (std::exchange(isTracking_, false)) isSpent_ = true;
  Report(GestureState::Failed);
}

bool GestureRecognizer::IsKeptOut() const {
  return std::any_of(host_->recognizers_.begin(), host_->recognizers_.end(), [this](auto& other) {
    return other.get() != this && other->KeepsOthersOut() && !MayRunWith(*other);
  });
}

bool GestureRecognizer::MayRunWith(const GestureRecognizer& other) const {
  auto mine = pairs_.find(other.id_);
  auto its = other.pairs_.find(id_);
  bool isMineSaid = mine != pairs_.end(), isItsSaid = its != other.pairs_.end();
  // What is said of the pair goes first, and a single no is enough: if one allows it and the other
  // excludes it, they don't run together. Only when neither names the other does RunWithAll count,
  // from either side.
  if (isMineSaid || isItsSaid) return (!isMineSaid || mine->second) && (!isItsSaid || its->second);
  return runsWithAll_ || other.runsWithAll_;
}

App& GestureRecognizer::GetApp() const { return host_->app_; }
double GestureRecognizer::Now() const { return GetApp().Time().RealNow(); }
float GestureRecognizer::Pixels(float centimetres) const {
  // An inch has 2.54 cm: at 254 dots per inch, 0.3 cm are 30 pixels.
  return centimetres / 2.54f * GetApp().Service<Screen>().Dpi();
}

}  // namespace Engine
