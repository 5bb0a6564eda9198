#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/data/Record.h"
#include "engine/math/Math.h"
#include "engine/scene/Component.h"
#include "engine/ui/Toggle.h"

// Names that app scenes and records can refer to; none of them does anything by itself.
namespace Mokura::DevTools {

class StereoscopicController final : public Component {
 public:
  bool vrmode = false;
  Ref<Toggle> SwitchBtn;
};

class PurchasingManager final : public Component {
 public:
  inline static Ref<PurchasingManager> current;
  std::vector<std::string> undoRedoData;
  void OnComponentCreated() override { current = *this; }
};

class SetupAudioSession final : public Component {};

struct HelpAttribute {  // what a field is for
  std::string text;
};

struct UserInventory {
  std::vector<Vec3> positionObject, rotationObject, sizeObject;
  std::vector<std::string> materialNameObject, nameObject;
  std::string SaveTime;
  RECORD_FIELDS(positionObject, rotationObject, sizeObject, materialNameObject, nameObject, SaveTime)
};

}  // namespace Mokura::DevTools
