/*
 * Checks that log hooks hear only what passes the filter, and that Guarded turns an exception into
 * a log entry and false.
 */
#include "engine/base/Logger.h"

#include <gtest/gtest.h>

#include "engine/base/Guarded.h"

using namespace Engine;

namespace {

TEST(LoggerTest, HooksHearWhatPassesTheFilterAndMayRemoveThemselves) {
  std::string heard;
  int hook = 0;
  hook = Logger::AddHook([&](LogLevel, const std::string& message) {
    heard += message;
    // Removes the hook while it is being called, so "two" goes unheard.
    Logger::RemoveHook(hook);
  });
  Logger::SetFilter(LogLevel::Error);
  Logger::Warning("too low");
  Logger::Error("one");
  Logger::Error("two");
  // The filter is shared by the whole program, so later tests need it lowered again.
  Logger::SetFilter(LogLevel::Info);
  EXPECT_EQ(heard, "one");
}

TEST(GuardedTest, LogsWhateverIsThrown) {
  LogCapture log;
  EXPECT_TRUE(Guarded("a", "b", [] {}));
  EXPECT_FALSE(Guarded("panel", "click", [] { throw std::string("odd"); }));
  EXPECT_TRUE(log.Contains("panel, click: unknown failure"));
}

}  // namespace
