#pragma once
#include <map>
#include <string>
#include <string_view>

namespace Engine {

// What a page tells the app by navigating to an address of a registered scheme, such as
// "mokura://view?projectId=abc".
struct WebMessage {
  std::string raw, scheme, path;
  std::map<std::string, std::string> arguments;
  std::string page;  // the address of the page that sent it

  // Pages rely on how addresses inside of arguments arrive: without their "://", and cut off at the next "?"
  // or "=". A key that occurs again gets its values joined with ",".
  static WebMessage Parse(std::string_view address);
};

}  // namespace Engine
