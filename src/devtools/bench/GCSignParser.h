#pragma once
#include <map>
#include <string>

namespace Mokura::DevTools {

// The query of a signed address: "https://host/file?a=1&b=2" gives "https://host/file?a" and "b".
class GCSignParser {
 public:
  static std::map<std::string, std::string> Parse(const std::string& sign);
};

}  // namespace Mokura::DevTools
