#pragma once
#include <string>

#include "core/Engine.h"
#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "engine/data/Record.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::Interactions {

// Shows and hides its object when somebody asks for all that have its id; and asks for that itself.
class ShowOrHideObjectByID final : public Component {
 public:
  std::string id;
  bool receiver = true;  // it does as others ask
  bool sender = false;   // it asks when it is enabled or disabled, if the next ones want it
  bool OnEnableAction = false, OnEnableShow = false;
  bool OnDisableAction = false, OnDisableShow = false;
  bool show = false;          // what TrigerShowOrHide asks for
  bool defaultActive = true;  // at the start
  RECORD_FIELDS(id, receiver, sender, OnEnableAction, OnEnableShow, OnDisableAction, OnDisableShow, show,
                defaultActive)

  void TrigerShowOrHide() { Raise(MenuEvents::ShowOrHideEvent(id, show)); }

  void OnComponentEnabled() override {
    if (sender && OnEnableAction) Raise(MenuEvents::ShowOrHideEvent(id, OnEnableShow));
  }
  void OnComponentDisabled() override {
    if (sender && OnDisableAction) Raise(MenuEvents::ShowOrHideEvent(id, OnDisableShow));
  }
  void OnFirstFrame() override {
    Listen(*this, &ShowOrHideObjectByID::OnShowOrHide);
    if (!defaultActive) Owner().SetActive(false);
  }
  static void DescribeOperations(OperationTable& table) {
    table.Add("TrigerShowOrHide", &ShowOrHideObjectByID::TrigerShowOrHide);
  }

 private:
  void OnShowOrHide(const MenuEvents::ShowOrHideEvent& event) {
    if (receiver && event.id == id) Owner().SetActive(event.hide);  // true shows
  }
};

}  // namespace Mokura::Interactions
