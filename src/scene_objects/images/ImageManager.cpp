/*
 * Makes image objects from one template, singly for the editor or in bulk from a project's
 * records. `LoadData` stores host and room before the inherited loop starts, because `Build` needs
 * them to find pictures that are known only by their hash. `Create` selects its object, and
 * `SetImageUrl` then works on that one.
 */
#include "scene_objects/images/ImageManager.h"

#include "backend/Locations.h"
#include "backend/projects/CurrentProject.h"
#include "engine/base/Logger.h"
#include "scene_objects/annotations/Billboard.h"

namespace Mokura {

ImageObjectLoader& ImageManager::Create(const ImportSettings& settings) {
  SceneObject& image = CreateFrom(*GetApp().LoadTemplate("ImageObject"), imageHolder.Get(), settings);
  selectedImage = image.GetComponent<ImageObjectLoader>();
  return *selectedImage;
}

void ImageManager::SetUpNew(SceneObject& object) {
  // Counts from 1 without padding: the first is Img_1, while `Build` calls the object of the first
  // record Img_000.
  object.SetName("Img_" + std::to_string(++imgID));
  object.GetComponent<ImageObjectLoader>()->TargetMaterial()->name = object.Name();
}

void ImageManager::SetImageUrl(const std::string& imgUrl) {
  auto project = dataManager->GetProjectScene();
  if (!project || !selectedImage) return;
  if (creationManager_) {
    // Runs while the object still has its old address and hash; `LoadImageUrld` replaces both at
    // once.
    creationManager_->SceneActivities().RecordImageActivity(selectedImage->Owner(),
                                                            project->currentSceneFileId);
  }
  selectedImage->LoadImageUrld(imgUrl);
}

RoutineHandle ImageManager::LoadData(const Records& imageData, const std::string& hostID,
                                     const std::string& roomID, bool loadUniqueData,
                                     const SceneInfoDataPtr& sceneInfoData, SceneObject* imageParent) {
  hostID_ = hostID;
  // Both must stay as they are until the loop has ended, since `Build` reads them in later frames
  // too.
  roomID_ = roomID.empty() ? CurrentProject().ID : roomID;
  return Load(imageData, {loadUniqueData, sceneInfoData, imageParent ? imageParent : imageHolder.Get()});
}

SceneObject* ImageManager::Build(ImageObjectData& record, SceneObject& parent, size_t index) {
  SceneObject& image = Instantiate(*GetApp().LoadTemplate("ImageObject"), &parent);
  image.SetName(Numbered("Img_", index));
  if (record.facingCamera) {
    image.AddComponent<Billboard>().SetAdjustScaleParameter(false);
    image.Child(0)->SetLocalRotation(Identity);  // a billboard's front is its -z side
  }
  auto& loader = *image.GetComponent<ImageObjectLoader>();
  loader.SetImageURL(record.imageURL, false);
  loader.SetImageHash(record.imgHash, false);
  // The address wins when a record has both. With neither, the source is empty, and `Load` leaves
  // the object as the template made it.
  loader.Load(record.imageURL.empty() ? ProjectPicture(record.imgHash) : loader.SourceOf(record.imageURL));
  return &image;
}

// The device's copy, else the server's.
FetchSource ImageManager::ProjectPicture(const std::string& hash) const {
  if (hash.empty() || roomID_.empty()) return {};
  const Locations& places = Locations::Instance();
  FetchSource source;
  if (auto path = places.ProjectPicture(roomID_, hash)) {
    source.path = *path;
  } else {
    // No reason to give up: the server's address may still be added below.
    Logger::Warning(path.Error());
  }
  auto address = places.ProjectPictureAddress(hostID_, roomID_, hash);
  if (!hostID_.empty() && address) source.addresses.push_back(*address);
  return source;
}

}  // namespace Mokura
