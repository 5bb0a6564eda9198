/*
 * Declares the image kind, whose URL and hash are shared by all its scenes.
 */
#pragma once
#include "scene_objects/instances/CreationInstance.h"

namespace Mokura {

class ImageObjectLoader;

class CreationInstanceImage : public CreationInstanceOf<ImageObjectData> {
 public:
  void OnComponentCreated() override;

 protected:
  // Makes Show use the 1 second fade for every image record.
  bool FadesInSlowly(const Instantiable&) const override { return true; }
  void WriteShared(SharedFields<ImageObjectData> fields) override;
  void OnVisible(const ImageObjectData& record, bool isImmediate) override;

 private:
  ImageObjectLoader& Loader();
  Ref<ImageObjectLoader> imageObjectLoader;
};

}  // namespace Mokura
