#pragma once
#include <memory>

#include "core/Engine.h"
#include "engine/render/Material.h"

namespace Mokura {

// What numbered points are drawn with. The pale ones serve while annotations aren't the matter at hand.
struct AnnotationMaterial {
  float AnnotationSizePhone = 0.6f, AnnotationSizeTablet = 0.5f;
  MaterialPtr OutlineMaterial, TransparentOutlineMaterial;
  MaterialPtr DefaultOpaqueMat, DefaultTransparentMat;  // each point colours copies of its own

  AnnotationMaterial();
  static std::shared_ptr<const AnnotationMaterial> Shared();  // made anew when nobody holds it any more
};

}  // namespace Mokura
