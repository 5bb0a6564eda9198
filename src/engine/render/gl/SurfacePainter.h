#pragma once
#include "engine/render/DrawPlan.h"
#include "engine/render/gl/GlMesh.h"
#include "engine/render/gl/GlProgram.h"
#include "engine/render/gl/GlTexture.h"

namespace Engine {

// Draws batches of meshes with the surface shader.
class SurfacePainter {
 public:
  SurfacePainter(GlReleasesPtr releases, GlPrograms& programs, GlTextures& textures);

  // Hands over what all batches of a plan need.
  // `lightDefines`: switches for lit surfaces.
  void Begin(const DrawPlan& plan, std::string lightDefines);
  void Draw(const Batch& batch);
  // Only records what it is, for the shader "light".
  void DrawForLater(const Batch& batch);
  // For what shows only shadows.
  void DrawOnlyShadows(const Batch& batch);
  const std::string& LightDefines() const { return lightDefines_; }
  // Depth only; holes where the material has them.
  void DrawShadow(const Batch& batch);

  static void SetPass(const ShaderPass& pass, bool isMirrored);

 private:
  // `aside`: to where the picture moves, for outlines.
  void Draw(const Batch& batch, const std::string& defines, const ShaderPass& pass, Vec2 aside = Zero);
  void DrawOutline(const Batch& batch);
  void Use(const Look& look, const std::string& defines, bool receivesShadows, Vec2 aside = Zero);

  GlPrograms& programs_;
  GlTextures& textures_;
  GlMeshes meshes_;
  GlStream instances_, values_;
  std::string lightDefines_;
};

}  // namespace Engine
