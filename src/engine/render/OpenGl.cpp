/*
 * Draws views, overlays and the finished screen with OpenGL. Between BeginScene and DrawOnScreen,
 * Draw renders the views into their own targets or into the shared scene_; DrawOnScreen then
 * copies scene_ to screen_, smooths it if needed and lays the overlays on top, and Present blits
 * the result to the host's framebuffer. sceneSamples_ links these steps: it tells whether a camera
 * has drawn and with how many samples. OpenGL objects are not deleted on the spot but queued in
 * releases_, which Begin empties once the context is current.
 */
#include "engine/render/OpenGl.h"

#include <malloc.h>

#include <cstring>

#include "engine/base/Logger.h"
#include "engine/render/SkyLight.h"
#include "engine/render/gl/OverlayPainter.h"
#include "engine/render/gl/ShadowMap.h"
#include "engine/render/gl/SkyPainter.h"

namespace Engine {
namespace {

bool IsSoftware() {
  // Gives null without a current context, which then counts as no software renderer.
  auto* renderer = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
  return renderer && std::strstr(renderer, "llvmpipe");
}

// Mesa's software renderer takes and returns hundreds of megabytes for every picture. By default the C
// library hands them back to the system each time, which costs five times as much as the drawing.
void KeepMemoryForSoftwareDrawing() {
  // Blocks from 1 MiB up get their own mapping, which is returned when freed. Setting the value
  // also stops glibc from raising it by itself.
  mallopt(M_MMAP_THRESHOLD, 1 << 20);  // what the app itself frees, such as textures, still goes back
  // Up to 256 MiB of free heap stays with the process, and the heap grows with 16 MiB to spare, so
  // that it seldom has to ask the system.
  mallopt(M_TRIM_THRESHOLD, 256 << 20);
  mallopt(M_TOP_PAD, 16 << 20);
}

constexpr int BestSamples = 4;

class Device : public OpenGlDevice {
 public:
  Device(std::string shaderFolder, std::function<void()> makeCurrent)
      : makeCurrent_(std::move(makeCurrent)),
        programs_(std::move(shaderFolder)),
        textures_(releases_),
        surfaces_(releases_, programs_, textures_),
        overlays_(releases_, programs_, textures_),
        shadows_(releases_, programs_),
        sky_(releases_, programs_, textures_),
        frameBlock_(GL_UNIFORM_BUFFER, releases_) {}
  // Runs before the members are destroyed, as their OpenGL objects can be deleted only in the
  // right context.
  ~Device() override { makeCurrent_(); }

  void BeginScene() override { sceneSamples_ = 0; }
  void Draw(const View& view) override;
  void DrawOnScreen(const std::vector<const OverlayList*>& lists, int width, int height) override;
  Picture Read(Texture* target, int x, int y, int width, int height) override;
  void SetSmoothing(EdgeSmoothing smoothing) override { smoothing_ = smoothing; }
  void Present(unsigned framebuffer, int width, int height) override;
  bool IsScreenNew() const override { return isScreenNew_; }

 private:
  void Begin();
  GlTarget& SceneTarget(const View& view);
  bool LightLater(const DrawPlan& plan, GlTarget& target);
  void FinishScene(int width, int height);
  void SmoothEdges();
  void Clear(const View& view);
  void DrawOverlay(const OverlayList& list, const Matrix4& toClip, bool testsDepth);
  static FrameValues MakeFrameValues(const View& view);

  // Deletes what the members below leave.
  struct LastRelease {
    GlReleasesPtr releases = std::make_shared<GlReleases>();
    ~LastRelease() { releases->DeleteAll(); }
  };

