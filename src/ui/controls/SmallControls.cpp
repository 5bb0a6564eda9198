/*
 * Ties each small component to the control or objects it serves, mostly by subscribing in
 * OnFirstFrame. After that, signals do the work: a changed text moves the label, a click opens the
 * page, a toggle swaps two objects. The label and the toggle also run their handler once by hand,
 * because the control has a state before it first signals a change.
 */
#include "ui/controls/SmallControls.h"

#include "core/utilities/MokuraUtility.h"
#include "engine/scene/App.h"
#include "ui/motion/RectTweens.h"

namespace Mokura {

void InputFieldLabel::OnFirstFrame() {
  // Read before a tween moves the label, because CheckInput counts from here: a label at y 0 goes
  // to 10.465 with text and back to 0 without.
  initialPosition_ = Label->Frame().AnchoredPosition();
  auto* field = GetComponent<TextInput>();
  if (!field) return;
  field->ValueChanged.Subscribe(*this, [this](const std::string& text) { CheckInput(text); });
  CheckInput(field->Text());
}

void InputFieldLabel::CheckInput(const std::string& text) {
  constexpr float seconds = 0.25f;
  // Text may change again within the 0.25 seconds; two tweens would then pull at one label.
  move_->Kill();
  fade_->Kill();
  move_ =
      TweenAnchoredPosition(Label->Frame(), initialPosition_ + (text.empty() ? Vec2(0) : offset), seconds);
  fade_ = TweenColorOf(*Label, text.empty() ? NullColor : ValColor, seconds);
}

void SubmitForm::OnFirstFrame() {
  for (auto& field : InputFields) {
    field->Submitted.Subscribe(*this, [this](const std::string& text) {
      if (!text.empty()) OnSubmit.Raise();
    });
  }
}

void URLLinkButton::OnFirstFrame() {
  GetComponent<Button>()->Clicked.Subscribe(*this, [this] { MokuraUtility::OpenPage(URL); });
}

void SwapToggle::OnComponentCreated() {
  auto show = [this](bool isOn) {
    OnObject->SetActive(isOn);
    OffObject->SetActive(!isOn);
  };
  auto* toggle = GetComponent<Toggle>();
  toggle->ValueChanged.Subscribe(*this, show);
  show(toggle->IsOn());
}

void SearchResultObject::SetUsername(const std::string& username, const std::string& userID) {
  Username->text = "@" + username;
  UserID = userID;
}

namespace {

void SetActive(const OpenOrCloseOtherSceneObject::Objects& objects, bool isActive) {
  for (auto& object : objects) {
    if (object) object->SetActive(isActive);
  }
}

}  // namespace

void OpenOrCloseOtherSceneObject::OnComponentEnabled() {
  SetActive(openSceneObjectOnEnable, true);
  // Hiding comes second, so an object in both lists ends up hidden.
  SetActive(closeSceneObjectOnEnable, false);
}

void OpenOrCloseOtherSceneObject::OnComponentDisabled() {
  SetActive(OpenSceneObjectOnDisable, true);
  SetActive(closeSceneObjectOnDisable, false);
}

void GradientColor::OnFirstFrame() {
  SetColor({36 / 255.0f, 185 / 255.0f, 225 / 255.0f}, {113 / 255.0f, 102 / 255.0f, 196 / 255.0f});
}

void GradientColor::SetColor(Color color1, Color color2) {
  Picture picture(1, 2);
  picture.Set(0, 0, color2);
  // The upper colour is only mixed in, never stored: reds of 36 and 113 give 74.5 here.
  picture.Set(0, 1, Lerp(color2, color1, 0.5f));
  auto texture = std::make_shared<Texture>(std::move(picture), "Gradient");
  texture->wrap = TextureWrap::Clamp;
  GetComponent<Image>()->sprite = MakeSprite(std::move(texture));
}

void UIReuseableAssets::OnFirstFrame() {
  // Shared by all, so the latest one to start replaces the one before.
  current = *this;
  selectedIndicator = GetApp().FindObject("selectedIndicator");
}

}  // namespace Mokura
