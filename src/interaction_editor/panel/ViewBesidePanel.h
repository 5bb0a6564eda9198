#pragma once
#include "editor/CreationManager.h"
#include "ui/panels/UIPanel.h"

namespace Mokura::InteractionEditor {

// Moves the picture aside while the panel is shown: its middle is the middle of what the panel leaves free.
class ViewBesidePanel final : public Component {
 public:
  Wired<UIPanel> panel{"panel"};

  void Construct(Editor::CreationManager& creationManager) { creationManager_ = creationManager; }

  void OnLateUpdate() override;

 private:
  Vec2 FindShift() const;  // in halves of the picture

  Ref<Editor::CreationManager> creationManager_;
  Vec2 shift_{0};
};

}  // namespace Mokura::InteractionEditor
