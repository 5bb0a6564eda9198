/*
 * Copies the device's place and lens to the owner and its Camera each frame and hangs the device's
 * picture on a quad behind the scene. The owner is moved first, because the quad's place is worked
 * out from it. Cast goes the other way: a ray from the scene into the session's space, and the hit
 * back into the world.
 */
#include "engine/ar/ARCamera.h"

#include <glm/gtc/matrix_transform.hpp>

namespace Engine {

void ARCamera::OnComponentEnabled() {
  *running_ = GetApp().Service<ARSession>().Run();
  OnUpdate();  // where the session runs already, this frame shows its picture too
}

void ARCamera::OnComponentDisabled() {
  running_->End();
  if (auto* backdrop = backdrop_->Get()) GetApp().Destroy(backdrop->Owner());
}

void ARCamera::OnUpdate() {
  const ARFrame& frame = GetApp().Service<ARSession>().Frame();
  // An empty frame has a lens of size 0, by which FitLens would divide.
  if (!frame.picture) return;
  Owner().SetLocalPosition(frame.camera.position);
  Owner().SetLocalRotation(frame.camera.rotation);
  FitLens();
  ShowPicture();
}

// The picture fills the screen; what is too wide or too high is cut off on both sides.
void ARCamera::FitLens() {
  const ARLens& lens = GetApp().Service<ARSession>().Frame().lens;
  Camera& camera = *GetComponent<Camera>();
  Vec2 screen = camera.PixelArea().Size();
  // With a screen of 1000 x 2000 and a picture of 1500 x 2000 the scale is 1, so 1000 x 2000
  // pixels are shown and 250 are cut off on the left and right.
  Vec2 shown = screen / std::max(screen.x / lens.size.x, screen.y / lens.size.y);
  // Directions have z 1, so this factor puts them on the near plane, where the frustum wants its
  // edges. They are uneven when the lens's center isn't the picture's middle.
  Vec3 low = lens.ToDirection((lens.size - shown) * 0.5f) * camera.nearPlane;
  Vec3 high = lens.ToDirection((lens.size + shown) * 0.5f) * camera.nearPlane;
  camera.projection = glm::frustum(low.x, high.x, low.y, high.y, camera.nearPlane, camera.farPlane);
  // For whoever asks for a number only.
  camera.fieldOfView = ToDegrees(std::atan(high.y / high.z) - std::atan(low.y / low.z));
}

// As far away as can be seen.
void ARCamera::ShowPicture() {
  const ARFrame& frame = GetApp().Service<ARSession>().Frame();
  MeshRenderer* backdrop = backdrop_->Get();
  if (!backdrop) {
    SceneObject& object = GetApp().CreateObject("Camera picture", &Owner());
    object.SetLayer(Layer::Tools);  // nobody picks it
    backdrop = &object.AddComponent<MeshRenderer>();
    backdrop->mesh = Shapes::Quad();
    backdrop->castsShadows = false;
    backdrop->SetMaterial(std::make_shared<Material>("Unlit/Texture", "Camera picture"));
    *backdrop_ = *backdrop;
  }
  if (backdrop->GetMaterial()->MainTexture() != frame.picture) {
    backdrop->GetMaterial()->SetMainTexture(frame.picture);
  }
  // Just short of the far plane, which would cut it off.
  float distance = GetComponent<Camera>()->farPlane * 0.99f;
  Vec3 middle = frame.lens.ToDirection(frame.lens.size * 0.5f) * distance;
  SceneObject& object = backdrop->Owner();
  object.SetPosition(Owner().Position() + Owner().Rotation() * middle);
  // A picture 1500 pixels wide with a focal length of 1000 covers 1500 / 1000 * 99 = 148.5 units
  // at distance 99.
  object.SetWorldScale({frame.lens.size / frame.lens.focalLength * distance, 1});
}

ARPose ARCamera::ToWorld(const ARPose& inSession) const {
  const SceneObject* origin = Owner().Parent();
  if (!origin) return inSession;
  return {origin->ToWorld(inSession.position), origin->Rotation() * inSession.rotation};
}

std::optional<ARHit> ARCamera::Cast(Vec2 screenPoint) const {
  Ray ray = GetComponent<Camera>()->ScreenRay(screenPoint);
  const SceneObject* origin = Owner().Parent();
  Ray inSession = ray;
  if (origin) {
    inSession.origin = origin->ToLocal(ray.origin);
    // The difference of two converted points takes in the parent's rotation and scale; its length
    // is made 1 again so that the session measures in metres.
    inSession.direction = glm::normalize(origin->ToLocal(ray.origin + ray.direction) - inSession.origin);
  }
  auto hit = GetApp().Service<ARSession>().Cast(inSession);
  if (!hit) return {};
  hit->pose = ToWorld(hit->pose);
  // Measured anew in the world: 2 metres under a parent with scale 10 are 20 units.
  hit->distance = glm::distance(hit->pose.position, ray.origin);
  return hit;
}

}  // namespace Engine
