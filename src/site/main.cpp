// mokura_site FOLDER [PORT]: the web application for the app whose files are in that folder. It prints its
// address and ends when its input does. See SiteProcess.
#include <unistd.h>

#include <cstdio>
#include <cstdlib>
#include <thread>

#include "site/Replies.h"
#include "site/Website.h"

namespace {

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
  httplib::Server server;
  site.AddTo(server);
  int port = count > 2 ? std::atoi(arguments[2]) : 0;
  bool isBound =
      port > 0 ? server.bind_to_port("127.0.0.1", port) : (port = server.bind_to_any_port("127.0.0.1")) > 0;
  if (!isBound) return std::fprintf(stderr, "mokura_site: the port is taken\n"), 1;
  std::printf("http://127.0.0.1:%d\n", port);
  std::fflush(stdout);
  std::thread(EndWithInput).detach();
  server.listen_after_bind();
}
