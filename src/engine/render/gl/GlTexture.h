#pragma once
#include <memory>

#include "engine/render/Texture.h"
#include "engine/render/gl/GlObject.h"

namespace Engine {

// A picture that is drawn into: with several samples for each pixel it is drawn beside the texture and comes
// there by Resolve.
class GlTarget {
 public:
  GlTarget(GLuint texture, int width, int height, int samples, GlReleasesPtr releases);

  int Samples() const { return samples_; }
  void BindForDrawing();
  // What lies in each pixel, in place of its colour; with the same depth. For targets with one sample.
  void BindForSurfaces();
  GLuint Surfaces() const { return surfaces_; }
  void Clear(Color color);  // all of it; also binds it
  void BindForReading();    // also brings the texture up to date
  void Resolve();
  void CopyTo(GlTarget& other);  // of the same size; the other one has one sample

 private:
  GlObject MakeFramebuffer(GLuint texture, const GlObject& color, const GlObject& depth);

  int width_, height_, samples_;
  bool isResolved_ = true;
  GlReleasesPtr releases_;
  GlObject colorBuffer_, depthBuffer_;
  GlObject drawn_, shown_;
  GlObject surfaces_, surfacesDrawn_;
};

// What the graphics card has of a Texture.
struct GlTexture : Texture::Gpu {
  GlObject name;
  GlReleasesPtr releases;
  uint32_t version = 0;
  int width = 0, height = 0;
  TextureWrap wrap = TextureWrap::Repeat;
  TextureFilter filter = TextureFilter::Smooth;
  bool hasMipmaps = false;
  int halvings = 0;
  std::unique_ptr<GlTarget> target;
};

class GlTextures {
 public:
  explicit GlTextures(GlReleasesPtr releases);

  // Brings the texture up to date. None: white.
  void Bind(int unit, Texture* texture);
  GlTarget& Target(Texture& texture, int samples);
  GlTarget* FindTarget(Texture& texture) { return Take(texture).target.get(); }  // null: never drawn into

  int halvings = 0;  // textures with smaller versions are drawn at a half, a quarter, ... of their size

 private:
  GlTexture& Take(Texture& texture);
  static void Upload(Texture& texture, GlTexture& record);
  void SetSampling(const Texture& texture, GlTexture& record) const;

  GlReleasesPtr releases_;
  Texture white_;
};

}  // namespace Engine
