/*
 * Runs functions in a separate process and checks that their bytes come back, or the reason when
 * they throw, are killed, take too long or need too much memory.
 */
#include "engine/models/IsolatedRun.h"

#include <gtest/gtest.h>

#include <csignal>

using namespace Engine;

TEST(RunIsolated, BringsTheResultOrTheReason) {
  int touched = 0;
  auto result = RunIsolated([&] {
    touched = 1;
    return ToBytes("done");
  });
  ASSERT_TRUE(result);
  EXPECT_EQ(AsText(*result), "done");
  // The lambda wrote to the other process's copy of the variable, so the one here keeps its value.
  EXPECT_EQ(touched, 0);

  EXPECT_EQ(RunIsolated([]() -> Bytes { throw std::runtime_error("no roof"); }).Error(), "no roof");
  EXPECT_FALSE(RunIsolated([]() -> Bytes {
    raise(SIGKILL);
    return {};
  }));
  EXPECT_EQ(RunIsolated(
                []() -> Bytes {
                  for (volatile bool goOn = true; goOn;) continue;
                  return {};
                },
                {.seconds = 1})
                .Error(),
            "it takes too long");
  EXPECT_FALSE(RunIsolated([] { return Bytes(200 << 20); }, {.memory = 50 << 20})) << "too much memory";
}
