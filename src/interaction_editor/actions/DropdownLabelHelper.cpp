/*
 * Holds the tables that pair values with the texts of the editor's lists, and turns play modes
 * into the names that actions store and back again. The views read the list tables in both
 * directions: they fill a list with the texts and look the chosen one up to get its value. Play
 * modes have two tables, a spaced one for users and an unspaced one for storage, so a text from
 * one must not be looked up in the other.
 */
#include "interaction_editor/actions/DropdownLabelHelper.h"

#include <cctype>

#include "engine/math/Math.h"

namespace Mokura::InteractionEditor {

namespace {

// "InOutSine" becomes "In Out Sine".
std::string WithSpaces(std::string_view name) {
  std::string text;
  for (char c : name) {
    // The test for an empty text keeps a space from the front. The cast is needed because isupper
    // is undefined for negative char values.
    if (std::isupper(static_cast<unsigned char>(c)) && !text.empty()) text += ' ';
    text += c;
  }
  return text;
}

LabelTable<Ease> NameEases() {
  std::vector<LabelTable<Ease>::Entry> entries;
  // Counts up from 0, so an ease's place in the list equals its number. The tween views rely on
  // that when they read and set the list by index.
  for (int i = 0; i < EaseCount; ++i) entries.push_back({Ease(i), WithSpaces(EaseName(Ease(i)))});
  return LabelTable<Ease>(std::move(entries));
}

using Change = InteractionAction::Change;

// These texts are stored in actions. If one were changed here, actions that hold the old name
// would be read as Default.
const LabelTable<WrapMode> wrapModeNames = {{WrapMode::Default, "Default"},
                                            {WrapMode::Once, "Once"},
                                            {WrapMode::Loop, "Loop"},
                                            {WrapMode::PingPong, "PingPong"},
                                            {WrapMode::ClampForever, "ClampForever"}};

}  // namespace

const LabelTable<ActionType> DropdownLabelHelper::ActionViewLabels = {
    {ActionType::SwitchScene, "Switch Scene"},
    {ActionType::MoveByUID, "Move"},
    {ActionType::ScaleByUID, "Scale"},
    {ActionType::RotateByUID, "Rotate"},
    {ActionType::PlayAnimationByUID, "Play Animation"}};
const LabelTable<TriggerType> DropdownLabelHelper::TriggerViewLabels = {
    {TriggerType::OnTapUID, R"(<sprite="mokuraAtlas10" name="tapIcon"> On Tap)"}};
const LabelTable<WrapMode> DropdownLabelHelper::AnimationWrapMode = {
    {WrapMode::Default, "Default"},
    {WrapMode::Once, "Once"},
    {WrapMode::Loop, "Loop"},
    {WrapMode::PingPong, "Ping Pong"},
    {WrapMode::ClampForever, "Clamp Forever"}};
const LabelTable<Ease> DropdownLabelHelper::EasingLabels = NameEases();
const LabelTable<Change> DropdownLabelHelper::MoveChangeLabels = {{Change::Absolute, "Move To"},
                                                                  {Change::Relative, "Move By"}};
const LabelTable<Change> DropdownLabelHelper::ScaleChangeLabels = {{Change::Absolute, "Scale To"},
                                                                   {Change::Relative, "Scale By"}};
const LabelTable<Change> DropdownLabelHelper::RotateChangeLabels = {{Change::Absolute, "Rotate To"},
                                                                    {Change::Relative, "Rotate By"}};

std::string WrapModeName(WrapMode mode) { return wrapModeNames.TextOf(mode); }

WrapMode ParseWrapMode(const std::string& text) {
  // A second name for Once that is only read: WrapModeName writes "Once" for it.
  if (text == "Clamp") return WrapMode::Once;
  int number = 0;
  if (ParseInteger(text, number)) return WrapMode(number);
  return wrapModeNames.ValueOf(text).value_or(WrapMode::Default);
}

}  // namespace Mokura::InteractionEditor
