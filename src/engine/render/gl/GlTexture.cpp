/*
 * Keeps GL textures in step with Texture objects and makes the targets that draw into them. Bind
 * is the centre: it finds or makes the record, resolves its target, uploads when the version
 * differs and sets the sampling when that has changed. Target goes through Bind first, so that the
 * storage exists before a framebuffer is attached to it. With several samples, isResolved_ tells
 * whether the latest drawing has reached the texture.
 */
#include "engine/render/gl/GlTexture.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/base/Logger.h"

namespace Engine {

GlTarget::GlTarget(GLuint texture, int width, int height, int samples, GlReleasesPtr releases)
    : width_(width), height_(height), samples_(samples), releases_(std::move(releases)) {
  depthBuffer_ = GlObject(GlKind::Renderbuffer, releases_);
  glBindRenderbuffer(GL_RENDERBUFFER, depthBuffer_);
  // 0 samples make a plain buffer. Colour and depth in one framebuffer need the same number of
  // samples, so with one sample the depth has to be as plain as the texture.
  glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples > 1 ? samples : 0, GL_DEPTH24_STENCIL8, width,
                                   height);
  if (samples > 1) {
    colorBuffer_ = GlObject(GlKind::Renderbuffer, releases_);
    glBindRenderbuffer(GL_RENDERBUFFER, colorBuffer_);
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, samples, GL_RGBA8, width, height);
    shown_ = MakeFramebuffer(texture, GlObject(), GlObject());
  }
  drawn_ = MakeFramebuffer(texture, colorBuffer_, depthBuffer_);
  // New storage has undefined content, so it starts clear. With one sample this clears the texture
  // itself; with more, the next Resolve carries it there.
  Clear({0, 0, 0, 0});
}

GlObject GlTarget::MakeFramebuffer(GLuint texture, const GlObject& color, const GlObject& depth) {
  GlObject framebuffer(GlKind::Framebuffer, releases_);
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
  // An empty GlObject converts to 0, which chooses the texture here and leaves out the depth
  // below.
  if (color) {
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, color);
  } else {
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, texture, 0);
  }
  if (depth) glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_STENCIL_ATTACHMENT, GL_RENDERBUFFER, depth);
  if (glCheckFramebufferStatus(GL_FRAMEBUFFER) != GL_FRAMEBUFFER_COMPLETE) {
    Logger::Error("The graphics driver refuses a picture of " + std::to_string(width_) + " x " +
                  std::to_string(height_) + " pixels to draw into");
  }
  return framebuffer;
}

void GlTarget::Clear(Color color) {
  BindForDrawing();
  // glClear keeps to the scissor box and the write masks, so those left by an earlier pass could
  // spare parts of the picture.
  glDisable(GL_SCISSOR_TEST);
  glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
  glDepthMask(GL_TRUE);
  glClearColor(color.r, color.g, color.b, color.a);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
}

void GlTarget::BindForDrawing() {
  glBindFramebuffer(GL_FRAMEBUFFER, drawn_);
  // Binding counts as drawing: with more than one sample the texture is out of date from here
  // until Resolve.
  isResolved_ = samples_ <= 1;
}

void GlTarget::BindForSurfaces() {
  if (!surfaces_) {
    surfaces_ = GlObject(GlKind::Texture, releases_);
    glActiveTexture(GL_TEXTURE0);
    glBindTexture(GL_TEXTURE_2D, surfaces_);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA32UI, width_, height_, 0, GL_RGBA_INTEGER, GL_UNSIGNED_INT,
                 nullptr);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
    surfacesDrawn_ = MakeFramebuffer(surfaces_, GlObject(), depthBuffer_);
  }
  glBindFramebuffer(GL_FRAMEBUFFER, surfacesDrawn_);
}

