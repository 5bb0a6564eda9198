#include "engine/storage/UserFolders.h"

#include <glib.h>

namespace Engine {

UserFolders::UserFolders(App&) {
  const char* folder = g_get_user_special_dir(G_USER_DIRECTORY_PICTURES);
  pictures = folder ? folder : g_get_home_dir() + std::string("/Pictures");
}

}  // namespace Engine
