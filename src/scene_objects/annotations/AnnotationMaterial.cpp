/*
 * Draws two white discs, one solid and one at 45 percent opacity, and wraps them in the four
 * materials for markers and their outlines. The discs are white so that the colour set on a
 * material's copy shows as it is.
 */
#include "scene_objects/annotations/AnnotationMaterial.h"

#include <algorithm>
#include <cmath>

namespace Mokura {

namespace {

constexpr int size = 256;  // pixels, more than a point ever covers

// A white disc that reaches from edge to edge.
TexturePtr MakeDisc(float opacity) {
  Picture picture(size, size);
  for (int y = 0; y < size; ++y) {
    for (int x = 0; x < size; ++x) {
      float fromCenter = std::hypot(x + 0.5f - size / 2, y + 0.5f - size / 2);
      // The rim fades out within one pixel: at 127.5 from the centre the opacity is halved, and
      // from 128 on, as in the corners, it is 0.
      picture.Set(x, y, Color::White.WithAlpha(opacity * std::clamp(size / 2 - fromCenter, 0.0f, 1.0f)));
    }
  }
  auto texture = std::make_shared<Texture>(std::move(picture), "disc");
  texture->wrap = TextureWrap::Clamp;
  return texture;
}

MaterialPtr MakeMaterial(const char* name, const TexturePtr& texture) {
  auto material = std::make_shared<Material>("Mokura/Marker", name);
  material->SetMainTexture(texture);
  return material;
}

}  // namespace

AnnotationMaterial::AnnotationMaterial() {
  TexturePtr solid = MakeDisc(1), pale = MakeDisc(0.45f);
  OutlineMaterial = MakeMaterial("AnnotationOutline", solid);
  TransparentOutlineMaterial = MakeMaterial("AnnotationOutlineTransparent", pale);
  DefaultOpaqueMat = MakeMaterial("Annotation", solid);
  DefaultTransparentMat = MakeMaterial("AnnotationTransparent", pale);
}

std::shared_ptr<const AnnotationMaterial> AnnotationMaterial::Shared() {
  static std::weak_ptr<const AnnotationMaterial> known;
  auto material = known.lock();
  // The strong pointer is assigned first. Held by the weak one alone, the new set would be gone at
  // once.
  if (!material) known = material = std::make_shared<const AnnotationMaterial>();
  return material;
}

}  // namespace Mokura
