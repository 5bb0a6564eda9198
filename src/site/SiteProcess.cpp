#include "site/SiteProcess.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <cstring>

namespace Mokura::Site {

namespace {

struct Pipe {
  std::array<int, 2> ends{-1, -1};  // reading, writing
  bool isOpen = pipe2(ends.data(), O_CLOEXEC) == 0;

  ~Pipe() {
    Close(0);
    Close(1);
  }
  void Close(int end) {
    if (ends[end] >= 0) close(std::exchange(ends[end], -1));
  }
};

std::string ReadLine(int file) {
  std::string line;
  char character;
  while (read(file, &character, 1) == 1 && character != '\n') line += character;
  return line;
}

}  // namespace

Result<std::string> SiteProcess::Start(const std::string& home) {
  Pipe lifeline, address;
  if (!lifeline.isOpen || !address.isOpen) return Failure{std::string("no pipe: ") + std::strerror(errno)};
  posix_spawn_file_actions_t actions;
  posix_spawn_file_actions_init(&actions);
  posix_spawn_file_actions_adddup2(&actions, lifeline.ends[0], STDIN_FILENO);
  posix_spawn_file_actions_adddup2(&actions, address.ends[1], STDOUT_FILENO);
  std::string program = MOKURA_SITE_PROGRAM, folder = home;
  char* arguments[] = {program.data(), folder.data(), nullptr};
  int failure = posix_spawn(&process_, program.c_str(), &actions, nullptr, arguments, environ);
  posix_spawn_file_actions_destroy(&actions);
  if (failure != 0) {
    process_ = -1;
    return Failure{program + ": " + std::strerror(failure)};
  }
  lifeline_ = std::exchange(lifeline.ends[1], -1);
  address.Close(1);
  std::string line = ReadLine(address.ends[0]);
  if (line.empty()) return Failure{"the site doesn't start"};
  return line;
}

SiteProcess::~SiteProcess() {
  if (lifeline_ >= 0) close(lifeline_);
  if (process_ > 0) waitpid(process_, nullptr, 0);
}

}  // namespace Mokura::Site
