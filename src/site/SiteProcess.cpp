#include "site/SiteProcess.h"

#include <fcntl.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <cstring>

#include "engine/base/Logger.h"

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

Result<void> SiteProcess::Launch(int output) {
  Pipe lifeline;
  if (!lifeline.isOpen) return Failure{std::string("no pipe: ") + std::strerror(errno)};
  launched_ = std::chrono::steady_clock::now();
  posix_spawn_file_actions_t actions;
  posix_spawn_file_actions_init(&actions);
  posix_spawn_file_actions_adddup2(&actions, lifeline.ends[0], STDIN_FILENO);
  posix_spawn_file_actions_adddup2(&actions, output, STDOUT_FILENO);
  std::string program = MOKURA_SITE_PROGRAM;
  char* arguments[] = {program.data(), home_.data(), port_.empty() ? nullptr : port_.data(), nullptr};
  int failure = posix_spawn(&process_, program.c_str(), &actions, nullptr, arguments, environ);
  posix_spawn_file_actions_destroy(&actions);
  if (failure != 0) {
    process_ = -1;
    return Failure{program + ": " + std::strerror(failure)};
  }
  lifeline_ = std::exchange(lifeline.ends[1], -1);
  return {};
}

Result<void> SiteProcess::Start(const std::string& home) {
  Pipe address;
  if (!address.isOpen) return Failure{std::string("no pipe: ") + std::strerror(errno)};
  home_ = home;
  if (auto launched = Launch(address.ends[1]); !launched) return launched;
  address_ = std::exchange(address.ends[0], -1);
  return {};
}

Result<std::string> SiteProcess::Address() {
  std::string line = address_ >= 0 ? ReadLine(address_) : "";
  if (address_ >= 0) close(std::exchange(address_, -1));
  if (line.empty()) return Failure{"the site doesn't start"};
  port_ = line.substr(line.rfind(':') + 1);
  return line;
}

// Nobody waits for its answer: pages ask for it soon enough.
void SiteProcess::KeepRunning() {
  if (port_.empty() || std::chrono::steady_clock::now() - launched_ < std::chrono::seconds(1)) return;
  if (process_ > 0 && waitpid(process_, nullptr, WNOHANG) == 0) return;
  Logger::Warning("The site has ended. It is started again.");
  if (lifeline_ >= 0) close(std::exchange(lifeline_, -1));
  if (auto launched = Launch(STDERR_FILENO); !launched) Logger::Error(launched.Error());
}

SiteProcess::~SiteProcess() {
  if (address_ >= 0) close(address_);
  if (lifeline_ >= 0) close(lifeline_);
  if (process_ > 0) waitpid(process_, nullptr, 0);
}

}  // namespace Mokura::Site
