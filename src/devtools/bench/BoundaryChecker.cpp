/*
 * Measures an object at each late update and moves six coloured marks to its outermost points. The
 * result stays in boundaryData, where other code can read it. The marks are made during the first
 * pass, in the order of the points, and destroyed when the component is disabled, so that a later
 * update makes new ones.
 */
#include "devtools/bench/BoundaryChecker.h"

#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"

namespace Mokura::DevTools {

void BoundaryChecker::OnLateUpdate() {
  SceneObject& measured = target ? *target : Owner();
  if (CurrentCheckMethod == CheckMethod::Mesh) {
    // A mesh measurement that yields nothing leaves default values, not those of the last update.
    boundaryData =
        MeshBoundaryFinder::CalculateBoundaries(&measured).value_or(MeshBoundaryFinder::BoundaryData());
  } else {
    boundaryData = MeshBoundaryFinder::CalculateColliderBoundaries(measured);
  }
  const auto& data = boundaryData;
  const std::pair<Vec3, Color> points[] = {{data.front, Color::Blue}, {data.back, Color::Blue},
                                           {data.top, Color::Green},  {data.bottom, Color::Green},
                                           {data.left, Color::Red},   {data.right, Color::Red}};
  for (size_t i = 0; i < std::size(points); ++i) {
    if (i == marks_.size()) {
      bool isBall = i % 2 == 0;
      auto& renderer = CreateObject("Boundary mark").AddComponent<MeshRenderer>();
      renderer.mesh = isBall ? Shapes::Sphere() : Shapes::Cube();
      renderer.SetMaterial(std::make_shared<Material>("Unlit/Color"));
      renderer.color = points[i].second;
      renderer.castsShadows = false;
      renderer.Owner().SetLayer(Layer::Tools);
      renderer.Owner().SetLocalScale(Vec3(isBall ? 0.6f : 0.3f));
      marks_.push_back(renderer.Owner());
    }
    // A mark that was destroyed elsewhere keeps its empty place in the list, so the others still
    // match their points.
    if (marks_[i]) marks_[i]->SetPosition(points[i].first);
  }
}

void BoundaryChecker::OnComponentDisabled() {
  for (auto& mark : marks_) {
    if (mark) Destroy(*mark);
  }
  marks_.clear();
}

}  // namespace Mokura::DevTools
