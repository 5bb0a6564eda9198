#pragma once
#include <functional>

#include "core/events/BuildModeEvents.h"
#include "core/events/EventManager.h"
#include "core/events/TransformEvents.h"
#include "editor/numbers/NumberChip.h"
#include "ui/menus/MenuController.h"

namespace Mokura::Editor {

class CreationManager;
class TransformTool;

// The anchor's numbers while the selection is transformed, and for a while afterwards. A typed one counts as
// the end of a gesture, after which the objects write themselves into the project, and is an undo step.
class NumericMenu : public Component {
 public:
  void Constructor(CreationManager& creationManager, TransformTool& transformTool);

  virtual void Hide() = 0;

  void OnFirstFrame() override;
  void OnLateUpdate() override;

 protected:
  virtual void Fill(const SceneObject& anchor) = 0;
  virtual NumberChip& Chip() const = 0;  // goes when nothing is transformed

  // There is an anchor when `change` is called.
  void EnterFrom(NumberChip& chip, std::function<void(int index, float value)> change);

  template <class Start>
  void ShowOn(NumberChip& chip) {
    Own(Listen<Start>([&chip](auto&) { chip.Show(false); }));
  }
  template <class Finish>
  void HideOn(NumberChip& chip) {
    Own(Listen<Finish>([&chip](const Finish& event) {
      bool isImmediate = false;
      if constexpr (requires { event.IsImmediate; }) isImmediate = event.IsImmediate;
      isImmediate ? chip.Hide(false) : chip.HideLater();
    }));
  }

  Ref<CreationManager> creationManager_;
  Ref<TransformTool> transformTool_;

 private:
  void FillFromAnchor();
  void OnState(const BuildModeEvents::CreationStateEvent& event);
};

class MoveMenuController final : public NumericMenu {
 public:
  Wired<NumberChip> movePanel{"movePanel"}, liftPanel{"liftPanel"};

  void Hide() override;
  void OnFirstFrame() override;

 protected:
  void Fill(const SceneObject& anchor) override;
  NumberChip& Chip() const override { return *movePanel; }

 private:
  void Enter(NumberChip& chip, int axis, float value);
};

class RotateMenuController final : public NumericMenu {
 public:
  Wired<NumberChip> rotatePanel{"rotatePanel"};

  void Hide() override { rotatePanel->Hide(false); }
  void OnFirstFrame() override;

 protected:
  void Fill(const SceneObject& anchor) override;
  NumberChip& Chip() const override { return *rotatePanel; }

 private:
  void Enter(int axis, float degrees);
};

class ScaleMenuController final : public NumericMenu {
 public:
  Wired<NumberChip> scalePanel{"scalePanel"};

  void Hide() override { scalePanel->Hide(false); }
  void OnFirstFrame() override;

 protected:
  void Fill(const SceneObject& anchor) override;
  NumberChip& Chip() const override { return *scalePanel; }

 private:
  void Enter(float percent);
};

// Sees to it that only the numbers of the latest gesture are shown.
class TransformMenuController final : public MenuController {
 public:
  Wired<MoveMenuController> moveMenu{"moveMenu"};
  Wired<RotateMenuController> rotateMenu{"rotateMenu"};
  Wired<ScaleMenuController> scaleMenu{"scaleMenu"};

  void OnClose(bool isImmediate) override;
  void OnFirstFrame() override;

 private:
  void OnState(const BuildModeEvents::CreationStateEvent& event);
};

void AddTransformMenu(SceneObject& parent);

}  // namespace Mokura::Editor
