/*
 * Gives the object's renderer a new mesh with the four corners of a square and no indices; without
 * a renderer it logs an error and changes nothing.
 */
#include "devtools/bench/createFace.h"

#include "engine/base/Logger.h"
#include "engine/render/MeshRenderer.h"
#include "engine/scene/App.h"

namespace Mokura::DevTools {

void createFace::CreateCube() {
  auto* renderer = GetComponent<MeshRenderer>();
  if (!renderer) return Logger::Error("createFace needs a mesh");
  auto mesh = std::make_shared<Mesh>();
  mesh->positions = {{0, 0, 0}, {100, 0, 0}, {0, 100, 0}, {100, 100, 0}};
  mesh->MarkChanged();
  renderer->mesh = mesh;
}

}  // namespace Mokura::DevTools
