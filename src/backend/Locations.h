#pragma once
#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "core/Engine.h"
#include "core/state/ContentConfiguration.h"
#include "engine/base/Result.h"

namespace Engine {
class App;
}

namespace Mokura {

// Where everything lies, on this device and on the servers. The ids and names come from web pages, QR codes
// and other people's projects: each must be one plain file name, else there is no such place. Addresses come
// out encoded.
class Locations {
 public:
  // Those of the running app, an app service.
  static const Locations& Instance();
  explicit Locations(App& app);
  // `home`: the folder of the app's files. `configuration` is read anew at each call, and may be null.
  Locations(std::string home, std::string platform,
            std::shared_ptr<const ContentConfiguration> configuration);

  // "id?action=scan" -> "id"
  static std::string WithoutQuery(std::string_view projectId);

  // --- On this device
  const std::string& Home() const { return home_; }          // without a "/" at its end
  const std::string& SaveData() const { return saveData_; }  // ends with "/"
  const std::string& Platform() const { return platform_; }  // the folder of bundles for this device

  Result<std::string> ProjectRecord(std::string_view id) const;
  Result<std::string> ProjectFolder(std::string_view id) const;
  Result<std::string> ProjectFile(std::string_view id) const;
  // How its maker saw it last; written with it.
  Result<std::string> ProjectLastView(std::string_view id) const;
  Result<std::string> Screenshot(std::string_view projectId) const;
  // Taken for publishing, and which of the project's own pictures it stands in for.
  Result<std::string> Thumbnail(std::string_view projectId) const;
  Result<std::string> ThumbnailMark(std::string_view projectId) const;

  // Objects: a user's package, and a bundle of the built-in library. Bundles may be stored as packages too.
  Result<std::string> Package(const std::string& objectId) const;
  Result<std::string> Bundle(const std::string& objectId) const;
  // The same of objects that came with the app.
  Result<std::string> PackedPackage(const std::string& objectId) const;
  Result<std::string> PackedBundle(const std::string& objectId) const;
  Result<std::string> ObjectIcon(std::string_view file) const;
  // The pictures of a category's built-in objects, for the buttons of the object library.
  Result<std::string> ButtonBundle(std::string_view category) const;
  Result<std::string> PackedButtonBundle(std::string_view category) const;
  bool HasObject(const std::string& objectId, const std::function<bool(const std::string&)>& exists) const;
  Result<std::string> Texture(const std::string& objectId, std::string_view name, int size) const;
  std::string BundleVersions(bool onDevice) const;  // of the bundles on this device, or the latest ones

  Result<std::string> Video(std::string_view address) const;     // also its thumbnail
  Result<std::string> Sounds(std::string_view projectId) const;  // the folder
  Result<std::string> Sound(std::string_view projectId, std::string_view address, int version) const;
  Result<std::string> Picture(std::string_view address) const;  // one that a user has uploaded
  // One that belongs to a project.
  Result<std::string> ProjectPicture(std::string_view projectId, std::string_view hash) const;
  Result<std::string> MarkerList(std::string_view bundle) const;
  Result<std::string> ShortLink(std::string_view hash) const;
  // A file that the user wants to hand on, by the last part of its address. Nothing of the app's lies there.
  Result<std::string> SharedFile(std::string_view address) const;
  Result<std::string> PromoVideo(std::string_view key) const;
  Result<std::string> CustomLogo(std::string_view name) const;  // for the loading screens

  // "app://folder/file.ogg": a picture, sound or video that came with the app. Other addresses have no such
  // file.
  static Result<std::string> PackedFile(std::string_view address);

  // --- On the servers
  std::string Api(std::string_view path) const;  // of the REST API: Api("/api/shorten_link/")
  // The same on the production server, whatever address a developer has set.
  static std::string ProductionApi(std::string_view path);
  Result<std::string> ProjectRecordAddress(std::string_view id) const;
  Result<std::string> ClassicSceneAddress(std::string_view id) const;  // from the REST API
  Result<std::string> ClassicSceneFileAddress(std::string_view id) const;
  enum class StorageServer { Main, Older };
  Result<std::string> ProjectFileAddress(StorageServer server, std::string_view owner,
                                         std::string_view id) const;

  Result<std::string> ProjectPictureAddress(std::string_view owner, std::string_view id,
                                            std::string_view hash) const;

  Result<std::string> PackageAddress(const std::string& objectId) const;
  Result<std::string> PackageMirrorAddress(const std::string& objectId) const;  // only of users' packages
  Result<std::string> WebBundleAddress(
      const std::string& objectId) const;  // a package of the built-in library
  Result<std::string> LibraryBundleAddress(const std::string& objectId) const;
  Result<std::string> BundleAddress(const std::string& objectId) const;  // older
  Result<std::string> MarkerListAddress(std::string_view bundle) const;
  Result<std::string> CustomLogoAddress(std::string_view name) const;
  enum class TextureSource { Library, Main };
  // `size` 0: the full picture.
  Result<std::string> TextureAddress(TextureSource source, const std::string& objectId, std::string_view name,
                                     int size) const;

 private:
  std::string home_, saveData_, platform_;
  std::shared_ptr<const ContentConfiguration> configuration_;
};

}  // namespace Mokura
