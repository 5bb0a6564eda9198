#pragma once
#include <memory>
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/render/Texture.h"
#include "engine/scene/Component.h"

namespace Mokura {

// The small pictures of project scenes, in memory. Scenes with the same picture share one, named by the hash
// of its PNG encoding. A picture goes with its last owner.
class SceneThumbnailManager : public Component {
 public:
  struct ImageModel {
    std::string hash;
    TexturePtr texture;
    std::vector<std::string> sceneId;  // the scenes that show it
  };

  const std::vector<ImageModel>& Images() const { return images_; }
  // A picture out of a project file; it has no owner yet. The first one under a hash is kept.
  void LoadImage(const std::string& hash, TexturePtr texture);
  void SetImageTextureOwner(const std::string& sceneId, const std::string& imageHash);
  // A new picture of a scene, of any size; returns its hash.
  std::string SetImageTexture2D(const std::string& sceneId, const Picture& picture);
  void RemoveSceneId(const std::string& sceneId);
  void EvaluateUnusedThumbnails();
  TexturePtr GetTextureData(const std::string& textureHash) const;

  void OnComponentDestroyed() override { images_.clear(); }

 private:
  ImageModel* FindHash(const std::string& hash);
  std::vector<ImageModel> images_;
};

}  // namespace Mokura
