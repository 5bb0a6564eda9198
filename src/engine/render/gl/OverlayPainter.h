/*
 * Ties each overlay list, by its address, to a record of GL objects, and borrows the shader
 * programs and textures that the drawing needs.
 */
#pragma once
#include <unordered_map>

#include "engine/render/Overlay.h"
#include "engine/render/gl/GlProgram.h"
#include "engine/render/gl/GlTexture.h"

namespace Engine {

// Draws overlay lists; keeps on the card what hasn't changed.
class OverlayPainter {
 public:
  OverlayPainter(GlReleasesPtr releases, GlPrograms& programs, GlTextures& textures)
      : releases_(std::move(releases)), programs_(programs), textures_(textures) {}

  void Draw(const OverlayList& list, const Matrix4& toClip);
  void ForgetUnused();  // once a frame

 private:
  struct Record {
    GlObject vertices, indices, layout;
    uint32_t version = 0;
    size_t vertexCount = 0;
    // Set by Take, cleared by ForgetUnused.
    bool isUsed = false;
  };
  Record& Take(const OverlayList& list);

  GlReleasesPtr releases_;
  // Held by reference, so both have to outlive the painter.
  GlPrograms& programs_;
  GlTextures& textures_;
  std::unordered_map<const OverlayList*, Record> records_;
};

}  // namespace Engine
