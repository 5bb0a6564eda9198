/*
 * Fills a grid with a button for each loadable material of a category and remembers the material
 * last clicked. A routine clears the old buttons, waits for the material bundle and then adds the
 * new ones, while the group of settings that belongs to the category is switched on at once.
 * Whether the panel counts as open is kept in one flag, and events tell the rest of the program
 * when it should show or hide.
 */
#include "assets/resting/MaterialPanel.h"

#include <cctype>

#include "assets/model/MaterialManager.h"
#include "core/events/EventManager.h"
#include "core/project/NameUtility.h"
#include "core/resting/AppEvents.h"
#include "engine/base/Logger.h"
#include "engine/base/LowerCase.h"
#include "engine/ui/Widgets.h"

namespace Mokura {

namespace {

constexpr const char* colorPicker = "colorpicker";

void SetActive(const MaterialPanel::Group& group, bool isActive) {
  for (auto& object : group) {
    if (object) object->SetActive(isActive);
  }
}

}  // namespace

void MaterialPanel::OnFirstFrame() {
  StartRoutine(GetApp().Service<MaterialManager>().initializeMatBundle());
}

// Does nothing when the container already has children, so buttons that are there stay.
void MaterialPanel::initializeMaterial() {
  if (materialContainer->ChildCount() == 0) population_ = StartRoutine(PopulateMaterialButtons("bricks"));
}

// The category is taken by value because the routine goes on after its caller has returned, when a
// reference could point to a string that is gone.
Routine MaterialPanel::PopulateMaterialButtons(std::string category) {
  materialCategory = category;
  for (auto* place : {materialContainer.Get(), ExtraPanel.Get()}) {
    if (!place) continue;
    // Walks a copy, so that destroying a child can't disturb the list being walked.
    std::vector<SceneObject*> old(place->Children().begin(), place->Children().end());
    for (SceneObject* child : old) Destroy(*child);
  }
  auto& manager = GetApp().Service<MaterialManager>();
  co_await manager.initializeMatBundle();
  if (!manager.matBundle) co_return;  // which is in the log
  auto bundle = manager.matBundle;
  bool hasAny = false;
  for (const std::string& name : bundle->Names()) {
    // The category must stand between underscores: "architectural" matches
    // "12_architectural_02_column-round", but "arch" doesn't.
    if (name.find("_" + category + "_") == name.npos) continue;
    MaterialPtr material = bundle->LoadMaterial(name);
    if (!material) continue;
    AddButton(name, material);
    hasAny = true;
  }
  if (!hasAny) Logger::Error("data not found :" + category);
}

// The template must carry an Image and a Button, as both are used without a test. It is kept
// inactive, so its copy has to be activated.
void MaterialPanel::AddButton(const std::string& name, const MaterialPtr& material) {
  SceneObject& object = Instantiate(materialTemplate->Owner(), materialContainer.Get());
  object.SetName(name);
  object.SetActive(true);
  auto* picture = object.GetComponent<Image>();
  picture->color = material->GetColor();
  if (auto texture = material->MainTexture()) picture->sprite = MakeSprite(texture);
  auto* button = object.GetComponent<Button>();
  button->Clicked.Subscribe(*this, [this, material] { materialSelected = material; });
  OnMaterialLoaded.Raise(name, object, material);
  // Becomes the choice only when there is none yet, so a choice outlasts a change of category.
  if (!materialSelected) materialSelected = material;
}

void MaterialPanel::LoadMaterials(const std::string& category) {
  materialContainer->SetActive(category != colorPicker);
  if (category != colorPicker && !population_.IsRunning()) {
    population_ = StartRoutine(PopulateMaterialButtons(category));
  }
  OpenCustomPropertiesBar(category);
}

// Any category not named here gets the basic geometry settings. Groups are compared by address,
// since two empty ones would be equal by value. An object in two groups ends up as the later one
// in the loop says.
void MaterialPanel::OpenCustomPropertiesBar(const std::string& category) {
  bool isColorPicker = LowerCase(category) == colorPicker;
  const Group& shown = category == "customComponents" ? customComponentsProperties
                       : category == "mechanical"     ? mechanicalComponentsProperties
                       : isColorPicker                ? colorPickerComponentsProperties
                                                      : basicGeometryProperties;
  for (const Group* group : {&basicGeometryProperties, &customComponentsProperties,
                             &mechanicalComponentsProperties, &colorPickerComponentsProperties}) {
    SetActive(*group, group == &shown);
  }
  // Tested first, because toggling an open panel would close it.
  if (isColorPicker && !isThisOpen_) ToggleOpenMatSelector();
}

void MaterialPanel::ToggleOpenMatSelector() {
  isThisOpen_ = !isThisOpen_;
  Raise(UIEvents::MaterialPanelRequestEvent{isThisOpen_});
}

void MaterialPanel::OpenMatSelector() {
  isThisOpen_ = true;
  Raise(UIEvents::MaterialPanelRequestEvent{true});
}

// Who opened it will find it as it was.
void MaterialPanel::ClosePanel() { Raise(UIEvents::MaterialPanelRequestEvent{false}); }

void MaterialPanel::ToggleMobilePanel(const std::string& category) {
  if (isThisOpen_ && CurrentOpenedPanel == category) {
    isThisOpen_ = false;
    CurrentOpenedPanel.clear();
    return;
  }
  // Set before LoadMaterials, which would otherwise toggle the panel and raise an event for the
  // colour picker.
  isThisOpen_ = true;
  CurrentOpenedPanel = category;
  LoadMaterials(category);
}

void MaterialPanel::SpecificComponentIsTriggered(const std::string& compName) {
  SceneObject* label = GetApp().FindObject("NameOfComponent");
  auto* text = label ? label->GetComponentInChildren<Label>(true) : nullptr;
  std::string name = NameUtility::ExtractNameId(compName);
  if (!text || name.empty()) return;
  // Keeps what stands before the first underscore, or everything if there is none:
  // "column-round_2" is shown as "COLUMN ROUND". The cast is needed because toupper is undefined
  // for negative values.
  text->text = name.substr(0, name.find('_'));
  for (char& letter : text->text) letter = letter == '-' ? ' ' : char(std::toupper((unsigned char)letter));
}

MaterialPanel& AddMaterialPanel(SceneObject& parent) {
  GridLayout& grid = AddGrid(parent, 4, 64, "Materials");
  // Made under the parent and not in the grid, so clearing the buttons leaves the template alone.
  auto& swatch = AddElement(parent, "Material").Owner().AddComponent<RoundedRect>();
  swatch.radius = 12;
  auto& button = swatch.Owner().AddComponent<Button>();
  swatch.Owner().SetActive(false);
  return parent.AddComponent<MaterialPanel>([&](MaterialPanel& panel) {
    panel.materialContainer = grid.Owner();
    panel.materialTemplate = button;
  });
}

}  // namespace Mokura
