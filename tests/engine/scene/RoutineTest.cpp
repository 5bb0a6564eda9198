/*
 * Drives coroutine routines frame by frame and checks when each piece of them runs. Routine bodies
 * and the destructor of Note append words to one global string, and the tests compare it between
 * steps, so order is checked as well as content. Calls() empties the string as it reads it, so an
 * expectation covers just what happened since the last read. Time moves when a test calls Step or
 * Run on the app, which makes the frame counts exact.
 */
#include <gtest/gtest.h>

#include <cmath>
#include <stdexcept>

#include "engine/base/Logger.h"
#include "engine/scene/App.h"

using namespace Engine;

namespace {

std::string calls;

struct Note {  // says when it is destroyed
  std::string text;
  explicit Note(std::string text) : text(std::move(text)) {}
  // The source must end up empty or it would log a second destruction; a plain move leaves its
  // text unspecified.
  Note(Note&& other) noexcept : text(std::exchange(other.text, "")) {}
  ~Note() {
    if (!text.empty()) calls += "~" + text + " ";
  }
};

struct Worker : Component {
  RoutineHandle self, other;

  Routine IEFrames(std::string name, int count) {
    // Lives in the coroutine's frame, so its entry tells when that frame is freed, by the end of
    // the loop or by a stop.
    Note local(name);
    for (int i = 0; i < count; ++i) {
      calls += name + std::to_string(i) + " ";
      co_await NextFrame();
    }
  }
  Routine IEAtOnce() {
    calls += "now ";
    co_return;
  }
  Routine IENested() {
    co_await IEAtOnce();
    co_await IEFrames("inner", 1);
    calls += "after ";
  }
  Routine IEFail() {
    co_await NextFrame();
    throw std::runtime_error("broken routine");
  }
  Routine IEWaitFor(RoutineHandle handle) {
    auto state = co_await EndOf(handle);
    calls += "ended" + std::to_string(int(state)) + " ";
  }
  Routine IEStopSelf() {
    Note local("self");
    // This wait comes first because self is assigned when StartRoutine returns, which is after the
    // body has run to its first wait.
    co_await NextFrame();
    // Stop doesn't cut the running body short: the next line still runs, and the routine ends at
    // the following co_await.
    self.Stop();
    calls += "stopping ";
    co_await NextFrame();
    calls += "never ";
  }
  Routine IEDestroySelf() {
    Note local("gone");
    co_await NextFrame();
    Destroy(Owner());
    calls += "destroyed ";
    co_await EndOfFrame();
    calls += "never ";
  }
  Routine IEManyAwaits(int count) {
    for (int i = 0; i < count; ++i) co_await IENothing();
    calls += "all ";
  }
  Routine IENothing() { co_return; }
};

class RoutineTest : public testing::Test {
 protected:
  // Routines that still run at a test's end may log while its app is torn down, so the trace is
  // cleared for the next one.
  RoutineTest() { calls.clear(); }
  std::string Calls() { return std::exchange(calls, ""); }

