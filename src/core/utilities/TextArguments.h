#pragma once
#include <map>
#include <string>

namespace Mokura {

// What a web page or a host app sends along: values by name, all as texts.
using TextArguments = std::map<std::string, std::string>;

// Takes the value over when there is one. False, with an error in the log, when it can't be read as that
// type; the handling of what was sent mostly ends there: `if (!ReadArgument(sent, "type", type)) return;`
bool ReadArgument(const TextArguments& sent, const std::string& name, int& value);
bool ReadArgument(const TextArguments& sent, const std::string& name, float& value);
bool ReadArgument(const TextArguments& sent, const std::string& name, bool& value);  // "true", "False", ...

std::string TextArgument(const TextArguments& sent, const std::string& name);  // "" for a missing one

}  // namespace Mokura