  std::function<void()> makeCurrent_;
  // Members are destroyed in reverse order. Standing before all that get releases_, this one goes
  // after them and deletes what they queued last; makeCurrent_ stands outside that chain.
  LastRelease lastRelease_;
  GlReleasesPtr releases_ = lastRelease_.releases;
  GlPrograms programs_;
  GlTextures textures_;
  SurfacePainter surfaces_;
  OverlayPainter overlays_;
  ShadowMap shadows_;
  SkyPainter sky_;
  GlStream frameBlock_;
  Looks looks_;
  std::unique_ptr<Texture> scene_;   // what the cameras draw for the screen
  std::unique_ptr<Texture> screen_;  // the finished picture
  bool isScreenNew_ = false;         // since the last Present
  int sceneSamples_ = 0;             // for each of its pixels; 0: no camera has drawn yet
  // Asks OpenGL for the renderer's name, so the context must be current while the device is built.
  EdgeSmoothing smoothing_ = IsSoftware() ? EdgeSmoothing::Quick : EdgeSmoothing::Best;
};

void Device::Begin() {
  makeCurrent_();
  // Safe for the names only now that the device's own context is current, as another one may have
  // been in use.
  releases_->DeleteAll();
  glEnable(GL_DEPTH_TEST);
}

// Keeps the texture while the size stays the same; otherwise a new one takes its place and the old
// picture is lost.
void Fit(std::unique_ptr<Texture>& texture, int width, int height) {
  if (texture && texture->Width() == width && texture->Height() == height) return;
  texture = std::make_unique<Texture>(width, height);
  texture->wrap = TextureWrap::Clamp;
}

GlTarget& Device::SceneTarget(const View& view) {
  if (view.target) {
    bool isSmoothedLater = view.isSmoothedOnScreen && smoothing_ == EdgeSmoothing::Quick;
    return textures_.Target(*view.target, isSmoothedLater ? 1 : BestSamples);
  }
  Fit(scene_, view.width, view.height);
  bool isRefined = view.isRefined && view.Coarseness() == 1;  // a crowd would keep the user waiting
  // In Quick mode a refined view still gets 4 samples, unless it is coarse; other views get 1 and
  // are smoothed in SmoothEdges.
  bool isBest = smoothing_ == EdgeSmoothing::Best || (smoothing_ == EdgeSmoothing::Quick && isRefined);
  int samples = isBest ? BestSamples : 1;
  GlTarget& target = textures_.Target(*scene_, samples);
  // A camera that clears nothing must not find the last frame's picture.
  if (std::exchange(sceneSamples_, samples) == 0) target.Clear(Color::Black);
  return target;
}

void DrawOnlyIn(const Rect& area) { glScissor(area.x, area.y, area.width, area.height); }

FrameValues Device::MakeFrameValues(const View& view) {
  FrameValues values{};
  values.worldToClip = view.from.worldToClip;
  values.clipToWorld = view.from.clipToWorld;
  values.cameraPosition = Vec4(view.from.position, view.from.isOrthographic ? 0 : 1);
  values.cameraForward = Vec4(view.from.forward, 0);
  values.sunColor = Vec4(view.sun.color, 0);
  for (size_t i = 0; i < view.lights.size(); ++i) {
    const LocalLight& light = view.lights[i];
    // The inverse square of the range spares the shader a division: a range of 10 gives 0.01.
    // Lights without a range get 0.
    values.lightPosition[i] = Vec4(light.position, light.range > 0 ? 1 / (light.range * light.range) : 0);
    values.lightColor[i] = Vec4(light.color, light.innerCosine);
    values.lightDirection[i] = Vec4(light.direction, light.outerCosine);
  }
  values.pictureSize = Vec4(view.area.width, view.area.height, view.lights.size(), view.pixelsPerPoint);
  return values;
}

void Device::Clear(const View& view) {
  // glClear heeds the write masks, which an earlier pass may have left off.
  glDepthMask(GL_TRUE);
  glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
  // A plain sky is one colour, so clearing with it replaces drawing the sky.
  bool isPlain = view.clearMode == ClearMode::Sky && view.sky.kind == Sky::Kind::Plain;
  Color color = isPlain ? view.sky.top : view.background;
  // Textures keep the background's alpha, while the screen's picture is opaque.
  glClearColor(color.r, color.g, color.b, view.target ? color.a : 1);
  // With another kind of sky the colour isn't cleared here, as Draw paints the sky later. With
  // Nothing the mask stays 0 and glClear does nothing.
  GLbitfield what = view.clearMode == ClearMode::Nothing ? 0 : GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT;
  if (view.clearMode == ClearMode::Color || isPlain) what |= GL_COLOR_BUFFER_BIT;
  glClear(what);
}

void Device::Draw(const View& view) {
  if (view.width <= 0 || view.height <= 0 || view.area.width < 1 || view.area.height < 1) return;
  Begin();
  textures_.halvings = view.textureHalvings;
  looks_.BeginFrame();
  ShadowFit fit = ShadowFit::For(view, ShadowMap::Texels);
  DrawPlan plan(view, looks_, fit);
  FrameValues values = MakeFrameValues(view);
  sky_.Prepare(view, values);
  surfaces_.Begin(plan, std::string(view.lights.empty() ? "" : " HAS_LAMPS") +
                            (sky_.MirrorsPicture() ? " SKY_PICTURE" : ""));
  // Shadows come before the view's target is bound. They are handed the same uniform stream, so
  // the view's own values are written and bound after them.
  shadows_.Draw(view, fit, plan, surfaces_, frameBlock_, values);
  frameBlock_.Write(&values, sizeof(values));
  glBindBufferBase(GL_UNIFORM_BUFFER, FrameBlock, frameBlock_.Name());

  GlTarget& target = SceneTarget(view);
  target.BindForDrawing();
  // glClear heeds the scissor but not the viewport. Without it a camera with a small area would
  // wipe the pictures of the others.
  glEnable(GL_SCISSOR_TEST);
  DrawOnlyIn(view.area);
  glViewport(view.area.x, view.area.y, view.area.width, view.area.height);
  Clear(view);
  // Lighting later relies on the depth test, so it needs a cleared depth buffer; with
  // ClearMode::Nothing it would meet depth from earlier drawing. It also needs a target with one
  // sample.
  bool isLitLater = target.Samples() == 1 && view.clearMode != ClearMode::Nothing && LightLater(plan, target);
  for (const Batch& batch : plan.solid) {
    if (!isLitLater || !batch.look->isLitLater) surfaces_.Draw(batch);
  }
  // Comes before the transparent batches, which have to blend with the sky behind them.
  if (view.clearMode == ClearMode::Sky && view.sky.kind != Sky::Kind::Plain) sky_.Draw(view.sky);
  for (const Batch& batch : plan.transparent) {
    if (batch.overlay) {
      DrawOverlay(*batch.overlay, view.from.worldToClip * batch.overlay->toWorld, batch.overlay->testsDepth);
    } else if (batch.look->pass.showsOnlyShadows) {
      // Narrows the drawing to where the shadow can fall; the full area must be restored for the
      // batches that follow.
      DrawOnlyIn(fit.AreaOn(batch.bounds, view));
      surfaces_.DrawOnlyShadows(batch);
      DrawOnlyIn(view.area);
    } else {
      surfaces_.Draw(batch);
    }
  }
  if (view.target) target.Resolve();  // not in the midst of drawing what shows it
}

// Lights each pixel once. Without a graphics card that saves much, as the small triangles of smooth shapes
// each take as long as a block of pixels. False: there was nothing to light.
bool Device::LightLater(const DrawPlan& plan, GlTarget& target) {
  bool isUsed = false;
  for (const Batch& batch : plan.solid) {
    if (!batch.look->isLitLater) continue;
    // Binds the surface buffers at the first batch that needs them, so without one the target
    // stays bound as it was.
    if (!std::exchange(isUsed, true)) target.BindForSurfaces();
    surfaces_.DrawForLater(batch);
  }
  if (!isUsed) return false;
  // Stops writing to the surface texture before the light pass reads it.
  target.BindForDrawing();
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D, target.Surfaces());
  // Greater without depth writes keeps the pass to pixels that hold nearer depth than its own, and
  // leaves that depth for the batches still to come.
  SurfacePainter::SetPass({.writesDepth = false, .depthTest = DepthTest::Greater, .cull = CullMode::None},
                          false);
  programs_.FillPicture("light", "LIT WHOLE_PICTURE FEW_TRIANGLES" + surfaces_.LightDefines());
  return true;
}

void Device::DrawOverlay(const OverlayList& list, const Matrix4& toClip, bool testsDepth) {
  // Overlays blend by alpha and write no depth, so within a list the later parts cover the earlier
  // ones.
  SurfacePainter::SetPass({.source = BlendFactor::SourceAlpha,
                           .target = BlendFactor::OneMinusSourceAlpha,
                           .writesDepth = false,
                           .depthTest = testsDepth ? DepthTest::LessOrEqual : DepthTest::Always,
                           .cull = CullMode::None},
                          false);
  overlays_.Draw(list, toClip);
}

void Device::FinishScene(int width, int height) {
  Fit(screen_, width, height);
  GlTarget& screen = textures_.Target(*screen_, 1);
  glDisable(GL_SCISSOR_TEST);
  glViewport(0, 0, width, height);
  SurfacePainter::SetPass({.writesDepth = false, .depthTest = DepthTest::Always, .cull = CullMode::None},
                          false);
  // A scene of another size, or one no camera has drawn since BeginScene, isn't shown; the screen
  // turns black instead.
  bool hasScene = sceneSamples_ > 0 && scene_->Width() == width && scene_->Height() == height;
  if (!hasScene) {
    screen.Clear(Color::Black);
    return;
  }
  // Asks for the same number of samples the scene was drawn with, as the target is looked up by
  // both.
  textures_.Target(*scene_, sceneSamples_).CopyTo(screen);
  bool isSmoothed = smoothing_ == EdgeSmoothing::Quick && sceneSamples_ == 1;
  // SmoothEdges draws into whatever is bound, so the screen has to be bound again after the copy.
  screen.BindForDrawing();
  if (isSmoothed) SmoothEdges();
}

// First the edges are marked in the depth buffer, so that the work on them is done for nothing else. Software
// renderers know no other way to leave out a part of a shader.
void Device::SmoothEdges() {
  textures_.Bind(0, scene_.get());
  // The pass set in FinishScene has turned depth writes off, and glClearBufferfi heeds that mask.
  glDepthMask(GL_TRUE);
  glClearBufferfi(GL_DEPTH_STENCIL, 0, 0, 0);
  // This pass writes depth and no colour; the next one writes colour and leaves the marks alone.
  SurfacePainter::SetPass({.writesColor = false, .depthTest = DepthTest::Always, .cull = CullMode::None},
                          false);
  programs_.FillPicture("smooth", "FIND");
  SurfacePainter::SetPass({.writesDepth = false, .cull = CullMode::None}, false);
  programs_.FillPicture("smooth");
}

void Device::DrawOnScreen(const std::vector<const OverlayList*>& lists, int width, int height) {
  if (width <= 0 || height <= 0) return;
  Begin();
  // Undoes the setting of the last view, so that its coarser textures don't carry over to the
  // overlays.
  textures_.halvings = 0;
  FinishScene(width, height);
  // Maps pixels to clip space: at a width of 1920, x = 0 becomes -1, 960 becomes 0 and 1920
  // becomes 1. Depth is flattened to 0.
  Matrix4 toClip = Compose({-1, -1, 0}, Identity, {2.0f / width, 2.0f / height, 0});
  for (const OverlayList* list : lists) DrawOverlay(*list, toClip * list->toWorld, false);
  overlays_.ForgetUnused();
  isScreenNew_ = true;
}

Picture Device::Read(Texture* target, int x, int y, int width, int height) {
  Begin();
  GlTarget* drawn = target ? textures_.FindTarget(*target) : nullptr;
  // A texture that was never drawn into but has pixels in memory is cropped from there, without
  // asking OpenGL.
  bool isPicture = target && !drawn && !target->Pixels().IsEmpty();
  if (isPicture) return Cropped(target->Pixels(), x, y, width, height);
  Picture picture(width, height, Color::Black);
  // Before the first DrawOnScreen there is no screen to read, so the picture stays black.
  if (!target && !screen_) return picture;
  GlTarget& source = drawn    ? *drawn
                     : target ? textures_.Target(*target, BestSamples)
                              : textures_.Target(*screen_, 1);
  source.BindForReading();
  // Four bytes a pixel make rows of any width a multiple of 4, so no padding gets in between.
  glPixelStorei(GL_PACK_ALIGNMENT, 4);
  glReadPixels(x, y, width, height, GL_RGBA, GL_UNSIGNED_BYTE, picture.pixels.data());
  return picture;
}

// Doesn't make the context current itself, so the caller has to. Before the first DrawOnScreen it
// leaves the framebuffer as it is.
void Device::Present(unsigned framebuffer, int width, int height) {
  if (!screen_) return;
  isScreenNew_ = false;
  textures_.Target(*screen_, 1).BindForReading();
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, framebuffer);
  // A blit heeds the scissor, which may still hold the area of the last view.
  glDisable(GL_SCISSOR_TEST);
  glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
  bool isSameSize = width == screen_->Width() && height == screen_->Height();
  // Nearest copies the pixels exactly at equal size; linear is for stretching.
  glBlitFramebuffer(0, 0, screen_->Width(), screen_->Height(), 0, 0, width, height, GL_COLOR_BUFFER_BIT,
                    isSameSize ? GL_NEAREST : GL_LINEAR);
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
}

}  // namespace

std::unique_ptr<OpenGlDevice> OpenGlDevice::Create(std::string shaderFolder,
                                                   std::function<void()> makeCurrent) {
  // Applies to the whole process and must come before the device takes memory for drawing.
  if (IsSoftware()) KeepMemoryForSoftwareDrawing();
  return std::make_unique<Device>(std::move(shaderFolder), std::move(makeCurrent));
}

}  // namespace Engine
