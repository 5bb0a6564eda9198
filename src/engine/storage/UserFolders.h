#pragma once
#include <string>

namespace Engine {

class App;

// The user's own folders, for what the user wants to keep outside of the app. An app service.
struct UserFolders {
  explicit UserFolders(App&);

  std::string pictures, downloads;  // may not exist yet
};

}  // namespace Engine
