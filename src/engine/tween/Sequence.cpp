/*
 * A sequence is a tween whose animation plays other tweens and callbacks. Items are kept by start
 * time, and each call that adds one also copies the new length to the sequence's run, which Append
 * reads as the next start. When the sequence moves, Apply turns progress into a time and moves
 * every item concerned to its own share of it.
 */
#include <algorithm>

#include "engine/base/Guarded.h"
#include "engine/base/Logger.h"
#include "engine/tween/TweenRun.h"

namespace Engine {
namespace {

class SequenceAnimation final : public TweenAnimation {
 public:
  // The tweens inside end with the sequence, and their state tells whether they had reached their
  // end.
  ~SequenceAnimation() override {
    for (Item& item : items_) {
      using State = Tween::Run::State;
      if (item.tween) item.tween->Stop(item.tween->IsAtEnd() ? State::Complete : State::Stopped);
    }
  }

  double Length() const { return length_; }
  double LastStart() const { return lastStart_; }

  void Add(double at, std::shared_ptr<Tween::Run> tween) {
    length_ = std::max(length_, at + tween->delay + tween->TotalLength());
    Insert({at, std::move(tween), nullptr});
  }
  void Add(double at, std::function<void()> action) {
    length_ = std::max(length_, at);
    Insert({at, nullptr, std::move(action)});
  }
  void AddTime(double seconds) {
    // A Join after an interval thus starts together with the interval.
    lastStart_ = length_;
    length_ += seconds;
  }

  void Begin() override {}
  void Apply(float progress, int increments) override {
    double time = progress * length_;
    bool isForwards = time >= time_;
    time_ = time;
    if (isForwards) {
      for (Item& item : items_) {
        if (item.at <= time) Show(item, time, increments, true);
      }
    } else {
      // Backwards, later items go first, so that of several tweens on one value the earliest has
      // the last word. Items not yet begun at this time are included, to be put back to before
      // their start.
      for (size_t i = items_.size(); i-- > 0;) Show(items_[i], time, increments, false);
    }
  }

 private:
  struct Item {
    double at;
    std::shared_ptr<Tween::Run> tween;
    std::function<void()> action;
    bool wasCalled = false;
  };

  void Insert(Item item) {
    // The item added last, not the latest in time: after inserts at 3 and then 1, Join starts at
    // 1.
    lastStart_ = item.at;
    auto later = [](double at, const Item& other) { return at < other.at; };
    items_.insert(std::upper_bound(items_.begin(), items_.end(), item.at, later), std::move(item));
  }

  static void Show(Item& item, double time, int increments, bool isForwards) {
    if (item.tween) {
      item.tween->increments = increments;
      item.tween->MoveTo(time - item.at);
    } else if (!isForwards) {
      // Going back to or past its time makes the callback ready to be called again.
      if (time <= item.at) item.wasCalled = false;
    } else if (!std::exchange(item.wasCalled, true)) {
      Guarded("sequence", "callback", item.action);
    }
  }

  std::vector<Item> items_;  // by time; those of the same time as added
  double length_ = 0, lastStart_ = 0, time_ = 0;
};

SequenceAnimation& AnimationOf(Tween::Run& run) { return static_cast<SequenceAnimation&>(*run.animation); }

}  // namespace

Sequence::Sequence(Object& target) : Tween(Start(target, std::make_unique<SequenceAnimation>(), 0)) {
  // Any other ease would bend the time of everything inside: with OutQuad, three quarters would be
  // over at half time.
  run_->ease = Ease::Linear;
}

Sequence& Sequence::Append(const Tween& tween) { return Insert(run_->length, tween); }
Sequence& Sequence::Join(const Tween& tween) { return Insert(AnimationOf(*run_).LastStart(), tween); }

Sequence& Sequence::Insert(double at, const Tween& tween) {
  auto& run = tween.run_;
  if (!run || !run->animation) return *this;
  // An endless tween has no length that could be added to the sequence's.
  if (run->IsEndless()) {
    Logger::Error("a tween without end stands in a sequence: it runs once");
    run->loops = 1;
  }
  run->isInSequence = true;
  AnimationOf(*run_).Add(NumberOr0(at), run);
  run_->length = AnimationOf(*run_).Length();
  return *this;
}

Sequence& Sequence::AppendInterval(double seconds) {
  AnimationOf(*run_).AddTime(NumberOr0(seconds));
  run_->length = AnimationOf(*run_).Length();
  return *this;
}

Sequence& Sequence::AppendCallback(std::function<void()> action) {
  return InsertCallback(run_->length, std::move(action));
}

Sequence& Sequence::InsertCallback(double at, std::function<void()> action) {
  AnimationOf(*run_).Add(NumberOr0(at), std::move(action));
  run_->length = AnimationOf(*run_).Length();
  return *this;
}

}  // namespace Engine
