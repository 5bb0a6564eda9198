#pragma once
#include "engine/ui/Dropdown.h"
#include "interaction_editor/widgets/InspectorWidgetLibrary.h"

namespace Mokura::InteractionEditor::Widgets {

// Also tells what the pointer is over while its list is open, and how the list closes.
class CustomTextDropdown final : public Engine::Dropdown {
 public:
  Signal<> OnBlockerCreated;             // the list has opened
  Signal<const std::string&> OnHovered;  // the option's text; not while the list fades in
  Signal<> OnCancelled;                  // by the Escape key
  Signal<> OnBlockedDestroyed;           // the list closes, for whatever reason

 protected:
  void OnCancel() override;
  SceneObject* CreateBlocker(SceneObject& canvas) override;
  void DestroyBlocker(SceneObject& blocker) override;
};

// A caption and a dropdown, read and written by the texts of its options.
class Dropdown final : public BaseUI {
 public:
  Wired<Engine::Label> label{"label"};
  Wired<CustomTextDropdown> dropdown{"dropdown"};
  Wired<Engine::Label> note{"note"};

  void SetLabel(const std::string& text);  // none: the list takes its place
  void SetNote(const std::string& text);   // in the place of the control, unless it is empty
  void ClearOptions() { dropdown->ClearOptions(); }
  void AddOption(DropdownOption option);
  std::string GetValue() const { return dropdown->SelectedText(); }  // "" when nothing is chosen
  // The option of exactly that text, else of that text in other letters' case. Without one nothing changes.
  void SetValue(const std::string& text);
};

}  // namespace Mokura::InteractionEditor::Widgets
