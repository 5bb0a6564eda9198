#pragma once
#include <string>
#include <vector>

#include "core/project/SceneInfoData.h"
#include "engine/ui/Dropdown.h"
#include "interaction_editor/widgets/InputRows.h"
#include "interaction_editor/widgets/ObjectTapPicker.h"

namespace Mokura::InteractionEditor::Widgets {

// Holds an object's uid and shows its name.
class ObjectPickerInputItem final : public InputItem {
 public:
  Wired<Engine::Label> InputAlias{"InputAlias"};

  void SetInputAliasValue(const std::string& text) { InputAlias->text = text; }
  void SetLabelValue(const std::string& text) override;  // it has none
};

// Names an object of the scene: from a list, by a tap on it, or by its uid.
class MultiInputBarObjectPicker final : public InputRow {
 public:
  Wired<Engine::Dropdown> objectListDropdown{"objectListDropdown"};
  Wired<Button> selectObjectButton{"selectObjectButton"};
  Wired<RoundedRect> selectObjectButtonBackground{"selectObjectButtonBackground"};
  Wired<ObjectTapPicker> picker{"picker"};
  Color normalColor, selectingColor;                                   // of the button
  Signal<ComponentMetaData&> onIMRaycasterChoosed;                     // by a tap
  Signal<const std::string&, const std::string&> onObjectListChanged;  // uid and name, from the list

  // A scene's only object is taken at once.
  void UpdateObjectList(const SceneInfoData& sceneInfoData);
  void SetSelectedItem(const std::string& itemName);  // the first of that name, as if the user took it
  // In all items and the list, without a report.
  void ShowObject(const std::string& uid, const std::string& aliasName);

  void OnComponentCreated() override;

 protected:
  void SetUp(InputItem& item, const std::string& text) override;

 private:
  void Choose(int index);
  void TakeTyped(const std::string& uid);

  PerLife<std::vector<std::string>> uidList_;  // of the list's options
  PerLife<std::string> shownUid_;
};

}  // namespace Mokura::InteractionEditor::Widgets
