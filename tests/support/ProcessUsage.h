#pragma once
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>

namespace Engine {

// What this process and all below it take of the machine.
struct ProcessUsage {
  double processorSeconds = 0;  // also of those that have ended
  double megabytes = 0;         // resident; what they share counts once

  static ProcessUsage Now() {
    ProcessUsage sum;
    sum.Add("self");
    return sum;
  }

 private:
  void Add(const std::string& process) {
    std::string folder = "/proc/" + process, state, memory;
    std::getline(std::ifstream(folder + "/stat"), state, '\0');
    if (state.empty()) return;  // it has just ended
    long ticks[4] = {};         // its own and those of its ended children, each in two parts
    std::sscanf(&state[state.rfind(')')], ") %*c %*d %*d %*d %*d %*d %*u %*u %*u %*u %*u %ld %ld %ld %ld",
                &ticks[0], &ticks[1], &ticks[2], &ticks[3]);
    for (long each : ticks) processorSeconds += double(each) / double(sysconf(_SC_CLK_TCK));

    std::getline(std::ifstream(folder + "/smaps_rollup"), memory, '\0');
    // Nobody may look into some processes.
    if (memory.empty()) std::getline(std::ifstream(folder + "/status"), memory, '\0');
    size_t size = std::min(memory.find("\nPss:"), memory.find("\nVmRSS:"));
    if (size != std::string::npos) megabytes += std::atof(&memory[memory.find(':', size) + 1]) / 1024;

    std::error_code hasEnded;
    for (const auto& thread : std::filesystem::directory_iterator(folder + "/task", hasEnded)) {
      std::ifstream children(thread.path() / "children");
      for (std::string child; children >> child;) Add(child);
    }
  }
};

}  // namespace Engine
