/*
 * Lets the user fill in move, rotate and scale actions, with the target either named by a text or
 * picked. The views with a picker build their own widgets but reuse GetData and SetData of the
 * base for the numbers and the ease, and add the uid and the kind of change. They leave nameInput
 * null, and by that the base code tells the two apart. Until somebody types or an action is shown,
 * each new target or kind of change also renews the suggested numbers.
 */
#include "interaction_editor/actions/TweenActionViews.h"

#include "core/events/EventManager.h"
#include "interaction_editor/actions/TweenPreviewController.h"

namespace Mokura::InteractionEditor {

using namespace ActionFields;

namespace {

// Keeps the order of the enum, because GetData and SetData take the index in the list as the
// number of the ease.
std::vector<std::string> EaseNames() {
  std::vector<std::string> names;
  for (int i = 0; i < EaseCount; ++i) names.emplace_back(EaseName(Ease(i)));
  return names;
}

}  // namespace

// --- By name

void BaseTweenActionView::CreateView(InspectorWidgetLibrary& widgetLib) {
  AddHeader(widgetLib, actionText);
  nameInput = AddField(widgetLib, "Target Object", ContentType::Standard);
  position.Add(widgetLib, "Position");
  delayInput = AddField(widgetLib, "Delay", ContentType::DecimalNumber);
  durationInput = AddField(widgetLib, "Duration", ContentType::DecimalNumber);
  AddEasing(widgetLib, "Easing", EaseNames());
}

void BaseTweenActionView::AddEasing(InspectorWidgetLibrary& widgetLib, const std::string& label,
                                    const std::vector<std::string>& texts) {
  easingDropdown = AddList(widgetLib, label, texts);
  // Once the user picks an entry, the ease kept from the action no longer counts, and the first
  // entry means Unset again.
  easingDropdown->dropdown->ValueChanged.Subscribe(*easingDropdown,
                                                   [this](int) { keptEasing = Ease::Unset; });
}

InteractionAction BaseTweenActionView::GetData() const {
  InteractionAction action{.Action = type};
  // Null in the views with a picker, which set the target themselves after this call.
  if (nameInput) action.TargetObject = nameInput->GetInputValue();
  int easing = easingDropdown->dropdown->Value();
  // Index 5 gives Ease(5), while index 0 gives keptEasing, which is either Unset or an ease that
  // the list couldn't show.
  action.Easing = easing > 0 ? Ease(easing) : keptEasing;
  action.Delay = ReadNumber(*delayInput);
  action.Duration = ReadNumber(*durationInput);
  position.Write(action);
  return action;
}

void BaseTweenActionView::SetData(const InteractionAction& action) {
  if (nameInput) {
    nameInput->SetInputValue(action.TargetObject);
    // The text is first shown as it is stored. If it is the uid of a known object, the alias name
    // takes its place and goes into the header too.
    SceneObject* object = componentTracker->GetObjectByUID(action.TargetObject);
    if (auto* metaData = object ? object->GetComponent<ComponentMetaData>() : nullptr) {
      nameInput->SetInputValue(metaData->metaData.aliasName);
      SetTargetText(action.TargetObject, metaData->metaData.aliasName);
    }
  }
  position.Show(action);
  ShowNumber(*delayInput, action.Delay);
  ShowNumber(*durationInput, action.Duration);
  // An ease without a name has no entry to show, so the list goes to 0 and the value is put aside.
  // GetData then returns it unchanged unless the user picks an entry.
  bool hasText = !EaseName(action.Easing).empty();
  easingDropdown->dropdown->SetValueQuietly(hasText ? int(action.Easing) : 0);
  keptEasing = hasText ? Ease::Unset : action.Easing;
}

// --- By uid

TweenPositionUIDActionView::TweenPositionUIDActionView()
    : BaseTweenUIDActionView(ActionType::MoveByUID,
                             {"Move", "Position", DropdownLabelHelper::MoveChangeLabels}) {}
TweenRotationUIDActionView::TweenRotationUIDActionView()
    : BaseTweenUIDActionView(ActionType::RotateByUID,
                             {"Rotate", "Rotation", DropdownLabelHelper::RotateChangeLabels}) {}
TweenScaleUIDActionView::TweenScaleUIDActionView()
    : BaseTweenUIDActionView(
          ActionType::ScaleByUID,
          {"Scale", "Scale", DropdownLabelHelper::ScaleChangeLabels, "Scale", "Delay", "Duration"}) {}

void BaseTweenUIDActionView::CreateView(InspectorWidgetLibrary& widgetLib) {
  AddHeader(widgetLib, texts_.action);
  AddTargetPicker(widgetLib, "Target Object");
  AddText(widgetLib, texts_.position);
  changeByDropdown_ = AddList(widgetLib, "", TextsOf(texts_.changes), "Change By");
  // The suggestion depends on the kind of change: present values for a change to something, zeros
  // for a change by something.
  changeByDropdown_->dropdown->ValueChanged.Subscribe(*changeByDropdown_, [this](int) { SuggestPresent(); });
  position.Add(widgetLib, texts_.positionBar);
  AddText(widgetLib, "Delay movement for");
  delayInput = AddField(widgetLib, texts_.delayBar, ContentType::DecimalNumber, "Second");
  AddText(widgetLib, "Move Duration");
  durationInput = AddField(widgetLib, texts_.durationBar, ContentType::DecimalNumber, "Second");
  durationInput->SetInputValue("1");
  AddText(widgetLib, "Easing");
  // These texts have spaces, but they stand in the same order as in EaseNames, so the base can go
  // on working by index.
  AddEasing(widgetLib, "", TextsOf(DropdownLabelHelper::EasingLabels));
  PreviewEasing();
  // Comes last because taking the only object at once runs OnTargetChanged, which reads the list
  // of changes and fills the position fields.
  ListTargets();
}

void BaseTweenUIDActionView::OnTargetChanged(SceneObject* target) {
  target_ = target;
  SuggestPresent();
}

void BaseTweenUIDActionView::SuggestPresent() {
  // With "Move To" and a target at (2, 0, 5) the fields suggest 2, 0 and 5, so typing only a new y
  // leaves x and z where they are. Without a target, or for a change by an amount, they suggest
  // zeros.
  const bool isTo = target_ && ChangeBy() == InteractionAction::Change::Absolute;
  position.Suggest(!isTo                             ? Vec3(0)
                   : type == ActionType::MoveByUID   ? target_->LocalPosition()
                   : type == ActionType::RotateByUID ? target_->LocalEulerAngles()
                                                     : target_->LocalScale());
}

void BaseTweenUIDActionView::PreviewEasing() {
  auto& row = *easingDropdown;
  // The event brings only the text, so the ease is looked up by its label, and a text without an
  // ease raises nothing. The position sent is that of the whole row, not of the hovered entry.
  row.dropdown->OnHovered.Subscribe(row, [&row](const std::string& text) {
    if (auto ease = DropdownLabelHelper::EasingLabels.ValueOf(text))
      Raise(TweenPreviewController::ShowTweenPreviewEvent{row.Owner().Position(), *ease});
  });
  auto hide = [] { Raise(TweenPreviewController::HideTweenPreviewEvent{}); };
  row.dropdown->OnCancelled.Subscribe(row, hide);
  row.dropdown->OnBlockedDestroyed.Subscribe(row, hide);
}

InteractionAction BaseTweenUIDActionView::GetData() const {
  InteractionAction action = BaseTweenActionView::GetData();
  action.TargetObject = TargetUID();
  action.ChangeBy = ChangeBy();
  return action;
}

InteractionAction::Change BaseTweenUIDActionView::ChangeBy() const {
  // The result is dereferenced without a check, so the list may hold only texts from
  // texts_.changes, with which CreateView fills it.
  return *texts_.changes.ValueOf(changeByDropdown_->GetValue());
}

void BaseTweenUIDActionView::SetData(const InteractionAction& action) {
  // The target goes first because it triggers a suggestion, which the base then overwrites with
  // the stored numbers. Showing the action also ends the suggesting, so setting the kind of change
  // afterwards leaves those numbers alone.
  ShowTarget(action.TargetObject);
  BaseTweenActionView::SetData(action);
  changeByDropdown_->SetValue(texts_.changes.TextOf(action.ChangeBy));
}

}  // namespace Mokura::InteractionEditor
