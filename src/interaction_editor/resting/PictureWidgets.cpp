/*
 * Lets the user pick a picture file, loads it and reports the result, and saves a marker's picture
 * back to disk. Both widgets take the same path: a dialog gives a file path, the path becomes an
 * address, and the backend's request delivers a texture or an error. The signals for a chosen
 * picture are raised only after the texture has arrived. The dialogs and the loading answer later,
 * so their callbacks hold copies or references of what they need.
 */
#include "interaction_editor/resting/PictureWidgets.h"

#include "backend/Backend.h"
#include "backend/FromApp.h"
#include "backend/PictureNames.h"
#include "core/utilities/ExplainUnwritten.h"
#include "engine/base/Logger.h"
#include "engine/device/FileDialogs.h"
#include "engine/net/Http.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/UserFolders.h"
#include "ui/popups/WidgetProxy.h"

namespace Mokura::InteractionEditor::Widgets {

namespace {

// The answer comes only while the widget is there, and only when the user has chosen a file.
void ChoosePicture(BaseUI& widget, std::function<void(const std::string& path)> take) {
  FileDialog dialog{.title = "Open File", .filters = {{"Image files", {"jpg", "jpeg", "png", "gif"}}}};
  widget.GetApp().Service<FileDialogs>().Show(
      dialog, [self = Ref(widget), take = std::move(take)](std::optional<std::string> path) {
        if (self && path && !path->empty()) take(*path);
      });
}

// Which the user has chosen.
void LoadPicture(BaseUI& widget, const std::string& address, std::function<void(TexturePtr)> take) {
  // The address is copied, because the error may come after this call has returned.
  auto warn = [address](const std::string& error) {
    Logger::Warning("no picture from " + address + ": " + error);
  };
  widget.StartRoutine(Backend::Instance().GetTextureRequest(FromApp(address), std::move(take), warn));
}

void SavePicture(BaseUI& widget, const Image& image) {
  // Without a sprite, or with a texture that has no pixels to read, there is nothing to encode and
  // no dialog opens.
  if (!image.sprite || image.sprite->texture->Pixels().IsEmpty()) return;
  FileDialog dialog{.kind = FileDialog::Kind::Save,
                    .title = "Save File",
                    .folder = widget.GetApp().Service<UserFolders>().pictures,
                    .name = NameForPicture(".png"),
                    .filters = {{"Image files", {"png"}}}};
  widget.GetApp().Service<FileDialogs>().Show(
      dialog, [texture = image.sprite->texture](std::optional<std::string> path) {
        // No path means that the user has cancelled, which is no error.
        if (!path) return;
        auto saved = Files::Write(*path, EncodePng(texture->Pixels()));
        if (saved) return;
        WidgetProxy::Root().ShowNotice(ExplainUnwritten("The picture can't be saved.", saved.AsFailure()));
      });
}

}  // namespace

// --- A picture from a file

void ImageFileChooser::OnComponentCreated() {
  imageButton->Clicked.Subscribe(
      *this, [this] { ChoosePicture(*this, [this](const std::string& path) { Load(path); }); });
  resetButton->Clicked.Subscribe(*this, [this] { Reset(); });
  // A preview that already has a sprite starts out as chosen, with the reset button shown.
  SetEmptyImageInfoActive(!imagePreview->sprite);
}

void ImageFileChooser::Load(const std::string& path) {
  // If loading fails only a warning is logged, so the preview and the listeners keep the former
  // picture.
  LoadPicture(*this, FileAddress(path), [this, path](const TexturePtr& texture) {
    SetPreviewSprite(texture);
    Ref<ImageFileChooser> self(this);  // a listener may destroy it
    OnImageTextureChoosed.Raise(texture);
    if (self) OnImageChoosed.Raise(path);
  });
}

void ImageFileChooser::Reset() {
  SetPreviewSprite(nullptr);
  // The empty path tells listeners that there is no picture any more. The signal for textures
  // isn't raised here.
  OnImageChoosed.Raise("");
}

void ImageFileChooser::SetPreviewSprite(const TexturePtr& texture) {
  imagePreview->sprite = MakeSprite(texture);
  SetEmptyImageInfoActive(!texture);
}

// The hint for an empty field and the preview with its reset button exclude each other, so one
// flag sets all three.
void ImageFileChooser::SetEmptyImageInfoActive(bool isActive) {
  emptyImageInfo->Owner().SetActive(isActive);
  resetButton->Owner().SetActive(!isActive);
  imagePreview->Owner().SetActive(!isActive);
}

// --- The project's own marker

void CustomMarkerBar::OnComponentCreated() {
  downloadButton->Clicked.Subscribe(*this, [this] { SavePicture(*this, *customMarkerImage); });
  changeImageButton->Clicked.Subscribe(*this, [this] { OpenImage(); });
  // Unlike the button for changing, which opens the dialog by itself, this one leaves the answer
  // to the listeners.
  openImageButton->Clicked.Subscribe(*this, [this] { OnOpenImageButtonClicked.Raise(); });
  resetImageButton->Clicked.Subscribe(*this, [this] { OnResetClicked.Raise(); });
  retryUploadButton->Clicked.Subscribe(*this, [this] { OnRetryUploadClicked.Raise(); });
}

void CustomMarkerBar::OpenImage() {
  // The path is turned into a file address, so that a chosen file goes the same way as an address
  // given from code.
  ChoosePicture(*this, [this](const std::string& path) { LoadImage(FileAddress(path)); });
}

void CustomMarkerBar::LoadImage(const std::string& address) {
  if (address.empty()) return;
  // The texture itself isn't used. Loading it shows that the address yields a picture, and only
  // then is the address reported.
  LoadPicture(*this, address, [this, address](const TexturePtr&) { OnImageChoosed.Raise(address); });
}

void CustomMarkerBar::ShowLoading(bool isVisible, const std::string& info) {
  loadingRect->Owner().SetActive(isVisible);
  // The text is replaced even when the display is being hidden, so an old message doesn't return
  // with the next one.
  loadingInfoText->text = info;
}

void CustomMarkerBar::ShowErrorCreateCustomMarker(bool isVisible, const std::string& info) {
  errorCreateCustomMarker->Owner().SetActive(isVisible);
  errorCreateInfoText->text = info + " Please try again later or you can add custom marker on Mokura app.";
  retryUploadButton->Owner().SetActive(isVisible);
  resetImageButton->Owner().SetActive(isVisible);
  // Hiding the error doesn't bring the download button back; SetMarkerViewEmpty(false) does that.
  if (isVisible) downloadButton->Owner().SetActive(false);
}

void CustomMarkerBar::SetMarkerViewEmpty(bool isEmpty) {
  openImageButton->Owner().SetActive(isEmpty);
  customMarkerContainer->Owner().SetActive(!isEmpty);
  downloadButton->Owner().SetActive(!isEmpty);
  resetImageButton->Owner().SetActive(!isEmpty);
  // A filled view leaves the error and the retry button as they are, while an empty one hides
  // both. To show an error over an empty view, call ShowErrorCreateCustomMarker after this method,
  // not before it.
  if (!isEmpty) return;
  retryUploadButton->Owner().SetActive(false);
  errorCreateCustomMarker->Owner().SetActive(false);
}

}  // namespace Mokura::InteractionEditor::Widgets
