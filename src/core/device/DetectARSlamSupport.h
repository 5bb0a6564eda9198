#pragma once
#include <vector>

#include "core/Engine.h"
#include "engine/scene/Component.h"
#include "engine/scene/Operations.h"
#include "engine/scene/SceneObject.h"

namespace Mokura {

// Shows one set of objects where the device can follow its own motion for AR, and another set elsewhere.
class DetectARSlamSupport : public Component {
 public:
  bool DetectOnStart = false;
  std::vector<Ref<SceneObject>> objectActive, objectDeactive;

  bool DetectDeviceSupport() const;
  void CheckSupport();
  void ExitGame();  // back to the scene that the user came from
  void OnFirstFrame() override;
  static void DescribeOperations(OperationTable& table) {
    table.Add("ExitGame", &DetectARSlamSupport::ExitGame);
  }
};

}  // namespace Mokura
