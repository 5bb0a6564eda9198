// run_local_service FOLDER [PORT]: the app's servers on this machine, answering from the folder, until
// Ctrl+C. An empty folder gets a sample project, "welcome". The app looks for its servers at this port by
// itself; for another one: MOKURA_server=http://localhost:PORT ./run
#include <unistd.h>

#include <cstdio>
#include <cstdlib>

#include "engine/storage/Files.h"
#include "support/local_service/LocalService.h"
#include "support/local_service/SampleProject.h"

using namespace Mokura;

int main(int count, char** arguments) {
  if (count < 2) return std::fprintf(stderr, "usage: run_local_service FOLDER [PORT]\n"), 2;
  std::string folder = arguments[1];
  try {
    if (!Files::Exists(folder + "/api")) SampleProject().Write(folder);
    LocalService service(folder, count > 2 ? std::atoi(arguments[2]) : 8420);
    std::printf("Answering at %s from %s\n", service.At("").c_str(), folder.c_str());
    pause();
  } catch (const std::exception& failure) {
    return std::fprintf(stderr, "%s\n", failure.what()), 1;
  }
}
