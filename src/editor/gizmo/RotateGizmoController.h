#pragma once
#include "core/Engine.h"
#include "engine/render/Renderer.h"
#include "engine/scene/Component.h"

namespace Mokura::Editor {

class CreationManager;

// The rod about which the selection turns. It keeps its thickness on the screen.
class RotateGizmoController final : public Component {
 public:
  Wired<SceneObject> rotateRodGizmo{"rotateRodGizmo"};

  void Constructor(CreationManager& creationManager);

  void SetRodAxisMaterial(MaterialPtr material);
  void SetRodAxisRotation(Vec3 degrees) { rotateRodGizmo->SetLocalEulerAngles(degrees); }
  void SetRodActive(bool isActive) { rotateRodGizmo->SetActive(isActive); }

  void OnUpdate() override;

 private:
  Ref<CreationManager> creationManager_;
};

}  // namespace Mokura::Editor
