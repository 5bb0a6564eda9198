/*
 * Draws the whole switch from a few numbers. One runs from 0, large in the middle, to 1, small at
 * the upper edge, and SetForm derives the layout from it; another for each button runs from 0 to 1
 * and gives its colours through SetMark. The current values are stored, so a new tween starts from
 * what is on screen. A click only raises OnChosen: the owner answers with Mark and Close.
 */
#include "editor/preview/ModeSwitch.h"

#include <cmath>
#include <utility>

#include "editor/menus/EditorLook.h"
#include "engine/math/Math.h"

namespace Mokura::Editor {

namespace {

constexpr float gap = 6, smallButton = 40;
constexpr float openRadius = 8, openButtonRadius = 5;
constexpr Vec2 largeButton{156, 116};
constexpr float iconOffset = -30, labelOffset = 28, largeIcon = 42;

}  // namespace

void ModeSwitch::OnFirstFrame() {
  for (size_t mode = 0; mode < choices.size(); ++mode) {
    choices[mode].button->Clicked.Subscribe(*this, [this, mode] { OnChosen.Raise(mode == AR); });
  }
}

void ModeSwitch::SetAROffered(bool isOffered) {
  choices[AR].button->Owner().SetActive(isOffered);
  // The width depends on how many buttons are active, so the layout is redone at the present stage
  // of closing.
  SetForm(closing_);
}

void ModeSwitch::Open() {
  // A tween still running would overwrite the open form on its next step, so it is stopped first;
  // the same goes for the marks.
  form_->Kill();
  for (size_t mode = 0; mode < choices.size(); ++mode) {
    marks_[mode]->Kill();
    SetMark(mode, 0);
  }
  SetForm(0);
}

void ModeSwitch::Close(bool isImmediate) {
  form_->Kill();
  if (isImmediate) return SetForm(1);
  // Starts at closing_ rather than 0, so closing again halfway does not jump back to large.
  form_ = Tween::Between(*this, closing_, 1.0f, 0.5f, [this](float closing) {
            SetForm(closing);
          }).SetEase(Ease::InOutQuart);
}

void ModeSwitch::Mark(Mode marked, bool isImmediate) {
  for (size_t mode = 0; mode < choices.size(); ++mode) {
    // 1 for the chosen mode and 0 for the other, so marking one also clears the other.
    float target = mode == size_t(marked);
    marks_[mode]->Kill();
    if (isImmediate) {
      SetMark(mode, target);
    } else {
      marks_[mode] = Tween::Between(*this, marked_[mode], target, 0.2f,
                                    [this, mode](float value) { SetMark(mode, value); });
    }
  }
}

// All sizes follow from that of a button. It goes up while it shrinks.
void ModeSwitch::SetForm(float closing) {
  closing_ = closing;
  // AR is the last choice, so a count of 1 leaves out just that one.
  int count = choices[AR].button->Owner().IsActiveSelf() ? 2 : 1;
  Vec2 button = glm::mix(largeButton, Vec2(smallButton), closing);
  Vec2 hold{0.5f, std::lerp(0.5f, 1.0f, closing)};
  // With two buttons the open frame is 2 * (156 + 6) + 6 = 330 wide and 116 + 12 = 128 high;
  // closed it is 98 by 52.
  Frame().Pin(hold, {float(count) * (button.x + gap) + gap, button.y + 2 * gap}, {0, -closing * edge});
  // Closed, this is 40 / 2 + 6 = 26, half the height of 52, which makes the ends round. The faces
  // get 20 and become circles.
  surface->radius = std::lerp(openRadius, button.y / 2 + gap, closing);
  for (int i = 0; i < count; ++i) {
    Choice& choice = choices[size_t(i)];
    choice.button->Frame().Pin(Anchor::Left, button, {gap + float(i) * (button.x + gap), 0});
    choice.face->radius = std::lerp(openButtonRadius, button.y / 2, closing);
    choice.icon->Frame().SetAnchoredPosition({iconOffset * (1 - closing), 0});
    choice.icon->Frame().SetSize(Vec2(std::lerp(largeIcon, 22.0f, closing)));
    // The label is gone halfway through, before the icon has reached the middle of its button.
    choice.label->color.a = std::max(0.0f, 1 - 2 * closing);
  }
}

void ModeSwitch::SetMark(size_t mode, float marked) {
  marked_[mode] = marked;
  Choice& choice = choices[mode];
  choice.face->color = Lerp(Color::White, selectedColor, marked);
  choice.icon->color = Lerp(selectedColor, Color::White, marked);
}

ModeSwitch& AddModeSwitch(Parent parent) {
  const Theme& theme = CurrentTheme();
  SceneObject& object = AddElement(parent, "ModeSwitch").Owner();
  auto& surface = object.AddComponent<RoundedRect>();
  surface.color = theme.field;
  surface.shadow = theme.shadowBlur;
  auto& modes = object.AddComponent<ModeSwitch>();
  modes.surface = surface;
  // In the order of ModeSwitch::Mode, because the index picks both the look and the choice.
  constexpr std::pair<Icon, const char*> looks[] = {{Icon::Cube, "3D"}, {Icon::Camera, "AR"}};
  for (size_t mode = 0; mode < modes.choices.size(); ++mode) {
    auto [icon, text] = looks[mode];
    SceneObject& button = AddElement(object, text).Owner();
    ModeSwitch::Choice& choice = modes.choices[mode];
    choice.face = button.AddComponent<RoundedRect>();
    choice.button = button.AddComponent<Button>();
    choice.icon = AddIcon(button, icon);
    choice.icon->Frame().Pin(Anchor::Center, Vec2(largeIcon));
    choice.label = AddLabel(button, text, TextLook::Title);
    choice.label->alignment = TextAlignment::Center;
    choice.label->font = theme.boldFont;
    choice.label->size = 26;
    choice.label->Frame().Pin(Anchor::Center, {60, 40}, {labelOffset, 0});
  }
  // Comes last, since it lays out and colours the buttons through references that the loop has
  // just filled.
  modes.Open();
  return modes;
}

}  // namespace Mokura::Editor
