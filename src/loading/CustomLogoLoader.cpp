/*
 * Replaces the logo on a loading screen with one named in the preferences. CustomLogoLoader first
 * blanks its image, so that the app's own logo isn't seen while the other is on its way, and in
 * the first frame hands the image to a CustomLogoLoaderObject. That object fetches the texture
 * from a kept file or from the server, shows it, keeps a new one as a file and destroys itself.
 * Without a usable name nothing is changed.
 */
#include "loading/CustomLogoLoader.h"

#include "backend/Backend.h"
#include "backend/Locations.h"
#include "core/utilities/MokuraUtility.h"
#include "engine/animation/Animator.h"
#include "engine/base/Logger.h"
#include "engine/images/Picture.h"
#include "engine/scene/App.h"
#include "engine/storage/Files.h"
#include "engine/storage/Preferences.h"
#include "engine/tasks/Background.h"

namespace Mokura {

namespace {

// It comes from a page: anything but a plain file name counts as none.
std::string NameOfLogo() {
  std::string name = App::Current().Service<Preferences>().GetText("deeplinkCustomLoader");
  return !name.empty() && Locations::Instance().CustomLogo(name) ? name : "";
}

bool IsMarker(const Component& logo) { return logo.Owner().Name() == "ImageMarker"; }

// The app's own logo may have parts and a shadow.
void Blank(Image& image, const SpritePtr& transparent) {
  image.sprite = transparent;
  image.icon = Icon::None;
  image.color = Color::White;
  image.preserveAspect = true;
  // The image stays active with a transparent sprite, so the shadow and the child objects have to
  // be put out separately.
  if (auto* rounded = image.GetComponent<RoundedRect>()) rounded->shadow = 0;
  for (SceneObject* part : image.Owner().Children()) part->SetActive(false);
}

}  // namespace

void CustomLogoLoader::OnComponentCreated() {
  if (!iconLoader) iconLoader = GetComponent<Image>();
  if (!iconLoader || NameOfLogo().empty()) return;
  transparentSprite = MakeSprite(std::make_shared<Texture>(Picture(1, 1, Color::Clear), "transparent"));
  Blank(*iconLoader, transparentSprite);
  if (iconLoaderContainer) iconLoaderContainer->SetActive(true);
  if (!IsMarker(*this)) return;
  UIRect& frame = iconLoader->Frame();
  // The marker's logo is half as wide again as it is high: a frame 80 high becomes 120 by 80.
  Vec2 size(frame.Size().y * 1.5f, frame.Size().y);
  frame.SetWidth(size.x);
  frame.Prefer(size);  // where a layout gives it its place
  if (auto* animator = GetComponent<Animator>()) Destroy(*animator);
}

void CustomLogoLoader::OnFirstFrame() {
  if (!iconLoader || NameOfLogo().empty()) return;
  // The loader gets an object of its own, so it can finish and keep the file even if the loading
  // screen goes first.
  auto& loader = GetApp().CreateObject("CustomLogoLoader").AddComponent<CustomLogoLoaderObject>();
  // For a logo named "abc" this asks for "abc-marker" or "abc-whiteloader".
  loader.StartLoadCustomLogo(*iconLoader, IsMarker(*this) ? "-marker" : "-whiteloader");
}

void CustomLogoLoaderObject::StartLoadCustomLogo(Image& iconLoader, const std::string& prefix) {
  if (std::string name = NameOfLogo(); !name.empty()) {
    StartRoutine(LoadCustomLogo(name, Ref<Image>(iconLoader), prefix));
  }
}

// The texts are taken by value because the routine runs on after its caller has returned. The
// image may be gone by then, so it comes as a Ref that is checked again after the wait.
Routine CustomLogoLoaderObject::LoadCustomLogo(std::string logoPath, Ref<Image> iconLoader,
                                               std::string prefix) {
  Backend& backend = Backend::Instance();
  std::string name = logoPath + prefix;
  std::string file = Locations::Instance().CustomLogo(name).ValueOr("");
  std::string address = Locations::Instance().CustomLogoAddress(name).ValueOr("");
  bool isKept = Files::Exists(file);
  // A kept file goes through the same request as a download, only with another address.
  if (isKept) address = "file://" + UrlEncodePath(file);

  TexturePtr logo;
  // The callback may write to the local logo because the routine waits here for the request. After
  // an error logo stays null, and the transparent sprite remains.
  co_await backend.GetTextureRequest(
      FromApp(address), [&logo](TexturePtr texture) { logo = std::move(texture); },
      [](const std::string& error) { Logger::Warning("custom logo: " + error); });
  if (logo && iconLoader) iconLoader->sprite = MokuraUtility::ConvertTexture2DToSprite(logo);
  if (logo && !isKept) {
    // The pixels are captured here, so the background work of encoding and writing doesn't need
    // the texture.
    auto keep = [file, picture = logo->Pixels()] { return Files::Write(file, EncodePng(picture)); };
    auto written = co_await InBackground(keep);
    if (!written) Logger::Warning(written.Error());
  }
  Destroy(Owner());
}

}  // namespace Mokura
