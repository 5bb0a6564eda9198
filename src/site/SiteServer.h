#pragma once
#include <httplib.h>

#include <list>
#include <mutex>

#include "core/Engine.h"

namespace Mokura::Site {

// A web server that others can't keep busy: a request has to arrive soon and to be of a sensible size, each
// connection is for one request, and when there are too many, the oldest is cut off. Other users of this
// computer have a few connections of their own, so that they don't take the user's.
class SiteServer : public httplib::Server {
 public:
  SiteServer();
  void Serve(int listener);  // a socket that listens already

 private:
  bool process_and_close_socket(socket_t socket) override;
  using Place = std::list<socket_t>::iterator;
  Place Admit(socket_t socket, bool isOwn);

  std::mutex lock_;
  std::list<socket_t> own_, foreign_;  // open connections, oldest first
};

// Whether the program that asks runs as the user of this one. Ports are open to all users of a computer.
bool IsFromSameUser(const httplib::Request& request);

}  // namespace Mokura::Site
