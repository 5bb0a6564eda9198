#pragma once
#include "web/WebInterface.h"

namespace Mokura {

// Without a window there is no home page: this tells the app what the page would.
inline void TellApp(const std::string& message, const TextArguments& arguments = {}) {
  auto& shell = Web::WebInterface::Instance();
  WebMessage sent{.path = message, .arguments = arguments, .page = Web::AppPage("Loader.html")};
  shell.OnMessageReceived(*shell.GetComponent<WebView>(), sent);
}

}  // namespace Mokura
