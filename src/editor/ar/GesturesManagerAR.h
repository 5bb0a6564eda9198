#pragma once
#include "editor/selection/SelectionHighlight.h"
#include "viewer/ar/ARGestures.h"

namespace Mokura::Editor {

class CreationManager;

// The editor's touches in AR: they work on the whole project, whose objects have a bright rim while it is
// pulled.
class GesturesManagerAR final : public Viewer::ARGestures {
 public:
  void Constructor(CreationManager& creationManager);

 protected:
  void ShowPulled(bool isPulled) override;

 private:
  Ref<CreationManager> creationManager_;
  SelectionHighlight highlight_;
};

}  // namespace Mokura::Editor
