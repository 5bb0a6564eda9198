/*
 * Builds and runs a strip of number fields that reports typed values and can hide itself after a
 * while. ShowNumber fills a field and remembers its text; Enter compares with that text, so an
 * edit is raised through OnEntered only if it differs and parses as a number. One timer is shared
 * by all the fields: selecting a field, showing and hiding stop it, while HideLater and the end of
 * an edit start it anew. ChipForm works out the shown and hidden positions again when the menu is
 * resized.
 */
#include "editor/numbers/NumberChip.h"

#include <cmath>

#include "editor/menus/EditorLook.h"
#include "engine/math/Math.h"
#include "ui/screen/ScreenShape.h"

namespace Mokura::Editor {

void NumberChip::OnFirstFrame() {
  UIPanel::OnFirstFrame();
  for (int i = 0; i < int(numbers.size()); ++i) {
    // Otherwise a countdown begun earlier could hide the chip while someone is typing.
    numbers[i].field->Selected.Subscribe(*this, [this](auto&) { hiding_.Stop(); });
    numbers[i].field->EndEdit.Subscribe(*this, [this, i](auto&) { Enter(i); });
  }
}

void NumberChip::ShowNumber(int index, float value, int decimals) {
  float factor = std::pow(10.0f, float(decimals));
  Number& number = numbers[size_t(index)];
  // With 2 decimals 1.239 becomes 123.9, then 124, then 1.24. A value of -0.001 rounds to -0,
  // which adding 0.0f turns into 0.
  number.known = RoundTripText(std::round(value * factor) / factor + 0.0f);  // 0 has no sign
  number.field->SetTextQuietly(number.known);
}

void NumberChip::Show(bool isImmediate) {
  hiding_.Stop();
  UIPanel::Show(isImmediate);
}

void NumberChip::Hide(bool isImmediate) {
  hiding_.Stop();
  UIPanel::Hide(isImmediate);
}

void NumberChip::HideLater() {
  hiding_.Stop();
  hiding_ = After(secondsToStay, [this] { Hide(false); });
}

void NumberChip::Enter(int index) {
  // Needed even if the text is unchanged, because selecting the field has stopped the countdown.
  HideLater();
  Number& number = numbers[size_t(index)];
  if (number.field->Text() == number.known) return;
  float value;
  if (!ParseNumber(number.field->Text(), value)) return number.field->SetTextQuietly(number.known);
  // Set before the listeners run: one of them may call ShowNumber with the value that was really
  // reached, and that text has to win.
  number.known = number.field->Text();
  OnEntered.Raise(index, value);
}

namespace {

constexpr float chipHeight = 52, fieldHeight = 38;

// In the row of the round buttons where there is room between them, else below; on a low screen out of the
// middle.
class ChipForm final : public UIComponent {
 public:
  Ref<UIRect> menu;
  Ref<NumberChip> chip;

  void OnComponentCreated() override {
    menu->Resized.Subscribe(*this, [this] { Fit(); });
    Fit();
  }

 private:
  void Fit() {
    Vec2 screen = menu->Size();
    bool isNarrow = IsNarrow(screen), isLow = !isNarrow && IsLow(screen);
    Vec2 corner = isLow ? Anchor::TopLeft : Anchor::Top;
    chip->Frame().SetAnchors(corner, corner);
    chip->Frame().SetPivot(corner);
    float side = isLow ? edge : 0, top = isNarrow ? topRowHeight
                                         : isLow  ? lowBarTop + barHeight + 8
                                                  : edge - 2;
    // Lower places have smaller y values. With top at 60 the chip is shown at -60 and hidden at
    // -36, which is 24 higher.
    chip->showData.position = {side, -top};
    chip->hideData.position = {side, 24 - top};
    chip->Frame().SetAnchoredPosition(chip->IsShow() ? chip->showData.position : chip->hideData.position);
  }
};

NumberChip::Number AddNumber(SceneObject& chip, const ChipNumber& look, float width) {
  const Theme& theme = CurrentTheme();
  HorizontalLayout& row = AddRow(chip, look.name);
  row.spacing = 6;
  Label& letter = AddLabel(row, look.name);
  letter.font = theme.boldFont;
  letter.color = look.color;
  TextInput& field = AddTextInput(row);
  field.SetContentType(ContentType::DecimalNumber);
  field.Frame().Prefer({width, fieldHeight});
  field.textLabel->Frame().Owner().Parent()->GetComponent<UIRect>()->Fill({9, 6});
  field.textLabel->alignment = TextAlignment::Center;
  if (*look.unit) AddLabel(row, look.unit).color = theme.quietText;
  return {row.Owner(), field};
}

}  // namespace

NumberChip& AddNumberChip(SceneObject& menu, const std::string& name,
                          const std::vector<ChipNumber>& numbers) {
  const Theme& theme = CurrentTheme();
  HorizontalLayout& row = AddRow(menu, name);
  // back() needs at least one number in the list.
  row.padding = {16, *numbers.back().unit ? 16.0f : 8.0f, 0, 0};
  row.spacing = 10;
  row.Frame().Pin(Anchor::Top, {0, chipHeight}).FitContent(true, false);
  auto& surface = row.Owner().AddComponent<RoundedRect>();
  surface.color = theme.panel;
  surface.radius = chipHeight / 2;
  surface.shadow = theme.shadowBlur;
  auto& chip = row.Owner().AddComponent<NumberChip>();
  for (const ChipNumber& number : numbers) {
    chip.numbers.push_back(AddNumber(row.Owner(), number, numbers.size() > 1 ? 74 : 88));
  }
  // ChipForm uses both references as soon as it is created, so they have to be set in this
  // callback and not afterwards.
  row.Owner().AddComponent<ChipForm>([&](ChipForm& form) {
    form.menu = menu.GetComponent<UIRect>();
    form.chip = chip;
  });
  return chip;
}

}  // namespace Mokura::Editor
