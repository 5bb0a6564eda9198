#pragma once

namespace Mokura {

// The panel that explains what the nearest interactive object does, step by step. Library objects can step
// it.
class IObjectInformationMenu {
 public:
  virtual ~IObjectInformationMenu() = default;
  virtual void TriggerNextAction() = 0;
  virtual void TriggerPreviousAction() = 0;
};

}  // namespace Mokura
