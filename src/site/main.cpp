// mokura_site FOLDER: the web application for the app whose files are in that folder. It answers at the
// socket that it gets as an open file. Its input is a line with the app's cookie, and it ends when that does.
// See SiteProcess.
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <iostream>
#include <thread>

#include "site/SiteProcess.h"
#include "site/SiteServer.h"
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
  using namespace Mokura::Site;
  std::signal(SIGINT, SIG_IGN);  // Ctrl+C in a terminal is for the app, which may go on
  if (count != 2) return std::fprintf(stderr, "usage: mokura_site FOLDER\n"), 2;
  std::string cookie;
  if (!std::getline(std::cin, cookie) || cookie.empty())
    return std::fputs("mokura_site: there is no cookie\n", stderr), 2;
  Website site(arguments[1], cookie);
  SiteServer server;
  site.AddTo(server);
  std::thread(EndWithInput).detach();
  server.Serve(SiteProcess::listenerInSite);
}
