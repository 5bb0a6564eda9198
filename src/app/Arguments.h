#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/base/Result.h"

namespace Mokura {

// What the user asks for on the command line.
struct Arguments {
  enum class Kind { Home, File, Project, Host, Help };
  Kind kind = Kind::Home;
  std::string value;   // the file's path, the project's id, or what the host app wants
  std::string config;  // from the host app
  bool isForDevelopers = false;

  static Result<Arguments> Parse(const std::vector<std::string>& words);
  static std::string Usage();  // `./run` shows it, too, without building the app
};

}  // namespace Mokura
