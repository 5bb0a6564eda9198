/*
 * Puts a code over a given picture, shows the result and saves it. CreateTexture sets the
 * background at once and starts the routine, which encodes the text, waits for the layout, draws,
 * writes a JPEG in the background and hands the file to RecordManager. The object destroys itself
 * after success and failure alike, so each use needs a new one.
 */
#include "markers/resting/CreateTextureWithQRCode.h"

#include "engine/base/Logger.h"
#include "engine/device/Screen.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Storage.h"
#include "engine/tasks/Background.h"
#include "viewer/capture/RecordManager.h"

namespace Mokura::Markers {

void CreateTextureWithQRCode::CreateTexture(const std::string& tempIdProject, TexturePtr tempImage,
                                            RoundedRect* imageContainer) {
  design->SetBackground(std::move(tempImage));
  StartRoutine(Create(tempIdProject, imageContainer ? Ref(*imageContainer) : Ref<RoundedRect>()));
}

Routine CreateTextureWithQRCode::Create(std::string text, Ref<RoundedRect> container) {
  if (auto encoded = design->SetCode(text); !encoded) {
    Logger::Error("a picture with a QR code: " + encoded.Error());
    Destroy(Owner());
    co_return;
  }
  co_await EndOfFrame();
  // The picture is square, with the width of the screen as its side.
  auto picture = std::make_shared<Texture>(design->Draw(int(GetApp().Service<Screen>().Size().x)), "QR code");
  // Shown before the writing, so the picture appears even if saving fails. The container may have
  // gone by now.
  if (container) container->sprite = MakeSprite(picture);
  std::string file = *GetApp().Service<Storage>().Path({"MokuraTempImage.jpg"});
  auto written = co_await InBackground(
      [picture, file] { return Files::Write(file, EncodeJpeg(picture->Pixels(), 75)); });
  if (written) {
    co_await Viewer::RecordManager::SaveExisting(file, false);
  } else {
    Logger::Error(written.Error());
  }
  Destroy(Owner());
}

void RegisterTextureWithQRCode(App& app) {
  app.RegisterTemplate("QR/TextureWithQRCode", [](SceneObject& root) {
    root.AddComponent<CreateTextureWithQRCode>().design = QRMarkerDesign::Build(root);
  });
}

}  // namespace Mokura::Markers
