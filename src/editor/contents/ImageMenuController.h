#pragma once
#include <optional>

#include "core/events/ImageEditEvents.h"
#include "editor/contents/ContentMenu.h"
#include "editor/contents/Footing.h"

namespace Mokura {
class ImageManager;
}

namespace Mokura::Editor {

// Which picture an image shows: one on the web or one of this device.
class ImageMenuController final : public ContentMenu {
 public:
  Wired<TextInput> addressField{"addressField"};
  Wired<Label> hint{"hint"};  // where the picture is from, if it isn't said above

  void Constructor(CreationManager& creationManager, ImageManager& manager);

  void ChooseFile();
  void OnFirstFrame() override;

 private:
  Component* Edited() const override;
  void Fill() override;
  void ShowHint();
  ImageObjectLoader& Picture() const;
  void Load(const std::string& address);
  void TakeFile(ImageObjectLoader& picture, const std::string& path);
  void OnEditImage(const BuildModeEvents::EditImageEvent&) { Refresh(); }
  void OnLoaded(const ImageEvents::ImageTextureLoaded& event);

  std::optional<Footing> footing_;  // of the picture that gets another
  Ref<ImageManager> manager_;
};

}  // namespace Mokura::Editor
