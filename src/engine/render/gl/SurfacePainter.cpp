/*
 * Draws batches with the shader "surface", whose variants are chosen by strings of defines. Begin
 * comes first for a plan: it writes the instances that the draws read and keeps the light defines.
 * Colour draws then end in the private Draw, which selects program and values, sets the pass state
 * and draws the mesh, while DrawShadow sets only a part of that state. Outlines and shadow-only
 * surfaces each have a stencil bit of their own, so neither disturbs the other's marks.
 */
#include "engine/render/gl/SurfacePainter.h"

#include <cmath>

namespace Engine {
namespace {

GLenum Factor(BlendFactor factor) {
  switch (factor) {
    case BlendFactor::Zero:
      return GL_ZERO;
    case BlendFactor::SourceAlpha:
      return GL_SRC_ALPHA;
    case BlendFactor::OneMinusSourceAlpha:
      return GL_ONE_MINUS_SRC_ALPHA;
    default:
      return GL_ONE;
  }
}

void Switch(GLenum what, bool isOn) { isOn ? glEnable(what) : glDisable(what); }

constexpr GLuint ShadowMark = 1, OutlinedMark = 2;  // bits of the stencil buffer

}  // namespace

SurfacePainter::SurfacePainter(GlReleasesPtr releases, GlPrograms& programs, GlTextures& textures)
    : programs_(programs),
      textures_(textures),
      meshes_(releases),
      instances_(GL_ARRAY_BUFFER, releases),
      values_(GL_UNIFORM_BUFFER, releases) {}

void SurfacePainter::Begin(const DrawPlan& plan, std::string lightDefines) {
  instances_.Write(plan.instances.data(), plan.instances.size() * sizeof(MeshInstance));
  lightDefines_ = std::move(lightDefines);
  glVertexAttrib3f(NormalInput, 0, 1, 0);  // for meshes without normals
}

void SurfacePainter::SetPass(const ShaderPass& pass, bool isMirrored) {
  // A target factor of Zero turns blending off, so the source factor no longer counts and the
  // colour is written as it is.
  Switch(GL_BLEND, pass.target != BlendFactor::Zero);
  // The picture's own alpha stays right whatever is drawn over it.
  glBlendFuncSeparate(Factor(pass.source), Factor(pass.target), GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  glDepthMask(pass.writesDepth);
  glColorMask(pass.writesColor, pass.writesColor, pass.writesColor, pass.writesColor);
  glDepthFunc(pass.depthTest == DepthTest::Always    ? GL_ALWAYS
              : pass.depthTest == DepthTest::Greater ? GL_GREATER
                                                     : GL_LEQUAL);
  Switch(GL_CULL_FACE, pass.cull != CullMode::None);
  glCullFace(pass.cull == CullMode::Front ? GL_FRONT : GL_BACK);
  // Clockwise triangles face the front. Mirroring reverses their order, so the front order must
  // switch too, or culling would drop the wrong side.
  glFrontFace(isMirrored ? GL_CCW : GL_CW);
}

void SurfacePainter::Use(const Look& look, const std::string& defines, bool receivesShadows, Vec2 aside) {
  const GlProgram& program = programs_.Get("surface", defines, *look.header);
  glUseProgram(program.name);
  // Flags and offset differ from draw to draw, so a copy of the look's values is changed. They
  // must already include the slots FlagsValue and AsideValue.
  std::vector<Vec4> values = look.values;
  values[FlagsValue].y = receivesShadows;
  values[AsideValue] = Vec4(aside, 0, 0);
  values_.Write(values.data(), values.size() * sizeof(Vec4));
  glBindBufferBase(GL_UNIFORM_BUFFER, SurfaceBlock, values_.Name());
  for (size_t i = 0; i < look.textures.size(); ++i) {
    // The place in the list is the texture unit; a null entry leaves its unit as it was.
    if (look.textures[i]) textures_.Bind(i, look.textures[i]);
  }
}

void SurfacePainter::Draw(const Batch& batch) {
  const Look& look = *batch.look;
  if (!look.pass.writesColor) return Draw(batch, "DEPTH_ONLY", look.pass);
  if (look.pass.isOutline) return DrawOutline(batch);
  if (look.pass.hasOutline) {
    glEnable(GL_STENCIL_TEST);
    // Marks the pixels where the shape passes the depth test. An outline avoids only marks that
    // are already there, so shapes have to be drawn before outlines.
    glStencilMask(OutlinedMark);
    glStencilFunc(GL_ALWAYS, OutlinedMark, OutlinedMark);
    glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
  }
  Draw(batch, look.defines + (look.pass.isLit ? lightDefines_ : ""), look.pass);
  glDisable(GL_STENCIL_TEST);
  // The mask also limits glClear, so a narrow one left behind would keep the other bits from being
  // cleared.
  glStencilMask(~0u);
}

// The shape itself, moved to all sides, and seen only where nothing that has an outline is.
void SurfacePainter::DrawOutline(const Batch& batch) {
  glEnable(GL_STENCIL_TEST);
  glStencilFunc(GL_NOTEQUAL, OutlinedMark, OutlinedMark);
  glStencilOp(GL_KEEP, GL_KEEP, GL_KEEP);
  constexpr int sides = 8;
  for (int i = 0; i < sides; ++i) {
    // The copies go out 45 degrees apart, each by a unit vector: i = 1 gives about (0.71, 0.71), i
    // = 2 gives (0, 1).
    float angle = glm::two_pi<float>() * i / sides;
    Draw(batch, batch.look->defines, batch.look->pass, {std::cos(angle), std::sin(angle)});
  }
  glDisable(GL_STENCIL_TEST);
}

void SurfacePainter::DrawForLater(const Batch& batch) {
  Draw(batch, batch.look->defines + " LIT_LATER", batch.look->pass);
}

// First a mark is made wherever a shadow may be, then they are drawn there, which takes much longer.
void SurfacePainter::DrawOnlyShadows(const Batch& batch) {
  const std::string defines = batch.look->defines + " FEW_TRIANGLES";
  ShaderPass finding = batch.look->pass;
  finding.writesColor = false;
  glEnable(GL_STENCIL_TEST);
  glStencilMask(ShadowMark);
  glStencilFunc(GL_ALWAYS, ShadowMark, ShadowMark);
  glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
  Draw(batch, defines + " FIND", finding);
  glStencilFunc(GL_EQUAL, ShadowMark, ShadowMark);
  // The first fragment drawn at a pixel removes the mark, so overlapping triangles do not draw the
  // shadow there twice.
  glStencilOp(GL_KEEP, GL_ZERO, GL_ZERO);
  Draw(batch, defines, batch.look->pass);
  glDisable(GL_STENCIL_TEST);
  glStencilMask(~0u);
}

void SurfacePainter::Draw(const Batch& batch, const std::string& defines, const ShaderPass& pass,
                          Vec2 aside) {
  const Look& look = *batch.look;
  // Colours count only if there is one for each position.
  bool hasColors = batch.mesh->colors.size() == batch.mesh->positions.size();
  Use(look, defines + (hasColors ? " HAS_COLORS" : ""), batch.receivesShadows, aside);
  SetPass(pass, batch.isMirrored);
  meshes_.Draw(batch, instances_);
}

void SurfacePainter::DrawShadow(const Batch& batch) {
  // Whether blending, depth writes and culling are on is left to the caller. Without a look, no
  // surface values or textures are bound.
  if (batch.look) {
    std::string defines = "SHADOW " + batch.look->defines;
    Use(*batch.look, defines, false);
  } else {
    glUseProgram(programs_.Get("surface", "DEPTH_ONLY").name);
  }
  // A see-through thing's shadow has holes, which would show on its own lit side.
  glCullFace(batch.look && batch.look->IsBlended() ? GL_FRONT : GL_BACK);
  glFrontFace(batch.isMirrored ? GL_CCW : GL_CW);
  meshes_.Draw(batch, instances_);
}

}  // namespace Engine
