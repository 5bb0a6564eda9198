#pragma once
#include "scene_objects/instances/CreationInstance.h"

class ImageObjectLoader;

namespace Mokura::BuildMode {

class CreationInstanceImage : public CreationInstanceOf<ImageObjectData> {
 public:
  void OnComponentCreated() override;

 protected:
  bool FadesInSlowly(const Instantiable&) const override { return true; }
  void WriteShared(SharedFields<ImageObjectData> fields) override;
  void OnVisible(const ImageObjectData& record, bool isImmediate) override;

 private:
  ImageObjectLoader& Loader();
  Ref<ImageObjectLoader> imageObjectLoader;
};

}  // namespace Mokura::BuildMode
