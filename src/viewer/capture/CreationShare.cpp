/*
 * Takes square pictures from the middle of the screen, or a small one straight from the main
 * camera. Both captures of the screen start IECapture() and differ in what they do with the
 * result: one keeps two textures here and writes a JPEG in the background, the other gives a
 * texture to its caller. The routine first waits for its turn with the photographer, so captures
 * that ask for a turn follow one another.
 */
#include "viewer/capture/CreationShare.h"

#include "backend/Backend.h"
#include "core/events/EventManager.h"
#include "core/events/MenuEvents.h"
#include "core/events/UIEvents.h"
#include "core/utilities/HideObjects.h"
#include "core/utilities/Photographer.h"
#include "engine/base/Logger.h"
#include "engine/device/Screen.h"
#include "engine/storage/Files.h"
#include "engine/tasks/Background.h"
#include "ui/menus/MenuIds.h"

namespace Mokura::Viewer {

namespace {

constexpr int thumbnailSize = 570;

}  // namespace

// Whole pixels, as the picture has them.
Rect CreationShare::PartOfScreen(Vec2 screen) {
  int width = int(screen.x), height = int(screen.y);
  int side = int(float(std::min(width, height)) * 0.8f);
  // On 1920 by 1080 the side is 864 and the corner lies at 528, 108.
  return Rect(float(width / 2 - side / 2), float(height / 2 - side / 2), float(side), float(side));
}

Routine CreationShare::IECapture(std::function<void(Picture)> onTaken, bool hideObject) {
  auto& photographer = GetApp().Service<Photographer>();
  Subscription turn = co_await photographer.Turn();
  // Cleared only when the turn has come, and by both kinds of capture.
  capturedTexture_ = shareTexture_ = nullptr;
  Subscription hidden = hideObject ? HideObjects(disableObjectsWhenCapture) : Subscription();
  // The objects are hidden before this wait, so the frame is finished without them when the screen
  // is read.
  co_await EndOfFrame();
  Picture square = photographer.ReadScreen(PartOfScreen(GetApp().Service<Screen>().Size()));
  // The objects come back and the turn is given up before the callback, which still has to resize
  // the picture.
  hidden.End();
  turn.End();
  onTaken(std::move(square));
}

void CreationShare::CaptureCreation(std::function<void()> onCaptured, bool hideObject) {
  auto take = [this, onCaptured = std::move(onCaptured)](Picture square) {
    // Has to come first: the square is moved into the full-size texture below and can't be read
    // afterwards.
    Picture thumbnail = Resized(square, thumbnailSize, thumbnailSize);
    capturedTexture_ = std::make_shared<Texture>(thumbnail, "captured");
    shareTexture_ = std::make_shared<Texture>(std::move(square), "captured in full size");
    // The job owns its pixels and its path, so in the background it touches nothing of this
    // component.
    auto write = [thumbnail = std::move(thumbnail),
                  path = Backend::Instance().saveDataPath + "Temp/CapturedThumbnail.jpg"] {
      return Files::Write(path, EncodeJpeg(thumbnail));
    };
    RunInBackground(*this, write, [onCaptured](const Result<void>& written) {
      // A failed write is only logged; both textures are set by then and stay usable.
      if (!written) Logger::Error(written.Error());
      if (onCaptured) onCaptured();
    });
  };
  StartRoutine(IECapture(take, hideObject));
}

void CreationShare::CaptureDefaultThumbnail(std::function<void(TexturePtr)> onCaptured, bool hideObject) {
  auto take = [onCaptured = std::move(onCaptured)](const Picture& square) {
    onCaptured(std::make_shared<Texture>(Resized(square, thumbnailSize, thumbnailSize), "thumbnail"));
  };
  StartRoutine(IECapture(take, hideObject));
}

Bytes CreationShare::CaptureThumbnail() {
  constexpr int size = 256;
  Camera* camera = Camera::Main(GetApp());
  // Empty bytes mean that there is no main camera.
  return camera ? EncodeJpeg(GetApp().Service<Photographer>().Draw(*camera, size, size), 100) : Bytes();
}

void CreationShare::ToggleCapture(bool isOn) {
  if (!isOn) return;
  Raise(MenuEvents::MenuCloseEvent(MenuIds::DrawerMenu));
  Raise(MenuEvents::MenuOpenEvent(MenuIds::CaptureBorderMenu));
}

}  // namespace Mokura::Viewer
