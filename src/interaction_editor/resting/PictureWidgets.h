#pragma once
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "interaction_editor/widgets/InspectorWidgetLibrary.h"

namespace Mokura::InteractionEditor::Widgets {

// The picture of a file on the device.
class ImageFileChooser : public BaseUI {
 public:
  Wired<Engine::Label> label{"label"};
  Wired<Button> imageButton{"imageButton"}, resetButton{"resetButton"};
  Wired<Image> imagePreview{"imagePreview"};
  Wired<UIRect> emptyImageInfo{"emptyImageInfo"};  // in place of a picture
  Signal<const std::string&> OnImageChoosed;       // its path; "" after a reset
  Signal<const TexturePtr&> OnImageTextureChoosed;

  void SetLabel(const std::string& text) { label->text = text; }
  void SetPreviewSprite(const TexturePtr& texture);  // null: none
  void SetEmptyImageInfoActive(bool isActive);

  void OnComponentCreated() override;

 private:
  void Load(const std::string& path);
  void Reset();
};

class ImageFileChooserLong final : public ImageFileChooser {};

// The picture by which AR finds a project's place. Whoever listens uploads it and shows how that goes.
class CustomMarkerBar final : public BaseUI {
 public:
  Wired<Engine::Label> label{"label"};
  Wired<UIRect> customMarkerContainer{"customMarkerContainer"};
  Wired<Image> customMarkerImage{"customMarkerImage"};
  Wired<Button> downloadButton{"downloadButton"}, changeImageButton{"changeImageButton"},
      openImageButton{"openImageButton"}, resetImageButton{"resetImageButton"},
      retryUploadButton{"retryUploadButton"};
  Wired<UIRect> loadingRect{"loadingRect"}, errorCreateCustomMarker{"errorCreateCustomMarker"};
  Wired<Engine::Label> loadingInfoText{"loadingInfoText"}, errorCreateInfoText{"errorCreateInfoText"};
  Signal<const std::string&> OnImageChoosed;  // the address of a picture that can be read
  Signal<> OnResetClicked, OnRetryUploadClicked, OnOpenImageButtonClicked;

  void LoadImage(const std::string& address);
  void OpenImage();  // the user chooses a file
  void SetCustomMarkerTexture(const TexturePtr& texture) { customMarkerImage->sprite = MakeSprite(texture); }
  void Clear() { customMarkerImage->sprite = nullptr; }
  void ShowLoading(bool isVisible, const std::string& info);
  void ShowErrorCreateCustomMarker(bool isVisible, const std::string& info);
  void SetMarkerViewEmpty(bool isEmpty);
  void SetLabel(const std::string& text) { label->text = text; }

  void OnComponentCreated() override;
};

}  // namespace Mokura::InteractionEditor::Widgets
