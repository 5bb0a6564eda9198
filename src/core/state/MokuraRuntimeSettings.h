#pragma once
#include <memory>
#include <string>

#include "core/Engine.h"
#include "engine/data/Record.h"

namespace Mokura {

// What kind of build this is: the record "AppSettings" among the app's resources.
struct MokuraRuntimeSettings {
  enum class EnvironmentType { PROD, DEV };  // DEV: with a canvas for developers
  enum class ExploreType { Native, Webview };

  EnvironmentType Environment = EnvironmentType::PROD;
  ExploreType Explore = ExploreType::Native;
  int Content = 0;
  std::string UrlScheme;  // of the addresses by which web pages send messages to the app
  RECORD_FIELDS(Environment, Explore, Content, UrlScheme)

  inline static bool isDevStart = false;  // the app was started for developers, whatever the record says

  // Null, with a line in the log, when there is no such record.
  static std::shared_ptr<MokuraRuntimeSettings> Load();
};

}  // namespace Mokura