  App app;
  Worker& worker = CreateObject("Worker").AddComponent<Worker>();
};

TEST_F(RoutineTest, RunsAtOnceToItsFirstWaitThenOnceAFrame) {
  worker.StartRoutine(worker.IEFrames("a", 2));
  EXPECT_EQ(Calls(), "a0 ");
  app.Step(0.01f);
  EXPECT_EQ(Calls(), "a1 ");
  app.Step(0.01f);
  EXPECT_EQ(Calls(), "~a ");
}

TEST_F(RoutineTest, TheNextFrameIsNotThisOne) {
  struct Starter : Component {
    void OnUpdate() override {
      if (!std::exchange(started, true)) StartRoutine(IERun());
    }
    Routine IERun() {
      auto frame = GetApp().Time().Frame();
      co_await NextFrame();
      calls += std::to_string(GetApp().Time().Frame() - frame) + " ";
      frame = GetApp().Time().Frame();
      int asked = 0;
      // Until asks at once and then once a frame: asked is 1, 2 and 3 in frames 0, 1 and 2, so two
      // frames pass.
      co_await Until([&asked] { return ++asked == 3; });
      calls += std::to_string(GetApp().Time().Frame() - frame) + " ";
      frame = GetApp().Time().Frame();
      co_await Seconds(0);
      calls += std::to_string(GetApp().Time().Frame() - frame) + " ";
    }
    bool started = false;
  };
  worker.Owner().AddComponent<Starter>();
  app.Run(1);
  EXPECT_EQ(calls, "1 2 1 ");
}

TEST_F(RoutineTest, NestedOnesCostNoFrameUnlessTheyWait) {
  worker.StartRoutine(worker.IENested());
  EXPECT_EQ(Calls(), "now inner0 ");
  app.Step(0.01f);
  EXPECT_EQ(Calls(), "~inner after ");
  // None of these awaits suspends, so all 300000 finish inside StartRoutine, and they must not
  // pile up on the stack.
  worker.StartRoutine(worker.IEManyAwaits(300000));
  EXPECT_EQ(Calls(), "all ");
}

TEST_F(RoutineTest, WaitsForSecondsOfTheRightClock) {
  struct Timed : Component {
    Routine IEWait(double seconds, bool isReal) {
      if (isReal) {
        co_await RealSeconds(seconds);
      } else {
        co_await Seconds(seconds);
      }
      calls += isReal ? "real " : "scaled ";
    }
  };
  auto& timed = worker.Owner().AddComponent<Timed>();
  app.SetTimeScale(0.5f);
  timed.StartRoutine(timed.IEWait(0.7, true));
  timed.StartRoutine(timed.IEWait(0.7, false));
  // At half speed the scaled clock stands at 0.3, 0.35 and 0.7 seconds after the three steps, the
  // real one at 0.6, 0.7 and 1.4.
  app.Step(0.6f);
  EXPECT_EQ(Calls(), "");
  app.Step(0.1f);
  EXPECT_EQ(Calls(), "real ");
  app.Step(0.7f);
  EXPECT_EQ(Calls(), "scaled ");
}

TEST_F(RoutineTest, MayStopItselfOrDestroyItsObject) {
  worker.self = worker.StartRoutine(worker.IEStopSelf());
  app.Step(0.01f);
  EXPECT_EQ(Calls(), "stopping ~self ");
  EXPECT_EQ(worker.self.State(), RoutineState::Stopped);
  auto handle = worker.StartRoutine(worker.IEDestroySelf());
  app.Step(0.01f);
  EXPECT_EQ(Calls(), "destroyed ~gone ");
  EXPECT_EQ(handle.State(), RoutineState::Stopped);
}

TEST_F(RoutineTest, WhoeverWaitsForOneThatFailedOrWasStoppedGoesOn) {
  LogCapture log;
  auto failing = worker.StartRoutine(worker.IEFail());
  auto stopped = worker.StartRoutine(worker.IEFrames("s", 9));
  worker.StartRoutine(worker.IEWaitFor(failing));
  worker.StartRoutine(worker.IEWaitFor(stopped));
  worker.StartRoutine(worker.IEWaitFor(RoutineHandle()));
  // The digits are RoutineState values and depend on the order of its enumerators. An empty handle
  // counts as ended, so its waiter goes on without a frame.
  EXPECT_EQ(Calls(), "s0 ended1 ");
  stopped.Stop();
  EXPECT_EQ(Calls(), "~s ");
  app.Run(0.1);
  EXPECT_EQ(Calls(), "ended3 ended2 ");
  EXPECT_TRUE(log.Contains("broken routine"));
}

TEST_F(RoutineTest, EndsWhenItsObjectIsDeactivatedNotWhenItsComponentIsDisabled) {
  worker.StartRoutine(worker.IEFrames("a", 100));
  worker.SetEnabled(false);
  Calls();
  app.Step(0.01f);
  EXPECT_EQ(Calls(), "a1 ");
  worker.Owner().SetActive(false);
  EXPECT_EQ(Calls(), "~a ");
  // The body never starts, so the trace gets neither b0 nor, as no Note is made, ~b.
  EXPECT_EQ(worker.StartRoutine(worker.IEFrames("b", 1)).State(), RoutineState::Stopped);
  worker.Owner().SetActive(true);
  app.Step(0.01f);
  EXPECT_EQ(Calls(), "");
}

TEST_F(RoutineTest, TimersRunOnInactiveObjectsAndEndWithTheirComponent) {
  worker.Owner().SetActive(false);
  worker.After(0.2, [] { calls += "after "; });
  RoutineHandle every = worker.Every(0.1, 0.1, [&] {
    calls += "tick ";
    // Stops at the third tick from inside its own callback. The handle is assigned by then, since
    // the first tick comes 0.1 seconds after the call.
    if (calls.ends_with("after tick tick ")) every.Stop();
  });
  app.Run(1, 0.05f);
  EXPECT_EQ(Calls(), "tick after tick tick ");

  // Keeps its beat whatever the frames' length.
  worker.Every(0.1, 0.1, [] { calls += "t"; });
  app.Run(1.001, 0.03f);
  // Ten beats are due by 1.0 seconds. Counting each period from the frame that fired would stretch
  // it to four frames, 0.12 seconds, and give only eight.
  EXPECT_EQ(Calls().size(), 10u);
  Destroy(worker);
  app.Run(1);
  EXPECT_EQ(Calls(), "");
}

TEST_F(RoutineTest, ALengthThatIsNoNumberHoldsUpNobody) {
  double none = std::nan("");
  worker.After(none, [] { calls += "none "; });
  worker.Every(none, none, [] { calls += "beat "; });
  worker.After(0.2, [] { calls += "after "; });
  // Comparisons with NaN are false, yet these timers have to count as due: the first frame gives
  // none and beat, the second beat and, at 0.2 seconds, after.
  app.Run(0.25, 0.1f);
  EXPECT_NE(Calls().find("none beat beat after"), std::string::npos);
}

TEST_F(RoutineTest, AHandleInACopiedComponentIsEmpty) {
  worker.self = worker.StartRoutine(worker.IEFrames("a", 100));
  auto& copy = Instantiate(worker);
  copy.self.Stop();
  EXPECT_TRUE(worker.self.IsRunning());
}

}  // namespace
