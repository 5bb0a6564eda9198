#pragma once
#include "scene_objects/instances/CreationInstance.h"

class ImageObjectLoader;

namespace Mokura::BuildMode {

class CreationInstanceImage : public CreationInstanceOf<ImageObjectData> {
 public:
  void OnComponentCreated() override;

 protected:
  void WriteShared(ImageObjectData& record) override;
  void OnVisible(const ImageObjectData& record, bool isImmediate) override;

 private:
  ImageObjectLoader& Loader();
  Ref<ImageObjectLoader> imageObjectLoader;
};

}  // namespace Mokura::BuildMode
