#pragma once
#include "core/Engine.h"
#include "engine/render/Picking.h"
#include "engine/scene/SceneObject.h"

namespace Mokura::DevTools {

// Finds the places at which other blocks can join a block, and lets its maker change them. A click sets a
// mark, "obj<number>", on each triangle of the block and turns that of the clicked one outwards. With U held
// the marks as they stand now become the block's data; a right click shows what it has.
class getFace final : public Component {
 public:
  Wired<SceneObject> gm{"gm"};          // the mark to copy
  Wired<SceneObject> parent{"parent"};  // what keys turn

  void OnUpdate() override;

 private:
  void MarkTriangles(const RendererHit& hit);
  void ShowData(const RendererHit& hit);
  void TakeMarks();
  SceneObject& AddMark(size_t number, Vec3 position);

  Ref<SceneObject> objEdit_;
};

}  // namespace Mokura::DevTools
