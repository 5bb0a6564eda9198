#pragma once
#include "engine/render/ShadowFit.h"
#include "engine/render/gl/FrameValues.h"
#include "engine/render/gl/SurfacePainter.h"

namespace Engine {

// The scene's depth as the sun sees it. Drawn anew only when something in it has changed.
class ShadowMap {
 public:
  static constexpr int Texels = 1024;  // across each part

  explicit ShadowMap(GlReleasesPtr releases);

  // Fills in the shadow values of the frame and binds the map for the surface shader.
  void Draw(const View& view, const ShadowFit& fit, const DrawPlan& plan, SurfacePainter& painter,
            GlStream& frameBlock, FrameValues& values);

 private:
  void DrawPart(const ShadowFit& fit, const ShadowFit::Part& part, int place, const DrawPlan& plan,
                SurfacePainter& painter, GlStream& frameBlock);

  GlObject depth_, framebuffer_;
  GLuint comparing_ = 0, reading_ = 0;  // samplers
  uint64_t content_ = 0;
};

}  // namespace Engine
