#pragma once
#include <map>
#include <set>
#include <vector>

#include "engine/events/Signal.h"
#include "engine/input/Input.h"

namespace Engine {

class GestureHost;

enum class GestureState {
  Possible,
  Began,       // recognised; reported once
  Executing,   // something changed
  Ended,       // reported once; for a tap and a swipe that is all there is
  EndPending,  // complete, but another one could still take the touches
  Failed,
};

// Looks for one kind of gesture in the touches; see GestureKinds.h. Made by `GestureHost::Add`. Two gestures
// exclude one another, so that the one that begins first keeps the other from beginning, unless one of them
// may run with the other.
class GestureRecognizer {
 public:
  virtual ~GestureRecognizer() = default;

  int minimumTouches = 1, maximumTouches = 1;
  bool takesTouchesOnControls = false;

  // Called with each new state (but Possible and EndPending) and for each change while it runs.
  Signal<GestureRecognizer&> Updated;

  GestureState State() const { return state_; }
  bool IsRunning() const { return state_ == GestureState::Began || state_ == GestureState::Executing; }
  // With its end: another finger came, or the system broke it off, when it had hardly begun. A hand that
  // pinches quickly moves its first finger before the second one lands.
  bool WasMistaken() const;
  const std::vector<Touch>& Touches() const { return touches_; }  // also before it begins and after it failed
  // The middle of the touches, in pixels.
  Vec2 Focus() const { return focus_; }
  Vec2 StartFocus() const { return startFocus_; }
  // Since the last frame, in points: what it moves goes as far on a sharper screen.
  Vec2 Delta() const { return delta_; }

  void RunWithAll() { runsWithAll_ = true; }
  void ExcludeAll() { runsWithAll_ = false; }
  // For one other; these go before what is said of all.
  void RunWith(const GestureRecognizer& other) { pairs_[other.id_] = true; }
  void Exclude(const GestureRecognizer& other) { pairs_[other.id_] = false; }
  // A tap or a swipe reports its end only after the other has failed, and fails when the other is recognised.
  // Any other kind doesn't begin while the other runs.
  void WaitForFailureOf(const GestureRecognizer& other) { waitsFor_.insert(other.id_); }

  // Forgets what it has seen of the touches and starts anew with them, without a report.
  void Reset();

 protected:
  // The number of touches has become right, or the touches changed while it is.
  virtual void OnTouchesChanged() {}
  virtual void OnHeld() = 0;      // each frame with the right number of touches
  virtual void OnReleased() = 0;  // there are fewer of them now; the last ones are still in Touches()
  virtual void OnBrokenOff() { OnReleased(); }  // there are too many, or the system took one away
  virtual void OnIdle() {}                      // each frame before and after that
  virtual bool IsUndecided() const { return isTracking_ && !wasRecognized_; }
  virtual bool KeepsOthersOut() const { return IsRunning() || state_ == GestureState::Ended; }

  void Begin();  // does nothing while others keep it out
  void Continue() { Report(GestureState::Executing); }
  void End() { Report(GestureState::Ended); }
  void EndWhenOthersFailed();
  void Fail();  // with touches held: until all of them are lifted
  void SetFocus(Vec2 focus) { focus_ = startFocus_ = focus; }

  const std::vector<Touch>& Held() const { return held_; }
  bool HasMoved(float centimetres) const { return glm::distance(focus_, startFocus_) > Pixels(centimetres); }
  float Pixels(float centimetres) const;
  double Now() const;
  App& GetApp() const;

 private:
  friend class GestureHost;

  void Update(const std::vector<Touch>& touches);
  bool Refresh(Touch& touch) const;
  void Follow(const std::vector<Touch>& touches);
  void Report(GestureState state);
  bool IsKeptOut() const;
  bool MayRunWith(const GestureRecognizer& other) const;

  GestureHost* host_ = nullptr;
  int id_ = 0;
  GestureState state_ = GestureState::Possible;
  std::vector<Touch> touches_;
  std::vector<Touch> held_;  // those of them that are not being lifted
  Vec2 focus_{0}, startFocus_{0}, delta_{0};
  bool isTracking_ = false;     // has the right number of touches
  bool wasRecognized_ = false;  // since the first of the present touches began
  bool isSpent_ = false;        // waits until all touches are lifted
  double begunAt_ = 0;
  bool runsWithAll_ = false;
  std::map<int, bool> pairs_;
  std::set<int> waitsFor_;
};

}  // namespace Engine
