#include "scene_objects/instances/CreationInstanceImage.h"

#include "core/events/ImageEditEvents.h"
#include "scene_objects/images/ImageObjectLoader.h"

namespace Mokura::BuildMode {

void CreationInstanceImage::OnComponentCreated() {
  CreationInstance::OnComponentCreated();
  WriteAfter<ImageEditEvents::SetImageHashEvent, ImageEditEvents::SetImageUrlEvent>();
}

ImageObjectLoader& CreationInstanceImage::Loader() {
  if (!imageObjectLoader) imageObjectLoader = GetComponent<ImageObjectLoader>();
  return *imageObjectLoader;
}

void CreationInstanceImage::WriteShared(ImageObjectData& record) {
  record.imageURL = Loader().GetImageURL();
  record.imgHash = Loader().GetImageHash();
}

void CreationInstanceImage::OnVisible(const ImageObjectData& record, bool isImmediate) {
  Place(record, isImmediate);
  FadeTo(1, isImmediate ? 0 : fadeInSeconds);
  Loader().SetImageURL(record.imageURL, false);
  Loader().SetImageHash(record.imgHash, false);
}

}  // namespace Mokura::BuildMode
