/*
 * Carries what the action views share: the header label and, for views with a picked target, the
 * row that holds the target's uid. A choice in that row, by raycast or from its list, first
 * rewrites the header and then reaches the derived view through OnTargetChanged. Filling from an
 * action ends in the same two steps through ShowTarget. Initialize has to come first, because the
 * lookups go through the objects it keeps, and AddHeader before anything that sets the target
 * text.
 */
#include "interaction_editor/actions/ActionView.h"
#include "engine/text/RichText.h"

namespace Mokura::InteractionEditor {

void BaseActionView::Initialize(ComponentTracker& tracker, SceneProjectDataManager& data, TextInput& object) {
  componentTracker = tracker;
  dataManager = data;
  triggeringObjectId = object;
}

void BaseActionView::AddHeader(InspectorWidgetLibrary& widgetLib, const std::string& actionText) {
  actionLabel = widgetLib.CreateWidget<Widgets::ActionLabel>();
  actionLabel->SetActionText(actionText);
}

void BaseActionView::SetTargetText(const std::string& uid, const std::string& aliasName) {
  // Compares with the field's text at this moment, so a later change of that field doesn't rewrite
  // a label already set.
  bool isSelf = triggeringObjectId && triggeringObjectId->Text() == uid;
  actionLabel->SetTargetItemText(ObjectIcon + (isSelf ? "Self" : WithoutTags(aliasName)));
}

void BaseActionView::AddTargetPicker(InspectorWidgetLibrary& widgetLib, const std::string& label) {
  targetObjectUID = widgetLib.CreateWidget<Widgets::MultiInputBarObjectPicker>();
  auto& row = *targetObjectUID;
  row.SetLabel(label);
  row.CreateInputItem().SetContentType(ContentType::Standard);
  row.onIMRaycasterChoosed.Subscribe(row, [this](ComponentMetaData& object) {
    SetTargetText(object.metaData.uid, object.metaData.aliasName);
    OnTargetChanged(&object.Owner());
  });
  row.onObjectListChanged.Subscribe(row, [this](const std::string& uid, const std::string& aliasName) {
    SetTargetText(uid, aliasName);
    OnTargetChanged(componentTracker->GetObjectByUID(uid));
  });
}

void BaseActionView::ListTargets() {
  auto project = dataManager->GetProjectScene();
  auto scene = project ? project->CurrentScene() : nullptr;
  if (scene) targetObjectUID->UpdateObjectList(*scene);
}

void BaseActionView::SetTargetObjectByUID(const std::string& objectUID) {
  SceneObject* object = targetObjectUID ? componentTracker->GetObjectByUID(objectUID) : nullptr;
  if (!object) return;
  if (auto* metaData = object->GetComponent<ComponentMetaData>()) {
    const std::string &uid = metaData->metaData.uid, &aliasName = metaData->metaData.aliasName;
    targetObjectUID->ShowObject(uid, aliasName);
    SetTargetText(uid, aliasName);
  }
  OnTargetChanged(object);
}

void BaseActionView::ShowTarget(const std::string& uid) {
  // The uid goes into the row without a name and the view is told that there is no target, so
  // nothing of the previous target stays when the lookup in the last line finds no object.
  targetObjectUID->ShowObject(uid, "");
  actionLabel->SetTargetItemText("");
  OnTargetChanged(nullptr);
  SetTargetObjectByUID(uid);
}

std::string BaseActionView::TargetUID() const { return targetObjectUID->GetInputItem(0).GetInputValue(); }

}  // namespace Mokura::InteractionEditor
