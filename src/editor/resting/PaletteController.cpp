/*
 * Brings chosen colours and pictures to their targets. A colour goes to the anchor object if its
 * name is basic or architectural, otherwise to the selected text. A picture goes out at once while
 * an image is being edited; otherwise its address waits in chosenImage_ until an empty image is
 * reported, or until a change of creation type discards it.
 */
#include "editor/resting/PaletteController.h"

#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "core/project/NameUtility.h"
#include "scene_objects/images/ImageObjectLoader.h"
#include "ui/menus/MenuIds.h"

namespace Mokura::Editor {

void PaletteController::Constructor(CreationManager& creationManager, WorldTextManager& textManager) {
  creationManager_ = creationManager;
  textManager_ = textManager;
}

void PaletteController::OnFirstFrame() {
  Listen(*this, &PaletteController::OnColor);
  Listen(*this, &PaletteController::OnImageChosen);
  Listen(*this, &PaletteController::OnImagePlaced);
  Listen(*this, &PaletteController::OnCreationType);
  Listen(*this, &PaletteController::OnEditImage);
}

void PaletteController::OnColor(const BuildModeEvents::ColorSwatchSelectedEvent& event) {
  SceneObject* anchor = creationManager_->AnchorObject();
  if (anchor && NameUtility::isBasicOrArchitectural(anchor->Name())) {
    auto* renderer = anchor->GetComponent<Renderer>();
    if (!renderer) return;
    // The object gets a material of its own, so others that share the old one keep their colour.
    auto material = std::make_shared<Material>(colorShader);
    material->enableInstancing = true;
    material->SetColor(event.SelectedColor);
    // The highlight comes off before the material is exchanged and goes back on afterwards; keep
    // this order, or the exchange would happen on an object that is still highlighted.
    creationManager_->ResetHighlightObject(anchor);
    renderer->SetMaterial(material);
    creationManager_->HighlightObject(*anchor);
  } else if (TextBase* text = textManager_->SelectedText.Get()) {
    std::string scene = creationManager_->CurrentFileId();
    // Recorded before SetColor, while the text still has its old colour. Without a file id nothing
    // is recorded, but the text is coloured all the same.
    if (!scene.empty()) creationManager_->ActivityManager->RecordTextActivity(text->Owner(), scene);
    text->SetColor(event.SelectedColor, true);
  }
}

void PaletteController::OnImageChosen(const BuildModeEvents::Selected2DImage& event) {
  if (isImageEdited_) return Raise(BuildModeEvents::Create2DItemTemplate{event.url});
  chosenImage_ = event.url;
  Raise(MenuEvents::MenuOpenEvent{MenuIds::CreationMenu});
  Raise(BuildModeEvents::CreationStateEvent{CreationState::Create});
}

void PaletteController::OnImagePlaced(const BuildModeEvents::EditImageEvent& event) {
  const ImageObjectLoader* image = event.SelectedImage;
  // An image that has either an address or a hash already has its picture, and must not take the
  // waiting one.
  bool isNew = image && image->GetImageURL().empty() && image->GetImageHash().empty();
  if (!isNew || chosenImage_.empty()) return;
  // The exchange empties the address before the event is raised, so one chosen picture fills one
  // image only.
  Raise(BuildModeEvents::Create2DItemTemplate{std::exchange(chosenImage_, "")});
}

}  // namespace Mokura::Editor
