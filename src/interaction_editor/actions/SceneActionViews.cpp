/*
 * Lets the user fill in three actions: switching to another scene, playing an animation on a
 * picked object, and playing one on a target named by a text. CreateView builds the widgets,
 * SetData puts an action into them, and GetData makes a new action from what they hold, so
 * whatever has neither a widget nor a member is not carried over. Delay and target are fields of
 * the action, while scene name, animation name, speed and play mode travel as parameters, whose
 * keys must be the same in GetData and SetData.
 */
#include "interaction_editor/actions/SceneActionViews.h"

#include "assets/objects/CustomComponentAnimationController.h"
#include "interaction_editor/markup/LuaText.h"

namespace Mokura::InteractionEditor {

using namespace ActionFields;

namespace {

// Gives the names in the order of the object's list. No object, no controller and a controller
// without a list all give an empty result, for which OnTargetChanged supplies a text to show
// instead.
std::vector<std::string> AnimationsOf(const SceneObject* object) {
  auto* animation = object ? object->GetComponent<CustomComponentAnimationController>() : nullptr;
  std::vector<std::string> names;
  if (!animation || !animation->HasList()) return names;
  for (const AnimationModel& entry : animation->AnimationData()->list)
    names.push_back(entry.animationPurpose);
  return names;
}

}  // namespace

// --- Switch scene

void SwitchSceneActionView::CreateView(InspectorWidgetLibrary& widgetLib) {
  auto project = dataManager->GetProjectScene();
  const auto names = project ? project->GetSceneNames() : std::vector<std::string>();
  AddHeader(widgetLib, "Switch Scene");
  AddText(widgetLib, "Scene names");
  targetSceneName_.Add(widgetLib, "", names);
  // Without a project this is -1 and names is empty, so the condition below also keeps the modulo
  // from dividing by zero.
  const int current = project ? dataManager->GetSceneIndex(project->CurrentScene()) : -1;
  // Suggests the next scene and wraps at the end: with three scenes and the last one open, (2 + 1)
  // % 3 is 0, the first. With a single scene it comes back to that one.
  if (current >= 0) targetSceneName_.Select(names[size_t(current + 1) % names.size()]);  // not where one is
  AddText(widgetLib, "Delay by");
  delayInput_ = AddField(widgetLib, "Delay", ContentType::DecimalNumber, "seconds");
}

InteractionAction SwitchSceneActionView::GetData() const {
  InteractionAction action{.Action = ActionType::SwitchScene, .Delay = ReadNumber(*delayInput_)};
  action.AddParameter("sceneName", targetSceneName_.Value());
  return action;
}

void SwitchSceneActionView::SetData(const InteractionAction& action) {
  targetSceneName_.Select(action.GetParameter("sceneName"));
  ShowNumber(*delayInput_, action.Delay);
}

// --- Play animation

void PlayAnimationUIDActionView::CreateView(InspectorWidgetLibrary& widgetLib) {
  AddHeader(widgetLib, "Play Animation");
  AddTargetPicker(widgetLib, "Target Item");
  AddText(widgetLib, "Animation name");
  animationName_.Add(widgetLib, "Animation", {});
  AddText(widgetLib, "Delay animation for");
  delayInput_ = AddField(widgetLib, "Delay", ContentType::DecimalNumber, "Second");
  AddText(widgetLib, "Animation speed");
  speedInput_ = AddField(widgetLib, "Speed", ContentType::DecimalNumber, "x");
  // A field left empty would be read as 0, so a new action starts with a speed of 1.
  speedInput_->SetInputValue("1");
  AddText(widgetLib, "Play mode");
  wrapModeDropdown_ = AddList(widgetLib, "", TextsOf(DropdownLabelHelper::AnimationWrapMode));
  // Puts the hint to choose an object into the empty list. It has to run before ListTargets, which
  // may take the only object at once; afterwards, the null would wipe out the names of that
  // object's animations.
  OnTargetChanged(nullptr);
  ListTargets();
}

void PlayAnimationUIDActionView::OnTargetChanged(SceneObject* target) {
  // The two texts tell an object without animations from a missing object, since the list of names
  // is empty in both cases.
  animationName_.SetNames(AnimationsOf(target),
                          target ? "This object has no animations." : "Choose an object first.");
}

InteractionAction PlayAnimationUIDActionView::GetData() const {
  InteractionAction action{.Action = ActionType::PlayAnimationByUID,
                           .TargetObject = TargetUID(),
                           .Delay = ReadNumber(*delayInput_)};
  // Goes from the text to the value and from there to the stored name: "Ping Pong" is found as
  // WrapMode::PingPong and stored as "PingPong". A text that the table doesn't have is stored as
  // "Default".
  auto mode = DropdownLabelHelper::AnimationWrapMode.ValueOf(wrapModeDropdown_->GetValue());
  action.AddParameter("animationName", animationName_.Value());
  action.AddParameter("speed", LuaText::Number(ReadNumber(*speedInput_)));
  action.AddParameter("wrapMode", WrapModeName(mode.value_or(WrapMode::Default)));
  return action;
}

void PlayAnimationUIDActionView::SetData(const InteractionAction& action) {
  // Has to come before the name is selected, because a new target replaces the names in the
  // animation list.
  ShowTarget(action.TargetObject);
  animationName_.Select(action.GetParameter("animationName"));
  speedInput_->SetInputValue(action.GetParameter("speed"));
  ShowNumber(*delayInput_, action.Delay);
  // Parsing first lets other spellings appear as an entry of the list: "Clamp" is read as Once and
  // shown as "Once".
  WrapMode mode = ParseWrapMode(action.GetParameter("wrapMode"));
  wrapModeDropdown_->SetValue(DropdownLabelHelper::AnimationWrapMode.TextOf(mode));
}

// --- Play animation, by name

void PlayAnimationActionView::CreateView(InspectorWidgetLibrary& widgetLib) {
  AddHeader(widgetLib, "Play Animation");
  nameInput_ = AddField(widgetLib, "Target Item", ContentType::Standard);
  delayInput_ = AddField(widgetLib, "Delay", ContentType::DecimalNumber);
  speedInput_ = AddField(widgetLib, "Speed", ContentType::DecimalNumber);
  speedInput_->SetInputValue("1");
}

InteractionAction PlayAnimationActionView::GetData() const {
  InteractionAction action{.Action = ActionType::PlayAnimation,
                           .TargetObject = nameInput_->GetInputValue(),
                           .Delay = ReadNumber(*delayInput_)};
  // Hands back the name that SetData kept, so showing an action and reading it again doesn't lose
  // it. In a view that was never filled it is empty.
  action.AddParameter("animationName", animationName_);
  action.AddParameter("speed", LuaText::Number(ReadNumber(*speedInput_)));
  return action;
}

void PlayAnimationActionView::SetData(const InteractionAction& action) {
  animationName_ = action.GetParameter("animationName");
  nameInput_->SetInputValue(action.TargetObject);
  speedInput_->SetInputValue(action.GetParameter("speed"));
  ShowNumber(*delayInput_, action.Delay);
}

}  // namespace Mokura::InteractionEditor
