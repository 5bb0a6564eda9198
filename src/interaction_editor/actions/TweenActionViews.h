#pragma once
#include <array>

#include "interaction_editor/actions/ActionFields.h"
#include "interaction_editor/actions/ActionView.h"

namespace Mokura::InteractionEditor {

// Where to, when, how long and with which ease. As it is, it names the target by a text, as older scripts do.
class BaseTweenActionView : public BaseActionView {
 public:
  void CreateView(InspectorWidgetLibrary& widgetLib) override;
  InteractionAction GetData() const override;
  void SetData(const InteractionAction& action) override;
  bool HasTarget() const final { return true; }

 protected:
  BaseTweenActionView(ActionType type, std::string actionText)
      : type(type), actionText(std::move(actionText)) {}
  void AddEasing(InspectorWidgetLibrary& widgetLib, const std::string& label,
                 const std::vector<std::string>& texts);  // by number

  ActionType type;
  std::string actionText;
  Ref<InputItem> nameInput, delayInput, durationInput;
  ActionFields::Vector position;
  Ref<Widgets::Dropdown> easingDropdown;
  Ease keptEasing = Ease::Unset;  // what "Unset" stands for: an ease without a text, until the user takes one
};

struct TweenPositionActionView final : BaseTweenActionView {
  TweenPositionActionView() : BaseTweenActionView(ActionType::Move, "Tween Position") {}
};
struct TweenRotationActionView final : BaseTweenActionView {
  TweenRotationActionView() : BaseTweenActionView(ActionType::Rotate, "Rotation") {}
};
struct TweenScaleActionView final : BaseTweenActionView {
  TweenScaleActionView() : BaseTweenActionView(ActionType::Scale, "Tween Scale") {}
};

// The same for a target that the user picks. Also knows changes by an amount, and shows the eases.
class BaseTweenUIDActionView : public BaseTweenActionView {
 public:
  void CreateView(InspectorWidgetLibrary& widgetLib) override;
  InteractionAction GetData() const override;
  void SetData(const InteractionAction& action) override;

 protected:
  struct Texts {
    std::string action, position;
    const LabelTable<InteractionAction::Change>& changes;
    std::string positionBar = "", delayBar = "", durationBar = "";
  };
  BaseTweenUIDActionView(ActionType type, Texts texts)
      : BaseTweenActionView(type, texts.action), texts_(std::move(texts)) {}
  void OnTargetChanged(SceneObject* target) override;

 private:
  InteractionAction::Change ChangeBy() const;
  void PreviewEasing();
  void SuggestPresent();  // so that a new action changes only what somebody types

  Texts texts_;
  Ref<Widgets::Dropdown> changeByDropdown_;
  Ref<SceneObject> target_;
};

struct TweenPositionUIDActionView final : BaseTweenUIDActionView {
  TweenPositionUIDActionView();
};
struct TweenRotationUIDActionView final : BaseTweenUIDActionView {
  TweenRotationUIDActionView();
};
struct TweenScaleUIDActionView final : BaseTweenUIDActionView {
  TweenScaleUIDActionView();
};

}  // namespace Mokura::InteractionEditor
