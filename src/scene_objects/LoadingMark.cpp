/*
 * Makes a ring of eight spheres that share one material, and turns it a little each frame at a
 * speed that doesn't depend on the frame rate.
 */
#include "scene_objects/LoadingMark.h"

#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"

namespace Mokura {

SceneObject& LoadingMark::AddTo(SceneObject& parent, float size) {
  constexpr int dotCount = 8;
  SceneObject& mark = CreateObject("Loading", &parent);
  mark.AddComponent<LoadingMark>();
  mark.SetActive(false);
  auto material = std::make_shared<Material>("Unlit/Color", "LoadingMark");
  material->SetColor(Color(0.36f, 0.6f, 0.93f));
  for (int i = 0; i < dotCount; ++i) {
    SceneObject& dot = CreateObject("Dot", &mark);
    dot.SetLocalPosition(AngleAxis(360.0f * i / dotCount, Forward) * Up * (size * 0.4f));
    // From an eighth of the full width, 0.0325 of the size, up to 0.26; equal dots would hardly
    // show that the ring turns.
    dot.SetLocalScale(Vec3(size * 0.26f * (i + 1) / dotCount));
    auto& renderer = dot.AddComponent<MeshRenderer>();
    renderer.mesh = Shapes::Sphere();
    renderer.SetMaterial(material);
    renderer.castsShadows = false;
  }
  return mark;
}

void LoadingMark::OnUpdate() {
  constexpr float degreesPerSecond = 270;
  // A frame of 1/60 s adds 4.5 degrees.
  Owner().Rotate(Forward * (degreesPerSecond * float(GetApp().Time().Delta())));
}

}  // namespace Mokura
