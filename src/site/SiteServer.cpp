/*
 * Takes over the handling of each connection from httplib to put limits on its time, size and
 * number. A thread of the pool first finds out whose connection it is and enters it in the list
 * for the own user or for others, then reads one request, answers it and closes. The threads share
 * both lists under one lock. When a list is full, the oldest connection is only shut down; its own
 * thread notices, removes it and closes it.
 */
#include "site/SiteServer.h"

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <poll.h>
#include <unistd.h>

#include <chrono>
#include <cstdio>
#include <cstring>
#include <fstream>

namespace Mokura::Site {

namespace {

constexpr size_t largestHeaders = 64 << 10;
constexpr size_t largestBody = 128 << 20;  // as project files may have
constexpr size_t mostOwn = 48, mostForeign = 16;
constexpr size_t threads = mostOwn + mostForeign + 16;  // those that are cut off need a moment to end
constexpr std::chrono::seconds arrivalLimit(10), writingLimit(5);

class Connection : public httplib::Stream {
 public:
  explicit Connection(socket_t socket) : socket_(socket) {}

  // Bytes in the buffer have left the socket, so poll alone wouldn't report them.
  bool is_readable() const override { return begin_ < end_ || IsReady(POLLIN, std::chrono::seconds(0)); }
  bool is_writable() const override { return IsReady(POLLOUT, std::chrono::seconds(0)); }
  socket_t socket() const override { return socket_; }

  ssize_t read(char* target, size_t size) override {
    if (begin_ == end_) {
      // The time runs from the start of the connection and isn't renewed, so sending a byte now
      // and then gains nothing. Headers and body share the ten seconds.
      auto time = latest_ - Clock::now();
      if (mayReceive_ == 0 || time <= time.zero() || !IsReady(POLLIN, time)) return -1;
      ssize_t count = recv(socket_, buffer_, std::min(sizeof buffer_, mayReceive_), 0);
      if (count <= 0) return count;
      begin_ = 0;
      end_ = size_t(count);
      mayReceive_ -= end_;
    }
    // What the caller has no room for stays in the buffer for the next call.
    size_t count = std::min(size, end_ - begin_);
    std::memcpy(target, buffer_ + begin_, count);
    begin_ += count;
    return ssize_t(count);
  }

  ssize_t write(const char* content, size_t size) override {
    // The system may take only a part at once, so the rest is sent in further rounds, each with
    // its own time limit. MSG_NOSIGNAL turns a connection closed by the other side into an error;
    // the signal would end the process.
    for (size_t sent = 0; sent < size;) {
      ssize_t count =
          IsReady(POLLOUT, writingLimit) ? send(socket_, content + sent, size - sent, MSG_NOSIGNAL) : -1;
      if (count < 0) return -1;
      sent += size_t(count);
    }
    return ssize_t(size);
  }

  void get_remote_ip_and_port(std::string& address, int& port) const override {
    Tell(getpeername, address, port);
  }
  void get_local_ip_and_port(std::string& address, int& port) const override {
    Tell(getsockname, address, port);
  }

  // Its headers are there.
  void AwaitBody() { mayReceive_ = largestBody + (1 << 20); }  // with all that surrounds it

  // Closing a connection with something unread would take the answer away from the other side.
  void Finish() {
    // Tells the other side that the answer is complete, then throws away what still arrives until
    // it closes, or until the limits of `read` are reached.
    shutdown(socket_, SHUT_WR);
    do begin_ = end_;
    while (read(buffer_, 1) > 0);
  }

 private:
  using Clock = std::chrono::steady_clock;

  bool IsReady(short event, Clock::duration limit) const {
    pollfd waiting{socket_, event, 0};
    // Rounded up, as half a millisecond would become 0 and not wait at all. A negative number
    // would make poll wait forever.
    auto wait = std::chrono::ceil<std::chrono::milliseconds>(limit).count();
    return poll(&waiting, 1, int(std::max<int64_t>(wait, 0))) > 0;
  }

