/*
 * Turns the words of the command line into Arguments, or into a Failure whose text tells the user
 * what is wrong. Parse decides by the first word: ParseHost takes over for --host, and --dev has
 * Parse read the rest. Nothing is opened here, so a file's path is passed on unchecked.
 */
#include "app/Arguments.h"

#include "core/state/Resources.h"
#include "engine/data/Json.h"
#include "engine/storage/Files.h"
#include "engine/storage/Storage.h"

namespace Mokura {

std::string Arguments::Usage() { return Files::ReadText(Resources::Path("usage.txt")).ValueOr(""); }

namespace {

Result<Arguments> ParseHost(const std::vector<std::string>& words) {
  if (words.size() < 2 || (words[1] != "view" && words[1] != "scan"))
    return Failure{"--host needs what the host app wants: view or scan"};
  Arguments arguments{Arguments::Kind::Host, words[1]};
  if (words.size() > 2) {
    if (words[2] != "--config") return Failure{"--host takes --config, but not " + words[2]};
    if (words.size() != 4 || !Json::Parse(words[3])) return Failure{"--config needs one text: JSON"};
    arguments.config = words[3];
  }
  // Text that cannot be parsed counts as an empty object, so a view without --config fails here as
  // well. A scan needs no project.
  if (words[1] == "view" && Json::Parse(arguments.config).ValueOr({})["projectId"].ToText().empty())
    return Failure{"--host view needs a project: --config '{\"projectId\": \"ID\"}'"};
  return arguments;
}

}  // namespace

Result<Arguments> Arguments::Parse(const std::vector<std::string>& words) {
  if (words.empty()) return Arguments{};
  const std::string& first = words[0];
  if (first == "--help" || first == "-h") return Arguments{Kind::Help};
  if (first == "--dev") {
    // "--dev" alone gives the home page with the flag set, and a failure in the rest is passed on
    // unchanged.
    auto others = Parse({words.begin() + 1, words.end()});
    if (others) others->isForDevelopers = true;
    return others;
  }
  if (first == "--host") return ParseHost(words);
  if (first.starts_with("-") && first != "--project") return Failure{"there is no option " + first};
  // "--project" counts as a word itself. With "a b", one word is expected, and the message asks
  // about b.
  size_t expected = first == "--project" ? 2 : 1;
  if (words.size() < expected) return Failure{"--project needs the project's id"};
  if (words.size() > expected)
    return Failure{"only one project can be opened: what is " + words[expected] + "?"};
  if (first != "--project") return Arguments{Kind::File, first};
  if (!Storage::IsPlainName(words[1])) return Failure{"\"" + words[1] + "\" is no project id"};
  return Arguments{Kind::Project, words[1]};
}

}  // namespace Mokura
