/*
 * Runs work in a separate process and checks that its result or the reason of its failure comes
 * back, and that it can reach little beyond its own memory. The test program is its own worker:
 * Isolated() starts it again with the argument "work", main() passes Work() to AnswerIsolated, and
 * the task text selects what happens.
 */
#include "engine/isolation/IsolatedRun.h"

#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/mman.h>
#include <sys/socket.h>
#include <unistd.h>

#include <csignal>
#include <thread>

using namespace Engine;

namespace {

std::string known = "nothing";  // until a test sets it

Bytes TryAll() {
  char letter;
  // Each entry is 1 if the attempt succeeded. Braces evaluate from left to right, so the order
  // matches the expected list.
  Bytes possible{open("/proc/self/status", O_RDONLY) >= 0,
                 socket(AF_INET, SOCK_STREAM, 0) >= 0,
                 read(3, &letter, 1) > 0,
                 fork() >= 0,
                 kill(getppid(), 0) == 0,
                 mmap(nullptr, 4096, PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0) != MAP_FAILED};
  std::thread([&] { possible.push_back(7); }).join();
  return possible;
}

Bytes Work(ByteView file) {
  std::string_view task = AsText(file);
  if (task == "throw") throw std::runtime_error("no roof");
  if (task == "end") raise(SIGKILL);
  // Being volatile keeps the compiler from dropping the endless loop.
  for (volatile bool hangs = task == "hang"; hangs;) continue;
  if (task == "fill") return Bytes(200 << 20);
  return task == "try" ? TryAll() : ToBytes(known);
}

Result<Bytes> Isolated(std::string_view task, int seconds = 10) {
  return RunIsolated({"/proc/self/exe", "work"}, AsBytes(task), seconds);
}

}  // namespace

int main(int count, char** arguments) {
  // Comes before the tests start, or the worker would run them too. Its limit of 100 MiB is below
  // the 200 MiB of "fill".
  if (count == 2 && std::string_view(arguments[1]) == "work") AnswerIsolated(Work, 100 << 20);
  testing::InitGoogleTest(&count, arguments);
  return RUN_ALL_TESTS();
}

TEST(RunIsolated, BringsTheResultOrTheReason) {
  known = "a secret";
  auto result = Isolated("tell");
  ASSERT_TRUE(result) << result.Error();
  // The worker is a fresh start of the program, so it has the initial text and not the one set
  // above.
  EXPECT_EQ(AsText(*result), "nothing");

  EXPECT_EQ(Isolated("throw").Error(), "no roof");
  EXPECT_EQ(Isolated("end").Error(), "the file is damaged");
  EXPECT_EQ(Isolated("hang", 1).Error(), "it takes too long");
  EXPECT_FALSE(Isolated("fill")) << "too much memory";
}

TEST(RunIsolated, LeavesTheWorkNothingButItsMemory) {
  // Puts a readable file at descriptor 3, which TryAll() reads, so an inherited descriptor would
  // show up.
  ASSERT_EQ(dup2(open("/proc/self/status", O_RDONLY), 3), 3);
  auto possible = Isolated("try");
  ASSERT_TRUE(possible) << possible.Error();
  EXPECT_EQ(*possible, Bytes({0, 0, 0, 0, 0, 0, 7}));
}
