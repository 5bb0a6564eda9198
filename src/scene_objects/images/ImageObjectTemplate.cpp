/*
 * Puts together one image object: a root with fader, collider and loader, and below it a turned
 * holder with the quad and the loading mark, which the loader gets last.
 */
#include "scene_objects/images/ImageObjectTemplate.h"

#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"
#include "scene_objects/LoadingMark.h"
#include "scene_objects/images/ImageObjectLoader.h"

namespace Mokura {

void BuildImageObject(SceneObject& root) {
  root.SetLocalScale(Vec3(3));  // new ones; to be seen beside new texts
  root.AddComponent<ObjectFader>();
  root.AddComponent<BoxCollider>().size = {1, 1, 0.02f};
  auto& image = root.AddComponent<ImageObjectLoader>();

  SceneObject& looks = CreateObject("ImageHolder", &root);
  looks.SetLocalEulerAngles({0, 180, 0});  // pictures are seen from +z
  auto& picture = CreateObject("ImageRender", &looks).AddComponent<MeshRenderer>();
  picture.mesh = Shapes::Quad();
  picture.castsShadows = false;
  picture.SetMaterial(std::make_shared<Material>("Unlit/Transparent", "ImageObject"));
  picture.GetMaterial()->SetMainTexture(ImageObjectLoader::PlaceholderTexture());

  SceneObject& loading = LoadingMark::AddTo(looks, 0.45f);
  // The holder's half turn makes this -z the root's +z, so the mark lies in front of the picture
  // for those who see it from there.
  loading.SetLocalPosition({0, 0, -0.05f});
  image.targetRender = picture;
  image.loader = loading;
}

}  // namespace Mokura
