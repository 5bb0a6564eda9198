#pragma once
#include <httplib.h>

#include <stdexcept>
#include <string>
#include <thread>

// A web server on this machine, at the given port or a free one, while it lives:
//   server.Get("/text", [](auto& request, auto& response) { response.set_content("text", "text/plain"); });
// Its handlers run on other threads. Link PkgConfig::HTTPLIB (cpp-httplib).
class TestServer : public httplib::Server {
 public:
  explicit TestServer(int port = 0) : port_(Bind(port)), thread_([this] { listen_after_bind(); }) {
    while (!is_running()) std::this_thread::yield();
  }
  ~TestServer() override {
    stop();
    thread_.join();
  }

  std::string At(const std::string& path) const { return "http://127.0.0.1:" + std::to_string(port_) + path; }

 private:
  int Bind(int port) {
    new_task_queue = [] { return new httplib::ThreadPool(32); };  // those that keep silent hold theirs
    if (port == 0) return bind_to_any_port("127.0.0.1");
    if (!bind_to_port("127.0.0.1", port))
      throw std::runtime_error("port " + std::to_string(port) + " is taken");
    return port;
  }

  int port_;
  std::thread thread_;
};
