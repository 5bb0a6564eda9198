#pragma once
#include <string>

namespace Mokura {

// The deployment's addresses. One instance for the process, bound in the app's container.
struct ContentConfiguration {
  std::string PWAAddress;        // the web app
  std::string DjangoAPIAddress;  // the REST API, without a "/" at its end
  bool IsEducation = false;
  std::string Library3DPWAAddress;  // the web pages of the two libraries
  std::string Library2DPWAAddress;

  static ContentConfiguration FromSettings();
};

}  // namespace Mokura
