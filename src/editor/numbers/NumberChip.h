#pragma once
#include <string>
#include <vector>

#include "engine/ui/Widgets.h"
#include "ui/panels/UIPanel.h"

namespace Mokura::Editor {

// Numbers at the upper edge that can be typed. It goes by itself some time after the last change, but not
// while one of its fields is in use.
class NumberChip final : public UIPanel {
 public:
  static constexpr double secondsToStay = 5;

  struct Number {
    Ref<SceneObject> row;  // the field with its letter
    Ref<TextInput> field;
    std::string known = "";  // what the field says for itself
  };
  std::vector<Number> numbers;
  Signal<int, float> OnEntered;  // which, and the number; only real changes
  void ShowNumber(int index, float value, int decimals = 2);

  void Show(bool isImmediate) override;
  void Hide(bool isImmediate) override;
  void HideLater();

  void OnFirstFrame() override;

 private:
  void Enter(int index);

  RoutineHandle hiding_;
};

struct ChipNumber {
  const char* name;  // a letter or word before the field
  Color color;
  const char* unit = "";  // behind it
};
NumberChip& AddNumberChip(SceneObject& menu, const std::string& name, const std::vector<ChipNumber>& numbers);

}  // namespace Mokura::Editor
