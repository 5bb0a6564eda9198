#pragma once
#include "core/Engine.h"
#include "core/events/BuildModeEvents.h"
#include "engine/input/Input.h"
#include "engine/scene/Component.h"

namespace Mokura {
class ProjectManager;
}

namespace Mokura::Editor {

class CreationManager;
class GesturesManager;
class TransformTool;

// What a keyboard and a mouse add to the touches: Ctrl+Z, Y, S and D, and Delete, while the scene is being
// edited; the hand over the gizmo's handles.
class DesktopGesturesManager final : public Component {
 public:
  bool inputEnabled = true;

  void Constructor(CreationManager& creationManager, TransformTool& transformTool, GesturesManager& gestures,
                   Ref<ProjectManager> project);

  void OnFirstFrame() override;
  void OnUpdate() override;
  void OnComponentDisabled() override;

 private:
  void OnInputEnabled(const BuildModeEvents::EnableInputEvent&) { inputEnabled = true; }
  void OnInputDisabled(const BuildModeEvents::DisableInputEvent&) { inputEnabled = false; }
  bool IsEditing() const;
  bool IsSheetOpen() const;
  void Press(const KeyPress& press);
  void SaveWhileWriting();
  bool IsOverHandle() const;
  void ShowHand(bool isHand);

  Ref<CreationManager> creationManager_;
  Ref<TransformTool> transformTool_;
  Ref<GesturesManager> gestures_;
  Ref<ProjectManager> project_;
  bool isHand_ = false;
  bool hasWritten_ = false;  // since the last touch
};

}  // namespace Mokura::Editor
