#pragma once
#include <string>

#include "core/resting/EditorEvents.h"
#include "editor/CreationManager.h"

namespace Mokura::Editor {

// Beside an editor that has a palette and a library of pictures: paints what is selected in the chosen
// colour, and leads from the chosen picture to the place for it.
class PaletteController final : public Component {
 public:
  std::string colorShader = "Standard";  // of painted objects

  void Constructor(CreationManager& creationManager, WorldTextManager& textManager);

  void OnFirstFrame() override;

 private:
  void OnColor(const BuildModeEvents::ColorSwatchSelectedEvent& event);
  void OnImageChosen(const BuildModeEvents::Selected2DImage& event);
  void OnImagePlaced(const BuildModeEvents::EditImageEvent& event);
  void OnCreationType(const BuildModeEvents::ChangeCreationTypeEvent&) { chosenImage_.clear(); }
  void OnEditImage(const BuildModeEvents::EditImageActionEvent& event) { isImageEdited_ = event.IsEditing; }

  Ref<CreationManager> creationManager_;
  Ref<WorldTextManager> textManager_;
  bool isImageEdited_ = false;  // the next chosen picture replaces one
  std::string chosenImage_;     // the address of one that has no place yet
};

}  // namespace Mokura::Editor
