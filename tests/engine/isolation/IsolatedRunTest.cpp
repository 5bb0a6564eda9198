#include "engine/isolation/IsolatedRun.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/mman.h>
#include <sys/socket.h>
#include <unistd.h>

#include <csignal>
#include <thread>

using namespace Engine;

TEST(RunIsolated, BringsTheResultOrTheReason) {
  int touched = 0;
  auto result = RunIsolated([&] {
    touched = 1;
    return ToBytes("done");
  });
  ASSERT_TRUE(result);
  EXPECT_EQ(AsText(*result), "done");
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

TEST(RunIsolated, LeavesTheWorkNothingButItsMemory) {
  const int known = open("/proc/self/status", O_RDONLY);
  ASSERT_GE(known, 0);
  auto work = [&] {
    char letter;
    Bytes possible{open("/proc/self/status", O_RDONLY) >= 0,
                   socket(AF_INET, SOCK_STREAM, 0) >= 0,
                   read(known, &letter, 1) > 0,
                   fork() >= 0,
                   kill(getppid(), 0) == 0,
                   mmap(nullptr, 4096, PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0) != MAP_FAILED};
    std::thread([&] { possible.push_back(7); }).join();
    return possible;
  };
  auto possible = RunIsolated(work);
  ASSERT_TRUE(possible) << possible.Error();
  EXPECT_EQ(*possible, Bytes({0, 0, 0, 0, 0, 0, 7}));
  close(known);
}
