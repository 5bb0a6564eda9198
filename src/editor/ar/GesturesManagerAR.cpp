#include "editor/ar/GesturesManagerAR.h"

#include "editor/CreationManager.h"

namespace Mokura::Editor {

void GesturesManagerAR::Constructor(CreationManager& creationManager) { creationManager_ = creationManager; }

// The line is finer than around selected objects: in a room the whole project is small.
void GesturesManagerAR::ShowPulled(bool isPulled) {
  if (!creationManager_) return;  // the app scene ends
  Material look = *creationManager_->highlightMaterial;
  look.SetFloat("_Outline", 0.0012f);
  for (SceneObject* object : creationManager_->creationHolder->Children()) {
    if (!SelectionHighlight::Suits(*object)) continue;
    isPulled ? highlight_.Show(*object, look) : highlight_.Remove(*object);
  }
}

}  // namespace Mokura::Editor
