#pragma once
#include "engine/render/Renderer.h"
#include "engine/text/TextMesh.h"

namespace Engine {

// Shows a text of solid letters; see TextMesh.h for where they stand. Letters are drawn from the meshes that
// all texts share, so that a text costs next to nothing. Rays pass through.
class TextRenderer final : public Renderer {
 public:
  void Show(std::string_view text, const TextMeshStyle& style);
  const Bounds& GetBounds() const { return bounds_; }  // in this object's space

  Bounds WorldBounds() const override { return bounds_.Transformed(Owner().LocalToWorld()); }
  void Collect(const ViewPoint& from, std::vector<DrawItem>& items) override;

 private:
  std::vector<GlyphMesh> letters_;
  Bounds bounds_;
};

}  // namespace Engine
