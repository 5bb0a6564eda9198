#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "engine/render/Material.h"
#include "engine/ui/Button.h"

namespace Mokura {

// The panel from which a ready-made material is picked: one category at a time, with the settings that belong
// to it.
class MaterialPanel final : public UIComponent {
 public:
  using Group = std::vector<Ref<SceneObject>>;

  Wired<SceneObject> materialContainer{"materialContainer"};
  Wired<Button> materialTemplate{"materialTemplate"};  // with a picture, which shows the material
  Ref<SceneObject> ExtraPanel;                         // a second place for buttons
  Group basicGeometryProperties, customComponentsProperties, mechanicalComponentsProperties,
      colorPickerComponentsProperties;

  MaterialPtr materialSelected;
  std::string materialCategory = "bricks";
  std::string CurrentOpenedPanel;                                                 // on phones; empty: none
  Signal<const std::string&, SceneObject&, const MaterialPtr&> OnMaterialLoaded;  // for each of the category

  void initializeMaterial();
  void LoadMaterials(const std::string& category);
  void OpenCustomPropertiesBar(const std::string& category);
  void ToggleMobilePanel(const std::string& category);

  bool IsOpen() const { return isThisOpen_; }
  void ToggleOpenMatSelector();
  void OpenMatSelector();
  void ClosePanel();
  // Shows the name of an object such as "12_architectural_02_column-round".
  void SpecificComponentIsTriggered(const std::string& compName);

  void OnFirstFrame() override;

 private:
  Routine PopulateMaterialButtons(std::string category);
  void AddButton(const std::string& name, const MaterialPtr& material);

  bool isThisOpen_ = false;
  RoutineHandle population_;
};

// With four buttons in a row, for a sheet or a panel.
MaterialPanel& AddMaterialPanel(SceneObject& parent);

}  // namespace Mokura
