#pragma once
#include <string>

#include "scene_objects/images/ImageObjectLoader.h"
#include "scene_objects/instances/CreationComponentManager.h"
#include "scene_objects/instances/CreationInstanceImage.h"

// Makes the image objects: flat pictures in the world.
class ImageManager
    : public Mokura::BuildMode::CreationManagerOf<Mokura::BuildMode::CreationInstanceImage, ImageObjectData> {
 public:
  Ref<SceneObject> imageHolder;  // their parent
  Ref<ImageObjectLoader> selectedImage;

  void Constructor(SceneProjectDataManager& dataManager,
                   Ref<Mokura::SimpleBuildMode::IEditorHub> creationManager) {
    CreationComponentManager::Constructor(dataManager);
    creationManager_ = creationManager;
  }

  ImageObjectLoader& Create(const ImportSettings& settings);  // becomes the selected one
  // Host and room say where the project's own pictures are; an empty room is the current project.
  void LoadData(const Records& imageData, const std::string& hostID, const std::string& roomID,
                bool loadUniqueData, const SceneInfoDataPtr& sceneInfoData, SceneObject* imageParent);
  void SetImageUrl(const std::string& imgUrl);  // of the selected one
  static TexturePtr GetPlaceholderTexture() { return ImageObjectLoader::PlaceholderTexture(); }

  void OnCheckWiring(WiringCheck& check) const override { check.Need("imageHolder", imageHolder); }
  ImageManager() { progressShare = 0.7f; }

 private:
  void SetUpNew(SceneObject& object) override;
  SceneObject* Build(ImageObjectData& record, SceneObject& parent, size_t index) override;
  FetchSource ProjectPicture(const std::string& hash) const;

  Ref<Mokura::SimpleBuildMode::IEditorHub> creationManager_;
  std::string hostID_, roomID_;  // of the project that is loaded
  int imgID = 0;                 // images made for the editor
};
