/*
 * Gives the selected picture another source, an address on the web or a file of this device, and
 * says below the field where it is from or why it is missing. Either way the foot of the old
 * picture is measured first and kept while the new one loads. The event for the loaded texture
 * then moves the object, so that it stands where it stood, and has it write its place back. The
 * selection is looked up anew at each use, so there must be one before the picture is read.
 */
#include "editor/contents/ImageMenuController.h"

#include "core/events/EventManager.h"
#include "core/project/PlacedObject.h"
#include "core/state/IPopupLayer.h"
#include "editor/CreationManager.h"
#include "editor/contents/ContentMenus.h"
#include "engine/device/FileDialogs.h"
#include "engine/scene/App.h"

namespace Mokura::Editor {

void ImageMenuController::Constructor(CreationManager& creationManager, ImageManager& manager) {
  Use(creationManager);
  manager_ = manager;
}

Component* ImageMenuController::Edited() const { return manager_->selectedImage.Get(); }
ImageObjectLoader& ImageMenuController::Picture() const { return *manager_->selectedImage; }

void ImageMenuController::OnFirstFrame() {
  ContentMenu::OnFirstFrame();
  Listen(*this, &ImageMenuController::OnEditImage);
  Listen(*this, &ImageMenuController::OnLoaded);
  addressField->EndEdit.Subscribe(*this, [this](const std::string& address) {
    ChangeAtOnce<std::string>(
        {[this] { return Picture().GetImageURL(); }, [this](const std::string& chosen) { Load(chosen); }},
        address);
  });
}

void ImageMenuController::Load(const std::string& address) {
  // A Footing measures when it is made, so it has to come before the loader touches the picture.
  // Another address given while one still loads replaces it with a new measure.
  footing_ = Footing(Picture().Owner());
  Picture().LoadImageUrld(address);
  if (address.empty()) Picture().ResetImage();
}

void ImageMenuController::OnLoaded(const ImageEvents::ImageTextureLoaded& event) {
  const SceneObject* changed = footing_ ? footing_->Object() : nullptr;
  auto* picture = changed ? changed->GetComponent<ImageObjectLoader>() : nullptr;
  // An event with another texture leaves the footing waiting for its own. A picture deleted
  // meanwhile gives null here and isn't moved.
  if (picture && picture->LoadedTexture() == event.texture) {
    // Emptied before the move, so that one change of the picture moves it only once.
    std::exchange(footing_, std::nullopt)->Keep();
    picture->SetImageURL(picture->GetImageURL(), true);  // it writes its place back
  }
  if (IsShown() && Edited()) ShowHint();
}

void ImageMenuController::Fill() {
  addressField->SetTextQuietly(Picture().GetImageURL());
  ShowHint();
}

void ImageMenuController::ShowHint() {
  const ImageObjectLoader& picture = Picture();
  // With an address and a placeholder it is missing; with an address and a real picture the hint
  // stays empty; without an address, a hash means that it is from this device.
  bool isOnWeb = !picture.GetImageURL().empty(), isMissing = isOnWeb && picture.IsPlaceholder;
  hint->text = isOnWeb || picture.GetImageHash().empty() ? "" : "The picture is from this device";
  if (isMissing) {
    hint->text = picture.problem.cause == Cause::TooLarge
                     ? "The picture at this address is too large: choose one with fewer pixels"
                     : "There is no PNG, JPEG or GIF picture at this address";
  }
  hint->color = isMissing ? CurrentTheme().danger : CurrentTheme().quietText;
  hint->Owner().SetActive(!hint->text.empty());
}

// --- A file

void ImageMenuController::ChooseFile() {
  if (!Edited()) return;
  FileDialog dialog{.title = "Choose a picture", .filters = {{"Pictures", {"png", "jpg", "jpeg", "gif"}}}};
  // The answer may come when the menu or the picture is gone, so both are held as Refs and
  // checked. No path means that nothing was chosen.
  auto take = [self = Ref(*this), picture = Ref(Picture())](std::optional<std::string> path) {
    if (path && self && picture) self->TakeFile(*picture, *path);
  };
  GetApp().Service<FileDialogs>().Show(dialog, take);
}

void ImageMenuController::TakeFile(ImageObjectLoader& picture, const std::string& path) {
  auto onRead = [self = Ref(*this), picture = Ref(picture)](const Result<void>& read) {
    // Deleted while the file was read, it leaves nothing to undo.
    if (!self || !picture || picture->GetComponent<PlacedObject>()->SceneOwnerFileIds.empty()) return;
    if (read) {
      self->Record(*picture);
      self->footing_ = Footing(picture->Owner());
      return self->addressField->SetTextQuietly("");
    }
    auto* popups = self->GetApp().Bindings().Find<IPopupLayer>();
    if (popups) popups->ShowNotice(read.Error());
  };
  picture.IELoadImageGallery(path, onRead);
}

void AddImageMenu(SceneObject& parent) {
  auto& menu = AddMenu<ImageMenuController>(parent, MenuIds::ImageMenu);
  Sheet sheet = AddSheet(menu.Owner(), "PictureSheet", "Picture");
  // IsShown() reads the front of panels, so the list must not stay empty.
  menu.panels = {sheet.panel};
  menu.Bind(*sheet.closeButton, Closes(MenuIds::ImageMenu));
  menu.addressField = AddTextInput(*sheet.content, "Address on the web");
  menu.hint = AddLabel(*sheet.content, "", TextLook::Small);
  menu.Bind(AddButton(*sheet.content, "Choose a file", ButtonLook::Quiet, Icon::Folder),
            [&menu] { menu.ChooseFile(); });
  menu.AddHint(*sheet.content);
}

}  // namespace Mokura::Editor
