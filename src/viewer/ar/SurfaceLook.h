#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/ar/ARSession.h"
#include "engine/render/MeshRenderer.h"

namespace Mokura::Viewer {

// While the user looks for a place: dots on what the device has made out, and a thin net over the surfaces as
// far as it has seen them, densest around `focus`. On an object that has the session's place and scale. The
// session looks for both while this is active.
class SurfaceLook final : public Component {
 public:
  Vec3 focus{0};  // in the world

  void OnFirstFrame() override;
  void OnComponentEnabled() override { Find(true); }
  void OnComponentDisabled() override { Find(false); }
  void OnUpdate() override;

 private:
  void Find(bool doesFind);
  void ShowPlanes(const std::vector<ARPlane>& planes);
  void ShowPoints(const ARFrame& frame);
  MeshRenderer& AddPart(const char* name, const MaterialPtr& material);

  PerLife<std::vector<Ref<MeshRenderer>>> planes_;
  PerLife<Ref<MeshRenderer>> dots_;
  PerLife<MaterialPtr> net_;
  PerLife<std::vector<Vec3>> shownPoints_;
  PerLife<Vec3> seenFrom_;
};

}  // namespace Mokura::Viewer
