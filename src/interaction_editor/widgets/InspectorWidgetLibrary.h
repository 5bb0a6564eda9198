#pragma once
#include <string>
#include <type_traits>
#include <vector>

#include "core/Engine.h"
#include "core/events/UIEvents.h"
#include "engine/ui/UIComponent.h"

namespace Mokura::InteractionEditor {

// A piece of an inspector panel. Whoever knows its id can draw the user's attention to it by a
// NotifyWidgetEvent, also before it exists.
class BaseUI : public UIComponent {
 public:
  std::string ID;
  virtual void Notify(float duration);  // grows for a moment and comes back
};

// Fills an inspector panel. The widgets directly below its object are the templates and stay hidden; asking
// for a class copies the first template that is one, behind all others.
class InspectorWidgetLibrary final : public UIComponent {
 public:
  Ref<InspectorWidgetLibrary> templates;  // the library that holds them; none: this one

  // Null when there is no template of that class. Without an id it keeps that of the template.
  template <class T>
  T* CreateWidget(const std::string& id = "") {
    static_assert(std::is_base_of_v<BaseUI, T>);
    BaseUI* made = Create([](BaseUI& model) { return dynamic_cast<T*>(&model) != nullptr; }, id);
    return static_cast<T*>(made);
  }
  BaseUI* GetWidget(const std::string& id) const;  // the oldest of that id, or null
  void ClearWidgets();                             // all but the templates
  void RefreshRect() { Frame().Rebuild(); }        // so that sizes are right at once

  void Initialize();  // also for a panel that was never shown
  void OnComponentCreated() override { Initialize(); }
  void OnFirstFrame() override;

 private:
  BaseUI* Create(bool (*isWanted)(BaseUI& model), const std::string& id);
  void OnWidgetNotified(const WidgetEvents::NotifyWidgetEvent& event);
  void EvaluateWidgetNotification(BaseUI& widget);

  bool initialized_ = false;
  std::vector<Ref<BaseUI>> widgetModels_;
  PerLife<std::vector<Ref<BaseUI>>> instantiatedWidgets_;                // in the order of their making
  PerLife<std::vector<WidgetEvents::NotifyWidgetEvent>> notifications_;  // for widgets that don't exist yet
};

}  // namespace Mokura::InteractionEditor
