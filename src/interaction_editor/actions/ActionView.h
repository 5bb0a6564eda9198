#pragma once
#include <memory>
#include <string>

#include "core/project/ComponentTracker.h"
#include "core/project/SceneProjectDataManager.h"
#include "engine/ui/TextInput.h"
#include "interaction_editor/markup/TriggerModel.h"
#include "interaction_editor/widgets/InspectorWidgetLibrary.h"

namespace Mokura::InteractionEditor {

namespace Widgets {

// The header of an action: what it does, and to whom.
class ActionLabel final : public BaseUI {
 public:
  Wired<Engine::Label> actionLabel{"actionLabel"};
  Wired<Engine::Label> targetItemLabel{"targetItemLabel"};  // shown on folded rows

  void SetActionText(const std::string& text) { actionLabel->text = text; }
  void SetTargetItemText(const std::string& text) { targetItemLabel->text = text; }
  void SetTargetItemLabelVisible(bool isVisible) { targetItemLabel->Owner().SetActive(isVisible); }
};

}  // namespace Widgets

// The fields of one action in a row of the trigger editor, which owns it: initialised once, then given its
// widgets, then filled from an action or given a target. IMConfig::GetActionView makes them.
class BaseActionView {
 public:
  static constexpr const char* ObjectIcon = R"(<sprite="mokuraAtlas7" name="box" color=#a3acc9>)";

  virtual ~BaseActionView() = default;
  BaseActionView() = default;
  BaseActionView(const BaseActionView&) = delete;
  BaseActionView& operator=(const BaseActionView&) = delete;

  // The field holds the uid of the object that has the trigger: as a target it is called "Self".
  void Initialize(ComponentTracker& componentTracker, SceneProjectDataManager& dataManager,
                  TextInput& triggeringObjectId);
  Widgets::ActionLabel& Header() const { return *actionLabel; }  // made by CreateView

  virtual void CreateView(InspectorWidgetLibrary& widgetLib) = 0;
  virtual InteractionAction GetData() const = 0;  // as the widgets stand
  virtual void SetData(const InteractionAction& action) = 0;
  virtual void SetTargetObjectByUID(const std::string&) {}  // unless there is no such object
  virtual bool HasTarget() const = 0;                       // whether a folded row tells it

 protected:
  Ref<Widgets::ActionLabel> actionLabel;
  Ref<TextInput> triggeringObjectId;
  Ref<SceneProjectDataManager> dataManager;
  Ref<ComponentTracker> componentTracker;
};

}  // namespace Mokura::InteractionEditor
