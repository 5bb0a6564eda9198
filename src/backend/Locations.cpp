/*
 * Turns ids, names and addresses into paths on the device and addresses on the servers. Nearly all
 * lookups end in Fill, which puts names into a pattern and refuses those that are no plain file
 * names. PathOf writes the names as they are behind a folder, AddressOf writes them URL-encoded
 * behind a base. Object ids first pass through NameOf, which finds their category or gives a
 * failure that the lookup returns. A path says nothing about whether its file exists: HasObject
 * asks the caller's function for that.
 */
#include "backend/Locations.h"

#include <algorithm>
#include <initializer_list>

#include "core/project/NameUtility.h"
#include "core/state/GameStatic.h"
#include "core/state/Resources.h"
#include "engine/base/LowerCase.h"
#include "engine/data/Crypto.h"
#include "engine/device/Device.h"
#include "engine/net/Http.h"
#include "engine/scene/App.h"
#include "engine/storage/Storage.h"

namespace Mokura {

namespace {

using Names = std::initializer_list<std::string_view>;

// Gives Fill a writer of the same signature as UrlEncode, for names that stay as they are.
std::string Plain(std::string_view name) { return std::string(name); }

// Puts the names in the place of the pattern's "{}".
Result<std::string> Fill(std::string_view pattern, Names names, std::string (*write)(std::string_view)) {
  std::string filled;
  // "Creations/{}/{}.pmok" with "a" and "a": the first round writes "Creations/a" and leaves
  // "/{}.pmok", the second writes "/a", and the rest is ".pmok". Since the used part of the
  // pattern is cut off, a "{}" inside a name is not filled by the next one.
  for (std::string_view name : names) {
    // The name is checked before it is encoded, so paths and addresses refuse the same names.
    if (!Engine::Storage::IsPlainName(name)) return Failure{"no valid name: \"" + UrlEncode(name) + "\""};
    // Not checked for npos: a pattern needs a "{}" for each name, which the callers in this file
    // have to see to.
    size_t place = pattern.find("{}");
    filled.append(pattern.substr(0, place)).append(write(name));
    pattern.remove_prefix(place + 2);
  }
  return filled.append(pattern);
}

// The folder is joined without a separator: saveData_ ends with "/", while patterns behind home_
// begin with one. The names are only views, so temporaries among them must be made within the call
// itself; they live until the path has been copied.
Result<std::string> PathOf(const std::string& folder, std::string_view pattern, Names names) {
  auto filled = Fill(pattern, names, Plain);
  if (!filled) return filled;
  return folder + *filled;
}

// Only the names are encoded. The base and the pattern keep their slashes and must be valid parts
// of an address already.
Result<std::string> AddressOf(const std::string& base, std::string_view pattern, Names names) {
  auto filled = Fill(pattern, names, UrlEncode);
  if (!filled) return filled;
  return base + *filled;
}

struct ObjectName {
  std::string category, inventoryId;

