/*
 * Points the product site at the test server, binds the markers' API to the app and offers helpers
 * that put marker lists, pictures and projects into the server's folder as plain files. A test
 * writes what the server shall know, lets the app fetch it and can then count the requests.
 */
#pragma once
#include "backend/BackendFixture.h"
#include "core/events/EventManager.h"
#include "core/events/MarkerScanEvents.h"
#include "engine/images/Picture.h"
#include "engine/storage/Preferences.h"
#include "markers/users/MobileMarkerAPI.h"

namespace Mokura::Markers {

// The app with a server that knows users' markers.
class UserMarkersFixture : public BackendFixture {
 public:
  UserMarkersFixture() {
    // The variable belongs to the whole process, so the destructor takes it away again; tests that
    // run later would otherwise see this server's address.
    setenv("MOKURA_productSite", server.At("").c_str(), 1);
    MobileMarkerAPI::Bind(*app);
    backend();
  }
  ~UserMarkersFixture() override { unsetenv("MOKURA_productSite"); }

  static std::string Record(const std::string& id, const std::string& project, const std::string& time = "1",
                            const std::string& owner = "ann") {
    // The arguments go in unescaped, so a quote or a backslash in one of them would break the
    // JSON.
    return R"({"id_marker":")" + id + R"(","id_project":")" + project + R"(","path":"{server}/storage/)" +
           id + R"(.jpg","marker_bundle_id":")" + owner + R"(","update_at":")" + time + R"(","owner":null})";
  }
  void Write(const std::string& name, const std::string& content) {
    ASSERT_TRUE(Files::Write(OnServer(name), content));
  }
  void AddPicture(const std::string& id, int width = 8, int height = 6, Color color = Color::White) {
    ASSERT_TRUE(Files::Write(OnServer("storage/" + id + ".jpg"), EncodeJpeg(Picture(width, height, color))));
  }
  void AddProject(const std::string& id) {
    Write("api/v2/creations/" + id + ".json", R"({"ID":")" + id + "\"}");
  }
  std::string MarkersOf(const std::string& user) { return "api/v2/markers/retrieve/all/" + user + ".json"; }
  std::string OnPhone(const std::string& name) const { return folder.Path() + "/home/" + name; }

  // Compares whole entries: a longer path that merely begins with this one isn't counted.
  int CountRequests(const std::string& path) const {
    auto all = server.Requests();
    return int(std::count(all.begin(), all.end(), "GET " + path));
  }
};

}  // namespace Mokura::Markers
