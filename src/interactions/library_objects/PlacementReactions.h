#pragma once
#include <vector>

#include "core/Engine.h"
#include "core/events/AREvents.h"
#include "core/events/EventManager.h"
#include "engine/data/Record.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Interactions {

// Calls what it has to call once the project has its place in AR.
class PlayOnPlaceAR final : public Component {
 public:
  struct InteractiveAction {
    CallbackList action;
  };
  std::vector<InteractiveAction> customInteractionOnPlaceAR;

  void OnComponentCreated() override { Listen(*this, &PlayOnPlaceAR::OnPlaced); }

 private:
  void OnPlaced(const AREvents::ARPlaceObjectEvent&) {
    for (const InteractiveAction& entry : customInteractionOnPlaceAR) entry.action.Invoke();
  }
};

// Shows or hides other objects once the project has its place in AR.
class ShowObjectOnPlaceAR final : public Component {
 public:
  std::vector<Ref<SceneObject>> activeObject;
  bool activeObj = false;
  RECORD_FIELDS(activeObj)

  void OnComponentCreated() override { Listen(*this, &ShowObjectOnPlaceAR::OnPlaced); }

 private:
  void OnPlaced(const AREvents::ARPlaceObjectEvent&);
};

// Turns its object to the viewer once the project has its place in AR.
class ViewCameraPlaceAR final : public Component {
 public:
  void OnComponentCreated() override { Listen(*this, &ViewCameraPlaceAR::OnPlaced); }

 private:
  void OnPlaced(const AREvents::ARPlaceObjectEvent&);
};

// Lets the viewer look for a place in AR again.
class ResetARTrigger final : public Component {
 public:
  void ResetARFunction() { Raise(AREvents::ARStartScanEvent()); }
  static void DescribeOperations(OperationTable& table) {
    table.Add("ResetARFunction", &ResetARTrigger::ResetARFunction);
  }
};

}  // namespace Mokura::Interactions
