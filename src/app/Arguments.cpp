#include "app/Arguments.h"

#include "engine/storage/Storage.h"

namespace Mokura {

const char* Arguments::Usage() {
  return "usage: ./run                  open the sample project\n"
         "       ./run FILE.pmok        open a project file\n"
         "       ./run --project ID     fetch a project from the servers and open it\n"
         "       ./run --help           show this text\n"
         "\n"
         "MOKURA_DEVICE=phone|tablet|desktop chooses the device that the window stands for.\n";
}

Result<Arguments> Arguments::Parse(const std::vector<std::string>& words) {
  if (words.empty()) return Arguments{};
  const std::string& first = words[0];
  size_t expected = first == "--project" ? 2 : 1;
  if (first == "--help" || first == "-h") return Arguments{Kind::Help};
  if (first.starts_with("-") && first != "--project") return Failure{"there is no option " + first};
  if (words.size() < expected) return Failure{"--project needs the project's id"};
  if (words.size() > expected)
    return Failure{"only one project can be opened: what is " + words[expected] + "?"};
  if (first != "--project") return Arguments{Kind::File, first};
  if (!Storage::IsPlainName(words[1])) return Failure{"\"" + words[1] + "\" is no project id"};
  return Arguments{Kind::Project, words[1]};
}

}  // namespace Mokura
