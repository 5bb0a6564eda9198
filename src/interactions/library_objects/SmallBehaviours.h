#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "core/events/AREvents.h"
#include "core/events/EventManager.h"
#include "engine/data/Record.h"
#include "engine/physics/ContactListener.h"
#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"

// Components of a few lines each, for library objects and app scenes.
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

// Shows or hides other objects then.
class ShowObjectOnPlaceAR final : public Component {
 public:
  std::vector<Ref<SceneObject>> activeObject;
  bool activeObj = false;
  RECORD_FIELDS(activeObj)

  void OnComponentCreated() override { Listen(*this, &ShowObjectOnPlaceAR::OnPlaced); }

 private:
  void OnPlaced(const AREvents::ARPlaceObjectEvent&);
};

// Turns its object to the viewer then.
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

// Turns about the upright axis of its parent.
class SimpleRotation final : public Component {
 public:
  float angularVelocity = 10;  // degrees per second
  RECORD_FIELDS(angularVelocity)
  void OnUpdate() override;
};

// Drifts from place to place, each drawn between `targetPosition` and that plus `randomOffset`.
class ConstantMoving final : public Component {
 public:
  Vec3 targetPosition{0}, randomOffset{0};  // in its parent
  float duration = 1;                       // seconds for each way
  Ease tweenEase = Ease::Unset;
  Tween moveTween;
  RECORD_FIELDS(duration)

  void OnFirstFrame() override { Move(); }

 private:
  void Move();
};

// Lets everything fall to where its own lower side points.
class GravityDirection final : public Component {
 public:
  void OnUpdate() override { Pull(Owner().UpDirection()); }
  void OnComponentDisabled() override { Pull(Up); }

 private:
  void Pull(Vec3 up);
};

// Jumps outwards when it leaves the volume named "BoundingBox".
class BoundingBox final : public Component, public ContactListener {
 public:
  void OnTriggerExit(Collider& other) override;
};

// Where other blocks can join a building block: a place and a turn for each triangle of its mesh. The
// developers' tools write it.
class ColliderSnapData final : public Component {
 public:
  std::vector<Vec3> snapDataPosition, snapDataRotation;
  Vec3 itemSize{1};
  bool oneSideSnap = false;
  float sideLength = 0;
  Vec3 snapSideRotation{0};
  bool createOnSide = false;
  RECORD_FIELDS(oneSideSnap, sideLength, createOnSide)
};

// A mark on buttons; it does nothing.
class CheckAssetButton final : public Component {};

}  // namespace Mokura::Interactions
