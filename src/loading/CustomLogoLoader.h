#pragma once
#include <string>

#include "core/Engine.h"
#include "engine/ui/Image.h"

namespace Mokura {

// On the logo of a loading screen: shows the one that a page has named for the project
// ("deeplinkCustomLoader" in the preferences) in place of the app's.
class CustomLogoLoader final : public Component {
 public:
  Ref<Image> iconLoader;                 // none: the image of this object
  Ref<SceneObject> iconLoaderContainer;  // a frame that is seen only with such a logo
  SpritePtr transparentSprite;           // until the logo is there

  void OnComponentCreated() override;
  void OnFirstFrame() override;
};

// Fetches one logo, from this device or else the storage server, and goes.
class CustomLogoLoaderObject final : public Component {
 public:
  void StartLoadCustomLogo(Image& iconLoader, const std::string& prefix);
  // `prefix` comes after the name: each place has its own variant of a logo.
  Routine LoadCustomLogo(std::string logoPath, Ref<Image> iconLoader, std::string prefix);
};

}  // namespace Mokura