  // `end` is getpeername or getsockname, which take the same arguments. On a failure, or for
  // anything but IPv4, the results stay as they were.
  void Tell(int (*end)(int, sockaddr*, socklen_t*), std::string& address, int& port) const {
    sockaddr_in place{};
    socklen_t size = sizeof place;
    char text[INET_ADDRSTRLEN] = "";
    if (end(socket_, reinterpret_cast<sockaddr*>(&place), &size) != 0 || place.sin_family != AF_INET) return;
    address = inet_ntop(AF_INET, &place.sin_addr, text, sizeof text);
    port = ntohs(place.sin_port);
  }

  socket_t socket_;
  Clock::time_point latest_ = Clock::now() + arrivalLimit;
  size_t mayReceive_ = largestHeaders, begin_ = 0, end_ = 0;
  char buffer_[16384];
};

}  // namespace

SiteServer::SiteServer() {
  new_task_queue = [] { return new httplib::ThreadPool(threads); };
  set_payload_max_length(largestBody);
  // Other web sites could lay the pages below theirs and catch clicks.
  set_default_headers({{"Content-Security-Policy", "frame-ancestors 'self'"}});
}

void SiteServer::Serve(int listener) {
  svr_sock_ = listener;
  listen_after_bind();
}

SiteServer::Place SiteServer::Admit(socket_t socket, bool isOwn) {
  std::lock_guard guard(lock_);
  auto& open = isOwn ? own_ : foreign_;
  if (open.size() >= (isOwn ? mostOwn : mostForeign)) {
    // Not closed here: the thread that serves it still uses the number, which the system could
    // give to a new connection.
    shutdown(open.front(), SHUT_RDWR);
    // Splicing keeps iterators valid, and each thread needs its own to erase its entry later. The
    // 49th connection of the user thus shuts down the first, and the 50th the second, even if the
    // first is still listed.
    open.splice(open.end(), open, open.begin());  // it ends soon: the next one is another's turn
  }
  return open.insert(open.end(), socket);
}

bool SiteServer::process_and_close_socket(socket_t socket) {
  Connection connection(socket);
  httplib::Request sender;
  connection.get_remote_ip_and_port(sender.remote_addr, sender.remote_port);
  connection.get_local_ip_and_port(sender.local_addr, sender.local_port);
  bool isOwn = IsFromSameUser(sender);
  auto place = Admit(socket, isOwn);
  bool isClosed = true;
  // `true` ends the connection after this request. The function is called between the headers and
  // the body, so the larger allowance starts only there.
  bool isAnswered = process_request(connection, true, isClosed, [&](httplib::Request& request) {
    connection.AwaitBody();
    if (request.ranges.size() > 1) request.ranges.clear();  // thousands of them make an answer of gigabytes
  });
  if (isAnswered) connection.Finish();
  // Held for both steps: Admit must not find a number in the list that is closed already and may
  // belong to another connection.
  std::lock_guard guard(lock_);
  (isOwn ? own_ : foreign_).erase(place);
  close(socket);
  return isAnswered;
}

// The system's list of connections has both ends of those within this computer, and whose they are. One that
// its program has closed already is nobody's.
bool IsFromSameUser(const httplib::Request& request) {
  auto number = [](const std::string& address) { return inet_addr(address.c_str()); };
  std::ifstream connections("/proc/net/tcp");
  for (std::string line; std::getline(connections, line);) {
    unsigned address, port, otherAddress, otherPort, state, user;
    int count = std::sscanf(line.c_str(), "%*s %x:%x %x:%x %x %*s %*s %*s %u", &address, &port, &otherAddress,
                            &otherPort, &state, &user);
    // Looks for the asker's end, so its address comes first and ours second. The row of our own
    // end has them the other way round and would name our own user. The heading of the list
    // doesn't give six values.
    if (count == 6 && address == number(request.remote_addr) && port == unsigned(request.remote_port) &&
        otherAddress == number(request.local_addr) && otherPort == unsigned(request.local_port)) {
      return state == TCP_ESTABLISHED && user == geteuid();
    }
  }
  return false;
}

}  // namespace Mokura::Site
