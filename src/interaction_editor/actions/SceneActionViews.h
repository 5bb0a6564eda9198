/*
 * Declares the views for actions that switch the scene or play an animation. Their widgets exist
 * only after CreateView, and GetData and SetData dereference them, so it has to run before either.
 * The two animation views differ in how they hold the target: one has the picker row of the base
 * class, the other a plain text field.
 */
#pragma once
#include "interaction_editor/actions/ActionFields.h"
#include "interaction_editor/actions/ActionView.h"

namespace Mokura::InteractionEditor {

class SwitchSceneActionView final : public BaseActionView {
 public:
  void CreateView(InspectorWidgetLibrary& widgetLib) override;
  InteractionAction GetData() const override;
  void SetData(const InteractionAction& action) override;
  // The action names a scene and no object, so a folded row has no target to tell.
  bool HasTarget() const override { return false; }

 private:
  ActionFields::NameList targetSceneName_;
  Ref<InputItem> delayInput_;
};

class PlayAnimationUIDActionView final : public BaseActionView {
 public:
  void CreateView(InspectorWidgetLibrary& widgetLib) override;
  InteractionAction GetData() const override;
  void SetData(const InteractionAction& action) override;
  bool HasTarget() const override { return true; }

 protected:
  // Fills the animation names anew for each target; null empties them.
  void OnTargetChanged(SceneObject* target) override;

 private:
  ActionFields::NameList animationName_;
  Ref<InputItem> delayInput_, speedInput_;
  Ref<Widgets::Dropdown> wrapModeDropdown_;
};

// Names the target by a text, as older scripts do.
class PlayAnimationActionView final : public BaseActionView {
 public:
  void CreateView(InspectorWidgetLibrary& widgetLib) override;
  InteractionAction GetData() const override;
  void SetData(const InteractionAction& action) override;
  bool HasTarget() const override { return true; }

 private:
  Ref<InputItem> nameInput_, delayInput_, speedInput_;
  std::string animationName_;  // it has no field for it
};

}  // namespace Mokura::InteractionEditor