void GlTarget::Resolve() {
  if (isResolved_) return;
  isResolved_ = true;
  // Afterwards drawn_ is bound for reading and shown_ for drawing, so a caller that goes on
  // drawing has to bind its own framebuffer again.
  glBindFramebuffer(GL_READ_FRAMEBUFFER, drawn_);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, shown_);
  glDisable(GL_SCISSOR_TEST);
  glBlitFramebuffer(0, 0, width_, height_, 0, 0, width_, height_, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

void GlTarget::BindForReading() {
  Resolve();
  glBindFramebuffer(GL_READ_FRAMEBUFFER, samples_ > 1 ? shown_ : drawn_);
}

void GlTarget::CopyTo(GlTarget& other) {
  BindForReading();
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, other.drawn_);
  glDisable(GL_SCISSOR_TEST);
  glBlitFramebuffer(0, 0, width_, height_, 0, 0, width_, height_, GL_COLOR_BUFFER_BIT, GL_NEAREST);
}

namespace {

// Colours count by their alpha, so that what hides in clear pixels doesn't tint the edges.
void Average(const std::array<const uint8_t*, 4>& pixels, uint8_t* to) {
  auto sum = [&](int i) { return pixels[0][i] + pixels[1][i] + pixels[2][i] + pixels[3][i]; };
  // Adding 2 rounds to the nearest. For alpha this average is final; for colours it is so only
  // where the four pixels are all clear or all opaque.
  for (int i = 0; i < 4; ++i) to[i] = uint8_t((sum(i) + 2) / 4);
  int alpha = sum(3);
  if (alpha == 0 || alpha == 4 * 255) return;
  for (int i = 0; i < 3; ++i) {
    // One opaque pixel of 200 among three clear ones of 0: alpha is 255, the sum is 127 + 200 *
    // 255 = 51127, and dividing by 255 gives 200, where the plain average gave 50. Starting at
    // half of alpha rounds to the nearest.
    int color = alpha / 2;
    for (const uint8_t* pixel : pixels) color += pixel[i] * pixel[3];
    to[i] = uint8_t(color / alpha);
  }
}

// Of an odd width or height the last column or row is left out.
Picture Halved(const Picture& picture) {
  Picture half(std::max(1, picture.width / 2), std::max(1, picture.height / 2));
  // In a picture one pixel wide the right neighbour is the pixel itself, as the last row is its
  // own neighbour below.
  size_t right = picture.width > 1 ? 4 : 0;
  for (int y = 0; y < half.height; ++y) {
    const uint8_t* low = picture.Row(2 * y);
    const uint8_t* high = picture.Row(std::min(2 * y + 1, picture.height - 1));
    uint8_t* to = half.Row(y);
    for (int x = 0; x < half.width; ++x, low += 8, high += 8, to += 4) {
      Average({low, low + right, high, high + right}, to);
    }
  }
  return half;
}

// The driver could do it too, but one that draws in software first compiles programs for it, at every start.
void UploadMipmaps(const Picture& picture) {
  Picture level;
  const Picture* larger = &picture;
  // 4 x 1 gets levels of 2 x 1 and 1 x 1. The chain has to go down to 1 x 1, or GL takes the
  // texture as incomplete for mipmap filters.
  for (int number = 1; larger->width > 1 || larger->height > 1; ++number, larger = &level) {
    level = Halved(*larger);
    glTexImage2D(GL_TEXTURE_2D, number, GL_RGBA8, level.width, level.height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 level.pixels.data());
  }
}

}  // namespace

GlTextures::GlTextures(GlReleasesPtr releases)
    : releases_(std::move(releases)), white_(Picture(1, 1, Color::White), "white") {}

GlTexture& GlTextures::Take(Texture& texture) {
  auto* record = static_cast<GlTexture*>(texture.gpu.get());
  // A record made by another device holds names that mean nothing here, so it is replaced; its
  // names go to its own GlReleases when it ends.
  if (record && record->releases == releases_) return *record;
  auto made = std::make_shared<GlTexture>();
  made->releases = releases_;
  made->name = GlObject(GlKind::Texture, releases_);
  texture.gpu = made;
  return *made;
}

