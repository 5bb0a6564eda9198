#pragma once
#include <array>

#include "core/Engine.h"
#include "engine/animation/Animator.h"
#include "engine/ui/Label.h"
#include "project/IEditorManager.h"

namespace Mokura {

// Starts an app scene that shows the current project at once: sees to the built-in bundles, then has the
// project loaded behind a loading panel.
class StartUpManager final : public Component {
 public:
  Wired<SceneObject> loadingPanel{"loadingPanel"};
  Ref<Animator> LoadingAnimator;               // may be missing
  Ref<Label> loadingContent;                   // may be missing
  Ref<SceneObject> LoadingBackButton;          // may be missing
  std::array<Ref<SceneObject>, 2> canvasMode;  // the layouts for tablets and for phones

  void OnComponentCreated() override;
  void OnFirstFrame() override { StartRoutine(IEStart()); }

 private:
  Routine IEStart();
  void ShowLoading(const char* message);
  void FadePanel();
  void EmptySlots();
};

}  // namespace Mokura
