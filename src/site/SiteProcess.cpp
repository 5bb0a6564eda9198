#include "site/SiteProcess.h"

#include <fcntl.h>
#include <netinet/in.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <array>
#include <cstring>

#include "engine/base/Logger.h"

namespace Mokura::Site {

namespace {

constexpr int usualPort = 8420;  // whenever it is free, so that links to projects last: see site.js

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

sockaddr* AsAddress(sockaddr_in& place) { return reinterpret_cast<sockaddr*>(&place); }

// 0: any free port. Returns -1 when it is taken.
int ListenAt(int port) {
  int listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0), yes = 1;
  // Connections of the last start may linger.
  setsockopt(listener, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  sockaddr_in place{};
  place.sin_family = AF_INET;
  place.sin_port = htons(uint16_t(port));
  place.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  if (bind(listener, AsAddress(place), sizeof place) == 0 && listen(listener, SOMAXCONN) == 0)
    return listener;
  if (listener >= 0) close(listener);
  return -1;
}

int PortOf(int listener) {
  sockaddr_in place{};
  socklen_t size = sizeof place;
  getsockname(listener, AsAddress(place), &size);
  return ntohs(place.sin_port);
}

}  // namespace

Result<void> SiteProcess::Launch() {
  Pipe lifeline;
  if (!lifeline.isOpen) return Failure{std::string("no pipe: ") + std::strerror(errno)};
  launched_ = std::chrono::steady_clock::now();
  posix_spawn_file_actions_t actions;
  posix_spawn_file_actions_init(&actions);
  posix_spawn_file_actions_adddup2(&actions, lifeline.ends[0], STDIN_FILENO);
  posix_spawn_file_actions_adddup2(&actions, listener_, listenerInSite);
  std::string program = MOKURA_SITE_PROGRAM;
  char* arguments[] = {program.data(), home_.data(), nullptr};
  int failure = posix_spawn(&process_, program.c_str(), &actions, nullptr, arguments, environ);
  posix_spawn_file_actions_destroy(&actions);
  if (failure != 0) {
    process_ = -1;
    return Failure{program + ": " + std::strerror(failure)};
  }
  lifeline_ = std::exchange(lifeline.ends[1], -1);
  return {};
}

Result<std::string> SiteProcess::Start(const std::string& home) {
  home_ = home;
  listener_ = ListenAt(usualPort);
  if (listener_ < 0) listener_ = ListenAt(0);
  if (listener_ < 0) return Failure{std::string("no port: ") + std::strerror(errno)};
  if (auto launched = Launch(); !launched) return launched.AsFailure();
  return "http://127.0.0.1:" + std::to_string(PortOf(listener_));
}

void SiteProcess::KeepRunning() {
  if (listener_ < 0 || std::chrono::steady_clock::now() - launched_ < std::chrono::seconds(1)) return;
  if (process_ > 0 && waitpid(process_, nullptr, WNOHANG) == 0) return;
  Logger::Warning("The site has ended. It is started again.");
  if (lifeline_ >= 0) close(std::exchange(lifeline_, -1));
  if (auto launched = Launch(); !launched) Logger::Error(launched.Error());
}

SiteProcess::~SiteProcess() {
  if (lifeline_ >= 0) close(lifeline_);
  if (process_ > 0) waitpid(process_, nullptr, 0);
  if (listener_ >= 0) close(listener_);
}

}  // namespace Mokura::Site
