/*
 * Draws the sun's depth map, two square parts side by side in one texture, and works out the
 * numbers for reading it. Draw binds the textures, fills in the values and has DrawPart redraw a
 * part when its fingerprint differs from the stored one; if either is new, FindHiders makes the
 * small maps again. On the way the frame block, framebuffer and viewport are overwritten, so the
 * caller has to set its own afterwards.
 */
#include "engine/render/gl/ShadowMap.h"

#include "engine/render/Fingerprint.h"

namespace Engine {
namespace {

constexpr int HiderBlock = 8;  // texels; as in lighting.glsl

// What a part of the map will show, as one number.
uint64_t ContentOf(const Matrix4& toClip, const std::vector<Batch>& shadows, const DrawPlan& plan) {
  Fingerprint content;
  content.Add(toClip);
  for (const Batch& batch : shadows) {
    content.Add(batch.mesh->Version(), batch.subMesh, batch.level, batch.look ? batch.look->key : 0);
    for (uint32_t i = 0; i < batch.count; ++i) {
      const MeshInstance& instance = plan.instances[batch.firstInstance + i];
      // A batch without a look adds constants for key and alpha, so a change of its colours alone
      // doesn't redraw the part.
      content.Add(instance.toWorldX, instance.toWorldY, instance.toWorldZ, batch.look ? instance.color.a : 1);
    }
  }
  return content.Value();
}

GLuint MakeSampler(GLenum filter, GLenum compareMode) {
  GLuint sampler;
  glGenSamplers(1, &sampler);
  glSamplerParameteri(sampler, GL_TEXTURE_MIN_FILTER, filter);
  glSamplerParameteri(sampler, GL_TEXTURE_MAG_FILTER, filter);
  glSamplerParameteri(sampler, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
  glSamplerParameteri(sampler, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
  glSamplerParameteri(sampler, GL_TEXTURE_COMPARE_MODE, compareMode);
  glSamplerParameteri(sampler, GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
  return sampler;
}

void BindTexture(int unit, GLuint texture, GLuint sampler) {
  glActiveTexture(GL_TEXTURE0 + unit);
  glBindTexture(GL_TEXTURE_2D, texture);
  // The sampler takes the place of the texture's own settings, which Layer leaves at their
  // defaults, and lets the one depth texture be compared on one unit and read plainly on another.
  glBindSampler(unit, sampler);
}

}  // namespace

ShadowMap::Layer::Layer(int layerWidth, int layerHeight, const GlReleasesPtr& releases)
    : texture(GlKind::Texture, releases),
      framebuffer(GlKind::Framebuffer, releases),
      width(layerWidth),
      height(layerHeight) {
  glActiveTexture(GL_TEXTURE0);
  glBindTexture(GL_TEXTURE_2D, texture);
  glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, width, height, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT,
               nullptr);
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
  glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, texture, 0);
  // There is no colour to draw or read, and the framebuffer has to be told so to be complete.
  GLenum none = GL_NONE;
  glDrawBuffers(1, &none);
  glReadBuffer(none);
}

void ShadowMap::Layer::BindForDrawing() const {
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
  glViewport(0, 0, width, height);
}

ShadowMap::ShadowMap(GlReleasesPtr releases, GlPrograms& programs)
    : programs_(programs),
      depth_(Texels * 2, Texels, releases),
      blocks_(Texels * 2 / HiderBlock, Texels / HiderBlock, releases),
      hiders_(Texels * 2 / HiderBlock, Texels / HiderBlock, releases),
      comparing_(MakeSampler(GL_LINEAR, GL_COMPARE_REF_TO_TEXTURE)),
      reading_(MakeSampler(GL_NEAREST, GL_NONE)) {}

bool ShadowMap::DrawPart(int place, const ShadowFit& fit, const DrawPlan& plan, SurfacePainter& painter,
                         GlStream& frameBlock) {
  const auto& shadows = place == 0 ? plan.shadows : plan.farShadows;
  FrameValues values{};
  values.worldToClip = fit.ToClip(place == 0 ? fit.near : fit.far);
  uint64_t content = ContentOf(values.worldToClip, shadows, plan);
  if (content == std::exchange(contents_[place], content)) return false;

  depth_.BindForDrawing();
  SurfacePainter::SetPass({.writesColor = false}, false);
  frameBlock.Write(&values, sizeof(values));
  glBindBufferBase(GL_UNIFORM_BUFFER, FrameBlock, frameBlock.Name());
  glViewport(place * Texels, 0, Texels, Texels);
  // glClear heeds the scissor box but not the viewport, so without this the other part would be
  // wiped too. The far part starts at texel 1024.
  glEnable(GL_SCISSOR_TEST);
  glScissor(place * Texels, 0, Texels, Texels);
  glClear(GL_DEPTH_BUFFER_BIT);
  glDisable(GL_SCISSOR_TEST);
  for (const Batch& batch : shadows) painter.DrawShadow(batch);
  return true;
}

void ShadowMap::Draw(const View& view, const ShadowFit& fit, const DrawPlan& plan, SurfacePainter& painter,
                     GlStream& frameBlock, FrameValues& values) {
  values.towardsSun = Vec4(-view.sun.direction, fit.isNeeded ? view.sun.shadowStrength : 0);
  BindTexture(ShadowUnit, depth_.texture, comparing_);
  BindTexture(ShadowDepthUnit, depth_.texture, reading_);
  BindTexture(HidersUnit, hiders_.texture, reading_);
  values.farShadow.x = 1;
  if (!fit.isNeeded) return;

  // Clip space to texels from the middle, and depth from 0 to 1.
  Vec3 half(Texels / 2.0f, Texels / 2.0f, 0.5f);
  values.worldToShadow = Compose({0, 0, 0.5f}, Identity, half) * fit.ToClip(fit.near);
  float scale = fit.near.size / fit.far.size, range = fit.farthest - fit.nearest;
  float texel = fit.near.size / Texels;
  // This takes near texels to far ones, each counted from its own middle. With sizes of 20 and 80
  // and centres 8 apart, 100 texels become 100 * 0.25 + 8 / 80 * 1024 = 127.4.
  values.farShadow =
      Vec4(scale, (fit.near.center - fit.far.center) / fit.far.size * float(Texels), fit.hasFarPart);
  // A hard shadow is one whose edge doesn't grow softer. The last value turns a normal, in the units of
  // worldToShadow, into a slope: depth for each texel aside.
  constexpr float softness = 0.12f;  // blur for each metre between the edge and the shadow
  // With a range of 100 and texels of 0.02 this is 600: a depth gap of 0.01 is one metre and blurs
  // by 6 texels, or 0.12 metres.
  float blur = view.sun.hasSoftShadows ? softness * range / texel : 0;
  values.shadowTexels = Vec4(texel, Texels, blur, texel * texel / range);

  // The results are kept apart because DrawPart(0) || DrawPart(1) would skip the far part whenever
  // the near one is new.
  bool isNearNew = DrawPart(0, fit, plan, painter, frameBlock);
  bool isFarNew = DrawPart(1, fit, plan, painter, frameBlock);  // also an empty one: shadows blur across
  if (!isNearNew && !isFarNew) return;
  glDisable(GL_SCISSOR_TEST);
  // DrawPart leaves its own values in the block, so the frame's are written before the hiders are
  // drawn.
  frameBlock.Write(&values, sizeof(values));
  glBindBufferBase(GL_UNIFORM_BUFFER, FrameBlock, frameBlock.Name());
  FindHiders();
}

void ShadowMap::FindHiders() {
  // GL writes depth only while the depth test is on, so it is set to pass always. Each pixel then
  // replaces the old one, and no clear is needed.
  SurfacePainter::SetPass({.writesColor = false, .depthTest = DepthTest::Always, .cull = CullMode::None},
                          false);
  blocks_.BindForDrawing();
  programs_.FillPicture("hiders");
  // A texture mustn't be read while it is drawn into, so blocks_ takes the unit while hiders_ is
  // drawn, and hiders_ gets it back at the end.
  BindTexture(HidersUnit, blocks_.texture, reading_);
  hiders_.BindForDrawing();
  programs_.FillPicture("hiders", "WIDEN");
  BindTexture(HidersUnit, hiders_.texture, reading_);
}

}  // namespace Engine
