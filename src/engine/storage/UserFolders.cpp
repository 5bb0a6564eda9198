/*
 * Asks GLib for the user's picture and download folders, and takes the usual name below the home
 * folder where none is set.
 */
#include "engine/storage/UserFolders.h"

#include <glib.h>

namespace Engine {

UserFolders::UserFolders(App&) {
  auto find = [](GUserDirectory kind, const char* usual) {
    const char* folder = g_get_user_special_dir(kind);
    return folder ? folder : g_get_home_dir() + std::string(usual);
  };
  pictures = find(G_USER_DIRECTORY_PICTURES, "/Pictures");
  downloads = find(G_USER_DIRECTORY_DOWNLOAD, "/Downloads");
}

}  // namespace Engine
