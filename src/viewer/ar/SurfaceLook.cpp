/*
 * Draws what the AR session has made out. Each update reads the current frame and spreads its
 * planes over a growing set of renderers with one common net material, while its points go into a
 * single mesh. Renderers and material are made when first needed. Enabling and disabling the
 * component switches the session's search for planes and points, and the sizes of surfaces it
 * reports are passed on as events.
 */
#include "viewer/ar/SurfaceLook.h"

#include <cmath>

#include "core/events/AREvents.h"
#include "core/events/EventManager.h"
#include "engine/scene/App.h"

namespace Mokura::Viewer {

void SurfaceLook::OnFirstFrame() {
  GetApp().Service<ARSession>().SurfaceSeen.Subscribe(
      *this, [](float size) { Raise(AREvents::SurfaceSizeChanged(size)); });
}

void SurfaceLook::Find(bool doesFind) {
  auto& session = GetApp().Service<ARSession>();
  session.SetFindsPlanes(doesFind);
  session.SetFindsPoints(doesFind);
}

void SurfaceLook::OnUpdate() {
  const ARFrame& frame = GetApp().Service<ARSession>().Frame();
  ShowPlanes(frame.planes);
  ShowPoints(frame);
}

MeshRenderer& SurfaceLook::AddPart(const char* name, const MaterialPtr& material) {
  SceneObject& object = GetApp().CreateObject(name, &Owner());
  object.ResetLocalPlacement();
  object.SetLayer(Layer::Tools);
  auto& renderer = object.AddComponent<MeshRenderer>();
  renderer.SetMaterial(material);
  renderer.castsShadows = renderer.receivesShadows = false;
  renderer.sortingOrder = -90;
  return renderer;
}

void SurfaceLook::ShowPlanes(const std::vector<ARPlane>& planes) {
  float unitsPerMetre = Owner().WorldScale().x;
  // Made once, with its distances in world units for the scale found at that moment.
  if (!*net_) {
    *net_ = std::make_shared<Material>("Mokura/Grid", "Net");
    (*net_)->SetColor("_GridColor", Color::White.WithAlpha(0.55f));
    (*net_)->SetColor("_BaseColor", Color::White.WithAlpha(0.07f));
    (*net_)->SetFloat("_GridSpacing", 0.1f * unitsPerMetre);
    (*net_)->SetFloat("_ODistance", 0.3f * unitsPerMetre);
    (*net_)->SetFloat("_TDistance", 2.2f * unitsPerMetre);
  }
  if (Vec3((*net_)->GetVector("_FocusPos")) != focus) (*net_)->SetVector("_FocusPos", Vec4(focus, 0));
  while (planes_->size() < planes.size()) planes_->emplace_back(AddPart("Net", *net_));
  // Renderers are kept for later use. With five of them and three planes, the last two are
  // switched off and let go of their meshes.
  for (size_t i = 0; i < planes_->size(); ++i) {
    auto& renderer = (*planes_)[i];
    renderer->Owner().SetActive(i < planes.size());
    renderer->mesh = i < planes.size() ? planes[i].seen : nullptr;
  }
}

// Small hexagons that face the camera; those that were found first begin to fade.
void SurfaceLook::ShowPoints(const ARFrame& frame) {
  if (!*dots_) {
    *dots_ = AddPart("Dots", std::make_shared<Material>("Mokura/Line", "Dots"));
    (*dots_)->mesh = std::make_shared<Mesh>();
    (*dots_)->mesh->subMeshes.resize(1);
    (*dots_)->sortingOrder = -80;
  }
  // The mesh is built again only when the points differ or the camera has moved by at least 0.05
  // since the last time; turning alone doesn't count.
  if (*shownPoints_ == frame.points && glm::distance(*seenFrom_, frame.camera.position) < 0.05f) return;
  *shownPoints_ = frame.points;
  *seenFrom_ = frame.camera.position;

  constexpr int corners = 6;
  constexpr float size = 0.0028f;  // of the distance
  Mesh& mesh = *(*dots_)->mesh;
  mesh.positions.clear();
  mesh.colors.clear();
  auto& indices = mesh.subMeshes[0].indices;
  indices.clear();
  Vec3 right = frame.camera.rotation * Right, up = frame.camera.rotation * Up;
  for (size_t i = 0; i < frame.points.size(); ++i) {
    auto first = uint32_t(mesh.positions.size());
    // A radius that grows with the distance keeps the dots about equally large on the screen:
    // 0.0028 at distance 1, 0.0084 at distance 3.
    float radius = size * glm::distance(frame.points[i], frame.camera.position);
    // The first point gets 1/40, the twentieth one half, and from the fortieth on they are opaque.
    float alpha = std::min(1.0f, float(i + 1) / 40);
    for (int corner = 0; corner < corners; ++corner) {
      float angle = 2 * Pi * float(corner) / corners;
      mesh.positions.push_back(frame.points[i] + (right * std::cos(angle) + up * std::sin(angle)) * radius);
      mesh.colors.push_back(Color(1, 0.86f, 0.35f, alpha));
    }
    // A fan around corner 0: six corners give four triangles, from 0-1-2 to 0-4-5.
    for (uint32_t corner = 1; corner + 1 < corners; ++corner) {
      indices.insert(indices.end(), {first, first + corner, first + corner + 1});
    }
  }
  mesh.MarkChanged();
}

}  // namespace Mokura::Viewer
