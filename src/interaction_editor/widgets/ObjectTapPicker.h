#pragma once
#include "core/Engine.h"
#include "core/events/InteractionEvents.h"
#include "core/project/ComponentMetaData.h"
#include "engine/events/Signal.h"
#include "engine/scene/Component.h"

namespace Mokura::InteractionEditor {

// Lets the user name a placed object by tapping it in the picture. Meanwhile taps select nothing in the
// editor. Only one of all pickers is at work: the one that began last.
class ObjectTapPicker final : public Component {
 public:
  Signal<ComponentMetaData&> OnPicked;
  Signal<bool> OnPickingChanged;  // begun or ended, for whatever reason

  void Begin();   // until an object is tapped, or the user goes back by key
  void Toggle();  // for a button: pressing it again ends the picking
  void Cancel();  // also when it is hidden or destroyed
  bool IsPicking() const { return *isPicking_; }

  void OnFirstFrame() override;
  void OnComponentDisabled() override { Cancel(); }

 private:
  void OnTap(const TapEvent& event);
  void Stop();
  void AllowSelection();
  Routine AllowSelectionLater();

  PerLife<bool> isPicking_;
  PerLife<Subscription> back_;
  PerLife<int> turn_;  // which of all pickings in the app was its last
};

}  // namespace Mokura::InteractionEditor
