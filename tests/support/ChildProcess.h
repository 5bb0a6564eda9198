#pragma once
#include <filesystem>
#include <fstream>
#include <string>

namespace Engine {

// A program that this one has started, or that one of those has, by the beginning of its name; 0 without one.
inline int ChildProcess(const std::string& name, const std::string& parent = "self") {
  std::error_code hasEnded;
  for (auto& thread : std::filesystem::directory_iterator("/proc/" + parent + "/task", hasEnded)) {
    std::ifstream children(thread.path() / "children");
    for (std::string child, known; children >> child;) {
      std::getline(std::ifstream("/proc/" + child + "/comm"), known);
      if (known.starts_with(name)) return std::stoi(child);
      if (int found = ChildProcess(name, child)) return found;
    }
  }
  return 0;
}

}  // namespace Engine
