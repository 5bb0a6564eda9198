/*
 * Gets the picture of one image object from an address, from the project's store or from a file on
 * the device, and shows it on a material of the object's own. `LoadImageUrld` and
 * `LoadImageFromServer` note what is wanted and go through `SourceOf` and `Load`;
 * `IELoadImageGallery` reads, hashes and copies a file in the background instead. Successful loads
 * of both sorts end in `SetTexture`, which also serves the placeholder. They share `request_`, so
 * a new load ends the one before it.
 */
#include "scene_objects/images/ImageObjectLoader.h"

#include <algorithm>

#include "backend/Locations.h"
#include "backend/projects/CurrentProject.h"
#include "core/events/EventManager.h"
#include "core/events/ImageEditEvents.h"
#include "core/project/FilesBeingRead.h"
#include "core/state/GameStatic.h"
#include "core/utilities/ExplainUnwritten.h"
#include "core/utilities/MokuraUtility.h"
#include "engine/base/Logger.h"
#include "engine/images/Photo.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "engine/tasks/Background.h"
#include "scene_objects/ProjectPicture.h"
#include "scene_objects/ResourcePicture.h"

namespace Mokura {

namespace {

// Reads a picture no larger than this device shall show it. For other threads.
auto PictureReader(App& app) {
  // The preferences are read here, by the caller's thread; the returned function carries just a
  // number. `limit` stays 0 when the device level is unknown or the recommended size isn't below
  // `endless`.
  auto& preferences = app.Service<Preferences>();
  int limit = 0;
  if (preferences.Has("DeviceLevel")) {
    constexpr int endless = 1 << 20;
    int size =
        MokuraUtility::RecommendTextureSize(preferences.GetInt("DeviceLevel"), endless, endless, false).width;
    if (size < endless) limit = size;
  }
  return [limit](ByteView file) { return ReadProjectPicture(file, limit); };
}

struct Chosen {
  TexturePtr texture;
  std::string hash;
};

// Puts a picture among those of the open project, from where it is loaded the next time. For other threads.
auto PictureKeeper() {
  // Project and places are captured by value, so that the file still goes to the project that was
  // open at the start if another is opened meanwhile. Without an open project nothing is written,
  // and that counts as success.
  return [projectId = CurrentProject().ID, places = Locations::Instance()](const std::string& hash,
                                                                           const Bytes& file) {
    if (projectId.empty()) return Result<void>();
    Result<std::string> path = places.ProjectPicture(projectId, hash);
    return path ? Files::Write(*path, file) : path.AsFailure();
  };
}

// Failures are in words for the user; the log says more.
template <class Reader, class Keeper>
Result<Chosen> ReadChosen(const std::string& path, const Reader& readPicture, const Keeper& keep) {
  auto fail = [](const char* message, const std::string& reason) {
    Logger::Warning(reason);
    return Failure{message};
  };
  Result<Bytes> file = Files::Read(path);
  if (!file) return fail("This file can't be read", file.Error());
  Result<Picture> picture = readPicture(*file);
  if (!picture) {
    return fail(picture.Is(Cause::TooLarge)
                    ? "This picture is too large: choose one with fewer pixels"
                    : "This file can't be shown: choose an undamaged PNG, JPEG or GIF picture",
                picture.Error());
  }
  // The hash is that of these PNG bytes, not of the chosen file, so it belongs to what is stored.
  // They must be made before `Take` hands the pixels to the texture.
  Bytes png = EncodePng(*picture);
  Chosen chosen{MakeProjectTexture(picture.Take()), MokuraUtility::GetImageHash(png)};
  Result<void> kept = keep(chosen.hash, png);
  // Without the copy the hash would lead to no file the next time, so the whole choice fails and
  // the new texture is dropped.
  if (!kept) {
    return Failure{ExplainUnwritten("The picture can't be copied into the project.", kept.AsFailure())};
  }
  return chosen;
}

// Weak: the images that show the texture keep it alive, and when the last owner is gone
// `PlaceholderTexture` loads it anew.
std::weak_ptr<Texture> placeholder;  // all images share it

// Empty when the address has no such part.
std::string WithBase(const std::string& address, const std::string& from, const std::string& to) {
  size_t place = from.empty() ? std::string::npos : address.find(from);
  return place == std::string::npos ? "" : std::string(address).replace(place, from.size(), to);
}

}  // namespace

void ImageObjectLoader::OnComponentCreated() {
  // Called for its effects: the object gets its own material, and the template's sizes are noted
  // before a picture changes them.
  TargetMaterial();
  // An active mark at this point means that the copied object was still waiting, so the copy
  // starts a request of its own from `source_`.
  bool isCopiedWhileLoading = loader && loader->IsActiveSelf();
  if (isCopiedWhileLoading) Load(source_);
}

const MaterialPtr& ImageObjectLoader::TargetMaterial() {
  if (*targetMaterial) return *targetMaterial;
  const Material* original = targetRender->GetMaterial();
  *targetMaterial = original ? std::make_shared<Material>(*original) : std::make_shared<Material>();
  (*targetMaterial)->enableInstancing = true;
  targetRender->SetMaterial(*targetMaterial);
  // Sizes are taken only while the collider is unknown. Later `FitTo` may have changed them, and
  // measuring again would take a fitted size for the template's.
  if (!boxCollider) {
    boxCollider = GetComponent<BoxCollider>();
    initialBCSize = boxCollider ? boxCollider->size : Vec3(0);
    initialScale_ = targetRender->Owner().LocalScale();
  }
  return *targetMaterial;
}

void ImageObjectLoader::SetImageURL(const std::string& url, bool throwEvent) {
  imageURL = url;
  if (throwEvent) Raise(ImageEditEvents::SetImageUrlEvent(url));
}

void ImageObjectLoader::SetImageHash(const std::string& hash, bool throwEvent) {
  imageHash = hash;
  if (throwEvent) Raise(ImageEditEvents::SetImageHashEvent(hash));
}

// --- Loading

void ImageObjectLoader::LoadImageUrld(const std::string& url) {
  // As in the other two loads that a caller can choose, one of hash and address is emptied, so
  // that just one of them names the picture.
  SetImageHash("", true);
  SetImageURL(url, true);
  Load(SourceOf(url));
}

void ImageObjectLoader::LoadImageFromServer(const std::string& url, const std::string& imgHash) {
  SetImageURL("", true);
  SetImageHash(imgHash, true);
  // The address serves this load only; what the object keeps is the hash.
  Load(SourceOf(url));
}

FetchSource ImageObjectLoader::SourceOf(const std::string& url) const {
  if (url.empty()) return {};
  FetchSource source{"", {url}};
  if (url.find("mok2d-") != std::string::npos) {
    source.path = Locations::Instance().Picture(url).ValueOr("");
  }
  // The servers that deliver pictures fastest stand in front of the one that has them all.
  const std::string& delivery = GameStatic::storageServerPathDigitalOcean;
  const std::string& storage = GameStatic::dynamicStorageServerPath;
  // If delivery is `a.cdn.b` and storage is `store`, the origin is `a.b`. Then `a.cdn.b/p` and
  // `a.b/p` both become `store/p`, with `a.b/p` as the second address. An address with none of
  // these parts stays as it is and gets no second one.
  std::string origin = WithBase(delivery, ".cdn.", ".");
  if (origin.empty()) origin = delivery;
  std::string& first = source.addresses[0];
  for (const std::string& base : {delivery, origin}) {
    std::string moved = WithBase(first, base, storage);
    if (moved.empty()) continue;
    first = moved;
    break;
  }
  std::string second = origin.empty() ? "" : WithBase(first, storage, origin);
  // `first` refers into `addresses`, and this push_back may move the elements: don't use it
  // afterwards.
  if (!second.empty() && second != first) source.addresses.push_back(second);
  return source;
}

void ImageObjectLoader::Load(FetchSource source) {
  request_->End();
  // Kept apart from the argument, which is moved away below, because a copy of this object may
  // have to start the load again.
  source_ = source;
  problem = {};
  bool leadsSomewhere = !source.path.empty() || !source.addresses.empty();
  SetLoading(leadsSomewhere);
  if (!leadsSomewhere) return;
  auto done = [this](const Result<TexturePtr>& picture) {
    if (picture) return SetTexture(*picture);
    problem = picture.AsFailure();
    Logger::Warning("no picture for " + Owner().Name() + ": " + picture.Error());
    ResetImage();
  };
  // Captures no `this`, because the reader is made for other threads; only `done` touches the
  // object.
  auto read = [readPicture = PictureReader(GetApp())](Bytes file) -> Result<TexturePtr> {
    Result<Picture> picture = readPicture(file);
    if (!picture) return picture.AsFailure();
    return MakeProjectTexture(picture.Take());
  };
  *request_ = GetApp().Service<Fetcher>().Fetch(std::move(source), read, done);
}

void ImageObjectLoader::IELoadImageGallery(const std::string& path,
                                           std::function<void(const Result<void>&)> onRead) {
  request_->End();
  SetLoading(!path.empty());
  if (path.empty()) return;
  // Ending `request_` doesn't stop the background work. It clears this flag, and the result is
  // dropped when it arrives, though the copy may be in the project by then.
  auto isWanted = std::make_shared<bool>(true);
  auto reading = std::make_shared<Subscription>(GetApp().Service<FilesBeingRead>().Add());
  *request_ = Subscription([isWanted, reading] {
    *isWanted = false;
    reading->End();
  });
  auto read = [path, readPicture = PictureReader(GetApp()), keep = PictureKeeper()] {
    return ReadChosen(path, readPicture, keep);
  };
  RunInBackground(*this, read, [this, isWanted, onRead](Result<Chosen> chosen) {
    // Must be asked before the next line, which clears the same flag and also ends the entry in
    // `FilesBeingRead`, so that `onRead` runs after that.
    if (!*isWanted) return;
    request_->End();
    if (onRead) onRead(chosen ? Result<void>() : chosen.AsFailure());
    // Address and hash are untouched here, so an earlier picture stays with its own; the
    // placeholder comes only if there was none.
    if (!chosen) return loadedTexture ? SetLoading(false) : ResetImage();
    SetImageURL("", true);
    SetImageHash(chosen->hash, true);
    SetTexture(chosen->texture);
  });
}

// --- Showing

void ImageObjectLoader::SetTexture(TexturePtr texture) {
  request_->End();  // an older picture must not take its place
  SetLoading(false);
  if (!texture) return;
  // `texture` isn't null by now, so it can't match a placeholder that has expired.
  IsPlaceholder = texture == placeholder.lock();
  loadedTexture = texture;
  TargetMaterial()->SetMainTexture(texture);
  if (auto* fader = GetComponent<ObjectFader>()) fader->ReassignFadeMaterial();
  FitTo(*texture);
  Raise(ImageEvents::ImageTextureLoaded(texture));
}

// Within the place that the template gives a picture.
void ImageObjectLoader::FitTo(const Texture& texture) {
  // Starts from the template's scale, not the current one, or each new picture would shrink the
  // last result. In a place of 1 by 1, 400 x 200 pixels give the proportion 2 and a height of 0.5;
  // 200 x 400 give a width of 0.5. `TargetMaterial` must have run, since it notes that scale.
  Vec3 scale = initialScale_;
  float proportion = float(texture.Width()) / texture.Height();
  if (proportion < 1) {
    scale.x = scale.y * proportion;
  } else if (proportion > 1) {
    scale.y = scale.x / proportion;
  } else {
    scale.x = scale.y = std::max(scale.x, scale.y);
  }
  targetRender->Owner().SetLocalScale(scale);
  // The collider shrinks by the same ratio: {1, 1, 0.02} becomes {1, 0.5, 0.02} for a picture
  // twice as wide as high.
  if (boxCollider) boxCollider->size = initialBCSize * (scale / initialScale_);
}

void ImageObjectLoader::ResetImage() { SetTexture(PlaceholderTexture()); }

TexturePtr ImageObjectLoader::PlaceholderTexture() {
  TexturePtr texture = placeholder.lock();
  if (texture) return texture;
  texture = LoadResourcePicture("image-placeholder");
  placeholder = texture;
  return texture;
}

void ImageObjectLoader::SetLoading(bool isLoading) {
  if (loader) loader->SetActive(isLoading);
}

}  // namespace Mokura
