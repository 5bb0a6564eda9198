#pragma once
#include "engine/render/Renderer.h"

namespace Engine {

// Draws a ribbon through points that always faces the camera.
class LineRenderer : public Renderer {
 public:
  std::vector<Vec3> points;
  bool isInWorldSpace = true;  // else the points are in this object's space
  bool isLoop = false;
  float startWidth = 0.1f, endWidth = 0.1f;  // metres
  Color startColor = Color::White, endColor = Color::White;
  // The texture runs once along the line, or once for each metre; the material's texture scale multiplies it.
  bool repeatsTexture = false;

  void SetWidth(float width) { startWidth = endWidth = width; }
  void SetColor(Color color) { startColor = endColor = color; }

  Bounds WorldBounds() const override;
  void Collect(const ViewPoint& from, std::vector<DrawItem>& items) override;

  LineRenderer();

 private:
  PerLife<MeshPtr> ribbon_;
};

}  // namespace Engine
