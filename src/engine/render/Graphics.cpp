/*
 * Builds a view of the scene for a camera and has the device draw it. In the drawing phase
 * DrawFrame closes the round of submitted overlays, and DrawScreen compares fingerprints of the
 * scene and of the overlays with the last ones to skip what is unchanged. A `scene_` of 0 makes
 * the next frame draw the scene anew; whatever puts the device's picture out of date sets it.
 * Without a device nothing is drawn, and reading falls back to a texture's own pixels or to black.
 */
#include "engine/render/Graphics.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Logger.h"
#include "engine/base/Meanwhile.h"
#include "engine/device/Screen.h"
#include "engine/render/Camera.h"
#include "engine/render/Environment.h"
#include "engine/render/Fingerprint.h"
#include "engine/render/Light.h"
#include "engine/render/Renderer.h"

namespace Engine {

Graphics::Graphics(App& app) : app_(app), drawing_(app.On(Phase::Drawing, [this] { DrawFrame(); })) {}
Graphics::~Graphics() = default;

void Graphics::UseDevice(std::unique_ptr<DrawingDevice> device) {
  device_ = std::move(device);
  scene_ = 0;
}

void Graphics::SetSmoothing(EdgeSmoothing smoothing) {
  if (device_) device_->SetSmoothing(smoothing);
  scene_ = 0;
}

// Lists stay after drawing until the next Submit or frame, so that ReadScreen can still draw a
// put-off frame with them.
void Graphics::BeginOverlays() {
  if (!std::exchange(areOverlaysDrawn_, false)) return;
  auto last = std::exchange(overlays_, {});
  // While the drawn lists are held, no new list can take over their address, which the overlay
  // fingerprint contains.
  if (!isPutOff_) lastOverlays_ = std::move(last);
}

void Graphics::Submit(std::shared_ptr<const OverlayList> list) {
  BeginOverlays();
  overlays_.push_back(std::move(list));
}

void Graphics::DrawFrame() {
  BeginOverlays();
  areOverlaysDrawn_ = true;
  // Nobody sees this frame, so it waits; ReadScreen draws it if someone asks.
  isPutOff_ = !isSeen;
  if (!isPutOff_) DrawScreen();
}

void Graphics::DrawScreen() {
  if (!device_) return;

  std::vector<Camera*> cameras;
  for (Camera* camera : cameras_) {
    if (!camera->IsActiveAndEnabled()) continue;
    camera->isCovered ? Rehearse(*camera) : cameras.push_back(camera);
  }
  std::stable_sort(cameras.begin(), cameras.end(), [](Camera* a, Camera* b) {
    // Pictures that other cameras may show come first.
    return std::pair(!a->target, a->depth) < std::pair(!b->target, b->depth);
  });
  std::vector<const OverlayList*> onScreen;
  for (auto& list : overlays_) {
    if (list->isOnScreen) onScreen.push_back(list.get());
  }
  std::stable_sort(onScreen.begin(), onScreen.end(), [](auto* a, auto* b) { return a->order < b->order; });

  // What stays as it is isn't drawn again: a screen at rest costs next to nothing, and a menu that moves over
  // a scene at rest little.
  constexpr int framesBeforeRefining = 30;
  uint64_t scene = SceneOf(cameras);
  stillFrames_ = scene == std::exchange(scene_, scene) ? stillFrames_ + 1 : 0;
  // True in exactly one frame of a rest: the 30th still one is drawn once more, refined, and later
  // ones not at all.
  bool isRefined = refinesStillScenes && stillFrames_ == framesBeforeRefining;
  bool isSceneDrawn = stillFrames_ == 0 || isRefined;
  Fingerprint overlay;
  // The version tells of changes inside a list that keeps its address.
  for (const OverlayList* list : onScreen) overlay.Add(list, list->version, list->toWorld);
  bool isOverlayNew = overlay.Value() != std::exchange(overlay_, overlay.Value());
  if (isSceneDrawn) DrawScene(cameras, isRefined);
  auto& screen = app_.Service<Screen>();
  // A newly drawn scene is finished here too, so this runs even when the overlays are the same.
  if (isSceneDrawn || isOverlayNew) device_->DrawOnScreen(onScreen, screen.Width(), screen.Height());
}

void Graphics::DrawScene(const std::vector<Camera*>& cameras, bool isRefined) {
  device_->BeginScene();
  for (Camera* camera : cameras) {
    View view = MakeView(*camera);
    view.isRefined = isRefined;
    device_->Draw(view);
  }
}

// Draws one thing of each new shape that has the next new shader: shaders are translated and meshes stored
// while nobody sees the scene yet. The first picture of thousands of things takes long enough without that.
void Graphics::Rehearse(Camera& camera) {
  View view = MakeView(camera);
  const ShaderInfo* shader = nullptr;
  std::erase_if(view.items, [&](DrawItem& item) {
    const ShaderInfo* own = &item.material->Info();
    // The shader is compared first, so a thing with another new shader isn't marked as rehearsed
    // and gets its turn in a later frame: for one camera, three new shaders take three frames.
    if ((shader && shader != own) || !rehearsed_.emplace(own, item.mesh).second) return true;
    shader = own;
    // Otherwise things that were collected just for their shadows would be left out of the
    // picture.
    item.isInSight = true;
    return false;
  });
  if (shader) Render(view);
}

uint64_t Graphics::SceneOf(const std::vector<Camera*>& cameras) {
  Fingerprint scene;
  auto& screen = app_.Service<Screen>();
  scene.Add(screen.Width(), screen.Height(), Texture::AllVersions());
  // The views are built in full even for a scene at rest; what is saved is the drawing.
  for (Camera* camera : cameras) MakeView(*camera).AddTo(scene);
  return scene.Value();
}

void Graphics::Render(Camera& camera) { Render(MakeView(camera)); }

void Graphics::Render(Camera& camera, std::vector<std::shared_ptr<const OverlayList>> overlays) {
  // MakeView takes the lists from `overlays_`, so they have to be there before Render.
  Meanwhile shown(overlays_, std::move(overlays));
  Render(camera);
}

void Graphics::Render(const View& view) {
  if (!device_) return;
  device_->Draw(view);
  // The device has drawn something else since the last frame, so the scene has to be drawn again.
  scene_ = 0;
}

View Graphics::MakeView(Camera& camera) {
  View view;
  view.from = camera.GetViewPoint();
  view.target = camera.target.get();
  view.width = camera.TargetSize().x;
  view.height = camera.TargetSize().y;
  view.area = camera.PixelArea();
  if (!camera.target) view.pixelsPerPoint = app_.Service<Screen>().pixelsPerPoint;
  view.clearMode = camera.clearMode;
  view.background = camera.background;
  auto& environment = app_.Service<Environment>();
  view.sky = environment.sky;
  view.ambient = environment.ambient;
  view.textureHalvings = textureHalvings;
  // Before the renderers, since the sun's shadow strength decides whether things out of sight are
  // collected.
  AddLights(view);

  for (Renderer* renderer : renderers_) {
    if (!renderer->IsActiveAndEnabled()) continue;
    if (!(camera.cullingMask & Layer::Mask(renderer->Owner().GetLayer()))) continue;
    bool isInSight = view.from.Sees(renderer->WorldBounds());
    if (!isInSight && (!renderer->castsShadows || view.sun.shadowStrength <= 0)) continue;
    size_t first = view.items.size();
    renderer->Collect(view.from, view.items);
    for (size_t i = first; i < view.items.size(); ++i) view.items[i].isInSight = isInSight;
  }
  for (auto& list : overlays_) {
    if (!list->isOnScreen && (camera.cullingMask & Layer::Mask(list->layer)))
      view.overlays.push_back(list.get());
  }
  return view;
}

void Graphics::AddLights(View& view) {
  auto brightness = [](const Light* light) {
    return light->intensity * glm::dot(ToLinear(light->color), Vec3(1));
  };
  Light* sun = nullptr;
  for (Light* light : lights_) {
    if (light->kind != LightKind::Sun || !light->IsActiveAndEnabled()) continue;
    // The brightest sun leads, the first one among equals; the others become candidates below.
    if (!sun || brightness(light) > brightness(sun)) sun = light;
  }
  if (sun) {
    view.sun.direction = sun->Owner().ForwardDirection();
    view.sun.color = ToLinear(sun->color) * sun->intensity;
    // The lower of the two settings counts, so maxShadows caps what the light asks for.
    LightShadows shadows = std::min(sun->shadows, maxShadows);
    view.sun.shadowStrength = shadows == LightShadows::None ? 0 : Clamp01(sun->shadowStrength);
    view.sun.hasSoftShadows = shadows == LightShadows::Soft;
  }

  struct Candidate {
    float importance;
    LocalLight light;
  };
  std::vector<Candidate> candidates;
  for (Light* light : lights_) {
    if (light == sun || !light->IsActiveAndEnabled() || light->intensity <= 0) continue;
    bool isSun = light->kind == LightKind::Sun;
    LocalLight local{.position = light->Owner().Position(),
                     .range = isSun ? 0 : light->range,
                     .color = ToLinear(light->color) * light->intensity,
                     .direction = light->Owner().ForwardDirection()};
    if (light->kind == LightKind::Spot) {
      // The angle spans the whole cone: 60 degrees gives an outer half of 30 and, at 0.8 of that,
      // an inner one of 24.
      local.outerCosine = std::cos(ToRadians(light->spotAngle / 2));
      local.innerCosine = std::cos(ToRadians(light->spotAngle / 2 * 0.8f));
    }
    Vec3 reach(light->range * 2);
    if (!isSun && !view.from.Sees(Bounds::FromCenter(local.position, reach))) continue;
    float distance = isSun ? 0 : glm::distance(local.position, view.from.position);
    // Brightness 3 and range 10 at distance 5 give 3 * 10 / 6 = 5. The 1 keeps a light at the
    // camera's own place finite.
    candidates.push_back({brightness(light) * light->range / (1 + distance), local});
  }
  std::stable_sort(candidates.begin(), candidates.end(),
                   [](auto& a, auto& b) { return a.importance > b.importance; });
  // Beyond the limit, the least important lights are dropped.
  for (size_t i = 0; i < std::min(candidates.size(), View::MaxLocalLights); ++i) {
    view.lights.push_back(candidates[i].light);
  }
}

Picture Graphics::ReadScreen(Rect area) {
  // The flag is cleared along with the test, so a second read doesn't draw again.
  if (std::exchange(isPutOff_, false)) DrawScreen();
  return Read(nullptr, area, app_.Service<Screen>().Size());
}
Picture Graphics::Read(Texture& target, Rect area) {
  return Read(&target, area, {target.Width(), target.Height()});
}

Picture Graphics::Read(Texture* target, Rect area, Vec2 size) {
  // An empty area means the whole picture.
  if (area.width <= 0 || area.height <= 0) area = {0, 0, size.x, size.y};
  int width = area.width, height = area.height;
  if (!device_ && target && !target->Pixels().IsEmpty()) {
    return Cropped(target->Pixels(), int(area.x), int(area.y), width, height);
  }
  if (!device_) {
    Logger::Warning("A picture was read while nothing draws: it is black");
    return Picture(width, height, Color::Black);
  }
  return device_->Read(target, int(area.x), int(area.y), width, height);
}

}  // namespace Engine
