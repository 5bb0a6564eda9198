#pragma once
#include <httplib.h>

#include <list>
#include <mutex>

#include "core/Engine.h"

namespace Mokura::Site {

// A web server that others can't keep busy: a request has to arrive soon and to be of a sensible size, each
// connection is for one request, and when there are too many, the oldest is cut off.
class SiteServer : public httplib::Server {
 public:
  SiteServer();
  int Bind(const std::string& host, int port = 0);  // 0: any free one. Returns it, or -1.

 private:
  bool process_and_close_socket(socket_t socket) override;
  std::list<socket_t>::iterator Admit(socket_t socket);

  std::mutex lock_;
  std::list<socket_t> open_;  // oldest first
};

// Whether the program that asks runs as the user of this one. Ports are open to all users of a computer.
bool IsFromSameUser(const httplib::Request& request);

}  // namespace Mokura::Site
