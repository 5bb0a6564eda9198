#pragma once
#include <string>
#include <vector>

#include "core/Engine.h"
#include "devtools/bench/BenchInput.h"
#include "engine/render/Renderer.h"

namespace Mokura::DevTools {

// Drags blocks by the mouse. While a key is held, the corner at which one was taken jumps to a corner of the
// block below the mouse, or its far one does.
class MouseVertexSnapping final : public Component {
 public:
  std::string vertexClosestSnapKey = "v", vertexFarthestSnapKey = "b";
  MouseButton dragKey = MouseButton::Left;
  bool higlightWhileDragging = true;
  Color highlightColor = Color::Red;
  bool debug = false;              // says in the log what it does
  float farthestVertexRange = 50;  // how deep behind a surface the far corner is looked for

  void OnUpdate() override;
  void OnComponentDisabled() override { Release(); }

 private:
  struct Highlighted {
    Ref<Renderer> renderer;
    std::optional<Color> color;  // before
  };
  void Grab();
  void Release();
  void Snap(bool isFarthest);
  void SetHighlight(bool isOn);
  Vec3 PointUnderMouse() const;  // on the plane through the block that faces the camera
  void Note(const std::string& text) const;

  Ref<SceneObject> dragged_;
  Vec3 grabbedVertex_{0}, dragOffset_{0}, planeNormal_{0};
  Vec2 mouse_{0};
  std::vector<Highlighted> highlighted_;
};

}  // namespace Mokura::DevTools