void GlTextures::Upload(Texture& texture, GlTexture& record) {
  const Picture& picture = texture.Pixels();
  bool isNew = record.width != texture.Width() || record.height != texture.Height();
  Rect area = texture.ChangedArea();
  // The storage is made anew at the first upload or for a new size. The target goes with it, since
  // its buffers have the size of the old one.
  if (isNew || record.version == 0) {
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, texture.Width(), texture.Height(), 0, GL_RGBA, GL_UNSIGNED_BYTE,
                 picture.IsEmpty() ? nullptr : picture.pixels.data());
    record.target.reset();
  } else if (area.width > 0 && !picture.IsEmpty()) {
    // The row length makes GL step by the whole picture's width while it reads just the changed
    // area. In a picture 256 wide, an area at 10, 20 starts at byte 20 * 1024 + 40 = 20520. It
    // goes back to 0 because the other uploads pass rows without gaps.
    glPixelStorei(GL_UNPACK_ROW_LENGTH, picture.width);
    glTexSubImage2D(GL_TEXTURE_2D, 0, int(area.x), int(area.y), int(area.width), int(area.height), GL_RGBA,
                    GL_UNSIGNED_BYTE, picture.Row(int(area.y)) + size_t(area.x) * 4);
    glPixelStorei(GL_UNPACK_ROW_LENGTH, 0);
  }
  record.hasMipmaps = texture.hasMipmaps && !picture.IsEmpty();
  if (record.hasMipmaps) UploadMipmaps(picture);
  record.width = texture.Width();
  record.height = texture.Height();
  record.version = texture.Version();
  texture.MarkTaken();
}

void GlTextures::SetSampling(const Texture& texture, GlTexture& record) const {
  record.wrap = texture.wrap;
  record.filter = texture.filter;
  record.halvings = halvings;
  int smallest = int(std::log2(std::max(record.width, record.height)));
  // The base level skips the largest versions: with halvings of 2, a texture of 1024 x 512 is
  // drawn from 256 x 128 down. The logarithm of the longer side is the last level there is, and
  // the base mustn't go past it.
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_BASE_LEVEL, record.hasMipmaps ? std::min(halvings, smallest) : 0);
  bool isSmooth = texture.filter == TextureFilter::Smooth;
  GLint wrap = texture.wrap == TextureWrap::Repeat ? GL_REPEAT : GL_CLAMP_TO_EDGE;
  GLint near = isSmooth ? GL_LINEAR : GL_NEAREST;
  GLint far = !record.hasMipmaps ? near : isSmooth ? GL_LINEAR_MIPMAP_LINEAR : GL_NEAREST_MIPMAP_NEAREST;
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, wrap);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, wrap);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, near);
  glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, far);
}

void GlTextures::Bind(int unit, Texture* texture) {
  if (!texture || texture->Width() <= 0 || texture->Height() <= 0) texture = &white_;
  GlTexture& record = Take(*texture);
  if (record.target) record.target->Resolve();
  glActiveTexture(GL_TEXTURE0 + unit);
  glBindTexture(GL_TEXTURE_2D, record.name);
  // Noted before Upload makes the versions equal. New content needs its sampling set again, as it
  // may have gained or lost its mipmaps.
  bool isOld = record.version != texture->Version();
  if (isOld) Upload(*texture, record);
  if (isOld || record.wrap != texture->wrap || record.filter != texture->filter ||
      record.halvings != halvings) {
    SetSampling(*texture, record);
  }
}

GlTarget& GlTextures::Target(Texture& texture, int samples) {
  Bind(0, &texture);
  GlTexture& record = Take(texture);
  // Another number of samples makes a new target, which starts clear, so earlier drawing isn't
  // kept.
  if (!record.target || record.target->Samples() != samples) {
    record.target =
        std::make_unique<GlTarget>(record.name, texture.Width(), texture.Height(), samples, releases_);
  }
  return *record.target;
}

}  // namespace Engine
