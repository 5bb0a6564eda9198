#pragma once
#include "scene_objects/instances/CreationInstance.h"

namespace Mokura {

class CustomComponentAnimationController;

// A 3D model. Showing it starts the animation that the scene has chosen for it.
class CreationInstanceObject3D : public CreationInstanceOf<Object3DData> {
 protected:
  bool FadesInSlowly(const Instantiable& record) const override;
  void WriteState(Object3DData& record) override;
  void OnVisible(const Object3DData& record, bool isImmediate) override;

 private:
  void ShowAnimation(const Object3DDataAnimation& animation);
  Ref<CustomComponentAnimationController> customComponentAnimationController;
  RoutineHandle animationStart_;
};

}  // namespace Mokura
