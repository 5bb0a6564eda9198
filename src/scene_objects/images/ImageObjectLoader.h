#pragma once
#include <functional>
#include <string>

#include "backend/Fetcher.h"
#include "engine/physics/Collider.h"
#include "engine/render/Renderer.h"
#include "scene_objects/instances/ObjectFader.h"

namespace Mokura {

// The picture of one image object. The address or the hash say which one it is; they stay what they are when
// the picture can't be had, and the placeholder is shown.
class ImageObjectLoader : public Component {
 public:
  Wired<Renderer> targetRender{"targetRender"};  // shows the picture
  Ref<SceneObject> loader;                       // the mark that shows while a picture is on its way

  bool IsPlaceholder = false;
  Failure problem;  // why there is no picture at the address

  // With `throwEvent` all images of the scene write themselves back.
  void SetImageURL(const std::string& imageURL, bool throwEvent);
  void SetImageHash(const std::string& imageHash, bool throwEvent);
  const std::string& GetImageURL() const { return imageURL; }
  const std::string& GetImageHash() const { return imageHash; }
  TexturePtr LoadedTexture() const { return loadedTexture; }
  const MaterialPtr& TargetMaterial();  // the object's own

  // A picture that the user has chosen, by its address.
  void LoadImageUrld(const std::string& url);
  // One that the user has chosen on the device; the project gets a copy. `path` empty: none after all.
  // `onRead` is called before the picture changes, or tells the user why it stays as it is.
  void IELoadImageGallery(const std::string& path, std::function<void(const Result<void>&)> onRead = {});
  // One that is stored with the project.
  void LoadImageFromServer(const std::string& url, const std::string& imgHash);
  // Ends the load before it. A source that leads nowhere changes nothing.
  void Load(FetchSource source);
  // The device's copy, and the addresses at which the storage servers may have the picture.
  FetchSource SourceOf(const std::string& url) const;

  // Shows the picture in its own proportions.
  void SetTexture(TexturePtr texture);
  void ResetImage();  // shows the placeholder
  static TexturePtr PlaceholderTexture();

  void OnComponentCreated() override;

 private:
  void SetLoading(bool isLoading);
  void FitTo(const Texture& texture);

  std::string imageURL, imageHash;
  Ref<BoxCollider> boxCollider;
  // Of the picture's place and of the collider, as the template has them.
  Vec3 initialScale_{0}, initialBCSize{0};
  FetchSource source_;  // of the picture that is on its way
  TexturePtr loadedTexture;
  PerLife<MaterialPtr> targetMaterial;
  PerLife<Subscription> request_;
};

}  // namespace Mokura
