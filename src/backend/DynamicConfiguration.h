#pragma once
#include <string>

namespace Mokura {

// The addresses in use. Developers may change them on a screen of their own.
struct DynamicConfiguration {
  std::string mainHostAddress;       // the web app
  std::string mainDjangoAPIAddress;  // the REST API
  std::string mainLibrary3dAddress, mainLibrary2dAddress;
  bool UseCustomConfig = false;

  // Back to those that Backend started with.
  void SetDefaultAddress();
  void SetDefaultDjangoAPIAddress();
};

}  // namespace Mokura
