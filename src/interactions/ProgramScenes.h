#pragma once
#include <optional>
#include <utility>
#include <vector>

#include "core/project/SceneInfoData.h"

namespace Mokura::Interactions {

// The scenes that a program's project goes through, and whether what a script has put off still counts. Times
// are those of the app's clock.
class ProgramScenes {
 public:
  struct Change {
    SceneInfoDataPtr entered, left;  // nothing was left when the same scene is shown again
  };

  // `before` counts where the program has come later than the scene.
  void Enter(const SceneInfoDataPtr& scene, const SceneInfoDataPtr& before, double now) {
    if (!shown_) shown_ = before;
    bool isAnother = scene != shown_;
    changes_.push_back({scene, isAnother ? shown_ : nullptr});
    shown_ = scene;
    enteredAt_ = now;
    askedAt_ = nextAskedAt_.value_or(now);
    if (isAnother || nextAskedAt_) changeAskedAt_ = askedAt_;
    nextAskedAt_.reset();
  }
  std::vector<Change> TakeChanges() { return std::exchange(changes_, {}); }  // since the last call

  // What was asked for then is still to come: no scene was shown since, or it came by a change that was asked
  // for together with it.
  bool IsAwaited(double askedAt) const {
    return IsSameSince(askedAt) || !(IsLater(askedAt_, askedAt) || IsLater(askedAt, askedAt_));
  }

  // Who waits to lead to a scene doesn't, once somebody has gone elsewhere by a later choice, or is there. Of
  // several changes that were put off together, each comes in its time.
  bool MayLeadTo(const SceneInfoDataPtr& scene, double askedAt) const {
    return !IsLater(changeAskedAt_, askedAt) && (scene != shown_ || IsSameSince(askedAt));
  }
  void SetAskedAt(double time) { nextAskedAt_ = time; }  // of the change that comes now

  // By more than what sums of times are wrong by; routines wait with the same tolerance.
  static bool IsLater(double time, double other) { return time > other + 0.00001; }

 private:
  bool IsSameSince(double time) const { return !IsLater(enteredAt_, time); }

  SceneInfoDataPtr shown_;
  double enteredAt_ = 0, askedAt_ = 0;  // of the last scene, also when the same was shown again
  double changeAskedAt_ = 0;            // of the last one that somebody has gone to
  std::optional<double> nextAskedAt_;
  std::vector<Change> changes_;
};

}  // namespace Mokura::Interactions
