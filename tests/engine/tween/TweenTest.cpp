/*
 * Tests tweens, which carry a value to a target over time, alone, in loops and in sequences.
 * Number creates one that reads and writes the fixture's value and belongs to object. A test then
 * lets time pass with app.Run or app.Step and looks at value and at calls, to which the callbacks
 * add words, so that their order and number show in one comparison. Creating a tween leaves the
 * value alone; its work is done in later updates, or at once by calls such as Kill(true) and
 * Restart.
 */
#include <gtest/gtest.h>

#include "engine/base/Logger.h"
#include "engine/scene/App.h"
#include "engine/tween/Tween.h"

using namespace Engine;

namespace {

class TweenTest : public testing::Test {
 protected:
  Tween Number(float to, float seconds) {
    // The start is read through the getter rather than passed in, so value may still change until
    // the tween begins.
    return Tween::To(
        object, [this] { return value; }, [this](float v) { value = v; }, to, seconds);
  }

  App app;
  SceneObject& object = CreateObject("Box");
  float value = 0;
  std::string calls;
};

TEST_F(TweenTest, EveryEaseHasItsNameAndNumberAndGoesFromStartToEnd) {
  // Starts at 1, because 0 is no ease: further down it parses as Unset.
  for (int number = 1; number < EaseCount; ++number) {
    Ease ease{number};
    SCOPED_TRACE(std::string(EaseName(ease)));
    EXPECT_EQ(ParseEase(EaseName(ease)), ease);
    EXPECT_EQ(ParseEase(std::to_string(number)), ease);
    EXPECT_EQ(Evaluate(ease, 0), 0);
    EXPECT_EQ(Evaluate(ease, 1), 1);
    EXPECT_NEAR(Evaluate(ease, 1e-4f), 0, 0.02f);
    EXPECT_NEAR(Evaluate(ease, 1 - 1e-4f), 1, 0.02f);
    for (float t = 0; t < 1; t += 0.001f) {
      // The limit leaves room for steep curves but catches a gap where two pieces of a formula
      // meet.
      ASSERT_LT(std::abs(Evaluate(ease, t + 0.001f) - Evaluate(ease, t)), 0.05f) << "jumps at " << t;
    }
  }
  EXPECT_EQ(int(Ease::OutQuad), 6);
  EXPECT_EQ(int(Ease::InOutFlash), 35);
  for (auto unknown : {"", "outquad", "0", "36", "-1", "6 ", "Unset"})
    EXPECT_EQ(ParseEase(unknown), Ease::Unset);
  // A number outside the range falls back to OutQuad, as Unset does: 1 - 0.5 * 0.5 = 0.75.
  EXPECT_EQ(Evaluate(Ease(37), 0.5f), Evaluate(Ease::OutQuad, 0.5f));
  EXPECT_FLOAT_EQ(Evaluate(Ease::Unset, 0.5f), 0.75f);
  // The first half is 4 * t^3, so 4 * 0.015625 = 0.0625.
  EXPECT_FLOAT_EQ(Evaluate(Ease::InOutCubic, 0.25f), 0.0625f);
  EXPECT_LT(Evaluate(Ease::InBack, 0.3f), 0);
  EXPECT_GT(Evaluate(Ease::OutElastic, 0.15f), 1);
}

TEST_F(TweenTest, ReadsItsStartAfterTheDelayAndEndsExactly) {
  Number(0.3f, 1).SetEase(Ease::Linear).SetDelay(1);
  app.Run(0.9);
  EXPECT_EQ(value, 0);
  value = 10;
  app.Run(0.1 + 0.5);
  // The delay ended at 1 s with value at 10, and half a second later it is midway between 10 and
  // 0.3.
  EXPECT_NEAR(value, 5.15f, 0.05f);
  app.Run(0.6);
  EXPECT_EQ(value, 0.3f);
}

TEST_F(TweenTest, OfLengthZeroEndsAtTheNextUpdateNotInsideTheCall) {
  bool done = false;
  // If the tween ended inside the call, OnComplete would be added too late to be heard.
  auto tween = Number(5, 0).OnComplete([&] { done = true; });
  EXPECT_EQ(value, 0);
  EXPECT_TRUE(tween.IsRunning());
  app.Step(0.01f);
  EXPECT_EQ(value, 5);
  EXPECT_TRUE(done && tween.IsComplete() && !tween.IsRunning());

  Number(7, NAN).SetDelay(NAN);  // what isn't a number counts as 0
  app.Step(0.01f);
  EXPECT_EQ(value, 7);
}

TEST_F(TweenTest, CallsInOrderAndEndsOnceWhenItIsDone) {
  Number(1, 1)
      .SetLoops(2)
      .OnStart([&] { calls += "start "; })
      .OnStep([&] { calls += "step "; })
      .OnComplete([&] { calls += "complete "; })
      .OnComplete([&] { calls += "again "; })
      .OnKill([&] { calls += "kill "; });
  app.Run(4);
  // One step for each of the two loops. A second OnComplete adds to the first, and OnKill stays
  // silent because the tween ended by itself.
  EXPECT_EQ(calls, "start step step complete again ");
}

TEST_F(TweenTest, LoopsRestartGoBackOrGoOn) {
  struct Case {
    LoopType type;
    float atOneAndAHalf, end;
  };
  // The tween goes from 1 to 2. In the middle of the second loop Restart is again at 1.5, Yoyo is
  // on its way back from 2 to 1, and Incremental goes on from 2 to 3.
  for (auto [type, between, end] :
       {Case{LoopType::Restart, 1.5f, 2}, {LoopType::Yoyo, 1.5f, 1}, {LoopType::Incremental, 2.5f, 3}}) {
    value = 1;
    Number(2, 1).SetEase(Ease::Linear).SetLoops(2, type);
    app.Run(1.5, 0.1f);
    EXPECT_NEAR(value, between, 1e-4f);
    app.Run(1, 0.1f);
    EXPECT_EQ(value, end);
  }
  auto endless = Number(7, 1).SetLoops(-1, LoopType::Yoyo);
  app.Run(60.5, 0.1f);
  EXPECT_TRUE(endless.IsRunning());
  // An endless tween has no end to jump to, so Complete leaves it running, while Kill(true) does
  // stop it.
  endless.Complete();
  EXPECT_TRUE(endless.IsRunning());
  endless.Kill(true);
  EXPECT_FALSE(endless.IsRunning());
}

TEST_F(TweenTest, KillStopsWhereItIsOrAtItsEnd) {
  auto start = [&] {
    value = 0;
    return Number(1, 1).SetEase(Ease::Linear).OnComplete([&] { calls += "complete "; }).OnKill([&] {
      calls += "kill ";
    });
  };
  auto tween = start();
  app.Run(0.5, 0.1f);
  tween.Kill();
  app.Run(1);
  EXPECT_NEAR(value, 0.5f, 1e-4f);
  // Emptied here so that the next part starts with a clean record.
  EXPECT_EQ(std::exchange(calls, ""), "kill ");
  EXPECT_FALSE(tween.IsComplete());

  // Jumping to the end counts as completing, so only OnComplete is called.
  start().Kill(true);
  EXPECT_EQ(value, 1);
  EXPECT_EQ(std::exchange(calls, ""), "complete ");

  start();
  SceneObject& other = CreateObject("Other");
  auto kept = Tween::LocalPosition(other, Up, 1);
  Tween::KillAllOf(object);
  EXPECT_EQ(calls, "kill ");
  EXPECT_TRUE(kept.IsRunning());
  // No frame has passed since the tween of other was created, so its position must still be
  // untouched.
  Tween::KillAll();
  app.Run(1);
  EXPECT_EQ(other.Position(), Zero);
}

TEST_F(TweenTest, RunsOnAnInactiveObjectAndEndsSilentlyWithADestroyedOne) {
  object.SetActive(false);
  auto tween =
      Number(1, 1).SetEase(Ease::Linear).OnComplete([&] { calls += "x"; }).OnKill([&] { calls += "x"; });
  app.Run(0.5, 0.1f);
  EXPECT_NEAR(value, 0.5f, 1e-4f);
  // From here on neither the setter nor a callback may run, so value stays at the middle.
  Destroy(object);
  EXPECT_FALSE(tween.IsRunning());
  app.Run(1);
  EXPECT_NEAR(value, 0.5f, 1e-4f);
  EXPECT_EQ(calls, "");
}

TEST_F(TweenTest, PausesGoesBackwardsRestartsAndCanIgnoreTheTimeScale) {
  // Needed because the handle is used again after the end; PlayBackwards and Restart would
  // otherwise find nothing.
  auto tween = Number(1, 1).SetEase(Ease::Linear).KeepWhenDone();
  app.Run(0.4, 0.1f);
  tween.Pause();
  app.Run(1);
  EXPECT_NEAR(value, 0.4f, 1e-4f);
  tween.Play();
  app.Run(1);
  EXPECT_EQ(value, 1);
  tween.PlayBackwards();
  app.Run(0.5, 0.1f);
  EXPECT_NEAR(value, 0.5f, 1e-4f);
  app.Run(1);
  EXPECT_EQ(value, 0);
  EXPECT_FALSE(tween.IsRunning());
  value = 9;
  tween.Restart();
  // Restart goes back to the start that was read the first time and does so at once, ignoring the
  // 9.
  EXPECT_EQ(value, 0);
  app.Run(2);
  EXPECT_EQ(value, 1);

  // With a scale of 0 the app's time stands still, so only the tween that ignores the scale can
  // arrive.
  app.SetTimeScale(0);
  auto real = Tween::LocalPosition(object, Up, 1).IgnoreTimeScale();
  auto scaled = Tween::LocalScale(object, Zero, 1);
  app.Run(1.1);
  EXPECT_EQ(object.LocalPosition(), Up);
  EXPECT_EQ(object.LocalScale(), One);
}

TEST_F(TweenTest, TurnsTheShortestWayOrAllTheTurns) {
  object.SetLocalEulerAngles({0, 300, 0});
  Tween::LocalRotation(object, Vec3(0, 390, 0), 1).SetEase(Ease::Linear);
  app.Run(0.5, 0.1f);
  // 390 is the same direction as 30, so the short way from 300 is 90 degrees forward, with 345 in
  // the middle.
  EXPECT_NEAR(object.LocalEulerAngles().y, 345, 0.1f);
  app.Run(1);
  EXPECT_NEAR(object.LocalEulerAngles().y, 30, 0.01f);

  object.SetLocalRotation(Identity);
  Tween::LocalRotation(object, Vec3(0, 0, 720), 1, RotateMode::AllTurns).SetEase(Ease::Linear);
  app.Run(0.25, 0.05f);
  // A quarter of 720; the shortest way would have been no turn at all.
  EXPECT_NEAR(object.LocalEulerAngles().z, 180, 0.1f);
}

TEST_F(TweenTest, PunchesAndShakesEndWhereTheyBegan) {
  object.SetLocalPosition({1, 2, 3});
  object.SetLocalScale({2, 2, 2});
  Tween::PunchScale(object, Vec3(0.5f), 0.5f, 15, 0.5f);
  Tween::ShakePosition(object, Vec3(0.2f), 0.5f, 20);
  float widest = 0, farthest = 0;
  // 60 frames of 0.01 s last beyond the 0.5 s of both tweens.
  for (int i = 0; i < 60; ++i) {
    app.Step(0.01f);
    widest = std::max(widest, object.LocalScale().x);
    farthest = std::max(farthest, glm::distance(object.LocalPosition(), Vec3(1, 2, 3)));
  }
  // The scale starts at 2 and the punch adds 0.5 at its peak.
  EXPECT_NEAR(widest, 2.5f, 0.06f);
  EXPECT_GT(farthest, 0.05f);
  // Vec3(0.2f) is about 0.35 long, so the strength limits the whole offset and not each axis by
  // itself.
  EXPECT_LT(farthest, 0.21f);
  EXPECT_EQ(object.LocalScale(), Vec3(2));
  EXPECT_EQ(object.LocalPosition(), Vec3(1, 2, 3));
}

TEST_F(TweenTest, SequencePlaysInOrderTogetherAndAgain) {
  Sequence sequence(object);
  sequence.Append(Number(1, 1).SetEase(Ease::Linear))
      .AppendCallback([&] { calls += "one "; })
      .AppendInterval(1)
      .Append(Number(3, 1).SetEase(Ease::Linear))
      .Join(Tween::LocalPosition(object, Up, 0.5f))
      .InsertCallback(0, [&] { calls += "begin "; })
      .SetLoops(2)
      .OnComplete([&] { calls += "end"; });
  struct {
    double until;
    // A round lasts 3 s: up to 1, a pause of 1 s, then on to 3. The moment 3.5 lies half a second
    // into the second round, which must begin at 0 again and not at 3.
    float value;
  } moments[] = {{0.5, 0.5f}, {1.5, 1}, {2.5, 2}, {3.5, 0.5f}, {5.5, 2}, {6.5, 3}};
  double now = 0;
  for (auto& moment : moments) {
    app.Run(moment.until - now, 0.1f);
    now = moment.until;
    EXPECT_NEAR(value, moment.value, 0.01f) << now;
  }
  EXPECT_EQ(object.Position(), Up);
  EXPECT_EQ(calls, "begin one begin one end");

  // One long frame makes the same calls and reaches the same end.
  value = 0;
  calls = "";
  Sequence jump(object);
  jump.Append(Number(1, 1)).AppendCallback([&] { calls += std::to_string(int(value)); }).Append(Number(5, 1));
  app.Step(10);
  // The callback sees 1 only if the first part is brought to its end before the callback runs,
  // even when one frame covers everything.
  EXPECT_EQ(calls, "1");
  EXPECT_EQ(value, 5);
}

TEST_F(TweenTest, SequenceGoesBackAsItCame) {
  Sequence sequence(object);
  sequence.Append(Number(1, 1).SetEase(Ease::Linear)).Append(Number(3, 1).SetEase(Ease::Linear));
  sequence.SetLoops(2, LoopType::Yoyo);
  app.Run(2.5, 0.1f);
  // The way back starts at 2 s from 3, and half a second later it is midway to 1. At 3.5 s the
  // first part is halfway back from 1 to 0.
  EXPECT_NEAR(value, 2, 0.01f);
  app.Run(1, 0.1f);
  EXPECT_NEAR(value, 0.5f, 0.01f);
  app.Run(1, 0.1f);
  EXPECT_EQ(value, 0);
}

struct Waiter : Component {
  std::string log;
  Tween running;
  // Awaiting EndOf gives true for a tween that completed and false for one that was killed.
  Routine IEWait(Tween tween) { log += co_await EndOf(tween) ? "complete " : "killed "; }
};

TEST_F(TweenTest, RoutinesCanWaitForIt) {
  auto& waiter = object.AddComponent<Waiter>();
  waiter.StartRoutine(waiter.IEWait(Number(1, 0.5f)));
  auto other = Number(1, 5);
  waiter.StartRoutine(waiter.IEWait(other));
  app.Run(1);
  other.Kill();
  // The routine goes on in an update after the kill, so some time has to pass.
  app.Run(0.1);
  EXPECT_EQ(waiter.log, "complete killed ");
}

TEST_F(TweenTest, HandlesOfACopiedComponentAreEmpty) {
  auto& waiter = object.AddComponent<Waiter>();
  waiter.running = Number(1, 1);
  // Were the handle copied too, both components would control the same tween.
  EXPECT_FALSE(Instantiate(waiter).running.IsRunning());
  EXPECT_TRUE(waiter.running.IsRunning());
}

TEST_F(TweenTest, CallbacksMayFailRestartKillOrDestroy) {
  LogCapture log;
  int rounds = 0;
  Tween again = Number(1, 0.1f).KeepWhenDone();
  // Restarts itself from its own callback, after the first and the second end, so the third is
  // final.
  again.OnComplete([&] {
    if (++rounds < 3) again.Restart();
  });
  // The exception is logged and doesn't stop the tween, whose OnComplete still runs.
  Number(1, 0.1f).OnStart([] { throw std::runtime_error("broken callback"); }).OnComplete([&] {
    calls += "on ";
  });
  Tween killed = Number(1, 1);
  killed.OnUpdate([&] {
    killed.Kill();
    // Drops the handle while the tween's own callback is running, so the callback must stay alive
    // until it returns.
    killed = Tween();
  });
  app.Run(0.5);
  EXPECT_EQ(rounds, 3);
  EXPECT_EQ(std::exchange(calls, ""), "on ");
  // Ends its own object during the update; the tweens of other have to go on regardless.
  Number(1, 1).OnUpdate([&] { Destroy(object); });
  auto& other = CreateObject("Other");
  Tween::LocalPosition(other, Up, 0.2f).OnComplete([&] {
    // Starts a new tween while the running ones are being updated, which must not upset that pass.
    Tween::LocalPosition(other, Right, 0.2f).OnComplete([&] { calls += "chained"; });
  });
  app.Run(1);
  EXPECT_EQ(calls, "chained");
  EXPECT_TRUE(log.Contains("broken callback"));
}

}  // namespace
