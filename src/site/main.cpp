// mokura_site FOLDER [PORT]: the web application for the app whose files are in that folder. It prints its
// address and ends when its input does. See SiteProcess.
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <thread>

#include "site/SiteServer.h"
#include "site/Website.h"

namespace {

constexpr const char* host = "127.0.0.1";
constexpr int usualPort = 8420;  // whenever it is free, so that links to projects last

// The server's usual options would let a second site answer at the same port, in turns with this one.
void KeepPortToOurselves(int socket) {
  int yes = 1;
  setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
}

// The process ends at once: files are complete at any time.
void EndWithInput() {
  char character;
  while (read(STDIN_FILENO, &character, 1) > 0) {
  }
  std::_Exit(0);
}

}  // namespace

int main(int count, char** arguments) {
  if (count < 2) return std::fprintf(stderr, "usage: mokura_site FOLDER [PORT]\n"), 2;
  Mokura::Site::Website site(arguments[1]);
  Mokura::Site::SiteServer server;
  site.AddTo(server);
  server.set_socket_options(KeepPortToOurselves);
  int port = server.Bind(host, count > 2 ? std::atoi(arguments[2]) : usualPort);
  if (port < 0 && count == 2) port = server.Bind(host);
  if (port < 0) return std::fprintf(stderr, "mokura_site: the port is taken\n"), 1;
  std::printf("http://%s:%d\n", host, port);
  std::fflush(stdout);
  std::thread(EndWithInput).detach();
  server.listen_after_bind();
}
