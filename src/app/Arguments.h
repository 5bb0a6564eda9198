#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/base/Result.h"

namespace Mokura {

// What the user asks for on the command line.
struct Arguments {
  enum class Kind { Sample, File, Project, Help };
  Kind kind = Kind::Sample;
  std::string value;  // the file's path, or the project's id

  static Result<Arguments> Parse(const std::vector<std::string>& words);
  static const char* Usage();
};

}  // namespace Mokura
