/*
 * Keeps an image object and its records in step: edits of URL or hash trigger a write, and a shown
 * record hands both back to the loader.
 */
#include "scene_objects/instances/CreationInstanceImage.h"

#include "core/events/ImageEditEvents.h"
#include "scene_objects/images/ImageObjectLoader.h"

namespace Mokura {

void CreationInstanceImage::OnComponentCreated() {
  CreationInstance::OnComponentCreated();
  WriteAfter<ImageEditEvents::SetImageHashEvent, ImageEditEvents::SetImageUrlEvent>();
}

ImageObjectLoader& CreationInstanceImage::Loader() {
  if (!imageObjectLoader) imageObjectLoader = GetComponent<ImageObjectLoader>();
  return *imageObjectLoader;
}

void CreationInstanceImage::WriteShared(SharedFields<ImageObjectData> fields) {
  fields.Set(&ImageObjectData::imageURL, Loader().GetImageURL());
  fields.Set(&ImageObjectData::imgHash, Loader().GetImageHash());
}

void CreationInstanceImage::OnVisible(const ImageObjectData& record, bool isImmediate) {
  Place(record, isImmediate);
  Loader().SetImageURL(record.imageURL, false);
  // URL and hash are shared fields too, so TakeOn enters what changes here in the baseline and it
  // doesn't count as an edit.
  Loader().SetImageHash(record.imgHash, false);
}

}  // namespace Mokura
