#pragma once
#include <string>
#include <string_view>

namespace Mokura {

// The values that differ between deployments: addresses, keys, the edition. They stand in
// resources/settings.json, where a text may use another setting as {name}. The environment variable
// MOKURA_<name> overrides the file, for example MOKURA_server=http://localhost:9000. Any thread.
namespace Settings {

// An unknown name reads as "", 0 or false, with a line in the log.
std::string Text(std::string_view name);
int Number(std::string_view name);
bool Flag(std::string_view name);

// From now on, and for this process alone: programs that it starts hear nothing of it. Before others read.
void Set(const std::string& name, const std::string& value);

}  // namespace Settings

}  // namespace Mokura
