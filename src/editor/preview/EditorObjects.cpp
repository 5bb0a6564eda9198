/*
 * Gathers the transform tool's object and, if there is a landscape with a grid, that grid, for
 * Hide to work on.
 */
#include "editor/preview/EditorObjects.h"

#include "editor/CreationManager.h"
#include "editor/transform/TransformTool.h"
#include "viewer/environment/LandscapeManager.h"

namespace Mokura::Editor {

void EditorObjects::Constructor(TransformTool& transformTool, Ref<Viewer::LandscapeManager> landscape) {
  objects.emplace_back(transformTool.Owner());
  if (landscape && landscape->grid) objects.push_back(landscape->grid);
}

}  // namespace Mokura::Editor
