#pragma once
#include "engine/render/SkyLight.h"
#include "engine/render/View.h"
#include "engine/render/gl/FrameValues.h"
#include "engine/render/gl/GlProgram.h"
#include "engine/render/gl/GlTexture.h"

namespace Engine {

// The sky: as the light it gives and as the picture behind everything.
class SkyPainter {
 public:
  SkyPainter(GlReleasesPtr releases, GlPrograms& programs, GlTextures& textures);

  // Fills in the sky's values of the frame and binds what surfaces mirror.
  void Prepare(const View& view, FrameValues& values);
  void Draw(const Sky& sky);
  bool MirrorsPicture() const { return light_.hasPicture; }

 private:
  void Upload();

  GlPrograms& programs_;
  GlTextures& textures_;
  GlObject cube_;
  Sky sky_;
  AmbientLight ambient_;
  uint32_t pictureVersion_ = 0;
  bool isReady_ = false;
  SkyLight light_;
};

}  // namespace Engine