  std::string PackageFile() const {
    return inventoryId.ends_with(".mok") ? inventoryId : inventoryId + ".mok";
  }
  // Of the id, which the servers' folders carry in full ("@" kept).
  std::string ServerCategory() const {
    // Takes what lies between the first two underscores: "a_chair@2_17" gives "chair@2". Without a
    // second one the count is larger than what is left, and substr stops at the end.
    size_t start = inventoryId.find('_') + 1;
    return inventoryId.substr(start, inventoryId.find('_', start) - start);
  }
};

Result<ObjectName> NameOf(const std::string& objectId) {
  try {
    std::string id = NameUtility::ExtractInventoryId(objectId);
    // ServerCategory relies on this underscore to find where the category starts.
    if (id.find('_') == std::string::npos) return Failure{"no object id: " + UrlEncode(objectId)};
    return ObjectName{NameUtility::ExtractCategoryId(id), id};
  } catch (const NameUtility::NameLimitException& failure) {
    // Lookups report a bad id by their Result, so this exception is turned into a failure here;
    // other exceptions pass through.
    return Failure{failure.what()};
  }
}

std::string UserFolder(const std::string& objectId) {
  return NameUtility::isPublicMokObject(objectId) ? "PublicComponents/" : "UserComponents/";
}

// Objects of the library that the servers keep as packages; the others are bundles or a user's own.
bool IsWebPackage(const std::string& objectId) {
  // This mark outweighs the version: "mokf-chair-v5" is no web package, though "chair-v5" and
  // "chair-V5" are.
  if (objectId.find("mokf-") != std::string::npos) return false;
  return LowerCase(objectId).find("-v5") != std::string::npos;
}

std::string_view LastSegment(std::string_view address) {
  // Without a slash find_last_of gives npos, and npos + 1 is 0, so the whole address is the
  // segment.
  return address.substr(address.find_last_of("/\\") + 1);
}

std::string_view WithoutParameters(std::string_view address) {
  return address.substr(0, address.find_first_of("?#"));
}

// Tells files of the same name apart.
std::string HashOf(std::string_view address) { return Md5Hex(address).substr(0, 16); }

}  // namespace

const Locations& Locations::Instance() { return App::Current().Service<Locations>(); }

// Each platform other than Ios gets the "android" folder.
Locations::Locations(App& app)
    : Locations(app.Service<Storage>().Root(),
                app.Service<Device>().platform == Platform::Ios ? "ios" : "android",
                app.Bindings().FindShared<ContentConfiguration>()) {}

// saveData_ is built from the member home_, because the parameter has been moved from by then.
// This needs home_ to stay declared before saveData_, since members are initialised in the order
// of their declaration.
Locations::Locations(std::string home, std::string platform,
                     std::shared_ptr<const ContentConfiguration> configuration)
    : home_(std::move(home)),
      saveData_(home_ + "/AssetData/"),
      platform_(std::move(platform)),
      configuration_(std::move(configuration)) {}

// Only cuts the text; whether the rest is a valid name is checked by the lookup that gets it.
std::string Locations::WithoutQuery(std::string_view projectId) {
  return std::string(projectId.substr(0, projectId.find('?')));
}

// --- On this device

Result<std::string> Locations::ProjectRecord(std::string_view id) const {
  return PathOf(saveData_, "DBrooms/{}.mokura", {id});
}
Result<std::string> Locations::ProjectFolder(std::string_view id) const {
  return PathOf(saveData_, "Creations/{}", {id});
}
Result<std::string> Locations::ProjectFile(std::string_view id) const {
  return PathOf(saveData_, "Creations/{}/{}.pmok", {id, id});
}
Result<std::string> Locations::ProjectLastView(std::string_view id) const {
  return PathOf(saveData_, "Creations/{}/{}.jpg", {id, id});
}
Result<std::string> Locations::Screenshot(std::string_view projectId) const {
  return PathOf(saveData_, "localFiles/{}.jpg", {projectId});
}
Result<std::string> Locations::Thumbnail(std::string_view projectId) const {
  return PathOf(home_, "/Site/thumbnails/{}.jpg", {projectId});
}
Result<std::string> Locations::ThumbnailMark(std::string_view projectId) const {
  return PathOf(home_, "/Site/thumbnails/{}.replaced", {projectId});
}

Result<std::string> Locations::Package(const std::string& objectId) const {
  auto name = NameOf(objectId);
  if (!name) return name.AsFailure();
  return PathOf(saveData_, "UserComponents/{}/{}", {name->category, name->PackageFile()});
}

Result<std::string> Locations::Bundle(const std::string& objectId) const {
  auto name = NameOf(objectId);
  if (!name) return name.AsFailure();
  // The platform goes through Fill as well, so it has to be a plain name like the others.
  return PathOf(saveData_, "{}/{}/{}.mokura", {platform_, name->category, name->inventoryId});
}

Result<std::string> Locations::PackedPackage(const std::string& objectId) const {
  auto name = NameOf(objectId);
  if (!name) return name.AsFailure();
  return PathOf(Resources::Path("AssetData/objects/"), "{}/{}", {name->category, name->PackageFile()});
}

Result<std::string> Locations::PackedBundle(const std::string& objectId) const {
  auto name = NameOf(objectId);
  if (!name) return name.AsFailure();
  // Unlike the bundles in saveData_, those that came with the app have no platform folder.
  return PathOf(Resources::Path("AssetData/objects/"), "{}/{}.mokura", {name->category, name->inventoryId});
}

Result<std::string> Locations::ObjectIcon(std::string_view file) const {
  // The category comes from the file's own name, so an icon lies in the same folder as the
  // packages of its category.
  return PathOf(saveData_, "UserComponents/{}/{}", {NameUtility::ExtractCategoryId(std::string(file)), file});
}

Result<std::string> Locations::ButtonBundle(std::string_view category) const {
  return PathOf(saveData_, "{}/button/{}.mokura", {platform_, category});
}
Result<std::string> Locations::PackedButtonBundle(std::string_view category) const {
  return PathOf(Resources::Path("AssetData/button/"), "{}.mokura", {category});
}

bool Locations::HasObject(const std::string& objectId,
                          const std::function<bool(const std::string&)>& exists) const {
  // A failed lookup counts as absent, so an invalid id gives false and no error. The function is
  // never asked about a path that wasn't formed.
  auto isThere = [&](const Result<std::string>& path) { return path && exists(*path); };
  if (isThere(Package(objectId)) || isThere(PackedPackage(objectId))) return true;
  // Bundles are a second choice, and only for ids that are no mok objects; for those the packages
  // alone decide.
  return !NameUtility::isMokObject(objectId) &&
         (isThere(Bundle(objectId)) || isThere(PackedBundle(objectId)));
}

Result<std::string> Locations::Texture(const std::string& objectId, std::string_view name, int size) const {
  // The size is part of the name here, even when it is 0: "wood" gives "wood-512.mokura" or
  // "wood-0.mokura".
  return PathOf(saveData_, "UserComponents/{}/{}/{}-" + std::to_string(size) + ".mokura",
                {NameUtility::ExtractMokOwnerId(objectId), objectId, name});
}

std::string Locations::BundleVersions(bool onDevice) const {
  return saveData_ + (onDevice ? "Current" : "") + "AssetBundleUpdateData.mokura";
}

Result<std::string> Locations::Video(std::string_view address) const {
  // The hash covers the whole address with its parameters: "a.mp4?v=1" and "a.mp4?v=2" are both
  // named "a.mp4" but lie in different folders.
  return PathOf(saveData_, "{}/videos/{}/{}",
                {platform_, HashOf(address), LastSegment(WithoutParameters(address))});
}
Result<std::string> Locations::Sounds(std::string_view projectId) const {
  return PathOf(saveData_, "{}/Audio", {projectId});
}
Result<std::string> Locations::Sound(std::string_view projectId, std::string_view address,
                                     int version) const {
  std::string_view name = LastSegment(WithoutParameters(address));
  // Without a dot rfind gives npos, which min turns into the length of the name; the extension is
  // then empty and substr stays within range.
  size_t end = std::min(name.rfind('.'), name.size());
  std::string file = std::string(name.substr(0, end)) + "_" + HashOf(address) + "_" + std::to_string(version);
  return PathOf(saveData_, "{}/Audio/{}", {projectId, file.append(name.substr(end))});
}
Result<std::string> Locations::Picture(std::string_view address) const {
  std::string_view name = LastSegment(WithoutParameters(address));
  return PathOf(saveData_, "Image/{}.mokura", {name.substr(0, name.rfind('.'))});
}
Result<std::string> Locations::ProjectPicture(std::string_view projectId, std::string_view hash) const {
  return PathOf(saveData_, "Creations/{}/images/{}.mokura", {projectId, hash});
}
Result<std::string> Locations::MarkerList(std::string_view bundle) const {
  return PathOf(home_, "/MarkerBundle/{}MarkerData.mokura", {bundle});
}
Result<std::string> Locations::ShortLink(std::string_view hash) const {
  return PathOf(home_, "/MarkerHash/{}.mokr", {hash});
}

Result<std::string> Locations::PromoVideo(std::string_view key) const {
  return PathOf(home_, "/Promos/{}.mp4", {key});
}

Result<std::string> Locations::CustomLogo(std::string_view name) const {
  return PathOf(saveData_, "customLoader/{}.mokura", {name});
}

Result<std::string> Locations::CustomLogoAddress(std::string_view name) const {
  return AddressOf(GameStatic::dynamicStorageServerPath, "Asset/CustomLoader/{}.png", {name});
}

Result<std::string> Locations::SharedFile(std::string_view address) const {
  // Decoded after the cut but before the check in Fill, which so judges the characters that end up
  // in the path. "my%20cat.png" becomes "my cat.png".
  std::string name = UrlDecode(LastSegment(WithoutParameters(address)));
  return PathOf(home_, "/Shared/{}", {name});
}

Result<std::string> Locations::PackedFile(std::string_view address) {
  constexpr std::string_view scheme = "app://";
  // The search starts behind the scheme, whose own slashes would otherwise be found first.
  size_t folderEnd = address.find('/', scheme.size());
  if (!address.starts_with(scheme) || folderEnd == address.npos)
    return Failure{"it didn't come with the app"};
  return PathOf(Resources::Path("AssetData/media/"), "{}/{}",
                {address.substr(scheme.size(), folderEnd - scheme.size()), address.substr(folderEnd + 1)});
}

// --- On the servers

std::string Locations::Api(std::string_view path) const {
  // Without a configuration only the path is left, with no server before it.
  return (configuration_ ? configuration_->DjangoAPIAddress : "") + std::string(path);
}
std::string Locations::ProductionApi(std::string_view path) {
  return GameStatic::DjangoAPIAddress + std::string(path);
}
Result<std::string> Locations::ProjectRecordAddress(std::string_view id) const {
  return AddressOf(Api("/api/v2/creations/"), "{}", {id});
}
Result<std::string> Locations::ClassicSceneAddress(std::string_view id) const {
  return AddressOf(Api("/api/build-data/"), "{}", {id});
}
Result<std::string> Locations::ClassicSceneFileAddress(std::string_view id) const {
  return AddressOf(GameStatic::dynamicStorageServerPath, "BuildData/{}.json", {id});
}

Result<std::string> Locations::ProjectFileAddress(StorageServer server, std::string_view owner,
                                                  std::string_view id) const {
  // Called only for its check of the names; the text is dropped, since the functions below build
  // the address themselves.
  if (auto names = Fill("{}{}", {owner, id}, Plain); !names) return names;
  auto address = server == StorageServer::Main ? GameStatic::GetPmokProjectDynamicAddress
                                               : GameStatic::GetPmokProjectAddress;
  // The names don't pass through AddressOf here, so they are encoded by hand.
  return address(UrlEncode(owner), UrlEncode(id));
}

Result<std::string> Locations::ProjectPictureAddress(std::string_view owner, std::string_view id,
                                                     std::string_view hash) const {
  return AddressOf(GameStatic::dynamicStorageServerPath, "UserProject/{}/{}/images/{}.png",
                   {owner, id, hash});
}

Result<std::string> Locations::PackageAddress(const std::string& objectId) const {
  // Packages of the library lie in another folder, under another form of the category, so they are
  // sent on before the id is taken apart.
  if (IsWebPackage(objectId)) return WebBundleAddress(objectId);
  auto name = NameOf(objectId);
  if (!name) return name.AsFailure();
  return AddressOf(GameStatic::dynamicStorageServerPath + UserFolder(objectId), "{}/{}",
                   {name->category, name->PackageFile()});
}

Result<std::string> Locations::PackageMirrorAddress(const std::string& objectId) const {
  auto name = NameOf(objectId);
  if (!name) return name.AsFailure();
  // The same layout as PackageAddress on the other server, but without the turn to library
  // packages.
  return AddressOf(GameStatic::dynamicStorageServerPathR2 + UserFolder(objectId), "{}/{}",
                   {name->category, name->PackageFile()});
}

Result<std::string> Locations::WebBundleAddress(const std::string& objectId) const {
  auto name = NameOf(objectId);
  if (!name) return name.AsFailure();
  // Uses ServerCategory where the other addresses take the category from NameUtility. There is no
  // platform in it: one package serves both.
  return AddressOf(GameStatic::dynamicStorageServerPath + GameStatic::assetbundleFolderName + "web/", "{}/{}",
                   {name->ServerCategory(), name->PackageFile()});
}

Result<std::string> Locations::LibraryBundleAddress(const std::string& objectId) const {
  // Only bundles have a folder for each platform, so packages have to leave here.
  if (IsWebPackage(objectId)) return WebBundleAddress(objectId);
  auto name = NameOf(objectId);
  if (!name) return name.AsFailure();
  return AddressOf(GameStatic::dynamicStorageServerPath + GameStatic::assetbundleFolderName,
                   "{}/{}/{}.mokura", {platform_, name->category, name->inventoryId});
}

Result<std::string> Locations::BundleAddress(const std::string& objectId) const {
  auto name = NameOf(objectId);
  if (!name) return name.AsFailure();
  return AddressOf(GameStatic::dynamicStorageServerPath + GameStatic::oldAssetBundleFolderName,
                   "{}/{}/{}.mokura", {platform_, name->category, name->inventoryId});
}

Result<std::string> Locations::MarkerListAddress(std::string_view bundle) const {
  return AddressOf(Api("/api/marker/marker-bundle/"), "{}", {bundle});
}

Result<std::string> Locations::TextureAddress(TextureSource source, const std::string& objectId,
                                              std::string_view name, int size) const {
  // Both choices are variables of the same type, so this binds to one of them without a copy.
  auto& base = source == TextureSource::Library ? GameStatic::dynamicStorageServerPathR2
                                                : GameStatic::dynamicStorageServerPath;
  // For "wood", size 512 asks for "wood-512.png" and size 0 for "wood.png".
  return AddressOf(base + UserFolder(objectId),
                   size ? "{}/{}/{}-" + std::to_string(size) + ".png" : "{}/{}/{}.png",
                   {NameUtility::ExtractMokOwnerId(objectId), objectId, name});
}

}  // namespace Mokura
