/*
 * Tests work that runs in the task pool and hands its result back on the main thread, to a
 * callback or to a routine that awaits it. A finished result waits for the next frame, so the
 * tests first let the pool run idle and then step the app. An owner destroyed before that frame
 * receives nothing, and an exception in the work arrives as a failed Result or ends the routine.
 */
#include "engine/tasks/Background.h"

#include <gtest/gtest.h>

#include <thread>

using namespace Engine;

namespace {

class Worker : public Component {};

class BackgroundTest : public testing::Test {
 protected:
  void FinishWork() {
    app.Service<TaskPool>().WaitUntilIdle();
    app.Step(0.01f);
  }
  // Must stand before worker, which is created in it.
  App app;
  Worker& worker = app.CreateObject("worker").AddComponent<Worker>();
};

}  // namespace

TEST_F(BackgroundTest, WorkRunsElsewhereAndItsResultArrivesOnTheMainThread) {
  std::thread::id workedOn, arrivedOn;
  int result = 0;
  RunInBackground(
      worker, [&] { return workedOn = std::this_thread::get_id(), 42; },
      [&](int value) { result = value, arrivedOn = std::this_thread::get_id(); });
  app.Service<TaskPool>().WaitUntilIdle();
  EXPECT_EQ(result, 0) << "delivered outside a frame";
  app.Step(0.01f);
  EXPECT_EQ(result, 42);
  EXPECT_NE(workedOn, arrivedOn);
  EXPECT_EQ(arrivedOn, std::this_thread::get_id());
}

TEST_F(BackgroundTest, NothingArrivesForAnOwnerThatHasGone) {
  bool arrived = false;
  RunInBackground(
      worker, [] { return 1; }, [&](int) { arrived = true; });
  // The job may have finished already, but without a frame its result hasn't been delivered yet.
  Destroy(worker.Owner());
  FinishWork();
  EXPECT_FALSE(arrived);
}

TEST_F(BackgroundTest, AnExceptionBecomesTheFailureOfAResult) {
  std::string error;
  RunInBackground(
      worker, []() -> Result<int> { throw std::runtime_error("disk full"); },
      [&](Result<int> result) { error = result.Error(); });
  FinishWork();
  EXPECT_EQ(error, "disk full");
}

static Routine AddInBackground(int* sum) {
  auto second = InBackground([] { return 20; });
  std::string text = "captured by value, and long enough to need memory of its own";
  auto measure = [text] { return int(text.size()); };
  int first = co_await InBackground(measure);
  *sum = first + co_await second;
  co_await InBackground([]() -> int { throw std::runtime_error("no luck"); });
  *sum = 0;
}

TEST_F(BackgroundTest, ARoutineWaitsForWorkAndFailsWithIt) {
  int sum = 0;
  LogCapture log;
  auto routine = worker.StartRoutine(AddInBackground(&sum));
  // The routine awaits three times and each wait may take a frame, so four are enough.
  for (int frame = 0; frame < 4; ++frame) FinishWork();
  // The text has 60 characters, plus 20 from second. The exception leaves the routine at the last
  // co_await, before the sum is set back to 0.
  EXPECT_EQ(sum, 80);
  EXPECT_EQ(routine.State(), RoutineState::Failed);
  EXPECT_TRUE(log.Contains("no luck"));
}

TEST_F(BackgroundTest, ManyJobsAllArrive) {
  int count = 0;
  for (int i = 0; i < 1000; ++i)
    RunInBackground(
        worker, [i] { return i; }, [&](int) { ++count; });
  // One frame has to deliver all the results; count needs no lock because the callbacks run on
  // this thread.
  FinishWork();
  EXPECT_EQ(count, 1000);
}
