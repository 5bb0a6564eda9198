#pragma once
#include <memory>
#include <set>
#include <vector>

#include "engine/images/Picture.h"
#include "engine/render/DrawingDevice.h"
#include "engine/render/Light.h"
#include "engine/scene/App.h"

namespace Engine {

class Camera;
class Renderer;

// Draws the app's picture; an app service. Each frame, in the drawing phase: every active camera in order of
// its depth, then the overlay lists on the screen. Without a device (tests, servers) nothing is drawn and all
// else works.
class Graphics {
 public:
  explicit Graphics(App& app);
  ~Graphics();

  // The host gives it. Before its drawing context goes it takes it back (null); things keep what they need to
  // be drawn by another device.
  void UseDevice(std::unique_ptr<DrawingDevice> device);
  DrawingDevice* Device() const { return device_.get(); }
  void SetSmoothing(EdgeSmoothing smoothing);

  // Less, for weak devices.
  LightShadows maxShadows = LightShadows::Soft;
  int textureHalvings = 0;  // textures of the scene at a half, a quarter, ... of their size
  // Quick smoothing leaves thin lines broken: a scene that stands still is drawn once more with the best. For
  // windows; whoever reads pictures wants the same one each time.
  bool refinesStillScenes = false;
  // While nobody sees the screen it is drawn only for those who read it.
  bool isSeen = true;

  // For this frame: the UI and labels hand in their lists again each frame, from the layout phase at the
  // latest.
  void Submit(std::shared_ptr<const OverlayList> list);

  // Draws one camera now, into its target or the screen.
  void Render(Camera& camera);
  // With these lists in place of the ones that this frame has.
  void Render(Camera& camera, std::vector<std::shared_ptr<const OverlayList>> overlays);
  // Draws what isn't part of the scene, into its target.
  void Render(const View& view);

  // What was last drawn. An empty area means all of it. Without a device: black.
  Picture ReadScreen(Rect area = {});
  Picture Read(Texture& target, Rect area = {});

  // In the order in which they were enabled; some may have been destroyed in this frame.
  const std::vector<Renderer*>& Renderers() const { return renderers_; }
  const std::vector<Camera*>& Cameras() const { return cameras_; }

  void Add(Renderer& renderer) { renderers_.push_back(&renderer); }
  void Add(Camera& camera) { cameras_.push_back(&camera); }
  void Add(Light& light) { lights_.push_back(&light); }
  void Remove(Renderer& renderer) { std::erase(renderers_, &renderer); }
  void Remove(Camera& camera) { std::erase(cameras_, &camera); }
  void Remove(Light& light) { std::erase(lights_, &light); }

 private:
  void DrawFrame();
  void DrawScreen();
  void BeginOverlays();
  void Rehearse(Camera& camera);
  uint64_t SceneOf(const std::vector<Camera*>& cameras);
  void DrawScene(const std::vector<Camera*>& cameras, bool isRefined);
  View MakeView(Camera& camera);
  void AddLights(View& view);
  Picture Read(Texture* target, Rect area, Vec2 size);

  App& app_;
  std::unique_ptr<DrawingDevice> device_;
  std::vector<Renderer*> renderers_;
  std::vector<Camera*> cameras_;
  std::vector<Light*> lights_;
  std::vector<std::shared_ptr<const OverlayList>> overlays_;
  // Of the frame that was drawn last. They live until the next drawing: the device tells lists apart by their
  // address.
  std::vector<std::shared_ptr<const OverlayList>> lastOverlays_;
  bool areOverlaysDrawn_ = false;  // the next list that comes begins a new frame
  bool isPutOff_ = false;          // this frame isn't drawn yet
  // Fingerprints of what the screen shows: of the cameras' pictures (0: draw them anew) and of what lies over
  // them.
  uint64_t scene_ = 0, overlay_ = 0;
  int stillFrames_ = 0;                                      // since the scene has changed
  std::set<std::pair<const void*, const void*>> rehearsed_;  // shaders with meshes; only to be compared
  Subscription drawing_;
};

}  // namespace Engine
