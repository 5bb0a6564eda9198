#pragma once
#include <httplib.h>

#include <string>
#include <thread>

// A web server on this machine, at a free port, while it lives:
//   server.Get("/text", [](auto& request, auto& response) { response.set_content("text", "text/plain"); });
// Its handlers run on other threads. Link PkgConfig::HTTPLIB (cpp-httplib).
class TestServer : public httplib::Server {
 public:
  TestServer() : port_(bind_to_any_port("127.0.0.1")), thread_([this] { listen_after_bind(); }) {
    while (!is_running()) std::this_thread::yield();
  }
  ~TestServer() override {
    stop();
    thread_.join();
  }

  std::string At(const std::string& path) const { return "http://127.0.0.1:" + std::to_string(port_) + path; }

 private:
  int port_;
  std::thread thread_;
};
