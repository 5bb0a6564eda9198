/*
 * Keeps one small texture for each distinct picture, found by the hash of its PNG data, together
 * with the ids of the scenes that show it. SetImageTexture2D scales and hashes a picture, moves
 * the scene from its old image to the new one and announces the change. An image goes when its
 * last scene leaves; one loaded without a scene stays until EvaluateUnusedThumbnails.
 */
#include "core/project/SceneThumbnailManager.h"

#include <algorithm>

#include "core/events/EventManager.h"
#include "core/events/ProjectSceneEvents.h"
#include "engine/data/Crypto.h"

namespace Mokura {

namespace {

constexpr int thumbnailSize = 100;  // pixels

bool Contains(const std::vector<std::string>& list, const std::string& item) {
  return std::find(list.begin(), list.end(), item) != list.end();
}

}  // namespace

SceneThumbnailManager::ImageModel* SceneThumbnailManager::FindHash(const std::string& hash) {
  auto found = std::find_if(images_.begin(), images_.end(), [&](auto& image) { return image.hash == hash; });
  return found == images_.end() ? nullptr : &*found;
}

// The first texture for a hash is kept and a later one dropped. The image starts without scenes;
// SetImageTextureOwner adds them.
void SceneThumbnailManager::LoadImage(const std::string& hash, TexturePtr texture) {
  if (!FindHash(hash)) images_.push_back({hash, std::move(texture), {}});
}

void SceneThumbnailManager::SetImageTextureOwner(const std::string& sceneId, const std::string& imageHash) {
  ImageModel* image = FindHash(imageHash);
  if (image && !Contains(image->sceneId, sceneId)) image->sceneId.push_back(sceneId);
}

std::string SceneThumbnailManager::SetImageTexture2D(const std::string& sceneId, const Picture& picture) {
  Picture thumbnail = Resized(picture, thumbnailSize, thumbnailSize);
  std::string hash = Md5Hex(EncodePng(thumbnail));
  // The same picture for the same scene changes nothing, so no event is raised.
  if (ImageModel* same = FindHash(hash); same && Contains(same->sceneId, sceneId)) return hash;

  // The scene leaves its old image first, so that it never belongs to two. This may remove
  // entries, which is why the hash is looked up again below.
  RemoveSceneId(sceneId);
  if (!FindHash(hash)) {
    auto texture = std::make_shared<Texture>(std::move(thumbnail), hash);
    texture->wrap = TextureWrap::Clamp;
    LoadImage(hash, std::move(texture));
  }
  SetImageTextureOwner(sceneId, hash);
  Raise(CaptureSceneThumbnailEvent(sceneId, GetTextureData(hash)));
  return hash;
}

void SceneThumbnailManager::RemoveSceneId(const std::string& sceneId) {
  // Only an image that loses this scene just now can be removed; those that had no scenes before
  // stay.
  std::erase_if(images_, [&](ImageModel& image) {
    return std::erase(image.sceneId, sceneId) > 0 && image.sceneId.empty();
  });
}

void SceneThumbnailManager::EvaluateUnusedThumbnails() {
  std::erase_if(images_, [](const ImageModel& image) { return image.sceneId.empty(); });
}

TexturePtr SceneThumbnailManager::GetTextureData(const std::string& textureHash) const {
  auto* image = const_cast<SceneThumbnailManager*>(this)->FindHash(textureHash);
  return image ? image->texture : nullptr;
}

}  // namespace Mokura
