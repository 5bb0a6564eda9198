#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/data/Record.h"

namespace Mokura {

// What a build of the app is: resources/AppSettings.json.
struct MokuraRuntimeSettings {
  enum EnvironmentType { PROD, DEV };
  enum ExploreType { Native, Webview };

  EnvironmentType Environment = PROD;
  ExploreType Explore = Native;
  int Content = 0;
  std::string UrlScheme;  // of the messages from the web application's pages

  RECORD_FIELDS(Environment, Explore, Content, UrlScheme)

  static MokuraRuntimeSettings Load();
};

}  // namespace Mokura
