#pragma once
#include <string>

#include "scene_objects/images/ImageObjectLoader.h"
#include "scene_objects/instances/CreationComponentManager.h"
#include "scene_objects/instances/CreationInstanceImage.h"

namespace Mokura {

// Makes the image objects: flat pictures in the world.
class ImageManager : public CreationManagerOf<CreationInstanceImage, ImageObjectData> {
 public:
  Wired<SceneObject> imageHolder{"imageHolder"};  // their parent
  Ref<ImageObjectLoader> selectedImage;

  void Constructor(SceneProjectDataManager& dataManager, Ref<IEditorHub> creationManager) {
    CreationComponentManager::Constructor(dataManager);
    creationManager_ = creationManager;
  }

  ImageObjectLoader& Create(const ImportSettings& settings);  // becomes the selected one
  // Host and room say where the project's own pictures are; an empty room is the current project.
  RoutineHandle LoadData(const Records& imageData, const std::string& hostID, const std::string& roomID,
                         bool loadUniqueData, const SceneInfoDataPtr& sceneInfoData,
                         SceneObject* imageParent);
  void SetImageUrl(const std::string& imgUrl);  // of the selected one
  static TexturePtr GetPlaceholderTexture() { return ImageObjectLoader::PlaceholderTexture(); }

  ImageManager() { progressShare = 0.7f; }

 private:
  void SetUpNew(SceneObject& object) override;
  SceneObject* Build(ImageObjectData& record, SceneObject& parent, size_t index) override;
  FetchSource ProjectPicture(const std::string& hash) const;

  Ref<IEditorHub> creationManager_;
  std::string hostID_, roomID_;  // of the project that is loaded
  int imgID = 0;                 // images made for the editor
};

}  // namespace Mokura
