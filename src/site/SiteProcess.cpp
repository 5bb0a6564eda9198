/*
 * Runs the site as a child process while the listening socket stays open here, so the port
 * outlasts each child. Start takes the port and launches; KeepRunning has to be called again and
 * again to notice an end and launch anew, until too many quick ends make it pause. The child gets
 * the socket as an open file and a pipe as its standard input. The pipe brings the cookie, and its
 * end of file tells that this side has gone.
 */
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
constexpr int mostQuickEnds = 5;
constexpr std::chrono::seconds quickEnd(10), pauseBetween(1), longPause(30);  // since it was launched

struct Pipe {
  std::array<int, 2> ends{-1, -1};  // reading, writing
  // `ends` has to be declared first, as this fills it. Without O_CLOEXEC the child would inherit
  // the writing end too and never see the pipe end.
  bool isOpen = pipe2(ends.data(), O_CLOEXEC) == 0;

  ~Pipe() {
    Close(0);
    Close(1);
  }
  void Close(int end) {
    if (ends[end] >= 0) close(std::exchange(ends[end], -1));
  }
};

void SetReuse(int socket, int isAllowed) {
  setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &isAllowed, sizeof isAllowed);
}

sockaddr* AsAddress(sockaddr_in& place) { return reinterpret_cast<sockaddr*>(&place); }

// 0: any free port. Returns -1 when it is taken.
int ListenAt(int port) {
  int listener = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  SetReuse(listener, true);  // connections of the last start may linger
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

// One that was asked for by its number: the system takes back those that it has chosen as soon as nobody
// listens.
int ListenAnywhere() {
  int listener = -1;
  for (int tries = 0; tries < 5 && listener < 0; ++tries) {
    // Only finds out a free number. Another program may take it before it is bound again, hence
    // several tries.
    int chosen = ListenAt(0), port = PortOf(chosen);
    close(chosen);
    listener = ListenAt(port);
  }
  return listener;
}

}  // namespace

SiteProcess::SiteProcess() : SiteProcess(MOKURA_SITE_PROGRAM) {}

void SiteProcess::Launch() {
  launched_ = std::chrono::steady_clock::now();
  Pipe lifeline;
  std::string line = cookie_ + "\n";  // the pipe has room for it
  if (!lifeline.isOpen || write(lifeline.ends[1], line.data(), line.size()) < 0)
    return Logger::Error(std::string("no pipe: ") + std::strerror(errno));
  posix_spawn_file_actions_t actions;
  posix_spawn_file_actions_init(&actions);
  // The pipe goes first: its reading end may itself have the number that the next line overwrites.
  // Unlike the originals, the copies stay open in the new program.
  posix_spawn_file_actions_adddup2(&actions, lifeline.ends[0], STDIN_FILENO);
  posix_spawn_file_actions_adddup2(&actions, listener_, listenerInSite);
  char* arguments[] = {program_.data(), home_.data(), nullptr};
  int failure = posix_spawn(&process_, program_.c_str(), &actions, nullptr, arguments, environ);
  posix_spawn_file_actions_destroy(&actions);
  if (failure == 0) {
    // The -1 left behind keeps the pipe's destructor from closing the writing end. The reading end
    // is closed here in any case; the child has its copy.
    lifeline_ = std::exchange(lifeline.ends[1], -1);
  } else {
    process_ = -1;
    Logger::Error(program_ + ": " + std::strerror(failure));
  }
}

Result<std::string> SiteProcess::Start(const std::string& home) {
  home_ = home;
  listener_ = ListenAt(usualPort);
  if (listener_ < 0) listener_ = ListenAnywhere();
  if (listener_ < 0) return Failure{std::string("no port: ") + std::strerror(errno)};
  address_ = "http://127.0.0.1:" + std::to_string(PortOf(listener_));
  Launch();
  return address_;
}

void SiteProcess::KeepRunning() {
  auto age = std::chrono::steady_clock::now() - launched_;
  // Does nothing before Start, and leaves at least a second between two launches.
  if (listener_ < 0 || age < pauseBetween) return;
  if (quickEnds_ == mostQuickEnds) {  // a page that is open asks without the app
    if (age > longPause) TryAgain();
    return;
  }
  // With WNOHANG, 0 means that it still runs. After a failed launch `process_` is -1, which goes
  // on below like an end.
  if (process_ > 0 && waitpid(process_, nullptr, WNOHANG) == 0) return;
  process_ = -1;
  if (lifeline_ >= 0) close(std::exchange(lifeline_, -1));
  // Ends after 2 and 3 seconds count 1 and 2; one after 40 seconds sets the count back to 0. The
  // fifth quick one in a row stops the launching.
  quickEnds_ = age < quickEnd ? quickEnds_ + 1 : 0;
  if (quickEnds_ < mostQuickEnds) {
    Logger::Warning("The site has ended. It is started again.");
    return Launch();
  }
  Logger::Error("The site can't start.");
  // Linux lets two sockets have one port when both allow reuse and neither listens, as is the case
  // after the shutdown. The socket stays bound.
  SetReuse(listener_, false);  // nobody else gets the port
  shutdown(listener_, SHUT_RDWR);
}

void SiteProcess::TryAgain() {
  if (quickEnds_ < mostQuickEnds) return;
  quickEnds_ = 0;
  SetReuse(listener_, true);
  listen(listener_, SOMAXCONN);
  Launch();
}

SiteProcess::~SiteProcess() {
  // Before the wait: the child ends because this is closed, so the other order could wait forever.
  if (lifeline_ >= 0) close(lifeline_);
  if (process_ > 0) waitpid(process_, nullptr, 0);
  if (listener_ >= 0) close(listener_);
}

}  // namespace Mokura::Site
