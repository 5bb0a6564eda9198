#pragma once
#include "engine/render/ShadowFit.h"
#include "engine/render/gl/FrameValues.h"
#include "engine/render/gl/SurfacePainter.h"

namespace Engine {

// The scene's depth as the sun sees it. Each part is drawn anew only when something in it has changed.
class ShadowMap {
 public:
  static constexpr int Texels = 1024;  // across each part

  ShadowMap(GlReleasesPtr releases, GlPrograms& programs);

  // Fills in the shadow values of the frame and binds the map for the surface shader.
  void Draw(const View& view, const ShadowFit& fit, const DrawPlan& plan, SurfacePainter& painter,
            GlStream& frameBlock, FrameValues& values);

 private:
  // False when that part of the map shows it already.
  bool DrawPart(int place, const ShadowFit& fit, const DrawPlan& plan, SurfacePainter& painter,
                GlStream& frameBlock);
  void FindHiders();

  // A texture that holds depth, and the way to draw into it.
  struct Layer {
    GlObject texture, framebuffer;
    int width, height;

    Layer(int width, int height, const GlReleasesPtr& releases);
    void BindForDrawing() const;
  };

  GlPrograms& programs_;
  Layer depth_;
  Layer blocks_, hiders_;               // what is nearest to the sun in each block, and in and around it
  GLuint comparing_ = 0, reading_ = 0;  // samplers
  uint64_t contents_[2] = {};           // of the near and the far part
};

}  // namespace Engine
