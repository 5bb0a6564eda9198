#include "editor/ar/GesturesManagerAR.h"

#include "editor/CreationManager.h"

namespace Mokura::Editor {

void GesturesManagerAR::Constructor(CreationManager& creationManager) { creationManager_ = creationManager; }

void GesturesManagerAR::Tap(Vec2 point) { creationManager_->TapExecuted(point); }

void GesturesManagerAR::ShowPulled(bool isPulled) {
  if (!creationManager_) return;  // the app scene ends
  for (SceneObject* object : creationManager_->creationHolder->Children()) {
    isPulled ? creationManager_->HighlightObject(*object) : creationManager_->ResetHighlightObject(object);
  }
}

}  // namespace Mokura::Editor
