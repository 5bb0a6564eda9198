/*
 * Renders a camera into a texture of its own, or reads the screen, and returns opaque pixels. Draw
 * changes the camera only within an inner block, between the begin and end events. BeginTurn sets
 * the busy flag that Turn waits on, and the Subscription it returns clears the flag.
 */
#include "core/utilities/Photographer.h"

#include "core/events/EventManager.h"
#include "core/events/PictureEvents.h"
#include "engine/base/Meanwhile.h"
#include "engine/render/Graphics.h"
#include "engine/ui/UISystem.h"

namespace Mokura {

namespace {

Picture Opaque(Picture picture) {
  // Each pixel has four bytes with alpha last: indices 3, 7, 11 and so on.
  for (size_t alpha = 3; alpha < picture.pixels.size(); alpha += 4) picture.pixels[alpha] = 255;
  return picture;
}

}  // namespace

Picture Photographer::Draw(Camera& camera, int width, int height, uint32_t layers,
                           const std::function<Lens()>& chooseLens) {
  auto& graphics = app_.Service<Graphics>();
  auto target = std::make_shared<Texture>(width, height, "picture");
  // Without a graphics device neither event is raised and nothing is rendered, but the target is
  // still read.
  if (graphics.Device()) {
    Raise(PictureEvents::PictureBeginEvent{});
    {
      auto letters = app_.Service<UISystem>().Lists();  // of notes that have just turned to the camera
      Meanwhile chosenLens(camera.projection, chooseLens ? chooseLens() : std::nullopt);
      Meanwhile intoTarget(camera.target, TexturePtr(target));
      Meanwhile wholePicture(camera.viewport, Rect{0, 0, 1, 1});
      // The intersection can only narrow what the camera shows, never add a layer that it leaves
      // out.
      Meanwhile chosenLayers(camera.cullingMask, camera.cullingMask & layers);
      graphics.Render(camera, std::move(letters));
    }
    // Raised after the inner block, when the temporary camera settings have ended.
    Raise(PictureEvents::PictureEndEvent{});
  }
  return Opaque(graphics.Read(*target));
}

Picture Photographer::ReadScreen(Rect area) { return Opaque(app_.Service<Graphics>().ReadScreen(area)); }

Subscription Photographer::BeginTurn() {
  isBusy_ = true;
  return Subscription([this] { isBusy_ = false; });
}

}  // namespace Mokura
