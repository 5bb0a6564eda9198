#pragma once
#include <string>

#include "core/Engine.h"
#include "core/events/AREvents.h"
#include "core/events/CameraEvents.h"
#include "engine/animation/Animator.h"
#include "engine/data/Record.h"
#include "engine/physics/ContactListener.h"

namespace Mokura::Interactions {

// Tells an animator when the viewer comes into the object's trigger collider, and when they leave it. In AR
// only once the project has its place.
class ProximityAnimation final : public Component, public ContactListener {
 public:
  Ref<Animator> animator;  // its own, unless set
  std::string enterTrigger, exitTrigger;
  RECORD_FIELDS(enterTrigger, exitTrigger)

  bool IsActive() const { return proximityActive_; }

  void OnComponentCreated() override;
  void OnTriggerEnter(Collider& other) override { OnPassed(other, true); }
  void OnTriggerExit(Collider& other) override { OnPassed(other, false); }

 private:
  void OnPassed(const Collider& other, bool isInside);
  void Fire(bool isInside);
  void OnViewMode(const CameraEvents::ChangeViewModeEvent& event);
  void OnPlaced(const AREvents::ARPlaceObjectEvent&) { proximityActive_ = true; }

  bool proximityActive_ = false;
};

}  // namespace Mokura::Interactions
