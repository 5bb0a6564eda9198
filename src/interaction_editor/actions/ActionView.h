#pragma once
#include <memory>
#include <string>

#include "core/project/ComponentTracker.h"
#include "core/project/SceneProjectDataManager.h"
#include "interaction_editor/markup/TriggerModel.h"
#include "interaction_editor/widgets/ObjectPickerRow.h"
#include "interaction_editor/widgets/TextWidgets.h"

namespace Mokura::InteractionEditor {

// The fields of one action in a row of the trigger editor, which owns it: initialised once, then given its
// widgets, then filled from an action or given a target. IMConfig::GetActionView makes them.
class BaseActionView {
 public:
  static constexpr const char* ObjectIcon = R"(<sprite="mokuraAtlas7" name="box" color=#a3acc9>)";

  BaseActionView() = default;
  virtual ~BaseActionView() = default;
  BaseActionView(const BaseActionView&) = delete;
  BaseActionView& operator=(const BaseActionView&) = delete;

  // The field holds the uid of the object that has the trigger: as a target it is called "Self".
  void Initialize(ComponentTracker& componentTracker, SceneProjectDataManager& dataManager,
                  TextInput& triggeringObjectId);
  Widgets::ActionLabel& Header() const { return *actionLabel; }  // made by CreateView

  virtual void CreateView(InspectorWidgetLibrary& widgetLib) = 0;
  virtual InteractionAction GetData() const = 0;  // as the widgets stand
  virtual void SetData(const InteractionAction& action) = 0;
  // For views in which the user picks the target. Without such an object nothing changes.
  void SetTargetObjectByUID(const std::string& objectUID);
  virtual bool HasTarget() const = 0;  // whether a folded row tells it

 protected:
  void AddHeader(InspectorWidgetLibrary& widgetLib, const std::string& actionText);
  void SetTargetText(const std::string& uid, const std::string& aliasName);

  // --- Views in which the user picks the target
  void AddTargetPicker(InspectorWidgetLibrary& widgetLib, const std::string& label);
  void ListTargets();  // the current scene's objects; last, since the only one is taken at once
  void ShowTarget(const std::string& uid);  // also when there is no such object
  std::string TargetUID() const;
  virtual void OnTargetChanged(SceneObject* /*target*/) {}  // null when there is none

  Ref<Widgets::ActionLabel> actionLabel;
  Ref<Widgets::MultiInputBarObjectPicker> targetObjectUID;
  Ref<TextInput> triggeringObjectId;
  Ref<SceneProjectDataManager> dataManager;
  Ref<ComponentTracker> componentTracker;
};

}  // namespace Mokura::InteractionEditor
