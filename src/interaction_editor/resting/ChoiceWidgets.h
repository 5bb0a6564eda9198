#pragma once
#include <vector>

#include "engine/events/Reactive.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "interaction_editor/widgets/InspectorWidgetLibrary.h"

namespace Mokura::InteractionEditor::Widgets {

class Checkbox final : public BaseUI {
 public:
  Wired<Engine::Label> Label{"Label"};
  Wired<UIRect> ActiveRect{"ActiveRect"}, InactiveRect{"InactiveRect"};  // one of them shows
  Wired<Engine::Button> ToggleButton{"ToggleButton"};
  Reactive<bool> IsOn{false};
  Signal<bool> OnClick, OnValueChanged;  // by the user, after the other; also from code

  void SetLabel(const std::string& text) { Label->text = text; }
  void OnComponentCreated() override;
};

class MultiCheckbox final : public BaseUI {
 public:
  Wired<Engine::Label> label{"label"};
  Wired<Checkbox> checkboxTemplate{"checkboxTemplate"};

  Checkbox& CreateCheckbox(const std::string& text);
  Checkbox& GetCheckbox(int index) const { return *checkboxes_->at(index); }
  void SetLabel(const std::string& text) { label->text = text; }
  void SetLabelVisible(bool isVisible) { label->Owner().SetActive(isVisible); }

 private:
  PerLife<std::vector<Ref<Checkbox>>> checkboxes_;
};

class TabButton final : public UIComponent {
 public:
  Wired<Image> Background{"Background"};
  Wired<Engine::Button> Button{"Button"};
  Wired<Engine::Label> Text{"Text"};
  Color ActiveColor = Color::White, InactiveColor = Color::Clear;
  void SetActive(bool isActive) { Background->color = isActive ? ActiveColor : InactiveColor; }
};

// A header of tabs. What a tab shows is up to who listens to its button.
class TabbedPane final : public BaseUI {
 public:
  Wired<TabButton> tabTemplate{"tabTemplate"};

  TabButton& AddTab(const std::string& label);
  void SelectActiveButton(const TabButton& tab);  // only marks it
  void InvokeActiveButton(TabButton& tab);        // as if clicked
  void Clear();

 private:
  PerLife<std::vector<Ref<TabButton>>> tabs_;
};

}  // namespace Mokura::InteractionEditor::Widgets
