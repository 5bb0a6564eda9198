/*
 * Works out the light a sky gives, hands it to the frame's values, and draws the sky. Prepare
 * derives the light again when its inputs have changed and otherwise fills the values from the
 * kept result. Draw uses neither that light nor the cube, but binds the sky's own picture and
 * picks the matching shader variant.
 */
#include "engine/render/gl/SkyPainter.h"

#include "engine/render/gl/SurfacePainter.h"

namespace Engine {

SkyPainter::SkyPainter(GlReleasesPtr releases, GlPrograms& programs, GlTextures& textures)
    : programs_(programs), textures_(textures), cube_(GlKind::Texture, releases) {
  if (epoxy_is_desktop_gl()) glEnable(GL_TEXTURE_CUBE_MAP_SEAMLESS);
}

void SkyPainter::Upload() {
  glActiveTexture(GL_TEXTURE0 + SkyLightUnit);
  glBindTexture(GL_TEXTURE_CUBE_MAP, cube_);
  int size = SkyLight::CubeSize;
  // Each level halves the size, and its six faces lie one after another: at size 8, face 2 starts
  // at byte 2 * 8 * 8 * 4 = 512.
  for (int level = 0; level < SkyLight::Levels; ++level, size /= 2) {
    for (int face = 0; face < 6; ++face) {
      glTexImage2D(GL_TEXTURE_CUBE_MAP_POSITIVE_X + face, level, GL_RGBA8, size, size, 0, GL_RGBA,
                   GL_UNSIGNED_BYTE, light_.cube[level].data() + size_t(face) * size * size * 4);
    }
  }
  // Without this limit GL expects levels down to 1x1, and a shorter chain would leave the texture
  // incomplete.
  glTexParameteri(GL_TEXTURE_CUBE_MAP, GL_TEXTURE_MAX_LEVEL, SkyLight::Levels - 1);
  glTexParameteri(GL_TEXTURE_CUBE_MAP, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
  glTexParameteri(GL_TEXTURE_CUBE_MAP, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
}

void SkyPainter::Prepare(const View& view, FrameValues& values) {
  uint32_t pictureVersion = view.sky.picture ? view.sky.picture->Version() : 0;
  // The version catches a picture whose content changed while the sky still compares equal.
  if (!isReady_ || view.sky != sky_ || view.ambient != ambient_ || pictureVersion != pictureVersion_) {
    light_ = SkyLight::From(view.sky, view.ambient);
    if (light_.hasPicture) Upload();
    sky_ = view.sky;
    ambient_ = view.ambient;
    pictureVersion_ = pictureVersion;
    isReady_ = true;
  }
  glActiveTexture(GL_TEXTURE0 + SkyLightUnit);
  glBindTexture(GL_TEXTURE_CUBE_MAP, cube_);
  for (size_t i = 0; i < light_.harmonics.size(); ++i) values.ambient[i] = Vec4(light_.harmonics[i], 0);
  values.mirroredAbove = Vec4(light_.above, 0);
  values.mirroredAround = Vec4(light_.around, 0);
  values.mirroredBelow = Vec4(light_.below, 0);
  values.skyTop = view.sky.top.AsVec4();
  // The rotation travels in w as a fraction of a turn: 90 degrees give 0.25.
  values.skyTop.w = view.sky.rotation / 360;
  values.skyHorizon = view.sky.horizon.AsVec4();
  values.skyGround = view.sky.ground.AsVec4();
}

void SkyPainter::Draw(const Sky& sky) {
  bool hasPicture = sky.kind == Sky::Kind::Picture && sky.picture;
  if (hasPicture) textures_.Bind(SkyPictureUnit, sky.picture.get());
  SurfacePainter::SetPass({.writesDepth = false, .cull = CullMode::None}, false);
  programs_.FillPicture("sky", hasPicture ? "PICTURE" : "");
}

}  // namespace Engine
